using System;
using System.Text;

namespace Stage.UI;

/// <summary>Which characters a field takes.</summary>
internal static class ContentRules
{
    private const string MailMarks = "@.!#$%&'*+-/=?^_`{|}~";

    /// <summary>
    /// The characters of a typed text that are allowed between two others. Line ends are gone already where the field has no lines.
    /// </summary>
    public static string Filter(ContentType content, string before, string typed, string after)
    {
        var taken = new StringBuilder();
        foreach (Rune character in typed.EnumerateRunes())
        {
            string left = before + taken;
            if (!Allows(content, character, left, after)) continue;
            taken.Append(content == ContentType.Name ? Capitalise(character, left) : character);
        }

        return taken.ToString();
    }

    public static bool IsSecret(ContentType content) => content is ContentType.Password or ContentType.Pin;

    private static bool Allows(ContentType content, Rune character, string before, string after) => content switch
    {
        ContentType.Pin => IsDigit(character),
        ContentType.IntegerNumber => IsDigit(character) && !after.StartsWith('-') || IsSign(character, before, after),
        ContentType.DecimalNumber => IsDigit(character) && !after.StartsWith('-') || IsSign(character, before, after)
            || character.Value == '.' && !before.Contains('.') && !after.Contains('.') && !after.StartsWith('-'),
        ContentType.Alphanumeric => Rune.IsLetterOrDigit(character),
        ContentType.Name => Rune.IsLetter(character) || character.Value is '-' or '\'' or '.'
            || character.Value == ' ' && before.Length > 0 && before[^1] != ' ' && !after.StartsWith(' '),
        ContentType.EmailAddress => character.IsAscii && (Rune.IsLetterOrDigit(character) || MailMarks.Contains((char)character.Value))
            && (character.Value != '@' || !before.Contains('@') && !after.Contains('@')),
        _ => character.Value == '\n' || !Rune.IsControl(character),
    };

    private static bool IsDigit(Rune character) => character.IsAscii && char.IsAsciiDigit((char)character.Value);

    private static bool IsSign(Rune character, string before, string after) =>
        character.Value == '-' && before.Length == 0 && !after.StartsWith('-');

    private static Rune Capitalise(Rune character, string before) =>
        before.Length == 0 || before[^1] is ' ' or '-' ? Rune.ToUpperInvariant(character) : character;
}

/// <summary>The kind of text that a player may type. The numbers are known outside.</summary>
public enum ContentType
{
    Standard = 0,
    Autocorrected = 1,
    IntegerNumber = 2,
    DecimalNumber = 3,
    Alphanumeric = 4,
    Name = 5,
    EmailAddress = 6,
    /// <summary>Dots are shown in its place.</summary>
    Password = 7,
    /// <summary>Digits, shown as dots.</summary>
    Pin = 8,
    Custom = 9,
}

/// <summary>How typing stands. The numbers are known outside.</summary>
public enum KeyboardStatus
{
    Visible = 0,
    Done = 1,
    Canceled = 2,
    LostFocus = 3,
}
