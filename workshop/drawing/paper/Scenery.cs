using System;
using System.Text;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;

namespace Lyrra.Workshop.Drawing;

/// <summary>Things that several sets have, cut with the same scissors.</summary>
internal static class Scenery
{
    public const string Light = "#ffcf7a";

    /// <summary>An oval that a hand has cut: never quite round.</summary>
    public static string Blob(float x, float y, float width, float height, int seed, float unrest = 0.02f)
    {
        var outline = new StringBuilder();
        for (int i = 0; i < 72; i++)
        {
            float angle = i * MathF.Tau / 72;
            float reach = 1 + unrest * (MathF.Sin(angle * 3 + seed)
                + MathF.Sin(angle * 7 + seed * 2.3f) * 0.6f + MathF.Sin(angle * 13 + seed * 5.1f) * 0.25f);
            (float atX, float atY) = (x + MathF.Cos(angle) * width * reach, y + MathF.Sin(angle) * height * reach);
            outline.Append(FormattableString.Invariant($"{(i == 0 ? 'M' : 'L')}{atX} {atY} "));
        }

        return outline.Append('Z').ToString();
    }

    /// <summary>Land or water that reaches down from a wavy line.</summary>
    public static string Ground(float left, float right, float top, float bottom, float rise, int seed)
    {
        var outline = new StringBuilder();
        outline.Append(FormattableString.Invariant($"M{left} {bottom} "));
        for (float x = left; x <= right; x += 6)
        {
            float height = MathF.Sin(x * 0.011f + seed) + MathF.Sin(x * 0.027f + seed * 1.7f) * 0.45f + MathF.Sin(x * 0.061f + seed * 3.1f) * 0.18f;
            outline.Append(FormattableString.Invariant($"L{x} {top - height * rise} "));
        }

        return outline.Append(FormattableString.Invariant($"L{right} {bottom} Z")).ToString();
    }

    public static string Box(float left, float top, float right, float bottom) =>
        FormattableString.Invariant($"M{left} {top} L{right} {top} L{right} {bottom} L{left} {bottom} Z");

    /// <summary>With a flat lower edge.</summary>
    public static string Cloud(float x, float y, float size) => FormattableString.Invariant($"""
        M{x - 60 * size} {y} c{-14 * size} {-22 * size} {14 * size} {-38 * size} {32 * size} {-24 * size}
        c{4 * size} {-34 * size} {52 * size} {-38 * size} {60 * size} {-6 * size}
        c{18 * size} {-16 * size} {46 * size} {0} {34 * size} {30 * size} Z
        """);

    /// <summary>A house of the village, on stilts that reach down to a line.</summary>
    public static void House(SKCanvas canvas, float x, float y, float size, float water, string wall, string roof, int seed)
    {
        (float w, float h) = (15 * size, 22 * size);
        float lean = MathF.Sin(seed * 2.7f) * 3 * size;
        foreach (float at in (ReadOnlySpan<float>)[-0.8f, 0, 0.8f])
            Line(canvas, roof, 2.6f * size, FormattableString.Invariant($"M{x + at * w} {y} L{x + at * w * 1.15f} {water}"));
        string front = FormattableString.Invariant($"M{x - w} {y} L{x - w + lean} {y - h} L{x + w + lean} {y - h} L{x + w} {y} Z");
        Lay(canvas, wall, front, 2.4f * size, inside =>
        {
            Fill(inside, Light, Box(x - 6 * size + lean / 2, y - 15 * size, x + 3 * size + lean / 2, y - 5 * size));
            string bars = FormattableString.Invariant(
                $"M{x - 1.5f * size + lean / 2} {y - 16 * size} l0 12 M{x - 7 * size + lean / 2} {y - 10 * size} l{12 * size} 0");
            Line(inside, wall, 1.3f * size, bars);
        });
        if (seed % 2 == 0) Fill(canvas, roof, Box(x + w * 0.3f + lean, y - h - 20 * size, x + w * 0.65f + lean, y - h - 4 * size));
        string gable = FormattableString.Invariant(
            $"M{x - w * 1.4f + lean} {y - h + 3 * size} L{x + lean * 2} {y - h - 21 * size} L{x + w * 1.4f + lean} {y - h + 3 * size} Z");
        Lay(canvas, roof, gable, 2.4f * size);
    }

