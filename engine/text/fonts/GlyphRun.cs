using System.Linq;
using System.Numerics;
using Stage.Drawing;

namespace Stage.Text;

/// <summary>A text in one line, font and size: shaped once, drawn as often as wanted.</summary>
public sealed class GlyphRun
{
    private readonly ShapedGlyph[] _glyphs;

    public GlyphRun(string text, Font font, float size)
    {
        (Text, Font, Size) = (text, font, size);
        _glyphs = TextShaper.Shape(text, font);
        Width = _glyphs.Sum(glyph => glyph.Advance) * size;
    }

    public string Text { get; }

    public Font Font { get; }

    /// <summary>Font size in pixels.</summary>
    public float Size { get; }

    /// <summary>The way of the pen in pixels.</summary>
    public float Width { get; }

    /// <summary>Draws in a batch whose unit is a pixel, from the left end of the baseline on.</summary>
    public void Draw(QuadBatch batch, GlyphPages pages, Vector2 start, Colour32 colour)
    {
        Vector2 pen = start;
        foreach (ShapedGlyph glyph in _glyphs)
        {
            Vector2 origin = pen + glyph.Offset * Size;
            DrawnGlyph drawn = pages.Find(Font, glyph.Id, Size, ref origin);
            if (drawn.Page is not null) batch.Draw(drawn.Page, drawn.UV, origin + drawn.Area.Centre, drawn.Area.Size, colour);
            pen.X += glyph.Advance * Size;
        }
    }
}
