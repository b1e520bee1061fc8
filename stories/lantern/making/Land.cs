using System;
using System.Text;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;
using static Lyrra.Workshop.Drawing.Scenery;

namespace Lyrra.Workshop.Making.Lantern;

/// <summary>The sky, the hills, and the ground of the village. 100 are a unit of the world. What lies on the ground is drawn as from above.</summary>
internal static class Land
{
    public static void Write(string content)
    {
        var land = new PaperSet("lantern/land", hasFeet: true);
        // From black at the top of the sky to white at the horizon: the shader gives it the colours of the time of day.
        land.Page("heaven", 0.29f, "Scene/Evening");
        land.Add("sky", (-3300, -1380, 3300, 0), PaintSky);
        land.Page("night", 0.26f, "Sprite");
        land.Add("stars", (-3000, -900, 3000, 900), canvas =>
        {
            var random = new Random(9);
            for (int i = 0; i < 100; i++)
            {
                (float x, float y) = (random.NextSingle() * 5800 - 2900, random.NextSingle() * 1700 - 850);
                Fill(canvas, i % 3 == 0 ? "#ffe6a6" : "#f6ecff", Star(x, y, 4, i % 9 == 0 ? 44 : 12 + random.NextSingle() * 14, 0.3f));
            }
        });

        land.Page("distance", 0.34f);
        AddRange(land, "mountains", (-4900, -2900, 2900, 4900), -1000, 100, canvas =>
        {
            Lay(canvas, "#a58fbc", Mountains(-260, (-4050, 260, 480), (-3250, 120, 300), (-2100, 330, 620), (-1300, 190, 300), (640, 330, 420), (1500, 250, 500), (2500, 300, 500), (3600, 220, 520)), 20);
            Lay(canvas, "#8c7cb0", Mountains(-170, (-3500, 190, 620), (-1700, 170, 500), (-500, 110, 480), (1150, 250, 560), (2300, 160, 400), (3100, 130, 420), (4000, 210, 460)), 20);
        });
        land.Page("country", 0.48f);
        AddRange(land, "hills", (-4100, -2000, 2000, 4100), -720, 60, canvas =>
        {
            foreach (float x in (ReadOnlySpan<float>)[-3480, -3420, -2890, -2830, -2750, -2240, -1720, -1660, -1590, -1180, -1120, -640, -590, 330, 380, 620, 1190, 1240, 1320, 1640, 1700, 1790, 2260, 2330, 2790, 3080, 3130, 3610])
                FarFir(canvas, x, HillAt(x) + 16, 1 + 0.35f * MathF.Sin(x));
            Lay(canvas, "#6a5e98", Below(-4200, 14, HillAt), 16, inside =>
            {
                // The road on which a light goes away.
                Fill(inside, "#b99ab0", "M905 -560 C960 -520 800 -500 700 -480 C560 -450 420 -400 345 -330 C270 -260 230 -230 150 -160 L-60 80 L330 80 C330 -60 340 -200 430 -300 C520 -390 700 -430 800 -460 C940 -500 990 -530 925 -562 Z");
                Line(inside, "#7c70aa", 9, "M-1500 -250 C-1300 -330 -1100 -340 -900 -280 M1200 -330 C1350 -350 1500 -330 1650 -260 M-500 -110 C-400 -140 -300 -140 -200 -110 M-3300 -260 C-3150 -330 -2900 -340 -2700 -270 M2700 -250 C2850 -330 3050 -340 3250 -270");
            });
        });

        // What lies on the ground is seen from the side: templates make it as long as it is. The meadow and the road are as light in the distance
        // as the hills, and end at their foot.
        land.Page("meadow", 0.16f, "Scene/Ground");
        land.Add("grass", (-6000, -1200, 6000, 1200), canvas => Shade(canvas, "#6a5e98", "#3d356a", -1000, 0, Box(-6300, -1200, 6300, 1400)));
        land.Page("ground", 2.1f, "Scene/Ground");
        land.Add("road", (-190, -187.5f, 130, 187.5f), canvas =>
        {
            canvas.Scale(1, 0.15f);
            Shade(canvas, "#b99ab0", "#8f7aa4", -1250, 1150, "M-190 -1250 L130 -1250 C90 -570 50 300 42 1250 L-62 1250 C-70 300 -150 -570 -190 -1250 Z");
        });
        land.Add("stones", (-440, -231, 440, 231), canvas =>
        {
            canvas.Scale(1, 0.6f);
            PaintStones(canvas);
        });
        land.Write(content);
    }

    /// <summary>Sheets of torn paper that lie lower in the middle, as if around a light that has just gone.</summary>
    private static void PaintSky(SKCanvas canvas)
    {
        canvas.Clear(new SKColor(8, 8, 8));
        const int count = 9;
        for (int i = 0; i < count; i++)
        {
            int sheet = i;
            int grey = 8 + 240 * (i + 1) / count;
            Lay(canvas, $"#{grey:x2}{grey:x2}{grey:x2}", Below(-3500, 26, x =>
            {
                float away = (x - 250) / 3300;
                return -1180 + sheet * 127 - sheet * sheet * 1.9f + away * away * (200 - sheet * 16) + MathF.Sin(x * 0.0019f + sheet * 2.1f) * 23 + MathF.Sin(x * 0.0053f + sheet * 4.3f) * 8;
            }), 16);
        }
    }

