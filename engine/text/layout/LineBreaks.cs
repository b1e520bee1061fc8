using System;

namespace Stage.Text;

/// <summary>Finds the places where a line may end: between words, in Thai too, and between most Chinese and Japanese signs.</summary>
internal static unsafe class LineBreaks
{
    private const int Lines = 2;

    [ThreadStatic] private static nint _iterator;

    /// <summary>Marks every character that may begin a line, and the end of the text.</summary>
    public static void Find(ReadOnlySpan<char> text, Span<bool> breaks)
    {
        if (!Icu.IsThere)
        {
            FindSimply(text, breaks);
            return;
        }

        int error = 0;
        fixed (char* start = text)
        fixed (byte* locale = "en\0"u8)
        {
            if (_iterator == 0) _iterator = Icu.OpenBreaks(Lines, locale, null, 0, &error);
            Icu.SetBreaksText(_iterator, start, text.Length, &error);
            for (int at = Icu.NextBreak(_iterator); at >= 0; at = Icu.NextBreak(_iterator)) breaks[at] = true;

            // The iterator must not remember a text that may be gone.
            char nothing = '\0';
            Icu.SetBreaksText(_iterator, &nothing, 0, &error);
        }
    }

    internal static void FindSimply(ReadOnlySpan<char> text, Span<bool> breaks)
    {
        for (int i = 1; i < text.Length; i++)
        {
            breaks[i] = text[i - 1] is ' ' or '\t' or '-' ? text[i] != ' ' : IsSign(text[i - 1]) && IsSign(text[i]);
        }

        breaks[text.Length] = text.Length > 0;
    }

    /// <summary>Chinese signs and Japanese letters, without their punctuation.</summary>
    private static bool IsSign(char unit) => unit is >= '\u3041' and <= '\u30ff' or >= '\u3400' and <= '\u9fff';
}
