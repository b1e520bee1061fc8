using System;
using System.Collections.Generic;
using System.Globalization;

namespace CV.Core;

internal static class MessageText
{
    private const int MaxLength = 8000;

    /// <summary>Under this key, the data of an error hold the text of the expression that it came out of.</summary>
    public const string ExpressionKey = "In expression";

    /// <summary>Free lists for messages. Some operators evaluate their operands here: a common pool's lock would slow them.</summary>
    [ThreadStatic]
    private static Stack<List<string>>? _spareLists;

    public static List<string> TakeList() => (_spareLists ??= new()).TryPop(out List<string>? messages) ? messages : [];

    /// <summary>Ends the use of a list on the thread that took it.</summary>
    public static void GiveBack(List<string> messages)
    {
        messages.Clear();
        (_spareLists ??= new()).Push(messages);
    }

    /// <summary>The value's text for a message. A value that can't be read shows why.</summary>
    public static string ForMessage(this object? value)
    {
        try
        {
            return Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
        }
        catch (Exception error)
        {
            return error.Message;
        }
    }

    /// <summary>
    /// For filters that an error passes on its way: notes the expression that it comes out of, and catches nothing. The first note stays,
    /// since the smallest part of a script says the most. <see cref="HelperExtensions.GetMessages"/> and the log show it.
    /// </summary>
    public static bool NoteExpression(this Exception error, object expression)
    {
        if (!error.Data.Contains(ExpressionKey)) error.Data[ExpressionKey] = expression.ForMessage();
        return false;
    }

    /// <summary>
    /// The messages of a failure, one a line, for the error that it becomes. Where a function calls itself, each call may add to the text
    /// of the next: then the middle is left out. What failed stands at the beginning, and why at the end.
    /// </summary>
    public static string JoinMessages(this List<string> messages)
    {
        string text = messages.Join("\n");
        if (text.Length <= MaxLength) return text;
        // Each error that was caught on the way ends with an empty line.
        ReadOnlySpan<char> end = text.AsSpan().TrimEnd();
        return $"{text.AsSpan(0, MaxLength / 2)}\n...\n{end[Math.Max(0, end.Length - MaxLength / 2)..]}";
    }
}
