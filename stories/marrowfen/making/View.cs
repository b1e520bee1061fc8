/*
 * Paints the catalog picture from back to front, each layer over what is already there. Ridges
 * with houses and mist between them come first, then the smoke, the office with its windows, and
 * last the ground in front with a person and grass. The office and its smoke are drawn under a
 * canvas scale that is undone before the foreground. Paint returns the finished bitmap to the
 * caller and disposes the painting itself.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>The picture in the catalog. A town in the evening, and the crooked office whose chimneys make its clouds.</summary>
internal static class View
{
    public static SKBitmap Paint()
    {
        using var view = new Painting(new Mood("#231B52", "#7A3F7E", "#F08A6A", "#FFC27A", "#B45F7C", "#160F2E"), 11, 1180, 420, 700);
        view.Stars(170, 0.6f);
        view.Clouds(250, 130, 7, 620, 0.5f);
        view.Disc(74);
        // The ridges have to stay in this order. Each one lies lower in the picture than the last
        // and covers its foot.
        view.Ridge(610, 260, 3, 0.12f);
        view.Ridge(660, 190, 3.5f, 0.28f, on: ground => view.Houses(ground, 0.34f, 22, 34, lit: 0.25f));
        view.Mist(720, 70, 0.9f);
        view.Ridge(735, 170, 3, 0.48f, on: ground => view.Houses(ground, 0.54f, 15, 58, lit: 0.4f));
        view.Mist(810, 80, 0.7f);
        view.Ridge(850, 130, 2.2f, 0.72f, 0.42f, on: ground =>
        {
            // Two rows, from -60 to 600 and from 1290 to 1980, leave a gap around x = 940 for the
            // office.
            view.Houses(ground, 0.8f, 5, 92, -60, 600, 0.45f);
            view.Houses(ground, 0.8f, 6, 92, 1290, 1980, 0.45f);
        });
        const float x0 = 940;
        view.Canvas.Save();
        // Shrinks the office towards the middle of its foot, which stays in place. A point 560
        // above the ground ends up 504 above it.
        view.Canvas.Scale(0.9f, 0.9f, x0, 850);
        // The weather that the office has made drifts off to the right, and grows.
        for (int i = 0; i < 9; i++)
        {
            // Squaring spreads the clouds out as they go: the first is at x = 1015, over the right
            // pipe, the fifth at 1145 and the last at 1535. They rise from 205 to about 110 at the
            // seventh, then sink a little, while the size grows from 26 to 114.
            float along = i / 8f, x = 1015 + along * along * 520, y = 205 - MathF.Sin(along * 2.2f) * 95, size = 26 + along * 88;
            for (int puff = 0; puff < 5; puff++)
            {
                // Five puffs go around the middle of each cloud in a flattened ring. Adding i
                // turns each ring differently, so the clouds don't look alike.
                float turn = puff * 1.3f + i, px = x + MathF.Cos(turn) * size * 0.6f, py = y + MathF.Sin(turn) * size * 0.35f;
                using SKShader shade = SKShader.CreateLinearGradient(new SKPoint(px, py - size), new SKPoint(px + size * 0.4f, py + size),
                    [SKColor.Parse("#8F5686").WithAlpha((byte)(225 - along * 110)), SKColor.Parse("#FFB98A").WithAlpha((byte)(235 - along * 120))], SKShaderTileMode.Clamp);
                using SKMaskFilter blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 2 + along * 9);
                using var paint = new SKPaint { IsAntialias = true, Shader = shade, MaskFilter = blur };
                view.Canvas.DrawCircle(px, py, size * 0.62f, paint);
            }
        }

        // Storeys that lean against each other, with pipes and a vane.
        view.Cut("M72 -500 L74 -652 L66 -652 L66 -664 L104 -664 L104 -652 L96 -652 L98 -470 Z", x0, 850, 1, 0.86f);
        view.Cut("M-64 -470 L-66 -560 L-74 -560 L-74 -572 L-38 -572 L-38 -560 L-46 -560 L-44 -470 Z", x0, 850, 1, 0.84f);
        // The body comes after the pipes and hides their lower ends, which reach down behind the
        // roof. Its path starts at the ground, with negative heights going up.
        view.Cut("M-150 0 L-140 -190 L-166 -196 L-152 -212 L-118 -216 L-112 -350 L-134 -358 L-118 -374 L-92 -378 L-84 -478 L-112 -482 L6 -612 L118 -486 L92 -480 L96 -376 L128 -372 L140 -356 L116 -350 L122 -214 L160 -208 L172 -192 L144 -188 L156 0 Z", x0, 850, 1, 0.9f, 900, 0.12f);
        view.Cut("M116 -300 L196 -300 L204 -318 L158 -362 L112 -318 Z M124 -300 L188 -300 L184 -236 L128 -214 Z", x0, 850, 1, 0.93f);
        // The rod stands on the peak of the roof, which is 6 to the right of the middle, and
        // starts slightly below it so that no gap shows.
        view.Line(x0 + 6, 242, x0 + 6, 168, 5, view.At(0.9f));
        view.Cut("M-46 -4 L-20 -4 L-20 -14 L24 -14 L24 -22 L52 -2 L24 18 L24 8 L-20 8 L-20 18 L-46 18 L-34 7 Z", x0 + 6, 184, 0.9f, 0.9f);
        view.Window(x0 - 22, 850 - 560, 50, 56, isRound: true);
        view.Window(x0 - 62, 850 - 458, 42, 62);
        view.Window(x0 + 22, 850 - 458, 42, 62);
        view.Window(x0 - 84, 850 - 330, 44, 74);
        view.Window(x0 - 14, 850 - 330, 44, 74);
        view.Window(x0 + 142, 850 - 290, 30, 38);
        view.Window(x0 - 106, 850 - 168, 50, 70);
        view.Window(x0 + 62, 850 - 168, 50, 70);
        // The door is as high as its distance from the ground, 128, so it ends exactly there.
        view.Window(x0 - 28, 850 - 128, 58, 128, 1, isRound: true);
        view.Glow(x0, 860, 300, view.Light, 0.35f);
        view.Canvas.Restore();
        // The ridge hands back the height of its ground at any x, which puts the person on the
        // slope wherever it runs.
        Func<float, float> front = view.Ridge(874, 60, 1.6f, 0.96f, 0.4f, 0);
        view.Person(x0 + 230, front(x0 + 230) + 6, 92, 1, hasLamp: true);
        view.Grass(90);
        return view.Finish();
    }
}