    /// <summary>
    /// What the widest windows see from end to end. No picture is as long: two more sheets go on where the one in the middle ends. Templates put
    /// all three at one place, each above the one to its right.
    /// </summary>
    private static void AddRange(PaperSet land, string name, (float Left, float From, float To, float Right) ends, float top, float bottom, Action<SKCanvas> paint)
    {
        land.Add(name, (ends.From, top, ends.To, bottom), paint, goesOn: true);
        land.Add($"left-{name}", (ends.Left, top, ends.From, bottom), paint, goesOn: true);
        land.Add($"right-{name}", (ends.To, top, ends.Right, bottom), paint);
    }

    private static float HillAt(float x) =>
        -300 - 265 * Bell(x, 960, 520) - 170 * Bell(x, -1150, 560) + 130 * Bell(x, -120, 420) - 190 * Bell(x, -2950, 460) - 160 * Bell(x, 2950, 480) + 12 * MathF.Sin(x * 0.011f) + Sink(x, 3400, 4100);

    /// <param name="tops">Each with its place, height and width.</param>
    private static string Mountains(float foot, params (float X, float Height, float Width)[] tops) => Below(-5000, 20, x =>
    {
        float y = foot + Sink(x, 4200, 4900) - MathF.Sin(x * 0.013f) * 7 - MathF.Sin(x * 0.031f + 1) * 5;
        foreach ((float at, float height, float width) in tops) y -= height * Bell(x, at, width, 1.5f);
        return y;
    });

    private static float Bell(float x, float middle, float width, float steepness = 2) => MathF.Exp(-MathF.Pow(MathF.Abs(x - middle) / width, steepness));

    /// <summary>Brings a line down into the ground at both ends of the land, so that nothing there is cut off.</summary>
    private static float Sink(float x, float from, float to)
    {
        float way = Math.Clamp((MathF.Abs(x) - from) / (to - from), 0, 1);
        return 700 * way * way;
    }

    /// <summary>All that lies below a line, as far to the right as to the left.</summary>
    private static string Below(float left, float step, Func<float, float> height)
    {
        var outline = new StringBuilder();
        outline.Append(FormattableString.Invariant($"M{left} 200 "));
        for (float x = left; x <= -left; x += step) outline.Append(FormattableString.Invariant($"L{x} {height(x)} "));
        return outline.Append(FormattableString.Invariant($"L{-left} 200 Z")).ToString();
    }

    private static void FarFir(SKCanvas canvas, float x, float y, float size) => Lay(canvas, "#5f5590", FormattableString.Invariant(
        $"M{x - 34 * size} {y} L{x - 10 * size} {y - 60 * size} L{x - 22 * size} {y - 56 * size} L{x} {y - 130 * size} L{x + 22 * size} {y - 56 * size} L{x + 10 * size} {y - 60 * size} L{x + 34 * size} {y} Z"), 8);

    /// <summary>Goes from one colour to another between two heights.</summary>
    private static void Shade(SKCanvas canvas, string far, string near, float from, float to, string outline)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline);
        using SKShader shade = SKShader.CreateLinearGradient(new SKPoint(0, from), new SKPoint(0, to), [SKColor.Parse(far), SKColor.Parse(near)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shade, IsAntialias = true };
        canvas.DrawPath(path, paint);
    }

    /// <summary>Cobbles in rings.</summary>
    private static void PaintStones(SKCanvas canvas) => Lay(canvas, "#7a5a78", Blob(0, 0, 425, 372, 5, 0.012f), 9, inside =>
    {
        string[] colours = ["#94708a", "#9c7888", "#8b6986", "#a37e88", "#906c8c"];
        var random = new Random(4);
        for (int ring = 0; ring < 12; ring++)
        {
            float radius = 16 + ring * 34;
            int count = Math.Max(4, (int)(radius / 10));
            for (int i = 0; i < count; i++)
            {
                const int steps = 6;
                float from = (i + 0.06f + ring % 2 * 0.5f) / count * MathF.Tau, to = (i + 0.94f + ring % 2 * 0.5f) / count * MathF.Tau;
                var stone = new StringBuilder("M");
                for (int step = 0; step <= steps; step++) Point(step, radius + 30);
                for (int step = steps; step >= 0; step--) Point(step, radius + 3);
                Fill(inside, colours[random.Next(colours.Length)], stone.Append('Z').ToString());

                void Point(int step, float reach)
                {
                    (float sin, float cos) = MathF.SinCos(from + (to - from) * step / steps);
                    reach += random.NextSingle() * 2;
                    stone.Append(FormattableString.Invariant($"{cos * reach * 1.08f} {sin * reach * 0.95f} "));
                }
            }
        }
    });
}
