using System;
using System.Text;

namespace Stage.Localization;

/// <summary>
/// Texts as a tester of layouts wants them: accents show what isn't translated, and doubled vowels what has no room to grow.
/// </summary>
internal static class PseudoText
{
    private const string Plain = "abcdefghijklmnoprstuwyzABCDEGHIJKLNOPRSTUWYZ";
    private const string Accented = "áƀçðéƒĝĥîĵķļɱñôþŕšţûŵýžÁɃÇÐÉĜĤÎĴĶĻÑÔÞŔŠŢÛŴÝŽ";

    /// <summary>Tags and placeholders stay as they are.</summary>
    public static string Make(string text)
    {
        var result = new StringBuilder(text.Length * 3 / 2);
        for (int at = 0; at < text.Length; at++)
        {
            if (LengthOfCode(text.AsSpan(at)) is > 0 and int length)
            {
                result.Append(text, at, length);
                at += length - 1;
                continue;
            }

            char letter = Plain.IndexOf(text[at]) is >= 0 and int index ? Accented[index] : text[at];
            result.Append(letter, "aeiouAEIOU".Contains(text[at]) ? 2 : 1);
        }

        return result.ToString();
    }

    /// <summary>
    /// The length of the tag or placeholder with which the text begins; 0 where it begins with neither. Placeholders may hold others.
    /// </summary>
    private static int LengthOfCode(ReadOnlySpan<char> text)
    {
        if (text[0] == '<') return text.IndexOf('>') + 1;
        int depth = 0;
        for (int i = 0; i < text.Length; i++)
        {
            if (text[i] == '{') depth++;
            else if (text[i] == '}') depth--;
            if (depth == 0) return text[i] == '}' ? i + 1 : 0;
        }

        return 0;
    }
}
