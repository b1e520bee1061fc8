using System.Globalization;

namespace Stage.Localization;

/// <summary>A language as the player chooses it.</summary>
[Authored]
public sealed class Locale : IReadFromData
{
    /// <summary>Ends the names of the locale's tables, for example "en-US".</summary>
    public string Code = "";

    /// <summary>How numbers and dates are written, where it isn't the culture of the code.</summary>
    [Authored] private string? _culture;

    /// <summary>Code of the locale that helps out with texts that this one lacks.</summary>
    public string? Fallback;

    /// <summary>
    /// Shows the texts of its <see cref="Fallback"/>, or else of the first locale, longer and with accents, to try layouts with. It is
    /// never selected by itself.
    /// </summary>
    public bool Pseudo;

    /// <summary>The invariant culture where the machine doesn't know the authored one.</summary>
    public CultureInfo Culture { get; private set; } = CultureInfo.InvariantCulture;

    /// <summary>The locale of a program without settings of its own.</summary>
    internal static Locale BuiltIn()
    {
        var locale = new Locale { Code = "en-US" };
        locale.WhenRead();
        return locale;
    }

    /// <summary>A text as this locale shows it: a pseudo-locale changes it, but no tags and no placeholders in it.</summary>
    public string Transform(string text) => Pseudo ? PseudoText.Make(text) : text;

    public void WhenRead()
    {
        string culture = _culture ?? (Pseudo ? Fallback ?? "" : Code);
        try
        {
            Culture = CultureInfo.GetCultureInfo(culture, predefinedOnly: true);
        }
        catch (CultureNotFoundException)
        {
            Log.Warning($"Locale '{Code}' names a culture that is not known here: '{culture}'.");
        }
    }

    public override string ToString() => Code;
}
