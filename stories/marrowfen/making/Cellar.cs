/*
 * Paints the cellar as a paper set of separate layers and writes it out. Write opens three pages,
 * for the background, the things in the room and the light, and gives each piece a box and a
 * callback that paints it; the wall, pipe and wheel have methods of their own for this. Jar draws
 * the empty jars of the vault, the shelves and the foreground alike. Several pieces only fit
 * because their numbers agree, such as the hole in the wall in front of the vault, or the small
 * shelf in PaintPipe under the two single jars.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;
using static Lyrra.Workshop.Drawing.Scenery;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>Below the water line: hundreds of empty jars, and a valve that is far too big to be overlooked.</summary>
internal static class Cellar
{
    private const string Stone = "#4a4677", Joint = "#3d3a66", Copper = "#3f7f7c", CopperLight = "#5ba39a", CopperDark = "#2f6566";

    /// <summary>The middle of the valve's wheel.</summary>
    private const float WheelX = 145, WheelY = -112;

    /// <summary>
    /// The number after a piece's name is its depth: it falls from 5 for the vault to -1.7 for the
    /// jars in front, so greater means farther away. The four numbers after it are left, top, right
    /// and bottom. Add names no page, so a piece belongs to the page opened last.
    /// </summary>
    public static void Write(string content)
    {
        var set = new PaperSet("marrowfen/sets/cellar");
        set.Page("back", 1.6f);
        set.Add("vault", 5, (-340, -330, 60, -20), canvas =>
        {
            // Painted beyond the piece's box on every side, so that no bare edge can show.
            Cut(canvas, "#221c42", Box(-400, -400, 120, 40));
            // More arches, and more jars, as far as one sees.
            (float, float, string)[] arches = [(150, 250, "#2c2651"), (112, 196, "#373062"), (76, 146, "#433a72"), (44, 100, "#54467f")];
            // The arches run from widest to narrowest around x -140, and each covers the middle of
            // the one before; in another order the small ones would vanish.
            foreach ((float half, float height, string colour) in arches)
            {
                // The invariant format keeps a decimal point in the path text, since a culture
                // with decimal commas would spoil the numbers. The straight sides end at 0.55 of
                // the height and the curve tops out at about 0.98 of it: 244 for the arch of 250.
                Lay(canvas, colour, FormattableString.Invariant($"M{-140 - half} 0 L{-140 - half} {-height * 0.55f} C{-140 - half} {-height * 1.12f} {-140 + half} {-height * 1.12f} {-140 + half} {-height * 0.55f} L{-140 + half} 0 Z"), 4);
                for (int side = -1; side <= 1; side += 2)
                {
                    for (int row = 0; row < 3; row++)
                    {
                        // Spacing and jar size shrink with the arch, which gives the depth. At
                        // half width 150 the rows stand at -30, -87 and -144; at 44 they are under
                        // 17 apart.
                        float y = -30 - row * half * 0.38f;
                        for (int i = 0; i < 2; i++) Jar(canvas, -140 + side * (half - 14 - i * half * 0.13f), y, half * 0.11f, half * 0.2f, "#7f86b8", 1.4f);
                    }
                }
            }

            Fill(canvas, Light, Circle(-140, -60, 7));
        });
        set.Add("wall", 2, (-480, -440, 480, 0), PaintWall);

        set.Page("things", 1.9f);
        set.Add("pipe", 0.9f, (-20, -440, 480, 0), PaintPipe);
        // The wheel turns around its middle.
        set.Add("wheel", 0.85f, (WheelX - 86, WheelY - 86, WheelX + 86, WheelY + 86), PaintWheel);
        set.Add("floor", 0.3f, (-480, -26, 480, 215), canvas =>
        {
            Cut(canvas, "#1f1838", Box(-560, 40, 560, 300), inside =>
            {
                for (int row = 0; row < 5; row++)
                {
                    // Odd rows shift by 33, half a tile, like brickwork. Tile 0 of row 1 spans 35
                    // to 96 across and 88 to 111 down, which leaves gaps of 5 and 3. For negative
                    // columns the remainder may be negative, but the test against 0 still picks
                    // every third tile.
                    for (int i = -8; i < 9; i++) Lay(inside, (i + row) % 3 == 0 ? "#2a2249" : "#261e43", Box(i * 66 + row % 2 * 33 + 2, 62 + row * 26, i * 66 + row % 2 * 33 + 63, 85 + row * 26), 2);
                }
            });
            Lay(canvas, "#46406f", Box(-560, 40, 560, 58), 5);
            Lay(canvas, "#625a92", "M-560 -18 L560 -18 L560 44 L-560 44 Z", 5, inside =>
            {
                // Every third board is lighter. Its lower edge is widened by 1.64 so that the
                // boards spread towards the viewer: the one from 198 to 264 at the back runs from
                // about 325 to 433 at the front. The width of 66 is also given to Boards below,
                // and both must change together.
                for (int i = -9; i <= 9; i += 3) Fill(inside, "#6a629b", FormattableString.Invariant($"M{i * 66} -18 L{i * 66 + 66} -18 L{(i * 66 + 66) * 1.64f} 44 L{i * 66 * 1.64f} 44 Z"));
                Boards(inside, "#4f4880", -18, 44, 66);
                Line(inside, "#4f4880", 1.8f, "M-560 -2 L560 -2 M-560 18 L560 18");
                Fill(inside, "#7d75ad", Box(-560, -18, 560, -14));
                // A puddle: something drips.
                Fill(inside, "#8fa6d6", Oval(236, 22, 56, 7));
                Fill(inside, "#a9bfe6", Oval(226, 20, 30, 3));
            });
        });
        // Warm, in the light of its own.
        set.Add("tuesday", 0.7f, (-4, -196, 52, -122), canvas =>
        {
            // Moves the jar, drawn from x -44 to -4, to 4 to 44. Its foot at -126 then rests on
            // the top edge of the little shelf in PaintPipe.
            canvas.Translate(48, 0);
            Lay(canvas, "#ffe6a6", "M-44 -126 L-44 -166 Q-44 -176 -34 -176 L-14 -176 Q-4 -176 -4 -166 L-4 -126 Z", 3, inside =>
            {
                Fill(inside, "#ffc04f", Blob(-24, -144, 17, 17, 2, 0.03f));
                Fill(inside, "#fff3cf", Circle(-24, -144, 9));
            });
            Lay(canvas, "#b5653f", Box(-40, -186, -8, -174), 3);
            Lay(canvas, Cream, Box(-36, -134, -12, -126), 2);
        }, isProp: true);

        // Stands on the same spot as the piece before, with its body from x 4 to 44 and its foot
        // at -126, so one can take the other's place without anything shifting.
        set.Add("open-jar", 0.7f, (-4, -176, 62, -122), canvas =>
        {
            Lay(canvas, "#c9b9a6", "M4 -126 L4 -166 Q4 -174 12 -175 L36 -175 Q44 -174 44 -166 L44 -126 Z", 3, inside =>
            {
                Fill(inside, "#8f7f92", Box(9, -168, 39, -130));
                Fill(inside, "#e6dcc6", Box(12, -164, 16, -138));
            });
            Lay(canvas, Cream, Box(12, -142, 36, -132), 2);
            // The jar's lid leans beside it.
            Lay(canvas, "#b5653f", "M47 -128 L54 -158 L61 -156 L55 -126 Z", 3);
        }, isProp: true);

        // High windows show more of what stands in front than low ones.
        set.Add("jars", -1.7f, (-480, -20, -335, 215), canvas =>
        {
            ReadOnlySpan<(float X, float Y, float Width, float Height)> jars = [(-452, 60, 30, 74), (-404, 84, 26, 58), (-366, 108, 20, 46), (-440, 130, 26, 56)];
            // All the blocks are laid before any jar, so each jar lies over them: the one standing
            // at y 130 reaches up in front of the block that begins at 60. The blocks run down to
            // 300, past the box, and show no lower edge.
            foreach ((float x, float y, float width, _) in jars) Lay(canvas, "#4a2943", Box(x - width - 7, y, x + width + 7, 300), 4, inside => Fill(inside, "#5b3450", Box(x - width - 7, y, x + width + 7, y + 7)));
            foreach ((float x, float y, float width, float height) in jars) Jar(canvas, x, y, width, height, "#6a6fa6", 4);
        });
        set.Add("barrel", -1.7f, (350, -36, 480, 215), canvas =>
        {
            // Reaches 500 and 300 where the box ends at 480 and 215, so the barrel's right and
            // lower edges stay out of the picture.
            Lay(canvas, "#5b3450", "M366 -20 C350 40 350 90 358 160 L370 300 L500 300 L500 -20 Z", 5, inside =>
            {
                for (int x = 380; x < 500; x += 24) Line(inside, "#4a2943", 2.4f, FormattableString.Invariant($"M{x} -24 C{x - 8} 40 {x - 8} 90 {x} 300"));
                foreach (float y in (ReadOnlySpan<float>)[8, 92, 176]) Fill(inside, "#35295a", Box(340, y, 510, y + 14));
            });
            Lay(canvas, "#6d4260", Oval(434, -20, 70, 12), 4);
        });
        // The light that was in the jar. It goes behind pipe and wheel.
        set.Page("light", 1);
        // Painted around its own origin, not where the jar stands, so whoever shows it has to
        // place it. The sheets shrink from 260 to 74, and the box leaves 2 to spare around the
        // longest rays.
        set.Add("shine", (-262, -262, 262, 262), canvas =>
        {
            Cut(canvas, "#d9804a", Star(0, 0, 20, 260, 0.68f));
            Lay(canvas, "#ee9f52", Star(0, 0, 20, 196, 0.69f), 4);
            Lay(canvas, "#f9bf62", Blob(0, 0, 108, 108, 2, 0.014f), 4);
            Lay(canvas, "#ffd981", Blob(0, 0, 74, 74, 4, 0.014f), 4);
        });
        set.Add("day", (-50, -50, 50, 50), canvas =>
        {
            Cut(canvas, "#ffc14a", Star(0, 0, 12, 50, 0.72f));
            Lay(canvas, "#ffeaa6", Blob(0, 0, 32, 32, 1, 0.01f), 4, inside => Line(inside, "#c97b33", 3, "M-12 -4 c3 -4 7 -4 9 0 M4 -4 c3 -4 7 -4 9 0 M-10 7 c6 7 14 7 20 0"));
        });
        // Has to stay last, as it writes out the pieces gathered by the calls above.
        set.Write(content);
    }

    /// <summary>
    /// The order matters here: first the lit brickwork, then the stone arch, then the hole cut
    /// through both, and last the shelves, which must not be erased.
    /// </summary>
    private static void PaintWall(SKCanvas canvas)
    {
        Cut(canvas, Stone, Box(-560, -480, 560, 40), inside =>
        {
            Bricks(inside, 0);
            // The two lit patches lie over each other, the brighter one smaller, and each repeats
            // the bricks in its own joint colour. As the grid is the same, the lines run on across
            // the edges.
            Lay(inside, "#5a5288", Blob(40, -190, 250, 210, 3, 0.014f), 4, lit => Bricks(lit, 1));
            Lay(inside, "#726196", Blob(30, -190, 160, 136, 5, 0.014f), 4, lit => Bricks(lit, 2));
        });
        // An arch into the dark.
        Lay(canvas, "#35305e", "M-306 20 L-306 -156 C-306 -330 26 -330 26 -156 L26 20 L-2 20 L-2 -150 C-2 -296 -278 -296 -278 -150 L-278 20 Z", 5, inside =>
        {
            // Fifteen joints fan over a half circle, from the right foot of the arch to the left.
            // At the crown, i 7, the line goes from (-140, -250) to (-140, -306), a little past
            // the stone at both ends, so no gap is left.
            for (int i = 0; i <= 14; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.PI * i / 14);
                Line(inside, "#2a2650", 2, FormattableString.Invariant($"M{-140 + cos * 120} {-150 - sin * 100} L{-140 + cos * 180} {-156 - sin * 150}"));
            }
        });
        // Clear wipes the pixels to transparent instead of painting them, which opens the wall to
        // the vault behind. The path follows the inner edge of the arch and must change along with
        // it.
        using (SKPath opening = SKPath.ParseSvgPathData("M-278 20 L-278 -150 C-278 -296 -2 -296 -2 -150 L-2 20 Z"))
        using (var scissors = new SKPaint { BlendMode = SKBlendMode.Clear, IsAntialias = true })
            canvas.DrawPath(opening, scissors);

        // Shelves on both sides of it.
        foreach ((float left, float right) in (ReadOnlySpan<(float, float)>)[(-440, -318), (280, 440)])
        {
            for (int row = 0; row < 4; row++)
            {
                float y = -64 - row * 66;
                // The cast drops the remainder, so only whole places count: 122 wide gives 4 jars
                // and 160 gives 6.
                int count = (int)((right - left) / 25);
                for (int i = 0; i < count; i++)
                {
                    // The sines stand in for chance but give the same jars on each run. Half
                    // widths stay between 9 and 11.4, so even the widest jar, at 22.8, fits the
                    // spacing of 25, and heights stay between 30 and 46, below the next shelf 66
                    // up.
                    float wide = 9 + MathF.Abs(MathF.Sin(i * 3.1f + row * 1.9f + left)) * 2.4f, high = 30 + MathF.Abs(MathF.Sin(i * 1.7f + row * 2.3f + left)) * 16;
                    Jar(canvas, left + 14 + i * 25, y, wide, high, (i + row) % 3 == 0 ? "#a3abd4" : "#8e96c6", 2.4f);
                }

                Lay(canvas, "#7b4a58", Box(left - 6, y, right + 4, y + 8), 4);
            }
        }

        // Draws the same grid whatever the light, which only picks the joint colour. Odd rows
        // shift by 29, half a brick.
        void Bricks(SKCanvas wall, int light)
        {
            string joint = light switch { 0 => Joint, 1 => "#4b4478", _ => "#615286" };
            for (int row = 0; row < 15; row++)
            {
                float y = -30 - row * 30;
                Line(wall, joint, 2, FormattableString.Invariant($"M-560 {y} L560 {y}"));
                for (int i = -10; i < 10; i++) Line(wall, joint, 2, FormattableString.Invariant($"M{i * 58 + row % 2 * 29} {y} l0 30"));
            }
        }
    }

    private static void PaintPipe(SKCanvas canvas)
    {
        // From the tower down, and away to the east.
        Lay(canvas, Copper, Box(122, -480, 168, -150), 5, inside => Fill(inside, CopperLight, Box(126, -480, 136, -100)));
        Lay(canvas, Copper, Box(140, -132, 560, -86), 5, inside => Fill(inside, CopperLight, Box(140, -128, 560, -118)));
        foreach ((float left, float top, float right, float bottom) in (ReadOnlySpan<(float, float, float, float)>)[(114, -268, 176, -254), (114, -208, 176, -196), (246, -140, 260, -78), (392, -140, 406, -78)])
            Lay(canvas, CopperDark, Box(left, top, right, bottom), 4);
        // Laid after both pipes because it hides their meeting: the upright ends at -150 and the
        // level one begins at x 140, both under this disc. Its centre is written out here, so it
        // does not follow WheelX and WheelY.
        Lay(canvas, CopperDark, Circle(145, -110, 50), 5, inside => Fill(inside, Copper, Circle(142, -114, 42)));
        foreach (float x in (ReadOnlySpan<float>)[118, 172]) Lay(canvas, CopperDark, Limb(x, -66, 7, x, -2, 8), 4);

        // A shelf of its own, for a single jar.
        Lay(canvas, "#7b4a58", Box(-4, -126, 54, -118), 4);
    }

    private static void PaintWheel(SKCanvas canvas)
    {
        for (int i = 0; i < 6; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.PI / 3 + 0.2f);
            // The spokes reach 66 from the middle and so end under the rim, which begins at 61 and
            // is laid over them next.
            Lay(canvas, "#b03a3c", Limb(WheelX, WheelY, 5, WheelX + cos * 66, WheelY + sin * 66, 5.1f), 3);
        }

        // The inner circle is fixed text: 84 is 145 less the radius of 61. It has to be rewritten
        // if the wheel's middle moves.
        Lay(canvas, "#cf4a44", Circle(WheelX, WheelY, 76) + " M84 -112 a61 61 0 1 1 122 0 a61 61 0 1 1 -122 0 Z", 4);
        for (int i = 0; i < 6; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.PI / 3 + 0.2f);
            // Uses the same angles as the spokes, 60 degrees apart with a turn of 0.2 radians, so
            // that each knob sits at the end of a spoke.
            Lay(canvas, "#cf4a44", Circle(WheelX + cos * 70, WheelY + sin * 70, 11), 3);
        }

        Lay(canvas, Brass, Circle(WheelX, WheelY, 17), 4);
        Pin(canvas, WheelX, WheelY, 5);
    }

    /// <summary>An empty one.</summary>
    private static void Jar(SKCanvas canvas, float x, float y, float half, float height, string glass, float lift)
    {
        // The jar stands on y and spreads by half to either side of x. With half 10 and height 40
        // the corners are rounded by 6, so the straight sides stop 34 above the foot.
        float round = half * 0.6f;
        Lay(canvas, glass, FormattableString.Invariant(
            $"M{x - half} {y} L{x - half} {y - height + round} Q{x - half} {y - height} {x - half + round} {y - height} L{x + half - round} {y - height} Q{x + half} {y - height} {x + half} {y - height + round} L{x + half} {y} Z"), lift, inside =>
        {
            Fill(inside, "#5f6598", Box(x - half * 0.7f, y - height * 0.82f, x + half * 0.7f, y - height * 0.08f));
            Fill(inside, "#c9cfee", Box(x - half * 0.55f, y - height * 0.76f, x - half * 0.3f, y - height * 0.2f));
            Fill(inside, "#e6dcc6", Box(x - half * 0.5f, y - height * 0.42f, x + half * 0.7f, y - height * 0.18f));
        });
        // The lid straddles the top edge and is narrower than the jar. With half 10 and height 40
        // it is 16 wide and runs from 38.5 to 44.5 above the foot, so a jar needs more room than
        // its height.
        Lay(canvas, "#8a5a5c", Box(x - half * 0.8f, y - height - half * 0.45f, x + half * 0.8f, y - height + half * 0.15f), lift * 0.7f);
    }
}
