/*
 * Paints one landscape on a single Painting, from back to front: sky, ridges with mist between
 * them, then the lantern, two people and grass, and returns it as a bitmap. The order of calls
 * decides what covers what, so a shape moved up the list can vanish behind a later hill. The
 * nearest ridge gives back a function from x to the height of its ground, and the lantern and both
 * people take their footing from it.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;

namespace Lyrra.Workshop.Making.Lantern;

/// <summary>The picture in the catalog. The last lantern of a village, and two who meet below it. The road goes on over the hills.</summary>
internal static class View
{
    public static SKBitmap Paint()
    {
        using var view = new Painting(new Mood("#0E1738", "#3B4C86", "#C98FA0", "#FFD08A", "#7F7FA8", "#0A0E22"), 141, 1000, 330, 690, 900);
        view.Stars(220, 0.7f);
        view.Clouds(420, 90, 6, 620, 0.4f);
        view.Ridge(620, 190, 3, 0.14f);
        view.Mist(660, 60, 0.9f);
        view.Ridge(700, 130, 3, 0.32f, on: ground => view.Firs(ground, 0.36f, 60, 60));
        view.Fill("M0 0 C60 30 -50 60 20 96 C120 150 -120 200 -170 300 L210 300 C220 200 190 140 74 92 C10 62 64 34 14 0 Z", 1290, 650, 1, view.Light.WithAlpha(70), 2);
        view.Mist(770, 60, 0.6f);
        view.Ridge(820, 70, 2, 0.62f, 0.4f, on: ground =>
        {
            view.Houses(ground, 0.78f, 5, 150, -60, 660, 0.4f);
            view.Houses(ground, 0.78f, 3, 130, 1500, 1980, 0.35f);
        });
        Func<float, float> front = view.Ridge(868, 40, 1.6f, 0.92f, 0.35f, 0);
        // Down is positive, so adding 8 puts the foot slightly below the ridge's edge. The
        // lantern's shapes are all measured upwards from here.
        float foot = front(1000) + 8;
        view.Glow(1000, 330, 560, view.Light, 0.75f);
        view.Cut("M-7 0 L-5 -470 L5 -470 L7 0 Z M-26 0 L-18 -34 L18 -34 L26 0 Z M-44 -462 L44 -462 L38 -472 L-38 -472 Z M-58 -590 L58 -590 L0 -636 Z M-4 -656 L4 -656 L4 -630 L-4 -630 Z", 1000, foot, 1, 0.96f);
        view.Fill("M-36 -472 L36 -472 L50 -588 L-50 -588 Z", 1000, foot, 1, view.Light);
        view.Fill("M-2.5 -472 L2.5 -472 L3 -588 L-3 -588 Z M-38 -472 L-33 -472 L-47 -588 L-52 -588 Z M33 -472 L38 -472 L52 -588 L47 -588 Z", 1000, foot, 1, view.At(0.96f));
        // 530 is halfway between the pane's edges at 472 and 588, so the glow sits in the middle
        // of the lamp.
        view.Glow(1000, foot - 530, 170, view.Light, 0.9f);
        view.Person(880, front(880) + 8, 168, 1);
        view.Person(1150, front(1150) + 8, 178, 1, hasLamp: true);
        view.Grass(90);
        return view.Finish();
    }
}
