/*
 * Draws firs, houses, grass, trees, people and birds into a Painting, through extension methods
 * that keep no state of their own. Outlines are built point by point or written as path strings,
 * scattered with numbers from the painting's Between and Random, then handed to its Cut, Fill,
 * Window, Glow and Line or drawn straight on its Canvas. Y grows downwards, so heights are
 * subtracted from a foot. What is drawn later covers what came before, so windows follow walls and
 * lamps follow branches. Firs and Houses ask a ground function for the height at an x, which lets
 * them follow a ridge.
 */
using System;
using System.Collections.Generic;
using SkiaSharp;

namespace Lyrra.Workshop.Drawing;

/// <summary>Things that stand about in many pictures.</summary>
internal static class Things
{
    /// <summary>Firs on a ridge, in groups.</summary>
    public static void Firs(
        this Painting painting, Func<float, float> ground, float nearness, int count, float height,
        float from = 0, float to = Painting.Width)
    {
        // The whole group shares one path and so one call to Cut, with one nearness. With a count
        // of 0 the path stays empty and lowest stays 0.
        using var trees = new SKPathBuilder();
        float lowest = 0;
        for (int i = 0; i < count; i++)
        {
            float x = painting.Between(from, to), tall = height * painting.Between(0.5f, 1.15f);
            // The foot is sunk by 12% of the tree's height, so that on a slope the trunk doesn't
            // hang in the air. A tree 100 high on ground at 200 has its foot at 212 and its top at
            // 112.
            float foot = ground(x) + tall * 0.12f, half = tall * 0.17f;
            lowest = Math.Max(lowest, foot);
            trees.MoveTo(x, foot - tall);
            const int tiers = 7;
            for (int tier = 1; tier <= tiers; tier++)
            {
                // Tiers end at 94% of the height, which leaves the last 6% for the trunk. At a
                // height of 100, tier 1 lies 13.4 below the top and reaches 2.4 out, and tier 7
                // lies 94 below it and reaches 17, before the factor from Between.
                float y = foot - tall + tall * 0.94f * tier / tiers, reach = half * tier / tiers * painting.Between(0.85f, 1.15f);
                trees.LineTo(x + reach, y);
                trees.LineTo(x + reach * 0.5f, y - tall * 0.02f);
            }

            trees.LineTo(x + half * 0.12f, foot);
            trees.LineTo(x - half * 0.12f, foot);
            // Going back up in reverse order keeps the outline from crossing itself. The reach is
            // drawn anew, so left and right differ a little.
            for (int tier = tiers; tier >= 1; tier--)
            {
                float y = foot - tall + tall * 0.94f * tier / tiers, reach = half * tier / tiers * painting.Between(0.85f, 1.15f);
                trees.LineTo(x - reach * 0.5f, y - tall * 0.02f);
                trees.LineTo(x - reach, y);
            }

            trees.Close();
        }

        using SKPath path = trees.Detach();
        painting.Cut(path, nearness, lowest + 40, 0.35f, 0.45f);
    }

    /// <summary>A town that climbs a ridge. Some are still up.</summary>
    public static void Houses(
        this Painting painting, Func<float, float> ground, float nearness, int count, float size,
        float from = 0, float to = Painting.Width, float lit = 0.5f)
    {
        // A house lands in the middle 80% of its own slot, so the row fills the range without
        // bunching. From 1360 to 1780 with 3 houses, a slot is 140 wide and the first house stands
        // between 1374 and 1486.
        float step = (to - from) / count;
        for (int i = 0; i < count; i++)
        {
            float wide = size * painting.Between(0.7f, 1.25f), tall = size * painting.Between(0.8f, 1.7f);
            float x = from + step * (i + painting.Between(0.1f, 0.9f)), foot = ground(x) + size * 0.5f;
            float roof = wide * painting.Between(0.5f, 0.95f), eaves = wide * 0.1f, chimney = painting.Between(0.1f, 0.3f);
            using var house = new SKPathBuilder();
            house.MoveTo(x - wide / 2, foot);
            house.LineTo(x - wide / 2, foot - tall);
            house.LineTo(x - wide / 2 - eaves, foot - tall);
            house.LineTo(x, foot - tall - roof);
            // The chimney sits on the right half of the roof.
            house.LineTo(x + wide * chimney, foot - tall - roof * (1 - chimney * 1.7f));
            house.LineTo(x + wide * chimney, foot - tall - roof * 1.02f);
            house.LineTo(x + wide * (chimney + 0.11f), foot - tall - roof * 1.02f);
            // The roof falls to the eaves over 0.6 of the width, and 1.7 is close to 1 / 0.6,
            // which puts both feet of the chimney on the slope. With chimney at 0.2 they meet the
            // roof at 0.66 and 0.47 of its height.
            house.LineTo(x + wide * (chimney + 0.11f), foot - tall - roof * (1 - (chimney + 0.11f) * 1.7f));
            house.LineTo(x + wide / 2 + eaves, foot - tall);
            house.LineTo(x + wide / 2, foot - tall);
            house.LineTo(x + wide / 2, foot);
            house.Close();
            using SKPath path = house.Detach();
            // A slightly different nearness for each house keeps neighbours that overlap from
            // merging into one shape.
            painting.Cut(path, nearness + painting.Between(-0.04f, 0.04f), foot + size * 0.3f, 0.3f, 0.8f);
            float pane = wide * 0.17f;
            // Taller walls get more rows. With size and wide at 100, pane is 17: a wall of 170
            // gives a limit of 2.43 and so three rows, a wall of 80 gives 0.39 and so one.
            for (int row = 0; row < (tall - size * 0.45f) / (pane * 2.6f) - 0.4f; row++)
            {
                for (int side = -1; side <= 1; side += 2)
                {
                    // NextSingle stays below 1, so a lit of 1 lights all windows, and 0.2 lights
                    // about one in five.
                    if (painting.Random.NextSingle() > lit) continue;
                    painting.Window(x + side * wide * 0.22f - pane / 2, foot - tall + pane * (0.8f + row * 2.5f), pane, pane * 1.3f, 0.45f + nearness * 0.5f);
                }
            }
        }
    }

