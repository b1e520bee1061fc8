using System;
using System.Collections.Generic;

namespace Stage.Text;

/// <summary>
/// The fonts that show a text together: each character comes from the first one that has it. Those whose files can't be read are left out.
/// </summary>
public sealed class FontFamily : DataAsset, IReadFromData
{
    public List<Font> Fonts = [];

    /// <summary>Asked before the others where letters are bold. What they lack is made bold by a stroke.</summary>
    public List<Font> BoldFonts = [];

    /// <summary>Whether its first font could be read, which has the letters that most texts are made of.</summary>
    public bool HasFirst { get; private set; }

    /// <summary>Gives a family for a path, at once, before the asset library is asked.</summary>
    public static Func<string, FontFamily?>? Requested
    {
        get => Engine.State.RequestedFont;
        set => Engine.State.RequestedFont = value;
    }

    /// <summary>The family at a path, at once; null, with a line in the log, where there is none.</summary>
    public static FontFamily? ByPath(string path)
    {
        FontFamily? family = Requested?.Invoke(path) ?? Engine.Running?.Assets.LoadBuiltIn<FontFamily>(path);
        if (family is null) Log.Warning($"There is no font '{path}'.");
        return family;
    }

    /// <summary>The font for a character. The first font of all shows a box for what none of them has.</summary>
    /// <param name="isDrawnBold">Whether a bold letter still needs its stroke.</param>
    public Font? Find(int character, bool bold, out bool isDrawnBold)
    {
        isDrawnBold = false;
        if (bold && First(BoldFonts, character) is { } heavy) return heavy;
        isDrawnBold = bold;
        return First(Fonts, character) ?? (Fonts.Count > 0 ? Fonts[0] : null);
    }

    void IReadFromData.WhenRead()
    {
        HasFirst = Fonts is [not null, ..];
        Fonts.RemoveAll(static font => font is null);
        BoldFonts.RemoveAll(static font => font is null);
    }

    private static Font? First(List<Font> fonts, int character)
    {
        foreach (Font font in fonts)
        {
            if (font.Has(character)) return font;
        }

        return null;
    }
}
