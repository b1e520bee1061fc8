using System;
using System.Collections.Generic;
using System.IO;
using SkiaSharp;

namespace Lyrra.Workshop.Drawing;

/// <summary>
/// Cut paper: flat colour, fine noise, and outlines that the shader Paper lights. A set is drawn like this:
/// <code>
/// using SKBitmap hill = Paper.Page(1024, 512, canvas => Paper.Cut(canvas, "#5a4a86", "M0 300 C200 180 700 160 1024 280 L1024 512 L0 512 Z",
///     inside => Paper.Line(inside, "#6b5a99", 4, "M120 330 C300 260 480 250 600 262")));
/// Paper.WriteSprite(content, "marrowfen/sets/hill", hill, unit: 100);
/// </code>
/// A SpriteRenderer shows it with the sprite "marrowfen/sets/hill-sprite" and the material "marrowfen/sets/hill". The shader adds light and
/// shadow along the outline of the picture alone, so leave <see cref="Margin"/> free around it. What lies on other paper of the same picture
/// needs its own: <see cref="Lay"/> paints it. Pictures that are mirrored or turn do without that.
/// </summary>
internal static class Paper
{
    /// <summary>The room that a picture leaves free around each outline, in texels: as far as its shadow reaches.</summary>
    public const int Margin = 36;

    /// <summary>The shader that lights cut paper.</summary>
    public const string Shader = "Paper";

