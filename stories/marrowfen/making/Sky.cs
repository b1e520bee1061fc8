/*
 * Cuts the evening sky, its weather pieces and the stage curtain out of paper, and writes them as
 * pictures into the content folder. Write gathers the larger pieces in one PaperSet, each added
 * under a name with a box and a function that paints it, and has the set written once at the end.
 * Rings paints both skies, so dusk and grey differ in colour alone. WriteBits then makes the snow,
 * leaves and drops, which are not part of the set: each is a small picture of its own with four
 * variants.
 */
using System;
using System.Text;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;
using static Lyrra.Workshop.Drawing.Scenery;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>
/// The one sky that hangs behind the landing stage and in the window. Each weather puts its own together, in colours of its own, from what is
/// cut out of white paper here.
/// </summary>
internal static class Sky
{
    /// <summary>Where the sun stands, over the water.</summary>
    private const float SunX = -95, SunY = -128;

    public static void Write(string content)
    {
        // The pieces are added page by page, so a new piece belongs below the Page call it should
        // go with, and all of them before the set is written.
        var sky = new PaperSet("marrowfen/sky");
        sky.Page("evening", 1.45f);
        sky.Add("dusk", (-470, -430, 470, -60), canvas => Rings(canvas, "#43366f", "#54407d", "#6c4988", "#8f558a", "#b8647f", "#da7f6a", "#efa062"));
        // A sky with the same rings, for weather that has colours of its own.
        sky.Page("pale", 1.1f);
        sky.Add("grey", (-470, -430, 470, -60), canvas => Rings(canvas, "#6f7396", "#8286a8", "#989cbb", "#aeb2cd", "#c4c8de", "#dadeee", "#f2f4fd"));

        sky.Page("things", 1.05f);
        sky.Add("sun", (-62, -62, 62, 62), canvas =>
        {
            // The rays are one closed outline of 32 points around the middle. The disc laid over
            // them has a radius of 40, less than the 47 of the notches, so all points of the star
            // stay in sight.
            var rays = new StringBuilder();
            for (int i = 0; i < 32; i++)
            {
                (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 32);
                // Odd points are the notches at 47, every fourth point is a long ray of 62, and
                // the even ones between are short rays of 55. From i = 0 that gives 62, 47, 55,
                // 47, 62. The longest just touch the box of the piece.
                float reach = i % 2 == 1 ? 47 : i % 4 == 0 ? 62 : 55;
                // Path data needs a point as the decimal sign, so numbers are written in the
                // invariant culture whatever the machine is set to.
                rays.Append(FormattableString.Invariant($"{(i == 0 ? 'M' : 'L')}{cos * reach} {sin * reach} "));
            }

            Cut(canvas, "#ffc768", rays.Append('Z').ToString());
            Lay(canvas, "#ffe6a6", Blob(0, 0, 40, 40, 1, 0.008f), 5);
        });
        sky.Add("moon", (-32, -32, 32, 32), canvas => Cut(canvas, "#fdf3d8", Blob(0, 0, 31, 31, 3, 0.008f), inside =>
        {
            foreach ((float x, float y, float size) in (ReadOnlySpan<(float, float, float)>)[(-10, -9, 6), (9, 3, 8), (-6, 14, 4), (14, -14, 3.4f)]) Fill(inside, "#eadcba", Circle(x, y, size));
        }));
        sky.Add("stars", (-300, -90, 300, 90), canvas =>
        {
            // A fixed seed puts the stars in the same places each time. Small stars draw a third
            // number for their size and big ones don't, so changing which are big also moves those
            // that follow.
            var random = new Random(5);
            for (int i = 0; i < 34; i++)
                Fill(canvas, i % 5 == 0 ? "#ffe6a6" : "#f6ecff", Star((random.NextSingle() - 0.5f) * 590, (random.NextSingle() - 0.5f) * 170, 4, i % 5 == 0 ? 6.5f : 2.2f + random.NextSingle() * 2.4f, 0.32f));
        });
        sky.Add("cloud", (-78, -64, 86, 12), canvas => Cut(canvas, "#ffffff", Cloud(0, 0, 1)));
        sky.Add("cloud-long", (-130, -34, 132, 14), canvas => Cut(canvas, "#ffffff",
            "M-128 8 C-124 -8 -96 -10 -84 -2 C-78 -22 -44 -24 -34 -8 C-22 -36 30 -36 40 -8 C54 -20 82 -16 86 0 C104 -8 128 -2 130 8 Z"));
        // A strip of fog, with a wavy edge above and below.
        sky.Add("bank", (-260, -30, 260, 34), canvas =>
        {
            var outline = new StringBuilder("M-258 4 ");
            // The upper edge runs left to right and the next loop brings the lower one back, so
            // that the outline doesn't cross itself. The factor 1 - (x / 258)^4 is 1 in the middle
            // and about 0.12 at x = 250, which lets the wavy strip taper to its ends.
            for (int x = -250; x <= 250; x += 5) outline.Append(FormattableString.Invariant($"L{x} {-(1 - MathF.Pow(x / 258f, 4)) * (15 + 8 * MathF.Sin(x * 0.034f) + 4 * MathF.Sin(x * 0.071f + 1))} "));
            for (int x = 250; x >= -250; x -= 5) outline.Append(FormattableString.Invariant($"L{x} {(1 - MathF.Pow(x / 258f, 4)) * (18 + 7 * MathF.Sin(x * 0.027f + 2) + 3 * MathF.Sin(x * 0.083f))} "));
            Cut(canvas, "#ffffff", outline.Append('Z').ToString(), inside => Line(inside, "#ece8f2", 2.4f, "M-180 4 C-120 -6 -70 10 -10 2 M40 8 C90 -2 140 12 200 4"));
        });
        // A gust that rolls up at its end.
        sky.Add("gust", (-130, -46, 130, 20), canvas =>
        {
            Line(canvas, "#ffffff", 6, "M-126 10 C-60 -6 10 16 70 6 C112 -2 116 -40 86 -42 C62 -43 58 -16 78 -16 C88 -16 92 -24 86 -29");
            Line(canvas, "#ffffff", 4.4f, "M-90 -12 C-50 -24 -14 -8 22 -14 C46 -18 46 -38 30 -38 C18 -38 18 -26 27 -25");
        });
        // The sun of a cold day has a star around it.
        sky.Add("ice", (-74, -74, 74, 74), canvas =>
        {
            for (int i = 0; i < 6; i++)
            {
                // Each arm is drawn pointing up and turned into place. Without Save and Restore
                // the turns would add up.
                canvas.Save();
                canvas.RotateDegrees(i * 60);
                Line(canvas, "#ffffff", 5, "M0 0 L0 -68 M0 -52 L-12 -64 M0 -52 L12 -64 M0 -36 L-14 -49 M0 -36 L14 -49");
                canvas.Restore();
            }

            Lay(canvas, "#ffffff", Blob(0, 0, 26, 26, 1, 0.01f), 5);
        });
        sky.Add("rainbow", (-300, -250, 300, 10), canvas =>
        {
            string[] colours = ["#e0566f", "#f08a4b", "#ffce5f", "#62b58a", "#4f8fc4", "#7a62b8"];
            for (int i = 0; i < colours.Length; i++)
            {
                // Bands step inwards by 13 but are 13.6 wide, so each covers the inner edge of the
                // one before and no gap shows. The first reaches from 292 to 278.4, and the second
                // starts at 279.
                float radius = 292 - i * 13, height = radius * 0.82f;
                Lay(canvas, colours[i], FormattableString.Invariant(
                    $"M{-radius} 0 A{radius} {height} 0 0 1 {radius} 0 L{radius - 13.6f} 0 A{radius - 13.6f} {height - 13.6f} 0 0 0 {13.6f - radius} 0 Z"), 2.6f);
            }
        });
        // The curtain that a very wide window shows beside the sets.
        sky.Page("curtain", 0.6f);
        // The outline goes past the box at the top, right and bottom, so only the curved left edge
        // lies inside it.
        sky.Add("wing", (438, -440, 740, 250), canvas => Cut(canvas, "#4a2142", "M446 -520 C440 -300 456 -160 444 0 C440 100 450 180 446 330 L800 330 L800 -520 Z", inside =>
        {
            for (int x = 486; x < 800; x += 46)
            {
                Line(inside, "#3a1936", 9, FormattableString.Invariant($"M{x} -500 C{x - 6} -300 {x + 8} -160 {x - 2} 0 C{x - 6} 100 {x + 4} 180 {x} 320"));
                Line(inside, "#5a2b50", 5, FormattableString.Invariant($"M{x - 17} -500 C{x - 23} -300 {x - 9} -160 {x - 19} 0 C{x - 23} 100 {x - 13} 180 {x - 17} 320"));
            }
        }));
        sky.Write(content);
        WriteBits(content);
    }

