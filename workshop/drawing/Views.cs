/*
 * Paints scenes in code and stores them as WebP pictures. Write goes through the table All, runs
 * the painter of an id whose folder exists, then stores and disposes the bitmap it gets back. A
 * painter sets up a Painting with a Mood, lays sky, ridges, mist and figures over one another
 * roughly from far to near, and returns what Finish gives. Later calls cover earlier ones, so the
 * order of calls is part of the composition. Cut takes a nearness for its tone and Fill a colour;
 * both place a path string by an origin and a scale, so parts of one object share an origin.
 */
using System;
using System.Collections.Generic;
using System.IO;
using SkiaSharp;

namespace Lyrra.Workshop.Drawing;

/// <summary>The pictures of the gallery's series, by their ids.</summary>
internal static class Views
{
    /// <summary>Only developers see them.</summary>
    private const int Quality = 82;

    /// <summary>
    /// The key is also the name of the folder that Write looks for. Only references to the painters
    /// are stored, so nothing is painted until Write calls them. A repeated key would quietly
    /// replace the earlier entry, because the initializer assigns through the indexer.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Func<SKBitmap>> All = new Dictionary<string, Func<SKBitmap>>
    {
        ["lantern-wife"] = Lighthouse,
        ["tall-weather"] = Kite,
        ["orchard"] = Orchard,
        ["lost-sea"] = LostSea,
        ["salt-teeth"] = Cave,
        ["last-train"] = Train,
        ["whale"] = Whale,
        ["clockmaker"] = Clock,
        ["ninth-bridge"] = Bridges,
        ["moth"] = Fire,
        ["glass-desert"] = Desert,
    };

    /// <summary>Writes the pictures of the series that have a folder there.</summary>
    public static void Write(string folder)
    {
        foreach ((string id, Func<SKBitmap> paint) in All)
        {
            string series = Path.Combine(folder, id);
            // Checked before painting, so a series without a folder costs no work and no folder is
            // created for it.
            if (!Directory.Exists(series)) continue;
            using SKBitmap picture = paint();
            // The bitmap belongs to this loop, which disposes it before the next one is painted.
            // The painter's own Painting is already disposed here.
            picture.Store(Path.Combine(series, "picture.webp"), Quality);
        }
    }

    /// <summary>A light on a rock, and its way across the water.</summary>
    private static SKBitmap Lighthouse()
    {
        // 962 and 262 come back as the centre of the beams' gradient and the middle of their
        // narrow end, so they have to move together with the tower, which stands at 962.
        using var view = new Painting(new Mood("#071430", "#123A63", "#4C88A4", "#FFE3A8", "#3F7391", "#040B1C"), 21, 962, 262, 640, 1000);
        view.Stars(320, 0.9f);
        view.Clouds(470, 90, 9, 560, 0.55f);
        view.Ridge(630, 120, 4, 0.2f);
        view.Water(650, 1.1f);
        view.Mist(655, 46, 0.8f);
        view.Canvas.Save();
        // Two beams.
        foreach ((float to, float low, float high) in (ReadOnlySpan<(float, float, float)>)[(-500, 40, 330), (2420, 90, 400)])
        {
            using var beam = new SKPathBuilder();
            // A beam is 24 high at the lamp and about 300 high at its far end. Its far end lies
            // beyond the gradient's radius of 1150, where the light has already faded to nothing,
            // so the cut edge doesn't show.
            beam.MoveTo(962, 250);
            beam.LineTo(to, low);
            beam.LineTo(to, high);
            beam.LineTo(962, 274);
            beam.Close();
            using SKPath path = beam.Detach();
            using SKShader fade = SKShader.CreateRadialGradient(
                new SKPoint(962, 262), 1150, [view.Light.WithAlpha(190), view.Light.WithAlpha(50), view.Light.WithAlpha(0)],
                [0, 0.45f, 1], SKShaderTileMode.Clamp);
            using SKMaskFilter blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 12);
            // Screen can only lighten what lies beneath, so the beams don't dull the sky or the
            // stars.
            using var paint = new SKPaint { IsAntialias = true, Shader = fade, MaskFilter = blur, BlendMode = SKBlendMode.Screen };
            view.Canvas.DrawPath(path, paint);
        }

        view.Canvas.Restore();
        // The tower narrows from 62 to 40 on each side over a height of 340. The stripes below are
        // fitted to this slope.
        view.Cut("M-62 0 L-40 -340 L40 -340 L62 0 Z", 962, 690, 1, 0.78f, 760, 0.35f);
        foreach ((float y, float half) in (ReadOnlySpan<(float, float)>)[(-270, 44), (-150, 52)])
        {
            // Invariant writes a decimal point in every culture. With a decimal comma, 44.5 would
            // be read as two numbers and break the path. The stripe follows the tower's slope: at
            // -270 the wall is 44.5 from the middle, which is 44 + 0.5, and 54 lower it is 48,
            // which is 44 + 4.
            string stripe = FormattableString.Invariant(
                $"M{-half - 0.5f} {y} L{half + 0.5f} {y} L{half + 4} {y + 54} L{-half - 4} {y + 54} Z");
            view.Fill(stripe, 962, 690, 1, view.At(0.5f).WithAlpha(170));
        }

