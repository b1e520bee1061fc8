/*
 * Draws two sets of paper scenery, one for a feast and one for a frozen day, and writes each when
 * its last piece has been added. Each Add names a piece, gives the box it fills and an action that
 * paints it. The lanterns all come from one method: String hangs a row of them along a slack line,
 * and the same shape serves as umbrellas over the guests and, much larger, as the one that is
 * pulled down. The guests stand in a single table, read once by Paint for their figures and once
 * for their umbrellas, so both stay together when one is moved.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;
using static Lyrra.Workshop.Drawing.Scenery;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>Lanterns and guests for a feast on the landing stage, and ice for a cold day.</summary>
internal static class Festive
{
    private const string Frost = "#dfeafa", Ice = "#b4cdf0";

    /// <summary>
    /// The two belong together by their index: a lantern of _colours[1] shines with _lights[1].
    /// Lantern wraps the index by the length of the first for both, so they need the same number of
    /// entries.
    /// </summary>
    private static readonly string[] _colours = ["#f08a4b", "#e0566f", "#ffc45c", "#c2649c", "#f3a45a"], _lights = ["#ffd08a", "#ff9fa2", "#fff0b4", "#f0a3c8", "#ffe0a0"];

    /// <summary>Guests who look on from boats, where the players leave a gap. The feet of all are below the edge of the planks.</summary>
    private static readonly (float X, float Y, float Size, Guest Kind, string Colour)[] _guests =
    [
        (-268, -46, 1.1f, Guest.Duck, "#a58fb8"), (-236, -38, 0.95f, Guest.Frog, "#6f9a7c"), (-206, -43, 1, Guest.Mole, "#7d5f78"),
        (-104, -36, 0.75f, Guest.Frog, "#7fa582"), (-82, -40, 0.8f, Guest.Duck, "#c7a9b4"), (-60, -35, 0.7f, Guest.Mole, "#8d6a74"),
        (76, -44, 1, Guest.Mole, "#6d5878"), (107, -38, 0.95f, Guest.Duck, "#8f86b4"), (140, -46, 1.1f, Guest.Frog, "#648f80"), (170, -37, 0.75f, Guest.Duck, "#c0a4b8"),
    ];

    private enum Guest { Duck, Frog, Mole }

    public static void Write(string content)
    {
        var feast = new PaperSet("marrowfen/sets/feast");
        feast.Page("lanterns", 1.4f);
        feast.Add("far-string", 2.4f, (-480, -250, 240, -150), canvas => String(canvas, -500, 250, -236, 56, 11, 0.5f, 3));
        feast.Add("string", 0.8f, (-480, -352, 480, -222), canvas => String(canvas, -470, 470, -352, 62, 9, 1, 0));
        feast.Page("party", 1.1f);
        feast.Add("guests", 1.2f, (-302, -76, 200, -8), canvas =>
        {
            // Later guests cover earlier ones, and the boats are laid after all of them to hide
            // their lower halves. Each row of the table sits in one boat: a guest moved past the
            // ends given below would float beside it.
            foreach ((float x, float y, float size, Guest kind, string colour) in _guests) Paint(canvas, x, y, size, kind, colour);
            // The guests' boats.
            foreach ((float left, float right, string colour) in (ReadOnlySpan<(float, float, string)>)[(-300, -176, "#5d3c5e"), (-126, -38, "#6d4460"), (46, 198, "#5d3c5e")])
                Lay(canvas, colour, FormattableString.Invariant($"M{left} -30 C{left + 20} -26 {right - 20} -26 {right} -30 L{right - 14} 10 L{left + 14} 10 Z"), 3, inside => Fill(inside, "#8a5a6c", Box(left, -32, right, -25)));
        });
        // Put into place by the template: what the first rain makes of the lanterns, and what is seen far away then.
        feast.Add("umbrellas", (-298, -106, 198, -42), canvas =>
        {
            // The y of a lantern is where it hangs, 50 above the middle of the head for a guest of
            // size 1. At 0.62 its handle ends 35 below that, so it stops 15 above the middle, just
            // over the head. The turn is -7 and 7 by turns, and everything grows with the guest.
            for (int i = 0; i < _guests.Length; i++) Lantern(canvas, _guests[i].X + 2, _guests[i].Y - 50 * _guests[i].Size, _guests[i].Size * 0.62f, i % 2 * 14 - 7, i + 1);
        });
        feast.Add("pulled-down", (-84, -440, 84, -188), canvas =>
        {
            // The string comes from above the box and ends at -304, behind the brass knob: that
            // lies 9 below the lantern's own origin, and 9 times 2.3 from -326 is about -305.
            Line(canvas, "#2f2550", 3.4f, "M0 -520 L0 -304");
            Lantern(canvas, 0, -326, 2.3f, 0, 1);
        });
        feast.Add("home", (-70, -130, 70, 6), canvas =>
        {
            // The sun stands over three roofs, and one of them is red.
            foreach ((float lean, float width) in (ReadOnlySpan<(float, float)>)[(-34, 16), (-8, 20), (20, 16), (44, 12)])
                Fill(canvas, "#38ffe9a6", FormattableString.Invariant($"M{lean * 0.4f - 5} -122 L{lean * 0.4f + 5} -122 L{lean + width} 0 L{lean - width} 0 Z"));
            Lay(canvas, "#ffd869", Blob(0, -112, 17, 17, 4, 0.012f), 3);
            Lay(canvas, "#e0b066", Blob(2, 0, 62, 9, 4, 0.03f), 2);
            House(canvas, -34, -12, 0.7f, -4, "#c98a5c", "#8a5a58", 1);
            House(canvas, 4, -14, 0.95f, -4, "#f3c98a", "#e0433c", 3);
            House(canvas, 38, -11, 0.65f, -4, "#c98a5c", "#8a5a58", 5);
        });
        feast.Write(content);

        var frozen = new PaperSet("marrowfen/sets/frozen");
        frozen.Page("ice", 1.2f);
        frozen.Add("floes", 2.9f, (-480, -92, 480, -26), canvas =>
        {
            // The floes with a seed above 5 are those that lie furthest up, at -62 and -64, and
            // are taken for distant ones in a darker blue. The seed also shapes the outline, so a
            // new number changes the form of a floe as well.
            foreach ((float x, float y, float width, int seed) in (ReadOnlySpan<(float, float, float, int)>)[(-330, -40, 92, 1), (-150, -48, 70, 2), (-10, -38, 84, 3), (150, -46, 60, 4), (392, -42, 90, 5), (-420, -62, 50, 6), (-60, -64, 46, 7), (70, -62, 40, 8)])
                Lay(canvas, seed > 5 ? "#93aadb" : Ice, Blob(x, y, width, width * 0.085f, seed, 0.06f), 2.4f);
        });
        frozen.Add("icicles", 0.28f, (-480, -30, 480, 92), canvas =>
        {
            var snow = new System.Text.StringBuilder("M-560 -26 ");
            // The lower edge of the snow. Two waves of different length keep it from repeating
            // visibly, between about -17 and -9, and without chance the picture comes out the same
            // each time.
            for (int x = -560; x <= 560; x += 8) snow.Append(FormattableString.Invariant($"L{x} {-13 + MathF.Sin(x * 0.05f) * 2.4f + MathF.Sin(x * 0.13f) * 2} "));
            Lay(canvas, Frost, snow.Append("L560 -26 Z").ToString(), 3);
            var teeth = new System.Text.StringBuilder("M-560 40 ");
            for (int i = 0; i < 75; i++)
            {
                // One icicle every 15, from -560 to 563, wider than the box on both sides. The
                // length lies between 8 and 50; the power of 1.4 presses the smaller values down,
                // so short ones outnumber the long. The first has a sine of 0 and hangs down to
                // 56.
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
        // A curve of this kind reaches only half way to its control point, so twice the sag is
        // given for the string to hang through by the sag itself.
        Line(canvas, "#2f2550", 2.6f * size + 0.4f, FormattableString.Invariant($"M{left} {top} Q{(left + right) / 2} {top + sag * 2} {right} {top}"));
        for (int i = 0; i < count; i++)
        {
            // The same curve worked out for one lantern, so that it hangs on the string: for nine
            // lanterns from -470 to 470 the fifth has a share of 0.5 and hangs at 0, the full 62
            // below -352. The half keeps the first and the last away from the ends.
            float share = (i + 0.5f) / count, x = left + (right - left) * share, y = top + sag * 4 * share * (1 - share);
            // Steps of two through five colours give 0, 2, 4, 1, 3, so neighbours differ and each
            // colour has its turn. The seed shifts both the colours and the tilt, which stays
            // within 5 degrees.
            Lantern(canvas, x, y, size, MathF.Sin(i * 2.1f + seed) * 5, i * 2 + seed);
        }
    }

    /// <param name="y">Of the string on which it hangs.</param>
    private static void Lantern(SKCanvas canvas, float x, float y, float size, float turn, int colour)
    {
        // The origin is moved to the string before scaling and turning, so a lantern swings about
        // the point where it hangs. The colour must not be negative, as the remainder would then
        // be no index.
        canvas.Save();
        canvas.Translate(x, y);
        canvas.Scale(size);
        canvas.RotateDegrees(turn);
        Line(canvas, "#2f2550", 2, "M0 0 L0 9");
        // Open below: over a head, one would stay dry.
        Lay(canvas, "#7a4b2c", Limb(0, 30, 1.8f, 0, 56, 1.81f), 2);
        Lay(canvas, "#fff3cf", Blob(0, 42, 9, 11, colour, 0.02f), 2);
        // Covers the upper part of the handle and of the light, whose lower ends show beneath the
        // scallops.
        Lay(canvas, _colours[colour % _colours.Length], "M-34 40 C-34 0 34 0 34 40 Q28 34 22.6 40 Q17 34 11.3 40 Q6 34 0 40 Q-6 34 -11.3 40 Q-17 34 -22.6 40 Q-28 34 -34 40 Z", 3.4f, inside =>
        {
            Fill(inside, _lights[colour % _colours.Length], "M-11.3 44 C-12 20 -6 12 0 9 C6 12 12 20 11.3 44 Z");
            Line(inside, "#30000000", 1.4f, "M0 9 C-16 14 -23 26 -22.6 42 M0 9 C16 14 23 26 22.6 42");
        });
        Lay(canvas, Brass, Circle(0, 9, 3.4f), 2);
        canvas.Restore();
    }

    /// <param name="y">Of the middle of the head.</param>
    private static void Paint(SKCanvas canvas, float x, float y, float size, Guest kind, string colour)
    {
        canvas.Save();
        canvas.Translate(x, y);
        canvas.Scale(size);
        // The body begins 6 below the middle of the head and is laid first, so the head hides its
        // upper edge.
        Lay(canvas, colour, "M-13 36 C-16 14 -9 6 0 6 C9 6 16 14 13 36 Z", 2);
        if (kind == Guest.Frog)
        {
            foreach (float side in (ReadOnlySpan<float>)[-8, 8]) Lay(canvas, colour, Circle(side, -9, 6), 2);
        }

        Lay(canvas, colour, kind == Guest.Frog ? Oval(0, 0, 16, 10) : Oval(0, -1, 12, 12.5f), 2);
        // A frog's eyes sit on the two bumps laid above, 8 to each side and over the edge of its
        // flat head; the other guests have theirs closer together and on the face.
        float eyes = kind == Guest.Frog ? 8 : 4.6f, height = kind == Guest.Frog ? -10 : -4;
        foreach (float side in (ReadOnlySpan<float>)[-eyes, eyes])
        {
            Fill(canvas, "#fbf3e4", Circle(side, height, 3.5f));
            Fill(canvas, "#2b2142", Circle(side + 0.5f, height + 0.4f, 1.9f));
        }

        // The last branch is the frog's mouth. A new kind of guest would get it too, under a round
        // head, until it has a branch of its own.
        if (kind == Guest.Duck) Lay(canvas, "#e59a4a", "M-7 2 C-4 -1 4 -1 7 2 C6 7 -6 7 -7 2 Z", 1.4f);
        else if (kind == Guest.Mole) Lay(canvas, "#e58f93", Oval(0, 3, 4, 3), 1.4f);
        else Line(canvas, "#3f5d52", 1.4f, "M-8 3 C-4 6 4 6 8 3");
        canvas.Restore();
    }
}
