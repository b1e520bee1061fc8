using System;
using System.Collections;
using System.Linq;
using Xunit;

namespace Lyrra.Tests;

/// <summary>Tables of cases in a test. A failing row is named by its position.</summary>
internal static class Rows
{
    /// <summary>A sequence is compared by its elements, written with spaces between them.</summary>
    public static void AreEqual(params (object? Expected, object? Actual)[] rows)
    {
        for (int row = 0; row < rows.Length; row++)
        {
            object? actual = rows[row].Actual;
            if (actual is IEnumerable items and not string) actual = string.Join(' ', items.Cast<object?>());
            Assert.Equal((row, rows[row].Expected), (row, actual));
        }
    }

    /// <summary>An error is written as its type, with the parameter it names where there is one.</summary>
    public static void Fail(params (string Error, Action Call)[] rows)
    {
        for (int row = 0; row < rows.Length; row++)
        {
            Exception? error = Record.Exception(rows[row].Call);
            string text = $"{error?.GetType().Name} {(error as ArgumentException)?.ParamName}".Trim();
            Assert.Equal((row, rows[row].Error), (row, text));
        }
    }
}
