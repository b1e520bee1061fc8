/*
 * Paints the sky, hills, floor and curtain of a paper theatre and stores each as a sprite of its
 * own. Write hands a size and a paint callback to its local function Layer, which makes the page,
 * writes it under demo/paper and then disposes of it. Within a layer the order of calls is the
 * depth: what is laid later covers what came before. House and Cloud supply shapes that are used
 * at several places.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;

namespace Lyrra.Workshop.Demo;

/// <summary>The small stage of the scene demo/cast, in four layers, to copy from for other sets. 100 are a unit, as for puppets.</summary>
internal static class PaperStage
{
    public static void Write(string content)
    {
        Layer("sky", 1100, 620, canvas =>
        {
            Fill(canvas, "#54407a", "M0 0 L1100 0 L1100 620 L0 620 Z");
            // Evening in cut sheets, each nearer to the sun than the one before.
            (string, float)[] rings = [("#6d4a86", 430), ("#8d5589", 340), ("#b5647f", 262), ("#d98069", 190), ("#f0a567", 124)];
            // The radii must fall from first to last. A larger disc laid later would hide the
            // smaller ones.
            foreach ((string colour, float radius) in rings) Lay(canvas, colour, Circle(550, 330, radius), 7);
            Lay(canvas, "#ffdf9e", Circle(550, 330, 74), 7);
            foreach ((float x, float y, float size) in (ReadOnlySpan<(float, float, float)>)[(120, 90, 1), (880, 130, 1.3f), (300, 180, 0.7f)])
                Lay(canvas, "#7d62a0", Cloud(x, y, size), 6);
        });
        Layer("hills", 1100, 320, canvas =>
        {
            // The outline runs 20 past the left, right and lower sides of the page, so that just
            // its upper edge shows.
            Lay(canvas, "#6a4a80", "M-20 190 C120 90 260 110 380 170 C520 240 640 120 800 110 C940 100 1040 160 1120 130 L1120 340 L-20 340 Z", 7);
            // The edge of the far hill is near y 122 here, and the stilts reach 50 below the given
            // point, to 168, so the house stands on that sheet.
            House(canvas, 236, 118, "#533a6c");
            House(canvas, 846, 96, "#533a6c");
            Lay(canvas, "#4c3565", "M-20 240 C160 180 300 250 460 236 C640 220 820 190 1120 250 L1120 340 L-20 340 Z", 7);
        });
        Layer("floor", 1100, 150, canvas => Cut(canvas, "#8a5a46", "M0 40 L1100 40 L1100 150 L0 150 Z", inside =>
        {
            Fill(inside, "#a06a50", "M0 40 L1100 40 L1100 50 L0 50 Z");
            // The 17 joints are 66 apart at the back and 84 at the front, which makes the floor
            // seem to come nearer. The middle one is upright at 550; the outermost on the right
            // runs from 1078 to 1222 and leaves the page.
            for (int i = -8; i <= 8; i++) Line(inside, "#6f4638", 2, FormattableString.Invariant($"M{550 + i * 66} 50 L{550 + i * 84} 150"));
        }));
        Layer("curtain", 1200, 600, canvas =>
        {
            foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            {
                canvas.Save();
                canvas.Translate(600, 0);
                canvas.Scale(side, 1);
                // A point is first moved by -28, then mirrored, then moved to the middle of the
                // page. The upper inner corner at 318 thus lands at 890 on the right and at 310 on
                // the left.
                canvas.Translate(-28, 0);
                Lay(canvas, "#7c2c45", "M640 -20 L318 -20 C312 160 322 300 372 396 C380 470 366 540 350 620 L640 620 Z", 5, inside =>
                    Line(inside, "#64213a", 7, """
                        M366 0 C362 160 376 300 404 390 M420 0 C418 160 424 300 436 390 M476 0 L474 400
                        M392 420 C400 480 396 540 386 620 M440 420 C446 480 446 540 440 620
                        """));
                // The band fills the gap between the upper folds, which end by y 400, and the
                // lower ones, which start at 420.
                Lay(canvas, "#d9a648", "M366 384 C390 398 430 400 640 398 L640 412 C430 416 388 412 368 402 Z", 5);
                canvas.Restore();
            }

            const string valance = """
                M-20 -20 L1220 -20 L1220 60 C1150 128 1070 128 1000 66 C930 128 840 128 770 66 C710 122 650 122 600 66
                C550 122 490 122 430 66 C360 128 270 128 200 66 C130 128 50 128 -20 60 Z
                """;
            // Follows the hem of the valance 6 to 8 higher, so that the line, 7 wide, stays on the
            // sheet.
            const string fringe = """
                M-20 56 C50 120 130 120 200 60 C270 120 360 120 430 60 C490 114 550 114 600 60
                C650 114 710 114 770 60 C840 120 930 120 1000 60 C1070 120 1150 120 1220 56
                """;
            Lay(canvas, "#8f3550", valance, 8, inside => Line(inside, "#d9a648", 7, fringe));
        });

        void Layer(string name, int width, int height, Action<SKCanvas> paint)
        {
            using SKBitmap page = Page(width, height, paint);
            WriteSprite(content, $"demo/paper/{name}", page, Puppet.Unit);
        }
    }

    /// <summary>
    /// The given point is the left end, not the middle. At size 1 the curves end 132 to the right
    /// and 14 lower, and the flat base runs back at that height. The invariant format keeps decimal
    /// points, as a comma would split a number such as 33.8 in two.
    /// </summary>
    private static string Cloud(float x, float y, float size) => FormattableString.Invariant($"""
        M{x} {y} c0 {-20 * size} {26 * size} {-26 * size} {40 * size} {-14 * size}
        c{14 * size} {-26 * size} {58 * size} {-22 * size} {62 * size} {4 * size}
        c{24 * size} {-8 * size} {40 * size} {10 * size} {30 * size} {24 * size}
        L{x + 6 * size} {y + 14 * size} C{x - 4 * size} {y + 12 * size} {x - 4 * size} {y + 4 * size} {x} {y} Z
        """);

    /// <summary>On stilts, with a light in it.</summary>
    private static void House(SKCanvas canvas, float x, float y, string colour)
    {
        canvas.Save();
        canvas.Translate(x, y);
        // The stilts start at y 10 and are drawn first, so the body, which ends at 12, covers
        // their tops.
        Line(canvas, colour, 4, "M-16 10 L-18 50 M16 10 L18 50 M0 10 L0 50");
        Lay(canvas, colour, "M-24 12 L-20 -24 L-30 -24 L0 -58 L30 -24 L20 -24 L24 12 Z", 4, inside =>
            Fill(inside, "#ffcf7a", "M-7 -18 L7 -18 L7 -2 L-7 -2 Z"));
        canvas.Restore();
    }
}
