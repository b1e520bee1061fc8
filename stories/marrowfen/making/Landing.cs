/*
 * Builds the paper set of an outdoor scene and writes it. Write adds named pieces to a far and a
 * near page, each with a box and a painter, and leaves the larger drawings to Tower, Lamp and
 * StandingReeds. Depths fall from 5 for the village to -1.8 for the reeds at the edges, which
 * stand in front. The painters work in the coordinates of the scene, with y growing downwards, and
 * what they paint later covers what came before. The call to set.Write has to stay behind the last
 * Add.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;
using static Lyrra.Workshop.Drawing.Scenery;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>Outside the weather office: planks over the fen, the village behind, and the crooked tower.</summary>
internal static class Landing
{
    private const string Plank = "#94604a", PlankLight = "#b0775a", Seam = "#744636", Pile = "#553349", Water = "#3a2c5e";

    public static void Write(string content)
    {
        var set = new PaperSet("marrowfen/sets/landing");
        set.Page("far", 1.4f);
        set.Add("village", 5, (-480, -190, 480, -60), canvas =>
        {
            // The ground runs to 540 on both sides, past the box at 480, so neither of its ends
            // comes into view.
            Lay(canvas, "#6a477f", Ground(-540, 540, -122, 20, 9, 2), 4);
            ReadOnlySpan<(float X, float Y, float Size)> houses =
                [(-396, -118, 0.9f), (-352, -124, 1.2f), (-306, -116, 0.8f), (-262, -121, 1.05f), (-8, -116, 0.75f), (34, -122, 1.1f), (80, -117, 0.85f), (130, -122, 1), (420, -120, 1.1f), (462, -116, 0.8f)];
            // Counts with an index because that is also the seed of the house: a house put into
            // the middle of the list changes the look of those after it. The list leaves a gap
            // from -262 to -8, around the far gleam, and one from 130 to 420, where the tower
            // stands in front.
            for (int i = 0; i < houses.Length; i++)
            {
                (float x, float y, float size) = houses[i];
                House(canvas, x, y, size, -92, "#5a3f76", "#44305f", i);
            }

            // The walkways between the houses.
            Line(canvas, "#44305f", 2.6f, "M-420 -117 L-240 -117 M-30 -115 L160 -115 M400 -117 L500 -117");
            // Laid after the houses. Their common -92 lies just below this bank's -94, so their
            // lower ends are behind it.
            Lay(canvas, "#4d3a70", Ground(-540, 540, -94, 40, 2, 5), 3);
        });

        set.Add("fen", 3, (-480, -110, 480, 0), canvas =>
        {
            foreach ((float x, float y, float size, int seed) in (ReadOnlySpan<(float, float, float, int)>)[(-432, -50, 62, 1), (-250, -46, 44, 2), (30, -48, 40, 3), (118, -46, 54, 4), (448, -50, 60, 6)])
                Reeds(canvas, x, y, size, 9, "#57456f", "#8b5a62", seed);
            // The bank comes after the reeds, which start between -50 and -46, so it hides where
            // they grow from.
            Lay(canvas, "#43336a", Ground(-540, 540, -50, 60, 4, 1), 4, inside =>
            {
                foreach ((float x, float y, float width) in (ReadOnlySpan<(float, float, float)>)[(-300, -32, 40), (140, -28, 36), (330, -34, 50)]) Strip(inside, "#5b4680", x, y, width);
            });
        });
        // The water reflects the lights of the sky in strips. Each weather colours them.
        set.Add("far-gleam", (-200, -92, 20, -60), canvas =>
        {
            // The widest strip runs from -187 to -3 and fits the box from -200 to 20. A longer one
            // needs a wider box.
            foreach ((float x, float y, float width) in (ReadOnlySpan<(float, float, float)>)[(-95, -88, 92), (-104, -80, 66), (-84, -73, 78), (-98, -65, 44), (-40, -82, 30), (-160, -74, 26)])
                Strip(canvas, "#ffffff", x, y, width);
        });
        // Like the far gleam, this piece is given no depth and is plain white, so it brings no
        // colour of its own to the tint.
        set.Add("near-gleam", (-164, -40, -34, -16), canvas =>
        {
            foreach ((float x, float y, float width) in (ReadOnlySpan<(float, float, float)>)[(-100, -36, 60), (-80, -26, 44), (-124, -20, 30)]) Strip(canvas, "#ffffff", x, y, width);
        });

        set.Page("near", 1.7f);
        set.Add("tower", 1.6f, (196, -352, 470, -6), Tower);
        // Painted from back to front: water, piles, the beam over their heads, then the planks.
        // Beam and planks run to 560 on both sides, beyond the box at 480, so they don't end in
        // view.
        set.Add("planks", 0.3f, (-480, -26, 480, 215), canvas =>
        {
            // Dark water, on which the words stand.
            Cut(canvas, "#251b42", Box(-560, 40, 560, 300), inside =>
            {
                foreach ((float x, float y, float width) in (ReadOnlySpan<(float, float, float)>)[(-330, 96, 50), (-90, 84, 70), (-70, 104, 40), (210, 92, 60), (380, 112, 44), (-250, 132, 60), (60, 140, 80)])
                    Fill(inside, "#33265a", Limb(x - width, y, 2.4f, x + width, y, 2.41f));
            });
            foreach (float x in (ReadOnlySpan<float>)[-420, -252, -84, 84, 252, 420])
            {
                // The part below 92 is darker, as if wet, and the curve under it marks where the
                // pile meets the water. The head at 40 goes behind the beam that is laid next.
                Lay(canvas, Pile, Limb(x, 40, 11, x + 2, 118, 11.1f), 5, inside => Fill(inside, "#3c2440", Box(x - 20, 92, x + 20, 140)));
                Line(canvas, "#3d2e66", 2.4f, FormattableString.Invariant($"M{x - 20} 122 C{x - 10} 127 {x + 14} 127 {x + 24} 122"));
            }

            Lay(canvas, Seam, Box(-560, 40, 560, 60), 5, inside => Line(inside, "#5f382f", 2, "M-500 50 L-210 50 M-190 51 L120 50 M140 51 L500 50"));
            Lay(canvas, Plank, "M-560 -18 L560 -18 L560 44 L-560 44 Z", 5, inside =>
            {
                // Every third board is lighter. The factor 1.64 spreads the boards from x 0
                // towards the viewer, from 50 wide at the back to 82 in front: board 3 goes from
                // 150 to 200 at the top and from 246 to 328 at the bottom. Boards gets the same
                // -18, 44 and 50 in the next step, so change them together.
                for (int i = -9; i <= 9; i += 3) Fill(inside, "#9c684f", FormattableString.Invariant($"M{i * 50} -18 L{i * 50 + 50} -18 L{(i * 50 + 50) * 1.64f} 44 L{i * 50 * 1.64f} 44 Z"));
                Boards(inside, Seam, -18, 44, 50);
                Fill(inside, PlankLight, Box(-560, -18, 560, -13));
                // Each pair is the left corner of a knot 16 wide, drawn as two curves, with a
                // short line of grain on either side. The small letters in the path count from the
                // point before.
                foreach ((float x, float y) in (ReadOnlySpan<(float, float)>)[(-360, 4), (-212, 24), (-40, 8), (96, 28), (214, 2), (398, 20)]) Line(inside, Seam, 1.6f, FormattableString.Invariant($"M{x} {y} q8 -5 16 0 q-8 5 -16 0 M{x - 14} {y + 1} l10 -1 M{x + 20} {y} l12 1"));
            });
        });
        set.Add("lamp", 0.25f, (-404, -262, -294, 10), canvas =>
        {
            // Lamp draws from about -422 to -326. Moved by 24, it lies from -398 to -302, within
            // this box.
            canvas.Translate(24, 0);
            Lamp(canvas);
        });

        // The sack with the town's letters.
        set.Add("sack", 0.15f, (-20, -90, 76, 8), canvas =>
        {
            // Letters paints the sack at the size and place it has in the mixing room. Here a
            // point x, y lands at 0.48x - 178, 0.48y - 72: the corner 322, -40 of that room's box
            // comes to about -23, -91, close to the corner of this one. The shift stands before
            // the scaling, so it isn't shrunk itself.
            canvas.Translate(-178, -72);
            canvas.Scale(0.48f);
            Letters(canvas, "#b58a68", "#c9a27c", "#94694f");
        }, isProp: true);

        set.Add("left-reeds", -1.8f, (-480, -96, -330, 130), canvas =>
        {
            // The tall dark clump goes first, so that the shorter and lighter one stands in front
            // of it.
            StandingReeds(canvas, -448, 120, 205, 12, "#2f2550", "#6d3f4c", 3);
            StandingReeds(canvas, -384, 126, 128, 8, "#3b2d60", "#7b4752", 5);
        });
        set.Add("right-reeds", -1.8f, (336, -110, 480, 130), canvas =>
        {
            StandingReeds(canvas, 452, 120, 215, 12, "#2f2550", "#6d3f4c", 1);
            StandingReeds(canvas, 394, 128, 118, 8, "#3b2d60", "#7b4752", 7);
        });
        set.Write(content);
    }

    /// <summary>Reeds that come out of the water. High windows show where.</summary>
    private static void StandingReeds(SKCanvas canvas, float x, float y, float size, int count, string colour, string head, int seed)
    {
        // Half the width of the clump at the water. It grows with the reeds: size 205 gives 51.
        float half = size * 0.2f + 10;
        canvas.Save();
        // The clip keeps what lies up to 200 to each side and 300 above y, and ends below in a
        // shallow bow that dips to y - 1, so the reeds aren't cut off straight. For size 128 half
        // is 35.6, which Invariant writes with a point; under a culture with a decimal comma, the
        // path would read it as two numbers.
        using (SKPath above = SKPath.ParseSvgPathData(FormattableString.Invariant($"M{x - 200} {y - 300} L{x + 200} {y - 300} L{x + 200} {y - 12} L{x + half} {y - 12} Q{x} {y + 10} {x - half} {y - 12} L{x - 200} {y - 12} Z")))
            canvas.ClipPath(above, antialias: true);
        Reeds(canvas, x, y, size, count, colour, head, seed);
        canvas.Restore();
        // Drawn after Restore, or the clip would cut it. It dips to y - 1.5 and follows the cut
        // closely, so the line hides that edge, and it goes on for 8 more at each end.
        Line(canvas, "#3d2e66", 2.4f, FormattableString.Invariant($"M{x - half - 8} {y - 15} Q{x} {y + 12} {x + half + 8} {y - 15}"));
    }

    /// <summary>
    /// The width counts to each side of x, so a strip is twice as long: -100 with a width of 60
    /// runs from -160 to -40.
    /// </summary>
    private static void Strip(SKCanvas canvas, string colour, float x, float y, float width) => Fill(canvas, colour, Limb(x - width, y, 1.9f, x + width, y, 1.91f));

    /// <summary>Three floors that don't agree on what is upright, and the pipe that leads away to the east.</summary>
    private static void Tower(SKCanvas canvas)
    {
        const string roof = "#33264f", frame = "#4b3156";
        // The lean moves only the foot of a leg. The feet go down to 20, though the box stops at
        // -6; the planks stand in front from -18 and hide that end.
        foreach ((float x, float lean) in (ReadOnlySpan<(float, float)>)[(244, -5), (284, 3), (330, -2), (368, 5)]) Line(canvas, frame, 8, FormattableString.Invariant($"M{x} -40 L{x + lean} 20"));
        Line(canvas, frame, 5, "M240 -34 L334 4 M372 -34 L284 4");

        // Runs to 540, past the box at 470, so the pipe has no end in the picture.
        Lay(canvas, "#3f7f7c", "M360 -82 L540 -82 L540 -56 L360 -56 Z", 4, inside =>
        {
            Fill(inside, "#5ba39a", Box(360, -82, 540, -76));
            foreach (float x in (ReadOnlySpan<float>)[392, 446]) Lay(inside, "#2f6566", Box(x, -90, x + 9, -50), 3);
        });

        // From the top down: each floor stands on the eaves of the one below.
        Lay(canvas, "#8a4a5e", "M262 -236 L272 -300 L336 -308 L344 -236 Z", 5, inside => Boards(inside, "#7b4056", (262, 344), (-308, -236)));
        Window(canvas, 304, -266, 13, -5);
        Lay(canvas, roof, "M252 -296 L296 -350 C300 -354 306 -354 309 -350 L356 -306 C330 -300 280 -294 252 -296 Z", 5, inside => Shingles(inside, 240, 360, -352, -294));
        Lay(canvas, "#6f3f60", "M236 -146 L244 -232 L360 -238 L356 -146 Z", 5, inside => Boards(inside, "#623656", (232, 364), (-240, -146)));
        Window(canvas, 272, -188, 15, 3);
        Window(canvas, 326, -192, 15, 3);
        Lay(canvas, roof, "M226 -226 L252 -254 L350 -256 L374 -232 C330 -226 270 -222 226 -226 Z", 5, inside => Shingles(inside, 220, 380, -258, -222));
        Lay(canvas, "#8a4a5e", "M232 -34 L226 -142 L372 -146 L376 -34 Z", 5, inside => Boards(inside, "#7b4056", (222, 380), (-148, -34)));
        Lay(canvas, roof, "M212 -134 L236 -162 L364 -166 L390 -142 C340 -134 262 -130 212 -134 Z", 5, inside => Shingles(inside, 206, 396, -168, -130));

        // The door of the office, and a round window beside it.
        Lay(canvas, frame, "M258 -34 L256 -94 C256 -116 304 -118 304 -94 L304 -34 Z", 4, inside =>
        {
            Fill(inside, "#d9794c", "M264 -34 L262 -92 C262 -108 298 -110 298 -92 L298 -34 Z");
            Line(inside, "#b55f3d", 2, "M274 -34 L274 -104 M286 -34 L286 -104");
            Fill(inside, Light, Circle(280, -84, 7));
            Fill(inside, Brass, Circle(293, -62, 2.6f));
        });
        Window(canvas, 340, -84, 16, -2);
        // Comes after the door and the wall, and from -38 to -28 it covers the lower edges of both
        // at -34.
        Lay(canvas, frame, "M222 -38 L386 -38 L386 -28 L222 -28 Z", 4);

        // The funnel that the office blows the weather out of.
        Lay(canvas, "#3f7f7c", "M324 -312 L326 -336 L340 -338 L342 -306 Z", 3);
        Lay(canvas, "#5ba39a", "M316 -348 L350 -350 L342 -334 L324 -333 Z", 3);

        // Draws a seam every 13 units, the first 12 below the top, each rising by 2 to the right:
        // -308 to -236 gives five, from -296 to -244. They start and end 8 outside the given x
        // range, to reach slanting walls. Within Tower this function hides the other Boards, which
        // Write calls for the floor with different arguments.
        static void Boards(SKCanvas canvas, string seam, (float From, float To) x, (float From, float To) y)
        {
            for (float at = y.From + 12; at < y.To; at += 13) Line(canvas, seam, 1.6f, FormattableString.Invariant($"M{x.From - 8} {at} L{x.To + 8} {at - 2}"));
        }

        // Rows are 11 apart and shingles 14 wide. Odd rows start 7 further left, so the joints
        // alternate and no gap opens at the left edge. From -352 to -294 there are six rows.
        static void Shingles(SKCanvas canvas, float left, float right, float top, float bottom)
        {
            for (int row = 0; top + row * 11 < bottom; row++)
            {
                for (float x = left - row % 2 * 7; x < right; x += 14) Line(canvas, "#463566", 1.5f, FormattableString.Invariant($"M{x} {top + row * 11} q7 9 14 0"));
            }
        }

        // The size is a measure for the whole window and not its width. The frame reaches 0.86 of
        // it sideways and 1.1 up and down, the pane 0.64 and 0.88, so the rim is 0.22 all round,
        // or 3.3 for size 15. The turn goes about the window's own middle, which therefore stays
        // at x, y.
        static void Window(SKCanvas canvas, float x, float y, float size, float turn)
        {
            canvas.Save();
            canvas.RotateDegrees(turn, x, y);
            Lay(canvas, "#3d2950", Box(x - size * 0.86f, y - size * 1.1f, x + size * 0.86f, y + size * 1.1f), 3);
            Fill(canvas, Light, Box(x - size * 0.64f, y - size * 0.88f, x + size * 0.64f, y + size * 0.88f));
            Fill(canvas, "#ffe3a6", FormattableString.Invariant($"M{x - size * 0.64f} {y + size * 0.2f} L{x + size * 0.3f} {y - size * 0.88f} L{x - size * 0.64f} {y - size * 0.88f} Z"));
            Line(canvas, "#3d2950", 2, FormattableString.Invariant($"M{x} {y - size} L{x} {y + size} M{x - size * 0.8f} {y - size * 0.1f} L{x + size * 0.8f} {y - size * 0.1f}"));
            canvas.Restore();
        }
    }

    /// <summary>
    /// The lantern is put together from the shade down. The base plate starts at -161 and so covers
    /// the lower ends of the glass and its bars at -160. The board comes after the post, because it
    /// hangs in front of it.
    /// </summary>
    private static void Lamp(SKCanvas canvas)
    {
        Lay(canvas, Pile, Limb(-392, -210, 6, -390, 2, 8), 4);
        Lay(canvas, "#6a4258", "M-406 4 L-402 -10 L-378 -10 L-374 4 Z", 4);
        Line(canvas, Pile, 6, "M-391 -206 C-384 -236 -352 -240 -344 -224");
        Line(canvas, Brass, 2.4f, "M-344 -224 L-344 -212");
        Lay(canvas, "#33264f", "M-362 -196 L-352 -212 L-336 -212 L-326 -196 Z", 3);
        Lay(canvas, Light, "M-358 -196 L-330 -196 L-334 -160 L-354 -160 Z", 3, inside => Fill(inside, "#fff0c2", Oval(-344, -174, 6, 11)));
        Line(canvas, "#33264f", 2.4f, "M-350 -196 L-349 -160 M-338 -196 L-339 -160");
        Lay(canvas, "#33264f", "M-358 -161 L-330 -161 L-334 -153 L-354 -153 Z", 3);
        // The duty list.
        Lay(canvas, "#7b4a4a", "M-422 -128 L-362 -132 L-360 -62 L-420 -58 Z", 4);
        Lay(canvas, Cream, "M-414 -120 L-369 -123 L-367 -70 L-412 -67 Z", 3, inside => Line(inside, "#a8929a", 2, "M-406 -110 L-378 -112 M-406 -100 L-384 -101 M-405 -90 L-376 -92 M-405 -80 L-388 -81"));
        // Sits over the middle of the post, which leans from -392 at the top to -390 at the foot.
        Pin(canvas, -391, -119, 2.6f);
    }
}
