/*
 * Draws scenery that sets can share. Blob, Ground, Box and Cloud return SVG path text for a caller
 * to lay or fill, while House, Reeds and Boards draw straight onto the canvas they are given.
 * Irregular shapes come from sines shifted by a seed and not from random numbers, so the same
 * arguments give the same picture. Y grows downwards, so a height is subtracted from the line a
 * thing stands on.
 */
using System;
using System.Text;
using SkiaSharp;
using static Lyrra.Content.Drawing.Outline;
using static Lyrra.Content.Drawing.Paper;

namespace Lyrra.Content.Drawing;

/// <summary>What several sets have, cut with the same scissors.</summary>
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
            // The angle is multiplied by whole numbers, 3, 7 and 13, so the waves meet again after
            // a full turn and the outline closes without a step. The sines add up to at most 1.85,
            // so an unrest of 0.02 keeps the reach between 0.963 and 1.037. Width and height are
            // measured from the centre, half of the whole.
            float reach = 1 + unrest * (MathF.Sin(angle * 3 + seed) + MathF.Sin(angle * 7 + seed * 2.3f) * 0.6f + MathF.Sin(angle * 13 + seed * 5.1f) * 0.25f);
            outline.Append(FormattableString.Invariant($"{(i == 0 ? 'M' : 'L')}{x + MathF.Cos(angle) * width * reach} {y + MathF.Sin(angle) * height * reach} "));
        }

        return outline.Append('Z').ToString();
    }

    /// <summary>Land or water that reaches down from a wavy line.</summary>
    public static string Ground(float left, float right, float top, float bottom, float rise, int seed)
    {
        var outline = new StringBuilder();
        outline.Append(FormattableString.Invariant($"M{left} {bottom} "));
        // Points stand 6 apart, so the last may fall short of the right edge: from 0 to 100 it is
        // at 96, and the outline goes from there to the lower right corner. The sines add up to at
        // most 1.63, which bounds the wave to 1.63 times rise on either side of top.
        for (float x = left; x <= right; x += 6)
        {
            float height = MathF.Sin(x * 0.011f + seed) + MathF.Sin(x * 0.027f + seed * 1.7f) * 0.45f + MathF.Sin(x * 0.061f + seed * 3.1f) * 0.18f;
            outline.Append(FormattableString.Invariant($"L{x} {top - height * rise} "));
        }

        return outline.Append(FormattableString.Invariant($"L{right} {bottom} Z")).ToString();
    }

    public static string Box(float left, float top, float right, float bottom) => FormattableString.Invariant($"M{left} {top} L{right} {top} L{right} {bottom} L{left} {bottom} Z");

    /// <summary>With a flat lower edge.</summary>
    public static string Cloud(float x, float y, float size) => FormattableString.Invariant(
        $"M{x - 60 * size} {y} c{-14 * size} {-22 * size} {14 * size} {-38 * size} {32 * size} {-24 * size} c{4 * size} {-34 * size} {52 * size} {-38 * size} {60 * size} {-6 * size} c{18 * size} {-16 * size} {46 * size} {0} {34 * size} {30 * size} Z");

    /// <summary>A house of the village, on stilts that reach down to a line.</summary>
    public static void House(SKCanvas canvas, float x, float y, float size, float water, string wall, string roof, int seed)
    {
        (float w, float h) = (15 * size, 22 * size);
        // Tilts the house by up to 3 units of size while its foot stays put. The shift grows with
        // height: half of it at the window, all of it at the top of the wall, twice at the ridge,
        // which is nearly twice as high.
        float lean = MathF.Sin(seed * 2.7f) * 3 * size;
        // The stilts spread by 15 percent on the way down: at size 1 an outer one goes from 12 to
        // 13.8 beside the middle.
        foreach (float at in (ReadOnlySpan<float>)[-0.8f, 0, 0.8f])
            Line(canvas, roof, 2.6f * size, FormattableString.Invariant($"M{x + at * w} {y} L{x + at * w * 1.15f} {water}"));
        Lay(canvas, wall, FormattableString.Invariant($"M{x - w} {y} L{x - w + lean} {y - h} L{x + w + lean} {y - h} L{x + w} {y} Z"), 2.4f * size, inside =>
        {
            Fill(inside, Light, Box(x - 6 * size + lean / 2, y - 15 * size, x + 3 * size + lean / 2, y - 5 * size));
            Line(inside, wall, 1.3f * size, FormattableString.Invariant($"M{x - 1.5f * size + lean / 2} {y - 16 * size} l0 12 M{x - 7 * size + lean / 2} {y - 10 * size} l{12 * size} 0"));
        });
        // Only even seeds get this. It comes before the roof, which hides its lower end, so it
        // seems to stand in the slope.
        if (seed % 2 == 0) Fill(canvas, roof, Box(x + w * 0.3f + lean, y - h - 20 * size, x + w * 0.65f + lean, y - h - 4 * size));
        Lay(canvas, roof, FormattableString.Invariant($"M{x - w * 1.4f + lean} {y - h + 3 * size} L{x + lean * 2} {y - h - 21 * size} L{x + w * 1.4f + lean} {y - h + 3 * size} Z"), 2.4f * size);
    }

    /// <summary>A bundle of reeds that grows from a point.</summary>
    public static void Reeds(SKCanvas canvas, float x, float y, float size, int count, string colour, string head, int seed)
    {
        for (int i = 0; i < count; i++)
        {
            // Spreads the reeds from -1 to 1: five give -1, -0.5, 0, 0.5 and 1. A single reed
            // needs its own case, as 0 / 0 would put NaN into the path.
            float share = count == 1 ? 0 : (float)i / (count - 1) * 2 - 1;
            float height = size * (0.62f + 0.38f * MathF.Abs(MathF.Sin(i * 2.4f + seed)));
            float lean = share * size * 0.34f + MathF.Sin(i * 1.7f + seed) * size * 0.06f, foot = x + share * size * 0.2f;
            (float tipX, float tipY) = (foot + lean, y - height);
            // Reeds 1, 4, 7 and so on are a thin stem with a head; the others are blades. A bundle
            // of one is therefore a blade.
            if (i % 3 == 1)
            {
                Line(canvas, colour, size * 0.022f, FormattableString.Invariant($"M{foot} {y} Q{foot + lean * 0.2f} {y - height * 0.6f} {tipX} {tipY}"));
                // The head starts just below the tip and shifts back against the lean as it goes
                // down, to follow the bent stem.
                Lay(canvas, head, Limb(tipX - lean * 0.02f, tipY + size * 0.02f, size * 0.034f, tipX - lean * 0.16f, tipY + size * 0.17f, size * 0.0342f), size * 0.016f);
                continue;
            }

            float width = size * 0.035f;
            // Two curves rise from either side of the foot and meet in the tip, so the blade
            // narrows to a point.
            Lay(canvas, colour, FormattableString.Invariant(
                $"M{foot - width} {y} Q{foot + lean * 0.1f - width} {y - height * 0.6f} {tipX} {tipY} Q{foot + lean * 0.3f + width} {y - height * 0.5f} {foot + width} {y} Z"), size * 0.014f);
        }
    }

    /// <summary>Boards that run away from the viewer, between two heights.</summary>
    public static void Boards(SKCanvas canvas, string seam, float top, float bottom, float step)
    {
        // They meet far behind, at eye level.
        const float far = -115;
        for (int i = -14; i <= 14; i++)
        {
            // Scales x by the distance from the meeting point, so each seam, drawn on upwards,
            // would pass through (0, -115). With top 0 and bottom 115 the factor is 2, and a seam
            // at 40 ends at 80. Top must not be -115, as that would divide by zero.
            float x = i * step, below = x * (bottom - far) / (top - far);
            Line(canvas, seam, 1.8f, FormattableString.Invariant($"M{x} {top} L{below} {bottom}"));
        }
    }
}