    /// <summary>Dark leaves and blades at the lower edge, out of focus.</summary>
    public static void Grass(this Painting painting, float height, float blur = 2.5f)
    {
        using var blades = new SKPathBuilder();
        // The step must stay above 0, or the loop would not end. Starting and ending 40 outside
        // the picture fills its corners too.
        for (float x = -40; x < Painting.Width + 40; x += painting.Between(5, 15))
        {
            // 0 in the middle of the picture and 1 at its sides, so the grass frames the view. At
            // a height of 120, blades are about 42 high in the middle and 138 at the sides, before
            // the factor from Between.
            float middle = MathF.Abs(x / Painting.Width - 0.5f) * 2;
            float tall = height * (0.35f + middle * 0.8f) * painting.Between(0.4f, 1.3f);
            float lean = painting.Between(-0.5f, 0.5f) * tall, thick = painting.Between(4, 9);
            // The roots lie 5 below the lower edge, so their cut ends stay out of sight.
            blades.MoveTo(x - thick, Painting.Height + 5);
            blades.QuadTo(x - thick * 0.6f, Painting.Height - tall * 0.6f, x + lean, Painting.Height - tall);
            blades.QuadTo(x + thick * 0.8f, Painting.Height - tall * 0.5f, x + thick, Painting.Height + 5);
            blades.Close();
        }

        using SKPath path = blades.Detach();
        using SKMaskFilter filter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        using var paint = new SKPaint { IsAntialias = true, Color = painting.At(1.05f), MaskFilter = filter };
        painting.Canvas.DrawPath(path, paint);
    }

