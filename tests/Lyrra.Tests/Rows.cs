using System;
using System.Collections;
using System.Linq;
using Xunit;

namespace Lyrra.Tests;

/// <summary>Tables of cases in a test. A failing row is named by its position.</summary>
internal static class Rows
{
    public static void AreEqual(params Row[] rows)
    {
        for (int row = 0; row < rows.Length; row++) Assert.Equal((row, rows[row].Expected), (row, rows[row].Actual));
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

    /// <summary>
    /// The result that a call should have, and the one that it has. A sequence is written down at once, with spaces between its elements,
    /// so that later rows may change it.
    /// </summary>
    internal readonly record struct Row(object? Expected, object? Actual)
    {
        public static implicit operator Row((object? Expected, object? Actual) row) =>
            new(row.Expected, row.Actual is IEnumerable items and not string ? string.Join(' ', items.Cast<object?>()) : row.Actual);
    }
}
