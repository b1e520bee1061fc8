/*
 * Builds the paper set of the village: a page of houses, a page with only their lit windows, and a
 * page of plants. Each house is a record of measurements whose Paint and Light methods are handed
 * over as the callbacks that draw its two sheets. Shapes are drawn around x 0 with the ground at y
 * 0 and up negative. Both sheets of a house use the same Box and place their windows through
 * EachWindow, so the lights fit over the painted panes.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;
using static Lyrra.Workshop.Drawing.Scenery;

namespace Lyrra.Workshop.Making.Lantern;

/// <summary>The houses and trees around the square. They stand at a height of 0.</summary>
internal static class Village
{
    private const string Frame = "#3d2950", Trunk = "#4a3352";

    public static void Write(string content)
    {
        // A window whose Y is beyond -Wall sits in the gable, as the one at -190 does in the tall
        // house, whose wall ends at -150.
        House[] houses =
        [
            new("tall", 84, 150, 118, 8, "#84505c", "#3a2b5a", [(31, -42, 15), (-31, -112, 14), (41, -114, 14), (8, -190, 11)]) { Door = -30 },
            new("broad", 104, 112, 98, -7, "#9a5a60", "#41305f", [(-47, -38, 15), (-47, -87, 12), (42, -87, 12), (-7, -141, 10)]) { Door = 37, HasRedDoor = true },
            new("small", 82, 96, 84, 5, "#a8685c", "#4a3566", [(37, -46, 16), (3, -109, 14)]) { Door = -30 },
            new("thin", 68, 160, 112, -6, "#6a4470", "#33264f", [(-27, -42, 15), (-32, -120, 14), (27, -122, 14), (-6, -198, 11)]) { Door = 24, HasRedDoor = true },
        ];
        var village = new PaperSet("lantern/village", hasFeet: true);
        village.Page("houses", 1.7f);
        foreach (House house in houses) village.Add(house.Name, house.Box, house.Paint);
        // What shines has sheets of its own, which no evening darkens.
        village.Page("windows", 1.4f, "Sprite");
        foreach (House house in houses) village.Add($"{house.Name}-lights", house.Box, house.Light);

        village.Page("plants", 1.5f);
        village.Add("round-tree", (-72, -236, 72, 4), RoundTree);
        village.Add("fir", (-64, -262, 64, 4), Fir);
        village.Add("reeds", (-190, -70, 190, 20), canvas =>
        {
            // The term i * 37 % 26 gives 0, 11, 22, 7, 18, 3 and 14, so neighbouring clumps
            // differ, without random numbers here.
            for (int i = 0; i < 7; i++) Reeds(canvas, -150 + i * 50, 16, 56 + i * 37 % 26, 7, "#1d1738", "#2d2148", i * 3 + 1);
        });
        village.Add("tuft", (-34, -34, 34, 4), canvas => Reeds(canvas, 0, 3, 34, 9, "#4d4580", "#6a5e98", 2));
        village.Write(content);
    }

    private static void RoundTree(SKCanvas canvas)
    {
        Lay(canvas, Trunk, "M-9 0 C-5 -30 -6 -60 -4 -100 L5 -100 C6 -60 6 -30 11 0 Z", 3);
        Line(canvas, Trunk, 6, "M0 -70 L26 -104 M0 -84 L-24 -112");
        // Later crowns cover earlier ones, so the large one in the middle comes last and hides
        // where the other four meet.
        foreach ((float x, float y, float size) in (ReadOnlySpan<(float, float, float)>)[(-30, -112, 34), (32, -116, 32), (-12, -170, 40), (22, -186, 32), (0, -132, 42)])
        {
            Lay(canvas, "#35516b", Blob(x, y, size, size * 0.95f, (int)x + 3, 0.045f), 5, inside =>
            {
                Fill(inside, "#46688a", Blob(x - size * 0.3f, y - size * 0.36f, size * 0.6f, size * 0.46f, 3, 0.06f));
                // Needs the invariant culture, as do the other paths with fractions: in a path a
                // decimal comma would part one number into two.
                for (int i = 0; i < 4; i++) Line(inside, "#2b4058", 1.8f, FormattableString.Invariant($"M{x - size * 0.5f + i * size * 0.32f} {y + size * (0.2f + i % 2 * 0.3f)} q5 6 10 0"));
            });
        }
    }

    private static void Fir(SKCanvas canvas)
    {
        Lay(canvas, Trunk, "M-7 0 L-5 -40 L5 -40 L7 0 Z", 3);
        // Tiers go from the bottom up, each covering the tip of the one below: the first reaches
        // up to -112, and the second starts at -74. The last tip is at -170 - 86 = -256, just
        // inside the sheet's top of -262.
        for (int i = 0; i < 4; i++)
        {
            float y = -26 - i * 48, w = 60 - i * 12;
            Lay(canvas, i % 2 == 0 ? "#2f4a62" : "#375672", FormattableString.Invariant(
                $"M{-w} {y} C{-w * 0.5f} {y - 16} {-w * 0.2f} {y - 50} {i} {y - 86} C{w * 0.2f} {y - 50} {w * 0.5f} {y - 16} {w} {y} C{w * 0.6f} {y + 9} {w * 0.4f} {y - 3} {w * 0.1f} {y + 7} C{-w * 0.3f} {y - 3} {-w * 0.5f} {y + 10} {-w} {y} Z"), 5);
        }
    }

    /// <param name="Half">Half the wall's width.</param>
    /// <param name="Lean">How far the gable stands beside the middle.</param>
    /// <param name="Windows">Their middles, and how large they are.</param>
    private sealed record House(string Name, float Half, float Wall, float Roof, float Lean, string Colour, string Tiles, (float X, float Y, float Size)[] Windows)
    {
        /// <summary>The middle of the door.</summary>
        public float Door { get; init; }

        /// <summary>
        /// Also chooses the chimney's side, in PaintChimney.
        /// </summary>
        public bool HasRedDoor { get; init; }

        /// <summary>
        /// The eaves reach Half + 20, shifted by 0.7 of Lean, so the 26 at the sides leaves room
        /// for a Lean of about 8.5 either way. The broad house comes to -128.9 in a box that starts
        /// at -130. The 4 below is for the doorstep.
        /// </summary>
        public (float, float, float, float) Box => (-Half - 26, Top - 30, Half + 26, 4);

        private float Top => -Wall - Roof;

        public void Paint(SKCanvas canvas)
        {
            // The chimney goes first because the wall has to hide its foot, and the roof follows
            // the wall to cover the gable's edges. Door and windows come last, on top of the
            // beams.
            PaintChimney(canvas);
            PaintWall(canvas);
            PaintRoof(canvas);
            Lay(canvas, "#40294e", At(Door, 0, "M-19 2 L-18 -52 C-16 -68 16 -68 18 -52 L19 2 Z"), 3);
            Lay(canvas, HasRedDoor ? "#c9704c" : "#3f8580", At(Door, 0, "M-13 2 L-13 -50 C-11 -60 11 -60 13 -50 L13 2 Z"), 3, inside => Line(inside, "#44000000", 1.8f, At(Door, 0, "M-4 0 L-4 -60 M5 0 L5 -60")));
            Fill(canvas, Brass, Circle(Door + 8, -26, 2.2f));
            Lay(canvas, "#7b6a90", At(Door, 0, "M-24 4 L-23 -4 L23 -4 L24 4 Z"), 2);
            EachWindow(canvas, (inside, size) =>
            {
                Lay(inside, Frame, Scenery.Box(-size * 0.9f, -size * 1.15f, size * 0.9f, size * 1.15f), 3);
                PaintPane(inside, size, "#66608f", "#8983b4");
                Lay(inside, "#8f7396", FormattableString.Invariant($"M{-size * 1.1f} {size * 1.1f} l{size * 2.2f} -1 l-1 6 l{2 - size * 2.2f} 1 Z"), 2);
            });
        }

        /// <summary>The windows when somebody is at home.</summary>
        public void Light(SKCanvas canvas)
        {
            // All glows are drawn before the first pane, as they can reach a neighbour: in the
            // broad house two windows are 49 apart, and the glow of the lower one has a radius of
            // 45. Each fades to nothing at its circle's edge, so no rim shows.
            foreach ((float x, float y, float size) in Windows)
            {
                using SKShader glow = SKShader.CreateRadialGradient(
                    new SKPoint(x, y), size * 3, [new SKColor(255, 190, 100, 110), new SKColor(255, 180, 90, 34), new SKColor(255, 170, 80, 0)], [0, 0.45f, 1], SKShaderTileMode.Clamp);
                using var paint = new SKPaint { Shader = glow, IsAntialias = true };
                canvas.DrawCircle(x, y, size * 3, paint);
            }

            EachWindow(canvas, static (inside, size) => PaintPane(inside, size, Scenery.Light, "#ffe9b4"));
        }

        private void PaintChimney(SKCanvas canvas)
        {
            // With the present houses this is the side away from the door: red doors are right of
            // the middle and the others left of it.
            float x = Half * (HasRedDoor ? -0.5f : 0.46f) + Lean;
            Lay(canvas, "#6a4f72", FormattableString.Invariant($"M{x - 11} {-Wall - 20} L{x - 9} {Top + 2} L{x + 10} {Top} L{x + 12} {-Wall - 20} Z"), 3,
                inside => Line(inside, "#553d60", 1.8f, FormattableString.Invariant($"M{x - 14} {Top + 14} l30 0 M{x - 14} {Top + 26} l30 0")));
            Lay(canvas, "#4a3558", At(x, Top, "M-14 3 L-14 -6 L15 -7 L15 2 Z"), 3);
        }

        /// <summary>Wall and gable are one sheet, with beams on it.</summary>
        private void PaintWall(SKCanvas canvas) => Lay(canvas, Colour, FormattableString.Invariant(
            $"M{-Half} 2 L{-Half + Lean * 0.7f} {-Wall} L{Lean} {Top + 12} L{Half + Lean * 0.7f} {-Wall} L{Half - 3} 2 Z"), 5, inside =>
        {
            // Darker towards the ground.
            using SKShader shade = SKShader.CreateLinearGradient(new SKPoint(0, -Wall), new SKPoint(0, 0), [new SKColor(40, 20, 60, 0), new SKColor(34, 18, 56, 120)], SKShaderTileMode.Clamp);
            using var paint = new SKPaint { Shader = shade };
            // Starts at the top of the wall, so the gable stays unshaded. It ends 10 below the
            // ground, past the wall's foot at 2, where Clamp goes on with the darkest colour.
            inside.DrawRect(SKRect.Create(-200, -Wall, 400, Wall + 10), paint);
            // Windows are painted over this beam. In the small house it runs at about -46, right
            // behind the lower window.
            float middle = -Wall * 0.48f;
            Line(inside, Tiles, 6, FormattableString.Invariant($"M{-Half - 4} {-Wall + 2} L{Half + 12} {-Wall - 1} M{-Half - 4} {middle} L{Half + 8} {middle - 2}"));
            Line(inside, Tiles, 4, FormattableString.Invariant($"M{-Half * 0.9f} {middle} L{-Half * 0.5f} {-Wall} M{Half * 0.92f} {middle} L{Half * 0.56f + Lean} {-Wall}"));
        });

        /// <summary>It hangs over to both sides.</summary>
        private void PaintRoof(SKCanvas canvas)
        {
            // Multiplying by the side mirrors one slope into the other. Each starts 5 beyond the
            // ridge, so the two overlap there and the right one lies on top.
            foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            {
                Lay(canvas, Tiles, FormattableString.Invariant(
                    $"M{Lean - side * 5} {Top - 10} L{Lean + side * 3} {Top - 12} L{side * (Half + 20) + Lean * 0.7f} {-Wall + 10} L{side * (Half + 4) + Lean * 0.7f} {-Wall + 13} L{Lean - side * 2} {Top + 16} Z"), 4, inside =>
                {
                    // Half and Roof are floats and the product is taken before the division, so i
                    // / 11 isn't cut to a whole number. The strokes run from the ridge down to the
                    // eaves: in the tall house from -280 to -142.
                    for (int i = 0; i < 12; i++) Line(inside, "#5b4684", 1.8f, FormattableString.Invariant($"M{Lean + side * (Half + 18) * i / 11 - 4} {Top - 12 + (Roof + 20) * i / 11} l{side * 2} 18"));
                });
            }
        }

        /// <summary>None hangs quite straight.</summary>
        private void EachWindow(SKCanvas canvas, Action<SKCanvas, float> paint)
        {
            foreach ((float x, float y, float size) in Windows)
            {
                // Without Save and Restore, each window would be shifted and turned by those
                // before it.
                canvas.Save();
                canvas.Translate(x, y);
                // The tilt stays within 3 degrees and depends only on the house's own numbers, so
                // Paint and Light turn a window alike. For x 31 and Half 84 it is about 2.8
                // degrees.
                canvas.RotateDegrees(MathF.Sin(x + Half) * 3);
                paint(canvas, size);
                canvas.Restore();
            }
        }

        /// <summary>The bars end before the edge: half-transparent pixels there take the colour of what is beside them.</summary>
        private static void PaintPane(SKCanvas canvas, float size, string glass, string gleam)
        {
            (float w, float h) = (size * 0.66f, size * 0.92f);
            Fill(canvas, glass, Scenery.Box(-w, -h, w, h));
            Fill(canvas, gleam, FormattableString.Invariant($"M{-w} {h * 0.33f} L{w * 0.45f} {-h} L{-w} {-h} Z"));
            // Drawn last, over glass and gleam. For a size of 15 the pane reaches 13.8 up and
            // down, and the upright bar only 11.
            Line(canvas, Frame, 2.2f, FormattableString.Invariant($"M0 {-h * 0.8f} L0 {h * 0.8f} M{-w * 0.74f} {-h * 0.1f} L{w * 0.74f} {-h * 0.1f}"));
        }
    }
}
