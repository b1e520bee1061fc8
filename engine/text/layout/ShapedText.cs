using System;
using System.Collections.Generic;
using System.Globalization;
using System.Text;
using Stage.Drawing;

namespace Stage.Text;

/// <summary>
/// A text as glyphs, before it has lines. All lengths are shares of the font size, so that it is shaped once for every size and box.
/// </summary>
public sealed class ShapedText : IDisposable
{
    /// <summary>Characters of one font, style and direction, or a picture. Their glyphs stand from left to right.</summary>
    internal sealed record Piece(int Start, int End, Face Face, Sprite? Sprite, TextStyle Style, byte Level, int FirstGlyph, int GlyphCount);

    /// <param name="LineFont">
    /// The first font of the family says how high lines are: wherever its letters come from, a text has even lines.
    /// </param>
    /// <param name="IsDrawnBold">Whether the letters still need a stroke.</param>
    internal readonly record struct Face(Font? Font, Font? LineFont, bool IsDrawnBold);

    /// <summary>A part of the text that ends with a line end, or with the text.</summary>
    internal readonly record struct Paragraph(int Start, int End, byte Level);

    private readonly PooledList<ShapedGlyph> _glyphs;
    private readonly List<Piece> _pieces = [];
    private readonly List<Paragraph> _paragraphs = [];
    private readonly PooledList<float> _advances;
    private readonly PooledList<bool> _mayBeginLine;

    public ShapedText(string text, FontFamily? family, bool hasTags = true) : this(RichText.Read(text, hasTags), family)
    {
    }

    internal ShapedText(RichText text, FontFamily? family)
    {
        Rich = text;
        Family = family;
        // Texts mostly have a glyph for each letter.
        _glyphs = new PooledList<ShapedGlyph>(Plain.Length);
        _advances = new PooledList<float>(Plain.Length);
        _advances.AddRoom(Plain.Length).Clear();
        _mayBeginLine = new PooledList<bool>(Plain.Length + 1);
        _mayBeginLine.AddRoom(Plain.Length + 1).Clear();
        using var levels = new PooledList<byte>(Plain.Length);
        Shape(levels.AddRoom(Plain.Length));
    }

    public RichText Rich { get; }

    /// <summary>The text without tags.</summary>
    public string Plain => Rich.Plain;

    public FontFamily? Family { get; }

    internal IReadOnlyList<Piece> Pieces => _pieces;

    internal IReadOnlyList<Paragraph> Paragraphs => _paragraphs;

    internal ReadOnlySpan<ShapedGlyph> Glyphs => _glyphs.Items;

    /// <summary>The way of the pen at each character; 0 for those that share a glyph with the one before.</summary>
    internal ReadOnlySpan<float> Advances => _advances.Items;

    internal ReadOnlySpan<bool> MayBeginLine => _mayBeginLine.Items;

    /// <summary>Gives back the room of a text that nothing reads any more: the next one gets it.</summary>
    public void Dispose()
    {
        _glyphs.Dispose();
        _advances.Dispose();
        _mayBeginLine.Dispose();
    }

    /// <param name="levels">Room for the direction of each character.</param>
    private void Shape(Span<byte> levels)
    {
        int start = 0, styleIndex = 0;
        while (start <= Plain.Length)
        {
            int end = Plain.IndexOf('\n', start);
            if (end < 0) end = Plain.Length;
            ReadOnlySpan<char> paragraph = Plain.AsSpan(start, end - start);
            byte level = Bidi.FindLevels(paragraph, levels[start..end]);
            _paragraphs.Add(new Paragraph(start, end, level));
            LineBreaks.Find(paragraph, _mayBeginLine.Items[start..(end + 1)]);
            Divide(start, end, levels, ref styleIndex);
            start = end + 1;
        }
    }

    /// <summary>Cuts a paragraph where font, style or direction change, and shapes the pieces.</summary>
    private void Divide(int start, int end, ReadOnlySpan<byte> levels, ref int styleIndex)
    {
        FontFamily? family = Family;
        Face face = default;
        bool isUnbroken = false;
        int pieceStart = start;
        for (int i = start; i < end;)
        {
            Rune.DecodeFromUtf16(Plain.AsSpan(i, end - i), out Rune character, out int length);
            bool isNewStyle = i == start;
            while (styleIndex + 1 < Rich.Pieces.Count && Rich.Pieces[styleIndex + 1].Start <= i)
            {
                styleIndex++;
                isNewStyle = true;
            }

            TextStyle style = Rich.Pieces[styleIndex].Style;
            if (isNewStyle) family = style.Font is { } path ? FontFamily.ByPath(path) ?? Family : Family;
            Face found = isNewStyle || !JoinsTheOneBefore(character) ? FindFace(family, character, style.Bold) : face;
            if (i > pieceStart && (isNewStyle || found != face || levels[i] != levels[i - 1]))
            {
                Add(pieceStart, i, face, StyleAt(pieceStart, styleIndex), levels[pieceStart]);
                pieceStart = i;
            }

            if (style.IsUnbroken && isUnbroken) _mayBeginLine.Items[i] = false;
            (face, isUnbroken) = (found, style.IsUnbroken);
            i += length;
        }

        if (end > pieceStart) Add(pieceStart, end, face, StyleAt(pieceStart, styleIndex), levels[pieceStart]);
    }

    private static Face FindFace(FontFamily? family, Rune character, bool bold) => family?.Find(character.Value, bold, out bool isDrawnBold) is { } font
        ? new Face(font, family.Fonts is [var first, ..] ? first : font, isDrawnBold)
        : default;

    private TextStyle StyleAt(int index, int near)
    {
        while (near > 0 && Rich.Pieces[near].Start > index) near--;
        return Rich.Pieces[near].Style;
    }

    private void Add(int start, int end, Face face, TextStyle style, byte level)
    {
        int first = _glyphs.Count;
        Span<float> advances = _advances.Items;
        Sprite? sprite = style.Sprite?.Find();
        if (sprite is not null) advances[start] = sprite.Rect.Width / sprite.Rect.Height;
        if (style.Sprite is null && face.Font is { } font) TextShaper.Shape(Plain.AsSpan(start, end - start), font, _glyphs, (level & 1) == 1, start);
        foreach (ref readonly ShapedGlyph glyph in _glyphs.Items[first..]) advances[glyph.Index] += glyph.Advance;
        _pieces.Add(new Piece(start, end, face, sprite, style, level, first, _glyphs.Count - first));
    }

    /// <summary>Accents and joiners come from the font of their letter.</summary>
    private static bool JoinsTheOneBefore(Rune character) =>
        Rune.GetUnicodeCategory(character) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.Format;
}
