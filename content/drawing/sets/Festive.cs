/*
 * Composes two paper sets, one with two strings of lanterns and one with floes and icicles. For
 * each, a page is opened, pieces are added with a name, a number, bounds and a callback that draws
 * them, and the set is written last. Strings and icicles are drawn past the left and right bounds
 * or close to them, while heights have to fit: whoever lowers a string must lower its bounds too.
 */
using System;
using SkiaSharp;
using static Lyrra.Content.Drawing.Outline;
using static Lyrra.Content.Drawing.Paper;
using static Lyrra.Content.Drawing.Scenery;

namespace Lyrra.Content.Drawing;

/// <summary>What comes onto the landing stage: lanterns for a feast, and ice for a cold day.</summary>
internal static class Festive
{
    private const string Frost = "#dfeafa", Ice = "#b4cdf0";

    public static void Write(string content)
    {
        var feast = new PaperSet("marrowfen/sets/feast");
        feast.Page("lanterns", 1.45f);
        // The string ends 20 and 10 outside the bounds, so its ends don't show. Its middle lantern
        // hangs at -236 + 56 = -180 and reaches some 29 further down at half size, just within
        // -150.
        feast.Add("far-string", 2.4f, (-480, -250, 240, -150), canvas => String(canvas, -500, 250, -236, 56, 11, 0.5f, 3));
        feast.Add("string", 0.8f, (-480, -352, 480, -222), canvas => String(canvas, -470, 470, -352, 62, 9, 1, 0));
        feast.Write(content);

        var frozen = new PaperSet("marrowfen/sets/frozen");
        frozen.Page("ice", 1.3f);
        frozen.Add("floes", 2.9f, (-480, -92, 480, -26), canvas =>
        {
            foreach ((float x, float y, float width, int seed) in (ReadOnlySpan<(float, float, float, int)>)[(-330, -40, 92, 1), (-150, -48, 70, 2), (-10, -38, 84, 3), (150, -46, 60, 4), (392, -42, 90, 5), (-420, -62, 50, 6), (-60, -64, 46, 7), (70, -62, 40, 8)])
                Lay(canvas, seed > 5 ? "#93aadb" : Ice, Blob(x, y, width, width * 0.085f, seed, 0.06f), 2.4f);
        });
        frozen.Add("icicles", 0.28f, (-480, -30, 480, 92), canvas =>
        {
            var snow = new System.Text.StringBuilder("M-560 -26 ");
            // The upper edge is straight at -26 and this wavy one hangs below it, between about
            // -17.4 and -8.6.
            for (int x = -560; x <= 560; x += 8) snow.Append(FormattableString.Invariant($"L{x} {-13 + MathF.Sin(x * 0.05f) * 2.4f + MathF.Sin(x * 0.13f) * 2} "));
            Lay(canvas, Frost, snow.Append("L560 -26 Z").ToString(), 3);
            var teeth = new System.Text.StringBuilder("M-560 40 ");
            for (int i = 0; i < 75; i++)
            {
                // Lengths run from 8 to at most 50, and the first is 8, as its sine is 0. Teeth
                // stand 15 apart and the last ends at 563, short of the closing corner at 565.
                float x = -560 + i * 15, length = 8 + MathF.Pow(MathF.Abs(MathF.Sin(i * 2.3f) * MathF.Cos(i * 0.7f)), 1.4f) * 42;
                teeth.Append(FormattableString.Invariant($"L{x + 2} 47 Q{x + 6} 50 {x + 7.5f} {48 + length} Q{x + 9} 50 {x + 13} 47 "));
            }

            Lay(canvas, Frost, teeth.Append("L565 40 Z").ToString(), 3);
        });
        frozen.Write(content);
    }

    /// <summary>Lanterns on a string that hangs through.</summary>
    private static void String(SKCanvas canvas, float left, float right, float top, float sag, int count, float size, int seed)
    {
        // A quadratic curve comes only halfway to its control point, so twice the sag there makes
        // the string hang by exactly sag in the middle.
        Line(canvas, "#2f2550", 2.6f * size + 0.4f, FormattableString.Invariant($"M{left} {top} Q{(left + right) / 2} {top + sag * 2} {right} {top}"));
        string[] colours = ["#f08a4b", "#e0566f", "#ffc45c", "#c2649c", "#f3a45a"], lights = ["#ffd08a", "#ff9fa2", "#fff0b4", "#f0a3c8", "#ffe0a0"];
        for (int i = 0; i < count; i++)
        {
            // The same curve as the string's, so each lantern hangs on it. The half step keeps
            // lanterns off the ends: with 11, the first share is 1/22.
            float share = (i + 0.5f) / count, x = left + (right - left) * share, y = top + sag * 4 * share * (1 - share);
            // Steps of 2 through 5 colours meet all of them before one returns: seed 3 gives 3, 0,
            // 2, 4, 1. The lights need as many entries, and the seed must not be negative.
            int colour = (i * 2 + seed) % colours.Length;
            // From here the lantern is drawn around its hook at (0, 0). Restore undoes this, or
            // the next one would be placed relative to it.
            canvas.Save();
            canvas.Translate(x, y);
            canvas.Scale(size);
            canvas.RotateDegrees(MathF.Sin(i * 2.1f + seed) * 5);
            Line(canvas, "#2f2550", 2, "M0 0 L0 9");
            // Open below: over a head, one would stay dry.
            Lay(canvas, "#7a4b2c", Limb(0, 30, 1.8f, 0, 56, 1.81f), 2);
            Lay(canvas, "#fff3cf", Blob(0, 42, 9, 11, i, 0.02f), 2);
            Lay(canvas, colours[colour], "M-34 40 C-34 0 34 0 34 40 Q28 34 22.6 40 Q17 34 11.3 40 Q6 34 0 40 Q-6 34 -11.3 40 Q-17 34 -22.6 40 Q-28 34 -34 40 Z", 3.4f, inside =>
            {
                Fill(inside, lights[colour], "M-11.3 44 C-12 20 -6 12 0 9 C6 12 12 20 11.3 44 Z");
                Line(inside, "#00000030", 1.4f, "M0 9 C-16 14 -23 26 -22.6 42 M0 9 C16 14 23 26 22.6 42");
            });
            Lay(canvas, Brass, Circle(0, 9, 3.4f), 2);
            canvas.Restore();
        }
    }
}
