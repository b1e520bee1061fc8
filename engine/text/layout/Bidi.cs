using System;

namespace Stage.Text;

/// <summary>
/// Which way each character runs: even levels to the right, odd ones to the left. Higher levels lie inside lower ones.
/// </summary>
internal static unsafe class Bidi
{
    private const byte FromFirstLetter = 0xfe;

    [ThreadStatic] private static nint _bidi;

    /// <summary>Gives the level of the paragraph itself.</summary>
    public static byte FindLevels(ReadOnlySpan<char> text, Span<byte> levels)
    {
        levels.Clear();
        if (!HasLeftward(text)) return 0;
        if (!Icu.IsThere) return FindSimply(text, levels);
        int error = 0;
        fixed (char* start = text)
        {
            if (_bidi == 0) _bidi = Icu.OpenBidi();
            Icu.SetParagraph(_bidi, start, text.Length, FromFirstLetter, null, &error);
            byte* found = Icu.GetLevels(_bidi, &error);
            if (error > 0 || found is null) return FindSimply(text, levels);
            new ReadOnlySpan<byte>(found, text.Length).CopyTo(levels);
            return Icu.GetParagraphLevel(_bidi);
        }
    }

    /// <summary>Words that run to the left, with the spaces between them; numbers inside them run to the right.</summary>
    internal static byte FindSimply(ReadOnlySpan<char> text, Span<byte> levels)
    {
        int last = -1;
        for (int i = 0; i < text.Length; i++)
        {
            if (IsLeftward(text[i]))
            {
                if (last >= 0) levels[last..i].Replace((byte)0, (byte)1);
                levels[i] = 1;
                last = i;
            }
            else if (char.IsDigit(text[i]) && last >= 0)
            {
                levels[i] = 2;
            }
            else if (char.IsLetter(text[i]))
            {
                last = -1;
            }
        }

        for (int i = 0; i < text.Length; i++)
        {
            if (char.IsLetter(text[i])) return (byte)(IsLeftward(text[i]) ? 1 : 0);
        }

        return 0;
    }

    private static bool HasLeftward(ReadOnlySpan<char> text)
    {
        if (!text.ContainsAnyInRange('\u0590', '\uffff')) return false;
        foreach (char unit in text)
        {
            if (IsLeftward(unit) || unit is >= '\u202b' and <= '\u202e' or >= '\u2067' and <= '\u2068' or >= '\ud802' and <= '\ud83b') return true;
        }

        return false;
    }

    private static bool IsLeftward(char unit) =>
        unit is >= '\u0590' and <= '\u08ff' or '\u200f' or >= '\ufb1d' and <= '\ufdff' or >= '\ufe70' and <= '\ufeff';
}