        view.Cut("""
            M-58 -352 L58 -352 L58 -338 L-58 -338 Z
            M-36 -410 L-30 -410 L-30 -352 L-36 -352 Z
            M30 -410 L36 -410 L36 -352 L30 -352 Z
            M-44 -408 L44 -408 L0 -462 Z
            M-3 -486 L3 -486 L3 -450 L-3 -450 Z
            """, 962, 690, 1, 0.92f);
        view.Glow(962, 310, 300, view.Light, 0.9f);
        // Fills the lantern room exactly from post to post, 932 to 992, and lies between the
        // roof's edge at 282 and the gallery at 338. Its middle is the centre of the glow before
        // it.
        view.Window(932, 284, 60, 52);
        view.Window(950, 462, 22, 34, 0.9f);
        view.Window(952, 590, 22, 34, 0.6f);
        view.Cut("M-130 0 L-130 -62 L-146 -62 L-80 -112 L-14 -62 L-30 -62 L-30 0 Z", 930, 700, 1, 0.85f);
        view.Window(826, 652, 24, 26);
        view.Window(866, 652, 24, 26);
        // Painted after the tower, so the rock covers the tower's foot.
        view.Cut("""
            M-420 190 L-360 120 L-300 108 L-262 62 L-210 66 L-170 14 L-100 22 L-60 -6 L60 -10
            L110 6 L150 -4 L196 44 L250 52 L288 104 L352 118 L430 190 Z
            """, 962, 700, 1, 0.96f, 930, 0.12f, 0.8f);
        view.Person(1076, 700, 74, 1, hasLamp: true);
        view.Mist(850, 60, 0.35f, isWarm: false);
        view.Cut("""
            M-60 0 C-40 34 60 34 84 -4 L62 2 L-40 2 Z
            M2 0 L2 -104 L8 -104 L8 0 Z
            M12 -98 C58 -70 62 -34 56 -12 L12 -12 Z
            """, 500, 830, 1.1f, 0.95f);
        return view.Finish();
    }

    /// <summary>A child holds a very small kite, under a very large cloud.</summary>
    private static SKBitmap Kite()
    {
        using var view = new Painting(new Mood("#0F3C4E", "#3E8C8A", "#E9DDA6", "#FFF0BE", "#8DB49A", "#0B2429"), 32, 760, 330, 760, 1100);
        view.Clouds(640, 60, 8, 700, 0.7f);
        // The cloud is painted before the rays and the ridges, so they pass in front of it.
        Heap(1060, 420, 1.05f);
        view.Rays(16, 0.13f);
        view.Ridge(735, 130, 4, 0.16f);
        // Ridge hands its ground line to the callback, which is how the firs follow its shape.
        view.Ridge(775, 120, 3, 0.38f, on: ground => view.Firs(ground, 0.42f, 70, 56));
        view.Mist(820, 70, 0.7f);
        // The houses keep to the right and the firs to the left, which leaves the middle free for
        // the hill and the child.
        view.Ridge(850, 110, 2, 0.62f, 0.4f, on: ground =>
        {
            view.Houses(ground, 0.7f, 3, 66, 1360, 1780, 0.4f);
            view.Firs(ground, 0.68f, 16, 150, 0, 420);
        });
        view.Cut("M-900 400 C-500 130 -240 10 0 0 C260 10 560 150 1000 420 Z", 880, 690, 1, 0.92f, 1180, 0.08f, 0.9f);
        // The hill's crest is at 880, 690. Feet 4 lower stand in the grass line and not above it.
        view.Person(880, 694, 150, 1, hasCoat: false);
        view.Line(892, 604, 934, 566, 9, view.At(1));
        using (var wire = new SKPathBuilder())
        {
            // The string starts where the arm ends, at 934, 566, and ends on the kite's lower left
            // edge. The kite is painted afterwards and hides the end. If the child or the kite
            // moves, these points have to follow.
            wire.MoveTo(934, 566);
            wire.QuadTo(1060, 500, 1120, 306);
            using SKPath path = wire.Detach();
            using var pen = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 2.4f, Color = view.At(0.9f) };
            view.Canvas.DrawPath(path, pen);
        }

        view.Fill("M0 -70 L44 -6 L0 66 L-44 -6 Z", 1126, 250, 1, SKColor.Parse("#D9573F"));
        // Lays a lighter colour over two opposite quarters of the kite, upper right and lower
        // left. The other two keep the red painted before.
        view.Fill("M0 -70 L44 -6 L0 -6 Z M0 -6 L0 66 L-44 -6 Z", 1126, 250, 1, SKColor.Parse("#F5A04E"));
        view.Fill("""
            M-2 66 C14 100 -20 120 -2 158 C10 186 -14 196 -6 220 L-2 220 C-8 196 16 184 4 156 C-12 120 20 100 2 66 Z
            M-18 112 L0 120 L18 112 L18 130 L0 122 L-18 130 Z
            M-20 168 L-2 176 L16 168 L16 186 L-2 178 L-20 186 Z
            """, 1126, 250, 1, SKColor.Parse("#D9573F"));
        view.Grass(120);
        return view.Finish();

        // Piles up round puffs into one cloud around x, y. Later puffs are smaller, from 1.15 down
        // to 0.65 of the drawn size, so fine lumps lie on top of broad ones.
        void Heap(float x, float y, float scale)
        {
            SKColor shade = SKColor.Parse("#5E9A94"), lit = SKColor.Parse("#FFF6D6");
            for (int layer = 0; layer < 190; layer++)
            {
                float share = layer / 189f, level = view.Between(-1, 1);
                // The cloud is widest a little above its middle, at a level of -0.15, where room
                // is 1. It narrows to about 0.58 at the top and 0.3 at the bottom.
                float room = 1 - MathF.Pow(MathF.Abs(level + 0.15f), 1.7f) * 0.55f;
                float px = x + view.Between(-1, 1) * 360 * room * scale, py = y + level * 285 * scale;
                float size = view.Between(46, 120) * scale * (1.15f - share * 0.5f);
                // Puffs grow brighter to the left and upwards, towards the light's side at x 760.
                // At the cloud's own middle, 1060, 420, this gives 0.62 - 0.33 = 0.29. The clamp
                // keeps the mix within range for puffs far out.
                float light = Math.Clamp(0.62f - (px - 760) / 900 - (py - y) / 620, 0.05f, 1);
                SKColor middle = Painting.Mix(shade, lit, light), edge = Painting.Mix(shade, lit, light * 0.55f);
                using SKShader shader = SKShader.CreateRadialGradient(
                    new SKPoint(px - size * 0.4f, py - size * 0.45f), size * 1.5f,
                    [middle.WithAlpha(235), edge.WithAlpha(150), shade.WithAlpha(0)], [0, 0.55f, 1], SKShaderTileMode.Clamp);
                // The gradient's centre is moved to the upper left of the puff. That side keeps a
                // firm edge, while the lower right one reaches the gradient's end and fades into
                // the puffs beneath.
                using var paint = new SKPaint { IsAntialias = true, Shader = shader };
                view.Canvas.DrawCircle(px, py, size, paint);
            }
        }
    }

    /// <summary>An old tree, hung with lamps, where two rivers part.</summary>
    private static SKBitmap Orchard()
    {
        using var view = new Painting(new Mood("#0D2A2E", "#3D6A4C", "#D9BE6C", "#FFE39A", "#8C9F62", "#07140F"), 47, 960, 470, 690, 900);
        view.Stars(120, 0.5f);
        view.Clouds(250, 110, 6, 560, 0.4f);
        view.Disc(96, 0.9f);
        view.Ridge(640, 150, 4, 0.14f);
        view.Ridge(690, 100, 3, 0.3f, on: ground => view.Firs(ground, 0.34f, 90, 44));
        view.Mist(735, 60, 0.9f);
        view.Ridge(770, 60, 2, 0.52f, 0.4f);
        SKColor river = SKColor.Parse("#F3DA94");
        // The two rivers are mirror images around x 960, with origins at 900 and 1020. A change to
        // one outline needs the same change in the other, with the signs of x turned.
        view.Fill("""
            M-40 0 C-120 60 -520 60 -460 120 C-400 170 -860 190 -1000 330 L-620 330
            C-560 210 -140 190 -230 120 C-280 70 -60 70 -20 0 Z
            """, 900, 752, 1, river.WithAlpha(200), 1.5f);
        view.Fill("""
            M40 0 C120 60 520 60 460 120 C400 170 860 190 1000 330 L620 330 C560 210 140 190 230 120 C280 70 60 70 20 0 Z
            """, 1020, 752, 1, river.WithAlpha(200), 1.5f);
        // The mound covers the place where the rivers meet. Its crest is at 770, and the tree's
        // foot 20 below that, so the trunk grows out of the mound.
        view.Cut("M-640 340 C-300 70 -150 6 0 0 C150 6 300 70 640 340 Z", 960, 770, 1, 0.86f, 1100, 0.1f);
        view.Tree(960, 790, 640, 0.95f, 0.95f, SKColor.Parse("#FFD37A"));
        view.Person(1096, 806, 96, 1, hasLamp: true);
        // A ladder: two poles and three rungs, which overlap the poles and so leave no gaps.
        view.Cut("""
            M-3 0 L-3 -80 L3 -80 L3 0 Z
            M33 0 L33 -80 L39 -80 L39 0 Z
            M-3 -20 L39 -20 L39 -15 L-3 -15 Z
            M-3 -40 L39 -40 L39 -35 L-3 -35 Z
            M-3 -60 L39 -60 L39 -55 L-3 -55 Z
            """, 850, 806, 1.2f, 0.98f);
        view.Grass(110);
        return view.Finish();
    }

    /// <summary>A ship lies where the sea was.</summary>
    private static SKBitmap LostSea()
    {
        using var view = new Painting(new Mood("#2B2350", "#A65068", "#FFB27A", "#FFE0A6", "#D48A78", "#21122E"), 58, 900, 430, 650, 1100);
        view.Clouds(200, 110, 6, 700, 0.5f);
        view.Disc(132);
        view.Clouds(560, 40, 5, 800, 0.5f);
        view.Ridge(640, 90, 5, 0.16f);
        view.Mist(665, 50, 1);
        // The returned ground line is kept, because the tower and its window are placed by it.
        Func<float, float> dune = view.Ridge(705, 90, 2.4f, 0.32f, 0.3f);
        view.Cut("""
            M-44 0 L-36 -150 L36 -150 L44 0 Z
            M-46 -156 L46 -156 L46 -148 L-46 -148 Z
            M-30 -190 L30 -190 L30 -156 L-30 -156 Z
            M-36 -190 L36 -190 L0 -222 Z
            """, 1440, dune(1440) + 10, 0.9f, 0.42f, 760, 0.5f);
        // Sits in the tower's lantern room, which spans about 161 to 130 above the dune at x 1440
        // once the scale of 0.9 and the 10 of sinking are counted. The window takes 152 to 132.
        view.Window(1424, dune(1440) - 152, 32, 20);
        view.Ridge(770, 80, 2, 0.5f, 0.3f);
        // Masts, yards and torn sails; then the hull, which lies on its side.
        view.Canvas.Save();
        // Turns everything up to Restore clockwise by 9 degrees around one point, so masts, sails,
        // hull and portholes can be written upright and still tilt as one ship.
        view.Canvas.RotateDegrees(9, 980, 760);
        view.Cut("""
            M-150 0 L-146 -430 L-138 -430 L-134 0 Z
            M34 0 L39 -500 L47 -500 L52 0 Z
            M190 0 L194 -350 L201 -350 L205 0 Z
            M-240 -350 L-46 -356 L-46 -348 L-240 -342 Z
            M-76 -404 L164 -410 L164 -402 L-76 -396 Z
            M-60 -270 L150 -274 L150 -266 L-60 -262 Z
            M120 -290 L276 -294 L276 -287 L120 -283 Z
            """, 980, 740, 1, 0.85f);
        // Sails have a lower nearness than the masts, 0.62 against 0.85, so the two stand apart.
        view.Cut("""
            M-68 -398 C-40 -340 -46 -300 -54 -266 L-12 -268 L-4 -296 L22 -268
            L104 -270 L112 -298 L140 -272 C150 -320 146 -360 156 -404 Z
            M-232 -344 C-214 -270 -220 -210 -214 -170 L-196 -206 L-178 -160 L-150 -200
            L-132 -176 L-100 -170 C-74 -220 -62 -290 -54 -350 Z
            """, 980, 740, 1, 0.62f);
        // Comes after the masts and covers their feet.
        view.Cut("""
            M-330 -70 C-300 30 -240 100 -160 120 L210 120 C300 90 350 0 372 -96 L300 -70 L296 -52 L-210 -40 L-214 -64 Z
            M372 -96 L500 -150 L504 -142 L374 -84 Z
            """, 980, 740, 1, 0.92f, 900, 0.25f);
        // The row rises by 1.6 per porthole, as the rail does: 12 over a length of 506. The second
        // and the fifth shine fully, the rest hardly.
        for (int i = 0; i < 6; i++) view.Window(790 + i * 66, 752 - i * 1.6f, 20, 20, i is 1 or 4 ? 1 : 0.12f, isRound: true);
        view.Canvas.Restore();
        // Painted after Restore, so the sand lies level. It covers the keel, which makes the ship
        // look sunk into it.
        view.Cut("M-1100 330 C-700 60 -420 70 -180 44 C100 10 400 90 1100 330 Z", 960, 800, 1, 0.88f, 1120, 0.15f);
        view.Person(700, 850, 112, 1, hasLamp: true);
        view.Birds(1240, 300, 9, 13);
        return view.Finish();
    }

    /// <summary>A boat on its way into a mouth of stone.</summary>
    private static SKBitmap Cave()
    {
        using var view = new Painting(new Mood("#4A1837", "#B2486A", "#FFA9A0", "#FFD7C2", "#C86F84", "#1B0718"), 63, 960, 400, 660, 1000);
        view.Clouds(300, 130, 7, 560, 0.55f);
        view.Disc(112);
        view.Ridge(640, 120, 6, 0.15f);
        view.Water(660, 1.1f);
        view.Mist(662, 50, 0.9f);
        // The three rows go from far to near, with fewer, longer teeth and a higher opening each
        // time. The boat is painted between the second and the third, so the nearest teeth frame
        // it from the front.
        Teeth(0.42f, 150, 330, 34, 0);
        Teeth(0.66f, 230, 470, 26, 90);
        view.Cut("M-130 0 C-100 52 100 52 140 -6 L104 4 L-96 4 Z", 960, 730, 1, 0.96f);
        view.Person(930, 736, 124, 0.98f, hasLamp: true);
        view.Line(905, 668, 850, 790, 6, view.At(0.96f));
        view.Glow(968, 745, 200, SKColor.Parse("#FFC766"), 0.4f);
        Teeth(0.95f, 330, 640, 15, 250);
        return view.Finish();

        // Above and below, longer towards the sides.
        void Teeth(float nearness, float shortest, float longest, int count, float opening)
        {
            // Upper and lower jaw are two closed outlines in one path, so they are cut together.
            using var rock = new SKPathBuilder();
            float step = Painting.Width / (float)count;
            foreach (bool isUpper in (ReadOnlySpan<bool>)[true, false])
            {
                // Each outline starts and ends 30 outside the picture, so its straight back
                // doesn't show.
                rock.MoveTo(-30, isUpper ? -30 : Painting.Height + 30);
                // Runs to count inclusive, which gives count + 1 teeth, with the first and last
                // near the picture's sides.
                for (int i = 0; i <= count; i++)
                {
                    // 0 in the middle and about 1 at the sides. The power keeps the middle low for
                    // longer: halfway to the side it is 0.33 and not 0.5.
                    float x = i * step + view.Between(-0.3f, 0.3f) * step, side = MathF.Pow(MathF.Abs(x / Painting.Width - 0.5f) * 2, 1.6f);
                    // For the nearest row, this goes from 115 in the middle to 640 at the sides,
                    // and about 289 halfway. Lower teeth get 0.62 of that, so the way in stays
                    // open.
                    float reach = shortest * 0.35f + (longest - shortest * 0.35f) * side;
                    float length = reach * view.Between(0.55f, 1.2f) * (isUpper ? 1 : 0.62f);
                    // The gum is the depth of solid rock before a tooth begins. In the nearest row
                    // it grows from 20 to 355 above, and a fifth less below. The teeth's roots
                    // take 0.92 of a step, so neighbours nearly touch.
                    float gum = (20 + side * (60 + opening * 1.1f)) * (isUpper ? 1 : 0.8f), half = step * 0.46f;
                    float root = isUpper ? gum : Painting.Height - gum, tip = isUpper ? gum + length : Painting.Height - gum - length;
                    rock.LineTo(x - half, root);
                    // The control points lie close to the middle line, which bends both sides
                    // inwards and gives a slender point.
                    rock.QuadTo(x - half * 0.25f, (root + tip) / 2, x, tip);
                    rock.QuadTo(x + half * 0.25f, (root + tip) / 2, x + half, root);
                }

                rock.LineTo(Painting.Width + 30, isUpper ? -30 : Painting.Height + 30);
                rock.Close();
            }

            using SKPath path = rock.Detach();
            view.Cut(path, nearness, edge: 0.9f);
        }
    }

    /// <summary>Warm windows on a viaduct, high above the mist.</summary>
    private static SKBitmap Train()
    {
        using var view = new Painting(new Mood("#0B1233", "#28406E", "#86A3B8", "#E9F0FF", "#5F7F9C", "#070C1F"), 74, 1130, 250, 720, 900);
        view.Stars(300, 0.7f);
        view.Disc(58);
        view.Clouds(330, 120, 6, 600, 0.35f);
        view.Ridge(560, 420, 3, 0.12f, 0.55f, 0.8f);
        view.Ridge(650, 330, 4, 0.26f, 0.55f, 0.8f);
        view.Mist(700, 90, 1, isWarm: false);
        view.Ridge(800, 200, 3, 0.42f, on: ground => view.Firs(ground, 0.46f, 130, 80));
        view.Mist(830, 100, 1, isWarm: false);
        using (var arches = new SKPathBuilder())
        {
            // The deck reaches down to 594 and the arches start at 592, so no seam shows. Both
            // outlines run clockwise: with opposite directions, the overlap would cancel out and
            // leave a gap.
            arches.AddRect(SKRect.Create(-40, 560, 2000, 34), SKPathDirection.Clockwise);
            // Starts at -1, so that a span also covers the left edge of the picture.
            for (int i = -1; i < 13; i++)
            {
                float x = i * 160 + 40;
                arches.MoveTo(x, 592);
                arches.LineTo(x + 160, 592);
                arches.LineTo(x + 160, 1090);
                arches.LineTo(x + 132, 1090);
                arches.LineTo(x + 132, 700);
                // The opening is 104 wide and, with control points at 600, its top comes to 625.
                // That leaves 31 of stone below the deck, and neighbouring spans join into piers
                // 56 wide.
                arches.CubicTo(x + 132, 600, x + 28, 600, x + 28, 700);
                arches.LineTo(x + 28, 1090);
                arches.LineTo(x, 1090);
                arches.Close();
            }

            using SKPath path = arches.Detach();
            view.Cut(path, 0.82f, 1000, 0.75f, 0.8f);
        }

        for (int car = 0; car < 6; car++)
        {
            // Cars are 224 long and 238 apart. The small bar at the left of each one bridges the
            // 14 between them. The last cars lie partly or wholly left of the picture.
            float x = 890 - car * 238;
            view.Cut("""
                M0 0 L0 -76 C0 -92 10 -98 24 -98 L200 -98 C214 -98 224 -92 224 -76 L224 0 Z
                M-14 -12 L0 -12 L0 -4 L-14 -4 Z
                """, x, 552, 1, 0.94f);
            for (int pane = 0; pane < 6; pane++) view.Window(x + 18 + pane * 33, 482, 24, 30, 1);
            for (int wheel = 0; wheel < 4; wheel++)
            {
                // Two pairs of wheels, at 34, 62, 162 and 190 along the car. The division is
                // between integers, so wheels 0 and 1 get 0 and wheels 2 and 3 get 128.
                float middle = x + 34 + (wheel % 2 * 28) + wheel / 2 * 128;
                view.Fill("M-11 0 A11 11 0 1 0 11 0 A11 11 0 1 0 -11 0 Z", middle, 551, 1, view.At(1));
            }
        }

        view.Cut("""
            M0 0 L0 -112 L-6 -112 L-6 -122 L78 -122 L78 -112 L72 -112 L72 -84 L150 -84 L150 -128 L142 -138
            L182 -138 L174 -128 L174 -84 C204 -84 214 -66 214 -44 L214 -22 L244 0 Z
            M104 -84 C104 -104 132 -104 132 -84 Z
            """, 1128, 552, 1, 0.97f);
        view.Window(1146, 454, 34, 32);
        // These wheels are larger than those of the cars but stand on the same rail: 543 + 19 and
        // 551 + 11 are both 562.
        foreach (float wheel in (ReadOnlySpan<float>)[1164, 1226, 1288])
            view.Fill("M-19 0 A19 19 0 1 0 19 0 A19 19 0 1 0 -19 0 Z", wheel, 543, 1, view.At(1));
        // Just ahead of the boiler's front, which ends at 1342.
        view.Glow(1346, 512, 330, SKColor.Parse("#FFD98A"), 1);
        // The steam starts over the funnel, whose top is at 414, and trails back over the train.
        // Puffs grow from 16 to 90, blur more and turn from warm to blue.
        for (int i = 0; i < 26; i++)
        {
            float along = i / 25f, size = 16 + along * 74;
            using SKMaskFilter blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 4 + along * 16);
            SKColor colour = Painting.Mix(SKColor.Parse("#FFF3DC"), SKColor.Parse("#7F9AB4"), along);
            using var steam = new SKPaint
            {
                IsAntialias = true, MaskFilter = blur, Color = colour.WithAlpha((byte)(190 * (1 - along))),
            };
            // The square root lets the steam rise quickly and then level out: after a quarter of
            // the way it has gained half of its height, 65 of 130. The last puff has an alpha of
            // 0.
            view.Canvas.DrawCircle(1288 - along * 760, 402 - MathF.Sqrt(along) * 130 + view.Between(-14, 14), size, steam);
        }

        // Firs at both sides frame the view. Their ranges begin at -40 and end at 1960, so trees
        // are cut by the picture's edge and don't stop before it.
        view.Ridge(1010, 170, 2, 0.97f, 0.45f, 0, on: ground =>
        {
            view.Firs(ground, 0.98f, 18, 250, -40, 560);
            view.Firs(ground, 0.98f, 20, 250, 1380, 1960);
        });
        return view.Finish();
    }

    /// <summary>A whale that swims above the roofs, and nobody on them looks surprised.</summary>
    private static SKBitmap Whale()
    {
        using var view = new Painting(new Mood("#1C1748", "#5A3F8F", "#E79BB8", "#FFD9C8", "#9A6FA6", "#130C2C"), 85, 640, 520, 720, 1200);
        view.Stars(260, 0.75f);
        view.Disc(70);
        view.Clouds(560, 70, 8, 620, 0.6f);
        view.Clouds(180, 90, 5, 500, 0.3f);
        view.Cut("""
            M-400 10 C-390 -70 -300 -128 -160 -136 C20 -146 170 -100 268 -44 C320 -16 352 -20 372 -34
            C372 -84 404 -120 470 -142 C474 -104 456 -74 430 -52 C470 -54 512 -40 536 -4 C488 14 430 10 388 -8
            C352 26 260 66 140 88 C20 110 -200 120 -300 90 C-366 70 -404 48 -400 10 Z
            """, 930, 352, 1, 0.72f, 520, 0.45f, 1);
        // Placed with the same origin and scale as the body, so it lies along the body's lower
        // side.
        using (SKPath belly = Painting.Place(
            "M-398 24 C-330 52 -200 56 -60 44 C60 34 120 50 150 86 C20 112 -200 122 -300 92 C-366 72 -400 52 -398 24 Z", 930, 352, 1))
        {
            view.Canvas.Save();
            // The folds are drawn longer than the belly and trimmed by this clip. It holds until
            // Restore, so without that the fin, the eye and the town would be clipped too.
            view.Canvas.ClipPath(belly, SKClipOperation.Intersect, antialias: true);
            using var pale = new SKPaint { IsAntialias = true, Color = SKColor.Parse("#D9A3C0").WithAlpha(150) };
            view.Canvas.DrawPath(belly, pale);
            for (int i = 0; i < 9; i++)
            {
                // Folds lie 10 apart at the left end and 9 at the right, so they draw together a
                // little. The widths of 2.5 to 4 keep them thin lines.
                string fold = FormattableString.Invariant($"""
                    M-410 {26 + i * 10} C-300 {62 + i * 10} -180 {62 + i * 9} 160 {48 + i * 9}
                    L160 {50.5f + i * 9} C-180 {66 + i * 9} -300 {66 + i * 10} -410 {29 + i * 10} Z
                    """);
                view.Fill(fold, 930, 352, 1, view.At(0.75f).WithAlpha(170));
            }

            view.Canvas.Restore();
        }

        // Painted after the clip is lifted, as the fin hangs below the belly.
        view.Cut("M-120 62 C-100 130 -40 190 50 206 C44 150 10 90 -30 54 Z", 930, 352, 1, 0.82f);
        view.Fill("M-7 0 A7 7 0 1 0 7 0 A7 7 0 1 0 -7 0 Z", 622, 356, 1, SKColor.Parse("#FFE9D0"));
        view.Fill("M-3.4 0 A3.4 3.4 0 1 0 3.4 0 A3.4 3.4 0 1 0 -3.4 0 Z", 623, 356, 1, view.At(1));
        // Three rows of houses, from far to near: fewer each time, larger and with more windows
        // lit. Mist between them keeps the rows apart.
        view.Ridge(705, 50, 3, 0.2f, on: ground => view.Houses(ground, 0.28f, 40, 44, lit: 0.2f));
        view.Mist(740, 70, 0.9f);
        view.Ridge(800, 50, 3, 0.46f, on: ground => view.Houses(ground, 0.52f, 22, 84, lit: 0.35f));
        view.Mist(850, 70, 0.6f);
        view.Ridge(965, 50, 2, 0.76f, on: ground => view.Houses(ground, 0.8f, 11, 165, lit: 0.45f));
        view.Cut("""
            M-1000 200 L-1000 96 L-340 96 L-300 40 L-180 40 L-180 0 L-140 0 L-140 40 L330 40 L370 96 L1000 96 L1000 200 Z
            """, 960, 930, 1, 0.98f);
        // Both stand at 972, just below the roof's edge at 970, on the flat part that runs from x
        // 820 to 1290.
        view.Person(1010, 972, 110, 1);
        view.Person(1058, 972, 76, 1, hasCoat: false);
        return view.Finish();
    }

    /// <summary>Snow hangs in the air around a tower whose clock has stopped.</summary>
    private static SKBitmap Clock()
    {
        using var view = new Painting(new Mood("#14203F", "#4A648F", "#BFD0DF", "#FFE7B8", "#90A8C2", "#0D1428"), 96, 960, 366, 720, 800);
        view.Clouds(240, 130, 9, 640, 0.45f);
        view.Ridge(640, 240, 4, 0.1f);
        view.Ridge(715, 100, 3, 0.24f, on: ground => view.Houses(ground, 0.3f, 24, 46, lit: 0.35f));
        view.Mist(755, 80, 1, isWarm: false);
        view.Ridge(800, 70, 3, 0.46f, on: ground =>
        {
            view.Houses(ground, 0.52f, 7, 92, 0, 720, 0.5f);
            view.Houses(ground, 0.52f, 7, 92, 1200, 1920, 0.5f);
        });
        view.Cut("""
            M-112 0 L-104 -420 L-124 -424 L-124 -440 L-100 -444 L-96 -590 L-112 -594 L-66 -640 L0 -800
            L66 -640 L112 -594 L96 -590 L100 -444 L124 -440 L124 -424 L104 -420 L112 0 Z
            """, 960, 900, 1, 0.84f, 960, 0.3f);
        // Snow lies on each ledge.
        SKColor snow = SKColor.Parse("#E4ECF4");
        // Has the tower's origin and scale, so the snow lies on its ledges at -440 and -594 and on
        // the left slope of the roof. It has to change with the tower's outline.
        view.Fill("""
            M-126 -440 C-110 -452 110 -452 126 -440 L124 -434 L-124 -434 Z
            M-112 -596 L-66 -642 L-2 -800 L4 -800 L-40 -650 L-76 -612 L-100 -594 Z
            """, 960, 900, 1, snow.WithAlpha(225));
        view.Glow(960, 382, 420, view.Light, 0.75f);
        using (SKShader face = SKShader.CreateRadialGradient(
            new SKPoint(960, 382), 84, [SKColor.Parse("#FFF6DC"), SKColor.Parse("#FFD58E")], SKShaderTileMode.Clamp))
        using (var paint = new SKPaint { IsAntialias = true, Shader = face }) view.Canvas.DrawCircle(960, 382, 78, paint);
        // Hour 0 is at the top and the hours go clockwise: x takes the sine, and y loses the
        // cosine because it grows downwards. Hour 3 runs from 1022 to 1030 at y 382. Every third
        // mark is thicker.
        for (int hour = 0; hour < 12; hour++)
        {
            (float sin, float cos) = MathF.SinCos(hour * MathF.PI / 6);
            view.Line(960 + sin * 62, 382 - cos * 62, 960 + sin * 70, 382 - cos * 70, hour % 3 == 0 ? 7 : 4, view.At(0.95f));
        }

        // One hand points straight up, 56 long. The next is shorter, about 43, and thicker.
        view.Line(960, 382, 960, 326, 6, view.At(0.95f));
        view.Line(960, 382, 928, 354, 8, view.At(0.95f));
        view.Window(934, 540, 52, 90, isRound: true);
        view.Window(936, 700, 48, 70, 0.6f, isRound: true);
        // The ground line is kept, so that the person and the trees can be painted after the ridge
        // and stand in front of it.
        Func<float, float> near = view.Ridge(905, 60, 2, 0.05f, 0.4f, 0.3f);
        view.Person(1130, near(1130) + 10, 112, 1, hasLamp: true);
        view.Firs(near, 0.9f, 12, 260, -40, 420);
        view.Firs(near, 0.9f, 12, 260, 1500, 1960);
        for (int i = 0; i < 620; i++)
        {
            float near1 = view.Random.NextSingle();
            // Squaring favours small values, so small, distant flakes prevail: about 29% of them
            // come out above 0.5 and get a blur.
            near1 *= near1;
            using SKMaskFilter? blur = near1 > 0.5f ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, near1 * 3) : null;
            // Near flakes are larger but fainter, from an alpha of 220 down to 110. A null filter
            // leaves the edge sharp.
            using var flake = new SKPaint { IsAntialias = true, MaskFilter = blur, Color = SKColors.White.WithAlpha((byte)(220 - near1 * 110)) };
            view.Canvas.DrawCircle(view.Between(0, Painting.Width), view.Between(0, Painting.Height), 1.2f + near1 * 7, flake);
        }

        return view.Finish();
    }

    /// <summary>A canal at night. Each bridge is a little darker than the one behind it.</summary>
    private static SKBitmap Bridges()
    {
        using var view = new Painting(new Mood("#101533", "#3C3A6E", "#E08D6B", "#FFC98A", "#8E5B74", "#0B0A1E"), 107, 960, 470, 640, 1000);
        view.Stars(160, 0.5f);
        view.Disc(86);
        view.Ridge(620, 30, 3, 0.16f, on: ground => view.Houses(ground, 0.24f, 26, 60, lit: 0.3f));
        view.Water(660, 1.2f);
        view.Mist(660, 60, 1);
        (float Nearness, float Scale)[] bridges = [(0.36f, 0.42f), (0.56f, 0.68f), (0.8f, 1.12f)];
        // From far to near. Sizes and distances are multiplied by scale around the point 960, 640,
        // so the bridges line up behind one another and can be seen through their arches.
        foreach ((float nearness, float scale) in bridges)
        {
            // The houses end where the bridge begins to rise, 560 * scale from the middle. For the
            // nearest bridge that leaves -80 to about 333 on this side.
            view.Houses(_ => 640 + scale * 20, nearness, 4, 190 * scale, -80, 960 - 560 * scale, 0.5f);
            view.Houses(_ => 640 + scale * 20, nearness, 4, 190 * scale, 960 + 560 * scale, 2000, 0.5f);
            view.Cut("""
                M-1900 170 L-1900 -92 L-560 -92 C-360 -132 -180 -214 0 -216 C180 -214 360 -132 560 -92 L1900 -92
                L1900 170 L420 170 C410 -30 210 -150 0 -150 C-210 -150 -410 -30 -420 170 Z
                """, 960, 640, scale, nearness + 0.04f, 640 + 260 * scale, 0.4f, 1);
            // A lamp on each side of the arch, at -1 and 1. The post starts about on the parapet,
            // and the light sits at its upper end.
            for (int side = -1; side <= 1; side += 2)
            {
                float x = 960 + side * 300 * scale, y = 640 - 166 * scale;
                view.Line(x, y, x, y - 84 * scale, 6 * scale, view.At(nearness + 0.1f));
                view.Glow(x, y - 92 * scale, 150 * scale, SKColor.Parse("#FFCB78"), 0.95f);
                view.Window(x - 8 * scale, y - 104 * scale, 16 * scale, 22 * scale, isRound: true);
            }

            // Veils this bridge before the next one is painted over it, which sets them apart. The
            // mist moves down with the scale: about 738, 761 and 801.
            view.Mist(700 + scale * 90, 50, 0.5f);
        }

        view.Cut("M-210 -36 C-170 22 150 26 214 -52 L206 -56 C150 -14 -120 -14 -202 -44 Z", 960, 812, 1, 0.99f);
        view.Person(1070, 796, 140, 1);
        view.Line(1052, 716, 1010, 900, 6, view.At(1));
        view.Person(870, 800, 96, 1, hasLamp: true, hasCoat: false);
        return view.Finish();
    }

    /// <summary>Two by a fire in the woods, and what it has called.</summary>
    private static SKBitmap Fire()
    {
        using var view = new Painting(new Mood("#0C1D26", "#1E4A4C", "#5D7E5C", "#FFB25E", "#3E6A5E", "#050E12"), 118, 960, 600, 780, 900);
        view.Glow(960, 330, 620, SKColor.Parse("#BFE3C8"), 0.35f);
        // Two rows of far trunks, with mist over each. The nearest row waits until the end of the
        // picture, in front of the fire.
        Trunks(0.16f, 34, 26);
        view.Mist(640, 160, 0.6f, isWarm: false);
        Trunks(0.36f, 22, 44);
        view.Mist(720, 140, 0.5f, isWarm: false);
        // Wings as wide as a house, lit from below.
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            view.Canvas.Save();
            // The origin moves to the middle of the moth first, and only then is x mirrored. Both
            // wings thus come from the same outlines: a spot at 190 lands at 1150 for a side of 1
            // and at 770 for -1.
            view.Canvas.Translate(960, 330);
            view.Canvas.Scale(side, 1);
            view.Fill("""
                M10 -20 C80 -130 220 -170 330 -130 C320 -60 270 0 190 22 C140 34 60 26 10 10 Z
                """, 0, 0, 1, SKColor.Parse("#E8D9A8").WithAlpha(235), 1);
            view.Fill("""
                M10 0 C70 20 150 30 196 34 C200 90 150 140 96 150 C50 130 20 70 8 20 Z
                """, 0, 0, 1, SKColor.Parse("#C9A86E").WithAlpha(240), 1);
            view.Fill("M324 -128 C250 -150 150 -130 84 -92 C160 -112 250 -116 316 -100 Z", 0, 0, 1, SKColor.Parse("#8E6A45"));
            view.Fill("""
                M40 -16 C110 -60 200 -84 300 -80 C200 -70 110 -44 40 -8 Z
                M40 6 C110 -2 190 -10 262 -34 C190 4 110 16 40 14 Z
                M30 30 C70 60 100 90 122 130 C90 100 60 70 28 40 Z
                """, 0, 0, 1, SKColor.Parse("#A88452"));
            // A dark disc with a smaller light one on top leaves a ring 11 wide.
            view.Fill("M-26 0 A26 26 0 1 0 26 0 A26 26 0 1 0 -26 0 Z", 190, -58, 1, SKColor.Parse("#5B3A34"));
            view.Fill("M-15 0 A15 15 0 1 0 15 0 A15 15 0 1 0 -15 0 Z", 190, -58, 1, SKColor.Parse("#FFB25E"));
            view.Fill("M-14 0 A14 14 0 1 0 14 0 A14 14 0 1 0 -14 0 Z", 110, 84, 1, SKColor.Parse("#6D4A3A"));
            view.Fill("M4 -52 C18 -100 50 -122 84 -124 L84 -119 C56 -114 28 -92 12 -48 Z", 0, 0, 1, SKColor.Parse("#4A3230"));
            view.Canvas.Restore();
        }

        // Painted after both wings, so the body covers their inner ends, which start 10 from the
        // middle.
        view.Fill("""
            M0 -58 C18 -58 22 -38 18 -22 C26 10 18 80 0 112 C-18 80 -26 10 -18 -22 C-22 -38 -18 -58 0 -58 Z
            """, 960, 330, 1, SKColor.Parse("#5B3F38"));
        view.Fill("""
            M-15 -4 L15 -4 L14 4 L-14 4 Z
            M-16 18 L16 18 L15 26 L-15 26 Z
            M-14 42 L14 42 L12 50 L-12 50 Z
            """, 960, 330, 1, SKColor.Parse("#C9A86E"));
        Func<float, float> ground = view.Ridge(800, 50, 2, 0.7f, 0.4f, 0.2f);
        // The glow lies over the ground and the woods but under the flames, which keep their clear
        // colours.
        view.Glow(960, 760, 720, view.Light, 0.75f);
        view.Fill("M0 -96 C34 -50 46 -24 30 4 C20 20 -20 20 -30 4 C-46 -20 -20 -40 0 -96 Z", 960, 776, 1, SKColor.Parse("#FF9A3E"), 2);
        view.Fill("M2 -56 C20 -28 24 -10 14 6 C8 14 -10 14 -14 4 C-22 -12 -8 -24 2 -56 Z", 960, 776, 1, SKColor.Parse("#FFF0B8"), 1);
        // The crossed logs come after the flames and hide their lower ends.
        view.Cut("M-70 6 L56 -10 L60 2 L-66 18 Z M-56 -10 L70 6 L66 18 L-60 2 Z", 960, 782, 1, 0.95f);
        const string sitting = """
            M-30 0 C-34 -40 -22 -74 0 -80 C20 -78 30 -50 30 -30 L60 -26 L62 0 Z
            M-13 -96 A14 15 0 1 0 15 -96 A14 15 0 1 0 -13 -96 Z
            """;
        view.Cut(sitting, 790, 800, 1.15f, 0.98f);
        view.Canvas.Save();
        // Mirrors around x 960, so the figure given at 800 sits at 1120. The knees in the outline
        // point right, and this turns the second sitter towards the fire as well.
        view.Canvas.Scale(-1, 1, 960, 0);
        view.Cut(sitting, 800, 800, 1, 0.98f);
        view.Canvas.Restore();
        for (int i = 0; i < 80; i++)
        {
            // Sparks start near the fire and spread as they rise: 30 to each side at y 740, up to
            // 360 at y 180. Glow and alpha shrink on the way up.
            float rise = view.Random.NextSingle(), x = 960 + view.Between(-1, 1) * (30 + rise * 330), y = 740 - rise * 560;
            view.Glow(x, y, 15, view.Light, 0.8f * (1 - rise * 0.6f));
            using var spark = new SKPaint { IsAntialias = true, Color = SKColor.Parse("#FFE2A0").WithAlpha((byte)(255 * (1 - rise * 0.7f))) };
            view.Canvas.DrawCircle(x, y, view.Between(1.2f, 3), spark);
        }

        // With a free of 0.32, trunks stand only in the outer 18% on each side, so they frame the
        // fire and don't hide it.
        Trunks(0.97f, 7, 110, 0.32f);
        view.Grass(100);
        return view.Finish();

        void Trunks(float nearness, int count, float width, float free = 0.06f)
        {
            using var wood = new SKPathBuilder();
            for (int i = 0; i < count; i++)
            {
                float x = (i + view.Between(0.1f, 0.9f)) * Painting.Width / count;
                // Leaves a gap around the middle of the picture, so fewer than count trunks may be
                // drawn. The default of 0.06 keeps 12% of the width clear.
                if (MathF.Abs(x / Painting.Width - 0.5f) < free) continue;
                float half = width * view.Between(0.3f, 0.6f), lean = view.Between(-30, 30);
                // The lean moves the top but not the foot. A trunk is more than twice as wide at
                // its foot as at its top, and both ends lie outside 0 to 1080.
                wood.MoveTo(x + lean - half * 0.7f, -20);
                wood.QuadTo(x - half * 0.8f, 500, x - half * 1.7f, 1100);
                wood.LineTo(x + half * 1.7f, 1100);
                wood.QuadTo(x + half * 0.8f, 500, x + lean + half * 0.7f, -20);
                wood.Close();
                for (int twig = 0; twig < 4; twig++)
                {
                    float y = view.Between(20, 420), length = width * view.Between(1.2f, 3) * (twig % 2 == 0 ? 1 : -1);
                    wood.MoveTo(x, y + half * 0.3f);
                    // The length is negative for twigs to the left. Abs makes their ends rise by
                    // half their length too; without it they would droop.
                    wood.QuadTo(x + length * 0.5f, y - 10, x + length, y - MathF.Abs(length) * 0.5f);
                    wood.QuadTo(x + length * 0.5f, y - 20 - half * 0.2f, x, y - half * 0.3f);
                    wood.Close();
                }
            }

            using SKPath path = wood.Detach();
            view.Cut(path, nearness, nearness < 0.9f ? 900 : 0, 0.5f, 0.7f);
        }
    }

    /// <summary>Travellers cross a desert that mirrors the stars.</summary>
    private static SKBitmap Desert()
    {
        using var view = new Painting(new Mood("#0D1240", "#5B3A86", "#FF9E8A", "#FFE6C4", "#B06A92", "#170E30"), 129, 1010, 360, 660, 1100);
        view.Stars(420, 0.85f);
        view.Disc(150, 0.8f);
        view.Clouds(560, 50, 6, 760, 0.45f);
        view.Ridge(640, 80, 3, 0.14f, 0.35f);
        // Splinters as high as towers.
        (float, float, float)[] splinters =
            [(300, 0.9f, 20), (420, 0.6f, -14), (1480, 1.05f, -30), (1600, 0.7f, 16), (1700, 0.45f, 8), (180, 0.5f, -10)];
        // Lean moves the peak alone, so a splinter tilts while its foot stays in place. They are
        // listed in order of painting, not from left to right.
        foreach ((float x, float size, float lean) in splinters)
        {
            view.Cut(FormattableString.Invariant($"M-60 0 L-40 -240 L{lean} -420 L44 -210 L70 0 Z"), x, 740, size, 0.3f, 760, 0.6f);
            // Shares the peak and the right edge with the splinter above, so the light covers just
            // its right face. Both outlines have to change together.
            string lit = FormattableString.Invariant($"M-4 0 L-2 -230 L{lean} -420 L44 -210 L70 0 Z");
            view.Fill(lit, x, 740, size, Painting.Mix(view.Light, view.At(0), 0.35f).WithAlpha(90));
        }

        view.Mist(700, 60, 0.9f);
        view.Ridge(745, 110, 1.8f, 0.36f, 0.28f);
        view.Ridge(830, 110, 1.5f, 0.6f, 0.26f);
        view.Cut(
            "M-1100 360 C-700 150 -420 20 -40 0 C200 -10 420 110 1100 250 L1100 420 L-1100 420 Z", 960, 690, 1, 0.86f, 1080, 0.25f, 1.2f);
        const string camel = """
            M-70 0 L-66 -56 C-76 -66 -78 -84 -66 -94 C-50 -104 -40 -96 -30 -112 C-20 -128 0 -128 10 -112 C18 -98 34 -96 44 -98
            C56 -100 60 -118 64 -134 C66 -146 76 -152 88 -148 L108 -140 L106 -132 L88 -130 C82 -112 78 -88 60 -72 L56 -54 L58 0
            L50 0 L44 -50 L34 -52 L32 0 L24 0 L22 -56 L-34 -56 L-40 0 L-48 0 L-50 -52 L-58 -40 L-62 0 Z
            """;
        foreach ((float x, float y, float size) in (ReadOnlySpan<(float, float, float)>)[(760, 704, 0.82f), (930, 692, 0.86f), (1104, 700, 0.9f)])
        {
            view.Cut(camel, x, y, size, 0.97f);
            // The offsets are multiplied by size, so the rider keeps his seat on a camel of any
            // size. The hump peaks at about -124 and he starts at -116, so he sinks into it a
            // little and no gap shows.
            view.Cut("""
                M-16 0 C-18 -30 -10 -50 0 -54 C12 -50 18 -30 16 0 Z
                M-10 -64 A10 11 0 1 0 10 -64 A10 11 0 1 0 -10 -64 Z
                """, x - 8 * size, y - 116 * size, size, 0.97f);
        }

        // Walks ahead of the camels, whose heads point to the right, and lights the way.
        view.Person(1262, 722, 96, 0.98f, hasLamp: true);
        return view.Finish();
    }
}
