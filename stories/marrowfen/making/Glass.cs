/*
 * Builds a barometer puppet from joints, sheets of paper and moves, and writes its dial and needle
 * as two separate sprites. Draw sets the joints first, hangs the sheets on them by name and then
 * hands the puppet to Moves, which uses the same joint names, so a new name has to go into both.
 * WriteDial needs no puppet; it calls PaintWeather once for each of the five fields. Joints and
 * sheets share one set of coordinates, in which y grows downwards and the body ends at 0.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>The barometer on the wall, with a face above its dial. What the needle shows is no part of it: that must not be mirrored.</summary>
internal static class Glass
{
    private const string Gold = "#c8923a", Light = "#e6bc62", Dark = "#8f6224", Wood = "#63392b";

    public static Puppet Draw()
    {
        var glass = new Puppet("marrowfen/cast/glass");
        glass.Joint("root", null, 0, 0);
        // The body turns about this point, right beside the middle of the nail at -177, so it
        // swings like something hung on a wall.
        glass.Joint("body", "root", 0, -176);
        // Places are counted from the origin of the drawing and not from the parent: -54 is also
        // the middle of the bezel and the face.
        glass.Joint("dial", "body", 0, -54);
        glass.Joint("crown", "body", 0, -146);
        glass.Joint("far moustache", "body", 0, -105);
        glass.Joint("near moustache", "body", 0, -105);

        glass.Sheet("nail", "root", Wood, Circle(0, -177, 4));
        glass.Sheet("foot", "body", Dark, "M-12 -8 C-10 2 -5 4 -4 8 C-3 14 3 14 4 8 C5 4 10 2 12 -8 Z");
        // The hat sits on a spring.
        glass.Sheet("spring", "body", Wood, "M-10 -156 L10 -156 L10 -138 L-10 -138 Z", inside => Line(inside, Light, 2.4f, "M-20 -155 L20 -151 L-20 -147 L20 -143 L-20 -139"));
        glass.Sheet("crown", "crown", Dark, "M-34 -140 C-40 -152 -28 -158 -22 -150 C-20 -162 -10 -168 -7 -172 C-10 -188 10 -188 7 -172 C10 -168 20 -162 22 -150 C28 -158 40 -152 34 -140 Z", inside =>
        {
            Fill(inside, Wood, Circle(0, -177, 3.6f));
            Fill(inside, Light, Circle(0, -156, 4.4f));
            Line(inside, Gold, 2, "M-30 -147 C-26 -150 -22 -148 -22 -144 M30 -147 C26 -150 22 -148 22 -144");
        });
        glass.Sheet("body", "body", Gold,
            "M-34 -146 L34 -146 C38 -146 40 -142 39 -138 C36 -122 36 -112 40 -94 C54 -84 60 -70 60 -54 C60 -22 32 0 0 0 C-32 0 -60 -22 -60 -54 C-60 -70 -54 -84 -40 -94 C-36 -112 -36 -122 -39 -138 C-40 -142 -38 -146 -34 -146 Z",
            inside => Line(inside, Light, 2, "M-33 -140 C-31 -120 -31 -110 -34 -94 M33 -140 C31 -120 31 -110 34 -94"));
        glass.Sheet("bezel", "body", Dark, Circle(0, -54, 50));
        glass.Sheet("face", "body", Cream, Circle(0, -54, 44));
        // The far side lies left of the middle, with way at -1, and the near side right of it. The
        // eyes thus come to x -16 and 16.
        foreach ((string side, int way) in (ReadOnlySpan<(string, int)>)[("far", -1), ("near", 1)])
        {
            Face.DrawEye(glass, side, "body", way * 16, -123, 12.5f, -way, Gold);
            // The second path is the first with every x negated. Both begin 2 units beyond the
            // middle, so the halves overlap by 4 and don't part at once when they turn. The name
            // of the side must give a joint made above.
            glass.Sheet($"{side} moustache", $"{side} moustache", Dark, way > 0
                ? "M-2 -112 C8 -117 18 -111 24 -105 C30 -101 36 -105 34 -111 C43 -105 39 -93 28 -94 C16 -95 8 -99 -2 -102 Z"
                : "M2 -112 C-8 -117 -18 -111 -24 -105 C-30 -101 -36 -105 -34 -111 C-43 -105 -39 -93 -28 -94 C-16 -95 -8 -99 2 -102 Z");
            Face.DrawBrow(glass, side, "body", way * 16, -141, 12, Wood);
        }

        Moves(glass);
        return glass;
    }

    /// <summary>Dial and needle are sprites of their own, from stormy to set fair: five fields of fifty degrees, and the middle is upright.</summary>
    public static void WriteDial(string content)
    {
        // Goes into the page, the canvas and the figure for WriteSprite alike, so change it only
        // here. With 4, a size of 104 makes a page of 416 pixels.
        const int scale = 4;
        Write("dial", 104, canvas =>
        {
            Cut(canvas, Cream, Circle(0, 0, 42));
            string[] fields = ["#4a4468", "#6f93b3", "#d8cdb2", "#f3d58a", "#f0b04a"];
            for (int i = 0; i < fields.Length; i++)
            {
                canvas.Save();
                // The fields turn by -100, -50, 0, 50 and 100 degrees. A sheet spans about 45 of
                // them, which leaves 5 open between neighbours and some 115 at the bottom for the
                // dark plate.
                canvas.RotateDegrees((i - 2) * 50);
                // Sheets of a ring, a little apart.
                Lay(canvas, fields[i], "M-15.4 -37.2 A40.3 40.3 0 0 1 15.4 -37.2 L8 -19.4 A21 21 0 0 0 -8 -19.4 Z", 1.2f);
                // Turns back by the same angle about the middle of the field, so the picture
                // stands upright but keeps its place on the ring. The -30 must match the shift in
                // PaintWeather.
                canvas.RotateDegrees((2 - i) * 50, 0, -30);
                PaintWeather(canvas, i);
                canvas.Restore();
            }

            Lay(canvas, Dark, "M-17 34 C-10 26 10 26 17 34 C8 40 -8 40 -17 34 Z", 1.2f, inside => Fill(inside, Light, Circle(0, 33.5f, 2)));
        });
        // Drawn pointing straight up, with the pivot at 0, 0. Its page is as large as the dial's,
        // so the middles meet when one sprite is laid on the other.
        Write("needle", 104, canvas => Cut(canvas, "#a63a36", "M-1 -24 L1 -24 L3 -4 C6 -2 6 3 2.6 5 L2 13 C5 15 4 20 0 20 C-4 20 -5 15 -2 13 L-2.6 5 C-6 3 -6 -2 -3 -4 Z", inside => Pin(inside, 0, 0, 2.4f)));

        void Write(string name, int size, Action<SKCanvas> paint)
        {
            using SKBitmap page = Page(size * scale, size * scale, canvas =>
            {
                canvas.Scale(scale);
                // Comes after the scaling and so counts in units: 52 of them bring the origin to
                // the middle of the page.
                canvas.Translate(size / 2f, size / 2f);
                paint(canvas);
            });
            WriteSprite(content, $"marrowfen/cast/glass/{name}", page, Puppet.Unit * scale);
        }
    }

    /// <summary>
    /// Fields count from storm at 0 to full sun at 4, in the order of the colours in WriteDial. The
    /// shift of the canvas is left for the caller's Restore to undo.
    /// </summary>
    private static void PaintWeather(SKCanvas canvas, int field)
    {
        const string sun = "#fff3cf", cloud = "#f7f3ea";
        canvas.Translate(0, -30);
        // The sun is painted before the cloud, which covers part of it in field 2. There it is
        // moved up and to the right, so that it looks out.
        if (field is 2 or 3 or 4)
        {
            (float x, float y) = field == 2 ? (3.4f, -2.4f) : (0, 0);
            string colour = field == 2 ? "#e8a33d" : field == 3 ? "#dd8f2c" : sun;
            Fill(canvas, colour, Circle(x, y, field == 4 ? 4.6f : 4));
            // The field is tested in the loop's own condition, so only field 4 gets rays: eight,
            // 45 degrees apart.
            for (int ray = 0; field == 4 && ray < 8; ray++)
            {
                canvas.Save();
                canvas.RotateDegrees(ray * 45);
                Line(canvas, sun, 1.3f, "M0 -6.4 L0 -8.2");
                canvas.Restore();
            }
        }

        if (field <= 2) Fill(canvas, field == 0 ? "#8d86ad" : cloud, "M-6 2 C-9 2 -9 -2.6 -6 -2.8 C-5.6 -7 0.6 -7.4 2 -4 C6 -5 7.4 1.6 3.6 2 Z");
        if (field == 1) Line(canvas, "#e7f3fb", 1.3f, "M-4.6 4.4 L-5.4 6.6 M-0.8 4.4 L-1.6 6.6 M3 4.4 L2.2 6.6");
        if (field == 0) Fill(canvas, "#ffd25a", "M0 1 L-3.4 5 L-1 5 L-2.6 8.6 L2.4 3.8 L0.2 3.8 L2 1 Z");
    }

    /// <summary>
    /// A track with several keys ends on the value it starts from, as glad does with -3 at 0 and at
    /// 2.8, so a repeat begins without a jump.
    /// </summary>
    private static void Moves(Puppet glass)
    {
        Moustache(glass.Move("idle", Layer.Base, 4.2f).Turn("body", (0, -0.7f), (2.1f, 0.7f), (4.2f, -0.7f)).Lids(null, 2.1f), 0, 1.5f);
        // The Glass can't walk, but it tries.
        Moustache(glass.Move("walk", Layer.Base, 0.8f).Turn("body", (0, -5), (0.4f, 5), (0.8f, -5)).Lids(null), 0, 5);
        Movement talk = glass.Move("talk", Layer.Talk, 12).Speak("near moustache", 13, "body", 0.8f, 4, 11);
        // The far half is a mirror image, so its turn takes the opposite sign, as in Moustache.
        talk.Speak("far moustache", -13, "crown", 2.4f, 4, 11);

        glass.Move("calm", Layer.Mood, 4.6f).Feel("calm");
        Moustache(glass.Move("glad", Layer.Mood, 2.8f).Feel("glad").Turn("body", (0, -3), (0.7f, 3), (1.4f, -3), (2.1f, 3), (2.8f, -3)).Up("crown", (0, 0), (0.35f, 4), (0.7f, 0), (1.05f, 4), (1.4f, 0), (2.8f, 0)), 16, 3);
        Moustache(glass.Move("proud", Layer.Mood, 4.2f).Feel("proud").Up("crown", (0, 3)).Widen("body", (0, 1.03f), (2.1f, 1.045f), (4.2f, 1.03f)), 8, 1);
        Moustache(glass.Move("worried", Layer.Mood, 3).Feel("worried").Turn("body", (0, -1.2f), (0.1f, 1.2f), (0.2f, -1.2f), (0.3f, 1.2f), (0.4f, -1.2f), (3, -1.2f)).Up("crown", (0, -2)), -15, 2);
        Moustache(glass.Move("cross", Layer.Mood, 3).Feel("cross").Hold("body", -2.5f, 1).Up("crown", (0, -3)), -9, 3);
        Moustache(glass.Move("startled", Layer.Mood, 2).Feel("startled").Up("crown", (0, 9), (0.12f, 11), (0.24f, 9), (2, 9)).Turn("crown", (0, 5), (0.12f, -5), (0.24f, 5), (2, 5)), 24, 3);

        var shiver = new (float, float)[33];
        // The 33 keys, 0.05 apart, fill the move's length of 1.6 exactly, so change count, step
        // and length together. The sign flips with each key, while half a sine lets the swing grow
        // from 0 to 4.2 at key 16 and die away again: key 8 gets about 2.97, key 9 about -3.25.
        for (int i = 0; i < shiver.Length; i++) shiver[i] = (i * 0.05f, (i % 2 == 0 ? 1 : -1) * 4.2f * MathF.Sin(MathF.PI * i / 32));
        // The crown takes the body's keys times -2.4, so it whips the other way, by up to about
        // 10.
        Moustache(glass.Move("tremble", Layer.Gesture, 1.6f).Turn("body", shiver).Forward("body", shiver).Turn("crown", [.. Array.ConvertAll(shiver, key => (key.Item1, key.Item2 * -2.4f))]).Up("crown", (0, 0), (0.2f, 4), (0.4f, 1), (0.6f, 6), (0.8f, 2), (1, 6), (1.2f, 1), (1.6f, 0)).Brows(12, 6).Look((0, 0, 0), (0.2f, 2, 0), (0.5f, -2, 0), (0.8f, 2, 0), (1.1f, -2, 0), (1.4f, 0, 0)), 6, 10);
    }

    /// <param name="rise">By how much its ends point up.</param>
    private static void Moustache(Movement movement, float rise, float life) => movement.Hold("near moustache", rise, life).Hold("far moustache", -rise, -life);
}
