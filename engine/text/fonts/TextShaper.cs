using System;
using System.Numerics;
using HarfBuzz = HarfBuzzSharp;

namespace Stage.Text;

/// <summary>
/// A glyph in a line: how far it moves the pen, and where it lies beside it, in shares of the font size. Index is the
/// first character that it stands for.
/// </summary>
public readonly record struct ShapedGlyph(ushort Id, int Index, float Advance, Vector2 Offset);

/// <summary>Turns characters into glyphs: joins, marks and kerning as the script wants them.</summary>
public static class TextShaper
{
    /// <summary>
    /// Letters that melt into one glyph would leave no room for a caret between them, and nothing to show letter by letter.
    /// </summary>
    private static readonly HarfBuzz.Feature[] _features =
        [new(HarfBuzz.Tag.Parse("liga"), 0), new(HarfBuzz.Tag.Parse("clig"), 0)];

    [ThreadStatic] private static HarfBuzz.Buffer? _reused;

    /// <summary>Gives the glyphs of a text in one script and direction, from left to right.</summary>
    public static ShapedGlyph[] Shape(ReadOnlySpan<char> text, Font font)
    {
        using var glyphs = new PooledList<ShapedGlyph>(text.Length);
        Shape(text, font, glyphs);
        return glyphs.Items.ToArray();
    }

    /// <summary>Adds the glyphs to others.</summary>
    /// <param name="leftward">Which way the text runs; without this, its first letter decides.</param>
    /// <param name="start">Where the text begins in the one that the glyphs count by.</param>
    internal static void Shape(ReadOnlySpan<char> text, Font font, PooledList<ShapedGlyph> glyphs, bool? leftward = null, int start = 0)
    {
        HarfBuzz.Buffer buffer = _reused ??= new HarfBuzz.Buffer();
        buffer.ClearContents();
        buffer.AddUtf16(text);
        buffer.GuessSegmentProperties();
        if (leftward is { } known) buffer.Direction = known ? HarfBuzz.Direction.RightToLeft : HarfBuzz.Direction.LeftToRight;
        font.Shaping.Shape(buffer, _features);

        ReadOnlySpan<HarfBuzz.GlyphInfo> infos = buffer.GetGlyphInfoSpan();
        ReadOnlySpan<HarfBuzz.GlyphPosition> positions = buffer.GetGlyphPositionSpan();
        float unit = 1f / font.UnitsPerEm;
        Span<ShapedGlyph> added = glyphs.AddRoom(infos.Length);
        for (int i = 0; i < added.Length; i++)
        {
            added[i] = new ShapedGlyph((ushort)infos[i].Codepoint, (int)infos[i].Cluster + start, positions[i].XAdvance * unit,
                new Vector2(positions[i].XOffset, positions[i].YOffset) * unit);
        }
    }
}