    /// <summary>Cut sheets, each nearer to the sun than the one before.</summary>
    private static void Rings(SKCanvas canvas, string sky, params ReadOnlySpan<string> rings)
    {
        Fill(canvas, sky, Box(-520, -480, 520, 0));
        // There are six sizes, so at most six ring colours can be passed. A seventh would fail on
        // the index.
        ReadOnlySpan<(float Width, float Height)> sizes = [(520, 306), (418, 244), (332, 190), (256, 146), (188, 108), (126, 74)];
        // The widest ring goes down first, as each later one covers its middle.
        for (int i = 0; i < rings.Length; i++) Lay(canvas, rings[i], Blob(SunX, SunY + 12, sizes[i].Width, sizes[i].Height, i + 2, 0.012f), 3);
    }

    /// <summary>Small things that fly through the air, four in a picture: snow, leaves, and drops.</summary>
    private static void WriteBits(string content)
    {
        Bits("snow", (canvas, i) =>
        {
            // The fourth flake has eight arms, 45 degrees apart, and the others have six, 60
            // degrees apart.
            int arms = i == 3 ? 8 : 6;
            for (int arm = 0; arm < arms; arm++)
            {
                canvas.Save();
                canvas.RotateDegrees(arm * 360f / arms);
                Line(canvas, "#ffffff", 4, i % 2 == 0 ? "M0 0 L0 -24 M0 -15 L-6 -21 M0 -15 L6 -21" : "M0 0 L0 -24 M0 -9 L-6 -15 M0 -9 L6 -15");
                canvas.Restore();
            }
        });
        Bits("leaves", (canvas, i) =>
        {
            // The turn needs no Restore here, because Bits saves the canvas around each variant.
            canvas.RotateDegrees(i * 40);
            Cut(canvas, new[] { "#f0a04a", "#d9643f", "#c8b24a", "#8f5a86" }[i], "M-25 4 C-14 -16 12 -16 25 -2 C14 14 -12 16 -25 4 Z", inside => Line(inside, "#5a3048", 1.8f, "M-25 4 C-8 0 8 -2 18 -3"));
        });
        Bits("drops", (canvas, i) => Cut(canvas, i % 2 == 0 ? "#bcd6f2" : "#9cc0e8", "M0 -26 C3 -8 6 6 6 14 C6 28 -6 28 -6 14 C-6 6 -3 -8 0 -26 Z"));

        void Bits(string name, Action<SKCanvas, int> paint)
        {
            using SKBitmap page = Page(128, 128, canvas =>
            {
                for (int i = 0; i < 4; i++)
                {
                    canvas.Save();
                    // Puts the origin in the middle of one of four cells of 64: 0 goes to (32,
                    // 32), 1 to (96, 32), 2 to (32, 96) and 3 to (96, 96). A drawing has to stay
                    // within 32 of its origin, or it runs into its neighbour.
                    canvas.Translate(32 + i % 2 * 64, 32 + i / 2 * 64);
                    paint(canvas, i);
                    canvas.Restore();
                }
            });
            Paper.Write(content, $"marrowfen/sky/{name}", page);
        }
    }
}