    /// <summary>A bare or leafy tree, branch by branch.</summary>
    public static void Tree(this Painting painting, float x, float y, float height, float nearness, float leaves, SKColor? lamps = null)
    {
        using var wood = new SKPathBuilder();
        using var crown = new SKPathBuilder();
        List<SKPoint> tips = [];
        // Up is -PI / 2, as y grows downwards. Grow fills wood, crown and tips, so it has to run
        // before the paths are detached. It makes 1 + 3 + 6 + 12 + 24 + 48 + 96 = 190 pieces of
        // wood.
        Grow(x, y, -MathF.PI / 2, height * 0.3f, height * 0.075f, 0);
        using SKPath branches = wood.Detach();
        if (leaves > 0)
        {
            using SKPath foliage = crown.Detach();
            painting.Cut(branches, nearness, edge: 0.4f);
            painting.Cut(foliage, nearness, y, 0.2f, 0.7f);
        }
        else
        {
            painting.Cut(branches, nearness, edge: 0.8f);
        }

        if (lamps is { } lamp)
        {
            // Tips come from depths 4 to 6, 168 in all, so every third one makes 56 lamps.
            for (int i = 0; i < tips.Count; i += 3)
            {
                SKPoint tip = tips[i];
                float drop = painting.Between(10, 60) * height / 600;
                painting.Line(tip.X, tip.Y, tip.X, tip.Y + drop, 1.5f, painting.At(0.8f));
                painting.Glow(tip.X, tip.Y + drop, height * 0.09f, lamp, 0.8f);
                using var paint = new SKPaint { IsAntialias = true, Color = Painting.Mix(lamp, SKColors.White, 0.45f) };
                painting.Canvas.DrawCircle(tip.X, tip.Y + drop, height * 0.011f, paint);
            }
        }

        void Grow(float fromX, float fromY, float angle, float length, float thick, int depth)
        {
            float toX = fromX + MathF.Cos(angle) * length, toY = fromY + MathF.Sin(angle) * length;
            // A vector of length 1 across the branch. Half the thickness along it, to both sides,
            // gives the corners.
            float sideX = -MathF.Sin(angle), sideY = MathF.Cos(angle);
            // The twigs start with this thickness, so joints show no step.
            float end = thick * 0.62f;
            wood.MoveTo(fromX + sideX * thick / 2, fromY + sideY * thick / 2);
            wood.LineTo(toX + sideX * end / 2, toY + sideY * end / 2);
            wood.LineTo(toX - sideX * end / 2, toY - sideY * end / 2);
            wood.LineTo(fromX - sideX * thick / 2, fromY - sideY * thick / 2);
            wood.Close();
            if (depth >= 3 && leaves > 0)
            {
                for (int i = 0; i < 5; i++)
                {
                    float radius = leaves * height * painting.Between(0.018f, 0.05f);
                    float left = toX + painting.Between(-1, 1) * length * 0.5f - radius;
                    float top = toY + painting.Between(-1, 1) * length * 0.45f - radius;
                    crown.AddOval(SKRect.Create(left, top, radius * 2.3f, radius * 1.8f));
                }
            }

            if (depth >= 4) tips.Add(new SKPoint(toX, toY));
            if (depth == 6) return;
            int twigs = depth == 0 ? 3 : 2;
            for (int i = 0; i < twigs; i++)
            {
                // Three twigs fan out by -1, 0 and 1 times the spread, two by -0.5 and 0.5. The
                // last term bends even the middle one.
                float turn = (i - (twigs - 1) / 2f) * painting.Between(0.55f, 0.95f) + painting.Between(-0.15f, 0.15f);
                Grow(toX, toY, angle + turn, length * painting.Between(0.68f, 0.86f), end, depth + 1);
            }
        }
    }

    /// <summary>Somebody who looks into the picture. The feet are at the given place.</summary>
    public static void Person(
        this Painting painting, float x, float y, float height, float nearness, bool hasLamp = false, bool hasCoat = true)
    {
        string coat = hasCoat
            ? """
                M-6 -82 C-15 -80 -19 -68 -20 -52 L-25 -14 L-13 -11 L-12 0 L-3 0 L-2 -11 L3 -11 L4 0 L13 0 L13 -11
                L25 -14 L20 -52 C19 -68 15 -80 6 -82 Z
                M-10 -90 A10 11 0 1 0 10 -90 A10 11 0 1 0 -10 -90 Z
                M-18 -92 L18 -92 L12 -97 L9 -108 L-9 -108 L-12 -97 Z
                """
            : """
                M-6 -82 C-13 -80 -15 -68 -15 -50 L-12 -34 L-11 0 L-3 0 L0 -30 L3 0 L11 0 L12 -34 L15 -50 C15 -68 13 -80 6 -82 Z
                M-10 -91 A10 11 0 1 0 10 -91 A10 11 0 1 0 -10 -91 Z
                """;
        float lampX = x + height * 0.3f, lampY = y - height * 0.38f;
        // The glow comes before the figure, which then stands dark against it. The arm and the
        // lamp itself follow on top.
        if (hasLamp) painting.Glow(lampX, lampY, height * 1.5f, SKColor.Parse("#FFC766"), 0.9f);
        // The outline has its feet at 0 and the hat's top at -108, so dividing by 107 makes the
        // figure about as tall as height.
        painting.Cut(coat, x, y, height / 107, nearness, edge: 0.9f);
        if (!hasLamp) return;
        painting.Line(x + height * 0.13f, y - height * 0.6f, lampX, lampY - height * 0.07f, height * 0.05f, painting.At(nearness));
        painting.Window(lampX - height * 0.04f, lampY - height * 0.05f, height * 0.08f, height * 0.11f, isRound: true);
    }

    /// <summary>
    /// The outline reaches 10 to each side, so wing / 10 makes one wing as long as wing. With a
    /// size of 13, the flock spreads up to 182 sideways and 78 up or down from the given place.
    /// </summary>
    public static void Birds(this Painting painting, float x, float y, int count, float size)
    {
        for (int i = 0; i < count; i++)
        {
            float wing = size * painting.Between(0.6f, 1.2f);
            painting.Fill(
                "M-10 -4 C-6 -6 -2 -4 0 0 C2 -4 6 -6 10 -4 C6 -4 3 -1 0 3 C-3 -1 -6 -4 -10 -4 Z",
                x + painting.Between(-1, 1) * size * 14, y + painting.Between(-1, 1) * size * 6, wing / 10, painting.At(0.75f));
        }
    }
}
