/*
 * Makes the pictures of an evening scene under UI/Evening: a sky, three ranges of hills, a glow
 * and an open book. Sky, hills and glow are computed pixel by pixel, while the book is painted
 * from outlines on a canvas. The hills and the glow are white throughout and carry their shape in
 * alpha. Row 0 of the sky and the hills is the bottom of the scene.
 */
using System;
using System.IO;
using System.Numerics;
using SkiaSharp;
using Stage;
using Stage.Drawing;

namespace Lyrra.Workshop.Drawing;

/// <summary>The layers of the evening that lies behind the product's name.</summary>
internal static class Landscape
{
    /// <summary>
    /// Heights must rise from 0 to 1, because Sky takes the first stop at or above a row and mixes
    /// it with the one before.
    /// </summary>
    private static readonly (float Height, Colour Colour)[] _dusk =
    [
        (0, new Colour(0.98f, 0.74f, 0.55f)),
        (0.3f, new Colour(0.93f, 0.55f, 0.52f)),
        (0.5f, new Colour(0.55f, 0.33f, 0.56f)),
        (0.75f, new Colour(0.21f, 0.18f, 0.42f)),
        (1, new Colour(0.08f, 0.09f, 0.25f)),
    ];

    public static void Write(string content)
    {
        string folder = Path.Combine(content, "UI/Evening");
        Directory.CreateDirectory(folder);
        Sky().Store(Path.Combine(folder, "sky.png"));
        Hills((1.3f, 0.1f, 0.2f), (3.1f, 0.4f, 0.12f), (7.3f, 0, 0.04f)).Store(Path.Combine(folder, "far-hills.png"));
        Hills((0.9f, 0.55f, 0.22f), (2.3f, 0.2f, 0.1f)).Store(Path.Combine(folder, "middle-hills.png"));
        // Whole frequencies make the left and right ends of this hill meet; those of the other two
        // ranges do not.
        Hills((1, -0.25f, 0.25f), (4, 0.1f, 0.02f)).Store(Path.Combine(folder, "near-hill.png"));
        Sheet.WriteTexture(content, "UI/Evening/glow", Glow());
        Sheet.WriteTexture(content, "UI/Evening/book", Sheet.Paint(512, 256, PaintBook));
    }

    /// <summary>A little noise hides the steps between the colours.</summary>
    private static Picture Sky()
    {
        // A fixed seed gives the same noise in each run on the same runtime.
        var random = new Random(1);
        var picture = new Picture(128, 512);
        for (int y = 0; y < picture.Height; y++)
        {
            float height = (float)y / (picture.Height - 1);
            // Height 0 finds stop 0, which has none before it, hence the lower limit of 1. Height
            // 0.4 finds the stop at 0.5, and lies halfway from the one at 0.3.
            int above = Math.Max(1, Array.FindIndex(_dusk, stop => stop.Height >= height));
            ((float from, Colour low), (float to, Colour high)) = (_dusk[above - 1], _dusk[above]);
            Colour colour = Colour.Lerp(low, high, (height - from) / (to - from));
            for (int x = 0; x < picture.Width; x++)
            {
                // At most 1/256 up or down, and the same for all three channels, so that the noise
                // does not change the hue.
                float noise = (random.NextSingle() - 0.5f) / 128;
                picture[x, y] = new Colour(colour.R + noise, colour.G + noise, colour.B + noise);
            }
        }

        return picture;
    }

    /// <summary>A round light that fades to nothing.</summary>
    private static Picture Glow()
    {
        const int side = 128;
        var picture = new Picture(side, side);
        for (int i = 0; i < picture.Pixels.Length; i++)
        {
            // Measured from the middle of the pixel, with 1 at the nearest sides. Halfway out
            // alpha is 63, and in the corners the distance passes 1 and is held at alpha 0.
            float distance = new Vector2(i % side + 0.5f - side / 2f, i / side + 0.5f - side / 2f).Length() / (side / 2f);
            picture.Pixels[i] = new Colour32(255, 255, 255, (byte)(255 * MathF.Pow(Math.Max(0, 1 - distance), 2)));
        }

        return picture;
    }

    /// <summary>The outline of a range of hills, filled downwards. The waves say how often and how high it rises.</summary>
    private static Picture Hills(params ReadOnlySpan<(float Frequency, float Phase, float Height)> waves)
    {
        var picture = new Picture(2048, 512);
        for (int x = 0; x < picture.Width; x++)
        {
            float top = 0.5f;
            foreach ((float frequency, float phase, float rise) in waves)
            {
                // Phase counts in whole turns, and rise is a share of the picture's height. The
                // rises of a range should add up to less than 0.5 to keep its outline inside; the
                // far hills reach 0.36.
                top += rise * MathF.Sin(((float)x / picture.Width * frequency + phase) * MathF.Tau);
            }

            // The clamp leaves one soft row at the outline. With a top of 269.9, row 268 is
            // opaque, row 269 has about 0.9 of full alpha, and row 270 none.
            for (int y = 0; y < picture.Height; y++)
                picture[x, y] = new Colour32(255, 255, 255, (byte)(255 * Math.Clamp(top * picture.Height - y, 0, 1)));
        }

        return picture;
    }

    /// <summary>Paints the book, which lies open, seen from the front.</summary>
    private static void PaintBook(SKCanvas canvas)
    {
        canvas.Translate(256, 0);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            canvas.Save();
            // Zero is the fold, so one set of outlines serves both pages. Cover, paper block and
            // upper page follow, each a little smaller, so that rims of the lower ones show.
            canvas.Scale(side, 1);
            Fill(canvas, "M0 232 C60 206 150 202 238 222 L223 70 C140 48 50 58 0 94 Z", 0xff5a2b3f);
            Fill(canvas, "M0 222 C60 190 140 188 226 208 L214 62 C140 40 50 48 0 86 Z", 0xffe2b98c);
            Fill(canvas, "M0 214 C60 180 140 178 220 198 L208 56 C140 34 50 42 0 80 Z", 0xfffff1d6);
            for (int line = 0; line < 5; line++)
            {
                float y = 82 + line * 21;
                // The last line ends at 120 instead of 190, like the end of a paragraph.
                Fill(canvas, FormattableString.Invariant(
                    $"M28 {y} C70 {y - 20} 130 {y - 24} {(line == 4 ? 120 : 190)} {y - (line == 4 ? 22 : 14)} l0 5 C130 {y - 19} 70 {y - 15} 28 {y + 5} Z"),
                    0x66a07a6a);
            }

            canvas.Restore();
        }

        // The fold is drawn once, after both halves, to cover the seam between them.
        Fill(canvas, "M-3 80 L3 80 L3 216 L-3 216 Z", 0x70b98a68);
    }

    /// <summary>
    /// The colour's top byte is alpha: 0xff is opaque, and 0x70 is about 44 percent.
    /// </summary>
    private static void Fill(SKCanvas canvas, string outline, uint colour)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline);
        using var paint = new SKPaint { IsAntialias = true, Color = colour };
        canvas.DrawPath(path, paint);
    }
}