    /// <summary>A bundle of reeds that grows from a point.</summary>
    public static void Reeds(SKCanvas canvas, float x, float y, float size, int count, string colour, string head, int seed)
    {
        for (int i = 0; i < count; i++)
        {
            float share = count == 1 ? 0 : (float)i / (count - 1) * 2 - 1;
            float height = size * (0.62f + 0.38f * MathF.Abs(MathF.Sin(i * 2.4f + seed)));
            float lean = share * size * 0.34f + MathF.Sin(i * 1.7f + seed) * size * 0.06f, foot = x + share * size * 0.2f;
            (float tipX, float tipY) = (foot + lean, y - height);
            if (i % 3 == 1)
            {
                Line(canvas, colour, size * 0.022f, FormattableString.Invariant($"M{foot} {y} Q{foot + lean * 0.2f} {y - height * 0.6f} {tipX} {tipY}"));
                Lay(
                    canvas, head,
                    Limb(tipX - lean * 0.02f, tipY + size * 0.02f, size * 0.034f, tipX - lean * 0.16f, tipY + size * 0.17f, size * 0.0342f),
                    size * 0.016f);
                continue;
            }

            float width = size * 0.035f;
            Lay(canvas, colour, FormattableString.Invariant($"""
                M{foot - width} {y} Q{foot + lean * 0.1f - width} {y - height * 0.6f} {tipX} {tipY}
                Q{foot + lean * 0.3f + width} {y - height * 0.5f} {foot + width} {y} Z
                """), size * 0.014f);
        }
    }

    /// <summary>A sack that is full of letters, 160 wide. Its rim lies at 22 from the top, and its bottom at 162.</summary>
    public static void Letters(SKCanvas canvas, string cloth, string rim, string seam)
    {
        for (int i = 0; i < 5; i++)
        {
            canvas.Save();
            canvas.RotateDegrees(-34 + i * 15, 420, 20);
            int top = -36 + i % 3 * 5;
            Lay(canvas, i % 2 == 0 ? "#d9c6b4" : "#c4abab", Box(398, top, 440, 30), 3, inside =>
                Line(inside, "#9b7f90", 1.6f, FormattableString.Invariant($"M398 {top} l21 18 l21 -18")));
            canvas.Restore();
        }

        // The sack's lower corners stand out like ears.
        Lay(canvas, cloth, """
            M366 24 C352 60 342 92 344 122 C340 134 334 146 338 158 C350 164 362 160 372 160
            C400 164 446 164 476 160 C488 162 500 164 510 156 C512 144 506 134 504 122 C506 92 496 60 482 24 Z
            """, 5, inside =>
        {
            Line(inside, seam, 2.4f, "M380 44 C366 84 366 110 374 134 M424 64 C430 92 426 112 432 140 M466 44 C482 76 484 100 478 130");
            Lay(inside, rim, "M388 92 L414 88 L418 114 L391 117 Z", 2, patch =>
                Line(patch, seam, 1.8f, "M390 100 l4 0 M400 90 l1 4 M411 96 l5 -1 M404 112 l1 5"));
        });
        // The rim is folded over.
        Lay(canvas, rim, "M360 20 C378 8 470 6 488 20 C492 28 492 38 486 44 C464 34 448 46 426 42 C402 38 388 48 362 42 C356 36 356 28 360 20 Z", 4);
    }

    /// <param name="waist">How far it reaches between its points, as a share of its size.</param>
    public static string Star(float x, float y, int points, float size, float waist)
    {
        var outline = new StringBuilder();
        for (int i = 0; i < points * 2; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.PI / points);
            float reach = i % 2 == 0 ? size : size * waist;
            outline.Append(FormattableString.Invariant($"{(i == 0 ? 'M' : 'L')}{x + sin * reach} {y - cos * reach} "));
        }

        return outline.Append('Z').ToString();
    }

    /// <summary>Boards that run away from the viewer, between two heights.</summary>
    public static void Boards(SKCanvas canvas, string seam, float top, float bottom, float step)
    {
        // The seams meet far behind, at eye level.
        const float far = -115;
        for (int i = -14; i <= 14; i++)
        {
            float x = i * step, below = x * (bottom - far) / (top - far);
            Line(canvas, seam, 1.8f, FormattableString.Invariant($"M{x} {top} L{below} {bottom}"));
        }
    }
}