    /// <summary>A sheet without light and shadow of its own.</summary>
    /// <param name="paint">Paints on it, and not beyond its outline.</param>
    public static void Cut(SKCanvas canvas, string colour, string outline, Action<SKCanvas>? paint = null)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline);
        Cut(canvas, colour, path, paint);
    }

    public static void Cut(SKCanvas canvas, string colour, SKPath outline, Action<SKCanvas>? paint = null)
    {
        using var fill = new SKPaint { Color = SKColor.Parse(colour), IsAntialias = true };
        canvas.DrawPath(outline, fill);
        if (paint is null) return;
        canvas.Save();
        canvas.ClipPath(outline, SKClipOperation.Intersect, antialias: true);
        paint(canvas);
        canvas.Restore();
    }

    /// <summary>A sheet that lies on another one of the same picture, with its light edge and its shadow.</summary>
    /// <param name="height">How far above the other one, in units of the canvas.</param>
    public static void Lay(SKCanvas canvas, string colour, string outline, float height, Action<SKCanvas>? paint = null)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline);
        using SKMaskFilter blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, height);
        using var shadow = new SKPaint { Color = new SKColor(13, 8, 31, 102), IsAntialias = true, MaskFilter = blur };
        canvas.Save();
        canvas.Translate(height * 0.5f, height * 0.9f);
        // On nothing it would widen the outline of the picture.
        shadow.BlendMode = SKBlendMode.SrcATop;
        canvas.DrawPath(path, shadow);
        canvas.Restore();
        Cut(canvas, colour, path, inside =>
        {
            paint?.Invoke(inside);
            using var edge = new SKPaint
            {
                Color = new SKColor(255, 247, 230, 92), IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = height * 0.42f,
            };
            inside.Translate(height * 0.1f, height * 0.14f);
            inside.DrawPath(path, edge);
        });
    }

    public static void Fill(SKCanvas canvas, string colour, string outline)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline);
        using var paint = new SKPaint { Color = SKColor.Parse(colour), IsAntialias = true };
        canvas.DrawPath(path, paint);
    }

    public static void Line(SKCanvas canvas, string colour, float width, string line)
    {
        using SKPath path = SKPath.ParseSvgPathData(line);
        using var paint = new SKPaint
        {
            Color = SKColor.Parse(colour), IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = width,
            StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round,
        };
        canvas.DrawPath(path, paint);
    }

    /// <summary>A picture of sheets, with the noise of paper.</summary>
    public static SKBitmap Page(int width, int height, Action<SKCanvas> paint)
    {
        using var painted = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        painted.Erase(SKColors.Empty);
        using (var canvas = new SKCanvas(painted)) paint(canvas);
        var page = new SKBitmap(painted.Info.WithAlphaType(SKAlphaType.Unpremul));
        using (SKPixmap pixels = page.PeekPixels()) painted.PeekPixels().ReadPixels(pixels);
        Roughen(page);
        FillEdges(page);
        return page;
    }

    /// <summary>Writes the picture with its texture and, by the address itself, a material.</summary>
    /// <param name="hasTexture">Without it the material comes empty, for pictures that are loaded when they are needed.</param>
    /// <param name="dye">The colour that grey paper is dyed with.</param>
    public static void Write(string content, string address, SKBitmap page, bool hasTexture = true, string? dye = null, string shader = Shader)
    {
        string file = Path.Combine(content, address);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        page.Store($"{file}-picture.webp", quality: 88);
        File.WriteAllText($"{file}-texture.texture", $$"""{ "picture": "{{address}}-picture", "filter": "Mipmapped" }""" + "\n");
        string textures = hasTexture ? $$""", "textures": { "_MainTex": "{{address}}-texture" }""" : "";
        string colours = dye is null ? "" : $$""", "colours": { "_Dye": "{{dye}}" }""";
        File.WriteAllText($"{file}.json", $$"""{ "data": "Material", "fields": { "shader": "{{shader}}"{{textures}}{{colours}} } }""" + "\n");
    }

    /// <summary>
    /// Writes the picture with its texture and material, and a sprite by the address and "-sprite". It is drawn with the material.
    /// </summary>
    /// <param name="unit">How many texels are a unit of the world.</param>
    public static void WriteSprite(string content, string address, SKBitmap page, float unit)
    {
        Write(content, address, page);
        File.WriteAllText(Path.Combine(content, $"{address}-sprite.json"),
            FormattableString.Invariant($$"""{ "data": "Sprite", "fields": { "texture": "{{address}}-texture", "pixelsPerUnit": {{unit}} } }""") + "\n");
    }

    /// <summary>Lighter and darker by a little: grain, and fibres that lie across.</summary>
    private static void Roughen(SKBitmap page)
    {
        Span<byte> pixels = page.GetPixelSpan();
        int width = page.Width;
        for (int i = 0; i < pixels.Length; i += 4)
        {
            if (pixels[i + 3] == 0) continue;
            (int x, int y) = (i / 4 % width, i / 4 / width);
            float noise = 1 + 0.05f * (Noise(x / 2.3f, y / 2.3f, 1) - 0.5f) + 0.05f * (Noise(x / 9f, y / 3f, 2) - 0.5f)
                + 0.035f * (Noise(x / 40f, y / 40f, 3) - 0.5f);
            for (int channel = 0; channel < 3; channel++) pixels[i + channel] = (byte)Math.Min(pixels[i + channel] * noise + 0.5f, 255);
        }
    }

    /// <summary>
    /// Gives the soft pixels of an edge, and those beyond it, the colour of the paper beside them. Their own is hardly known, and compression
    /// would mix it into the paper. What can't be seen at all has no colour in such files, so they stay as thin as they can be.
    /// </summary>
    private static void FillEdges(SKBitmap page)
    {
        const int rings = 14, solid = 250;
        Span<byte> pixels = page.GetPixelSpan();
        (int width, int height) = (page.Width, page.Height);
        var isKnown = new bool[width * height];
        var edge = new List<int>();
        for (int i = 0; i < isKnown.Length; i++)
        {
            isKnown[i] = pixels[i * 4 + 3] >= solid;
            if (isKnown[i]) edge.Add(i);
        }

        for (int ring = 0; ring < rings; ring++)
        {
            var next = new List<int>();
            foreach (int from in edge)
            {
                foreach ((int x, int y) in (ReadOnlySpan<(int, int)>)[(1, 0), (0, 1), (-1, 0), (0, -1)])
                {
                    if ((uint)(from % width + x) >= width || (uint)(from / width + y) >= height || isKnown[from + y * width + x]) continue;
                    int to = from + y * width + x;
                    pixels.Slice(from * 4, 3).CopyTo(pixels[(to * 4)..]);
                    pixels[to * 4 + 3] = Math.Max(pixels[to * 4 + 3], (byte)1);
                    isKnown[to] = true;
                    next.Add(to);
                }
            }

            edge = next;
        }
    }

    private static float Noise(float x, float y, int seed)
    {
        (int column, int row) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        (x, y) = (Smooth(x - column), Smooth(y - row));
        float above = At(column, row) * (1 - x) + At(column + 1, row) * x, below = At(column, row + 1) * (1 - x) + At(column + 1, row + 1) * x;
        return above * (1 - y) + below * y;

        static float Smooth(float part) => part * part * (3 - 2 * part);

        float At(int i, int j)
        {
            uint bits = (uint)(i * 374761393 + j * 668265263 + seed * 1442695041);
            bits = (bits ^ (bits >> 13)) * 1274126177;
            return ((bits ^ (bits >> 16)) & 0xffff) / 65535f;
        }
    }
}
