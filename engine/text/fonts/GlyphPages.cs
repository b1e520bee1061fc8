using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using SkiaSharp;
using Stage.Drawing;

namespace Stage.Text;

/// <summary>
/// A drawn glyph: the part of a page that shows it, and where that lies from the pen, in pixels. Without a page nothing is to be seen.
/// </summary>
public readonly record struct DrawnGlyph(Texture? Page, Rect UV, Rect Area);

/// <summary>Draws glyphs when they are first needed and keeps them on textures; those not used for longest make room.</summary>
public sealed class GlyphPages : IDisposable
{
    private const int Side = 1024;
    private const int MostPages = 8;

    /// <summary>How far slanted letters lean to the right, for each unit that they reach up.</summary>
    private const float Slant = 0.2f;

    /// <summary>Glyphs are drawn at this many steps between two pixels, so that letters keep their distance in small text.</summary>
    private const int Shifts = 4;

    private readonly record struct Key(Font Font, ushort Id, float Size, float Stroke, bool Slanted, int Shift);

    private sealed class Page
    {
        public readonly Texture Texture = new(Side, Side, TextureFormat.Alpha8) { Editable = true, Name = "Glyphs" };
        public readonly List<Key> Keys = [];
        public int X, Y, RowHeight;
        public long LastUsed;
    }

    private readonly Dictionary<Key, (Page? Page, DrawnGlyph Glyph)> _glyphs = [];
    private readonly List<Page> _pages = [];
    private readonly Engine _engine;
    private long _frame;

    /// <summary>Changes whenever glyphs were dropped: what was found before may be gone.</summary>
    public int Version { get; private set; }

    public GlyphPages(Engine engine)
    {
        _engine = engine;
        engine.Steps.Add(FrameSlot.Input, int.MinValue, () => _frame++);
    }

    /// <summary>
    /// Finds a glyph for a position, and moves that to the whole pixel that the glyph is drawn for. What is found holds for this frame,
    /// and longer as long as <see cref="Keep"/> is called in each.
    /// </summary>
    /// <param name="stroke">How much the glyph is made thicker on all sides, in pixels.</param>
    public DrawnGlyph Find(Font font, ushort id, float size, ref Vector2 position, float stroke = 0, bool slanted = false)
    {
        float steps = MathF.Round(position.X * Shifts), whole = MathF.Floor(steps / Shifts);
        position = new Vector2(whole, MathF.Round(position.Y));
        var key = new Key(font, id, size, stroke, slanted, (int)(steps - whole * Shifts));
        if (!_glyphs.TryGetValue(key, out (Page? Page, DrawnGlyph Glyph) found)) _glyphs[key] = found = Draw(key);
        if (found.Page is not null) found.Page.LastUsed = _frame;
        return found.Glyph;
    }

    /// <summary>The glyphs on a page are still in use.</summary>
    public void Keep(Texture page)
    {
        foreach (Page known in _pages)
        {
            if (known.Texture == page) known.LastUsed = _frame;
        }
    }

    public void Dispose()
    {
        foreach (Page page in _pages) page.Texture.DestroyNow();
        _pages.Clear();
        _glyphs.Clear();
    }

    private (Page? Page, DrawnGlyph Glyph) Draw(Key key)
    {
        // A glyph that is too large for a page is drawn smaller and enlarged: that can't be seen at such a size.
        for (float scale = 1; scale > 0.001f; scale /= 2)
        {
            using SKPath? outline = key.Font.Outline(key.Id, key.Size * scale);
            if (outline is null || outline.IsEmpty) break;

            // A line of empty pixels around the ink keeps neighbours apart when the glyph is drawn smaller or larger.
            if (key.Slanted) outline.Transform(SKMatrix.CreateSkew(-Slant, 0));
            SKRect ink = outline.Bounds;
            ink.Inflate(key.Stroke * scale, key.Stroke * scale);
            if (!(Math.Max(ink.Width, ink.Height) < Side)) continue;
            float shift = (float)key.Shift / Shifts * scale;
            int left = (int)MathF.Floor(ink.Left + shift) - 1, width = (int)MathF.Ceiling(ink.Right + shift) + 1 - left;
            int low = (int)MathF.Floor(-ink.Bottom) - 1, height = (int)MathF.Ceiling(-ink.Top) + 1 - low;
            if (width > Side || height > Side) continue;

            Page page = FindRoom(width, height);
            Draw(outline, key.Stroke * scale, new Vector2(shift - left, -low), width, height, page);
            page.Keys.Add(key);
            var uv = new Rect((float)page.X / Side, (float)page.Y / Side, (float)width / Side, (float)height / Side);
            page.X += width;
            page.RowHeight = Math.Max(page.RowHeight, height);
            return (page, new DrawnGlyph(page.Texture, uv, new Rect(left / scale, low / scale, width / scale, height / scale)));
        }

        return default;
    }

    private static void Draw(SKPath outline, float stroke, Vector2 origin, int width, int height, Page page)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul), width);
        bitmap.Erase(SKColors.Transparent);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint
        {
            IsAntialias = true, Style = stroke > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill, StrokeWidth = stroke * 2,
            StrokeJoin = SKStrokeJoin.Round,
        };
        canvas.Translate(origin.X, origin.Y);
        canvas.Scale(1, -1);
        canvas.DrawPath(outline, paint);
        page.Texture.SetPixels(page.X, page.Y, width, height, bitmap.GetPixelSpan());
    }

    private Page FindRoom(int width, int height)
    {
        if (_pages.Count > 0 && HasRoom(_pages[^1], width, height)) return _pages[^1];
        Page? oldest = _pages.Count < MostPages ? null : _pages.MinBy(page => page.LastUsed);
        if (oldest is null || oldest.LastUsed == _frame)
        {
            _pages.Add(new Page());
            _engine.Drawn.Expect(_pages[^1].Texture);
            return _pages[^1];
        }

        Version++;
        foreach (Key key in oldest.Keys) _glyphs.Remove(key);
        oldest.Keys.Clear();
        (oldest.X, oldest.Y, oldest.RowHeight) = (0, 0, 0);
        // Turned and enlarged letters also show a little of what lies beside them on the page.
        Span<byte> emptyRow = stackalloc byte[Side];
        emptyRow.Clear();
        for (int y = 0; y < Side; y++) oldest.Texture.SetPixels(0, y, Side, 1, emptyRow);
        _pages.Remove(oldest);
        _pages.Add(oldest);
        return oldest;
    }

    /// <summary>Moves to the next row where the glyph doesn't fit into this one.</summary>
    private static bool HasRoom(Page page, int width, int height)
    {
        if (page.X + width > Side) (page.X, page.Y, page.RowHeight) = (0, page.Y + page.RowHeight, 0);
        return page.Y + height <= Side;
    }
}
