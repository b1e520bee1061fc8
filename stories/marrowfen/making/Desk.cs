/*
 * Paints the paper pictures that the user interface shows and writes each one with the two small
 * files that make a sprite of it. Write goes through them in turn: Card frames a picture as a
 * weather card and hands it to Thing, which opens a page, lets the given action paint on it and
 * passes it to Store. Dial takes the same way with help from Segment and At, while Table opens a
 * page of its own at another scale. Within a picture the sheets are laid from back to front, so
 * the order of the calls decides what covers what.
 */
using System;
using System.IO;
using System.Numerics;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static System.FormattableString;
using static Lyrra.Workshop.Drawing.Paper;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>
/// The desk on which the weather is mixed, and the sheet on which orders and letters are written. The user interface shows these pictures,
/// without the light of the stage: each sheet has its edge and its shadow painted in. They are drawn at twice their size.
/// </summary>
internal static class Desk
{
    /// <summary>
    /// Pixels for one unit of a drawing in Thing. Outlines, sizes and borders are given in units
    /// and multiplied there, so a change here alters the resolution but not the layout: the sheet
    /// of 440 by 260 becomes 880 by 520 pixels.
    /// </summary>
    private const int Scale = 2;

    /// <summary>Around things that lie on others, for their shadow.</summary>
    private const int Free = 12;

    /// <summary>The words of the barometer from left to right, as colours.</summary>
    private static readonly string[] _words = ["#5b5596", "#6d8dc4", "#b39cc4", "#f0b26c", "#ffd970"];

    public static void Write(string content)
    {
        // Wide enough that its noise isn't stretched into streaks.
        Thing("sheet", 440, 260, canvas => Lie(canvas, "#f6ead2", "M15 17 C70 13 150 16 220 14 C290 12 370 16 426 14 C428 70 425 110 427 130 C429 190 425 220 427 245 C370 248 290 245 220 247 C150 249 70 245 14 247 C12 190 15 150 13 130 C12 80 16 50 15 17 Z", 5), border: 60);
        Card("sun", "#f2a654", canvas =>
        {
            for (int i = 0; i < 12; i++)
            {
                // A ray is drawn pointing straight up from the point 0 0 and turned about the
                // sun's middle, 30 degrees further each time. Without Save and Restore the turns
                // would add up. Its foot lies 32 from the middle, just under the disc of radius 33
                // that is laid afterwards.
                canvas.Save();
                canvas.Translate(75, 116);
                canvas.RotateDegrees(i * 30);
                Lay(canvas, i % 2 == 0 ? "#ffd869" : "#ffc24f", "M-7 -32 L0 -60 L7 -32 Z", 3);
                canvas.Restore();
            }

            Lay(canvas, "#ffe79a", Outline.Circle(75, 116, 33), 4, inside => Line(inside, "#c97b33", 3, "M63 112 c3 -4 7 -4 9 0 M79 112 c3 -4 7 -4 9 0 M65 123 c6 7 14 7 20 0"));
        });
        Card("frost", "#79b4de", canvas =>
        {
            for (int i = 0; i < 6; i++)
            {
                canvas.Save();
                canvas.Translate(75, 116);
                canvas.RotateDegrees(i * 60);
                Lay(canvas, "#f2fbff", "M-4 0 L-4 -22 L-17 -33 L-13 -38 L-4 -31 L-4 -42 L-12 -49 L-8 -54 L0 -48 L8 -54 L12 -49 L4 -42 L4 -31 L13 -38 L17 -33 L4 -22 L4 0 Z", 3);
                canvas.Restore();
            }

            // Has to come after the arms, as it hides the place where all six run over each other.
            Lay(canvas, "#d3eefb", Outline.Circle(75, 116, 11), 3);
        });
        Card("fog", "#8f87ad", canvas =>
        {
            Lay(canvas, "#e9dcc0", Outline.Circle(92, 84, 19), 3);
            (string, float, float)[] banks = [("#a9a1c4", 84, 8), ("#c0b9d6", 108, -10), ("#d7d1e6", 132, 6), ("#eeeaf5", 156, -6)];
            // The banks stand 24 apart and are laid from top to bottom, so each covers the foot of
            // the one before. The sign of x changes from bank to bank, which keeps their humps
            // from standing in columns.
            foreach ((string colour, float y, float x) in banks)
                Lay(canvas, colour, Invariant($"M{10 + x} {y + 10} c0 -14 18 -18 26 -10 c8 -16 34 -14 40 0 c10 -10 30 -8 34 4 c12 -6 24 0 22 12 c0 8 -10 10 -18 9 L{24 + x} {y + 25} c-10 0 -14 -8 -14 -15 Z"), 4);
        });
        Card("wind", "#4fa08c", canvas =>
        {
            foreach ((string colour, float width) in ((string, float)[])[("#2f7468", 13), ("#d8f3e6", 9)])
            {
                // The first pass is the dark one, 3 lower. Along a level stroke it reaches 9.5
                // below the middle and 3.5 above it, and the light pass covers 4.5 either way, so
                // the dark shows only beneath, as a shadow.
                float down = width > 10 ? 3 : 0;
                canvas.Save();
                canvas.Translate(0, down);
                Line(canvas, colour, width, "M22 96 L92 96 c22 0 22 -32 0 -32 c-12 0 -16 12 -8 17 M30 118 L112 118 M22 140 L84 140 c22 0 22 30 2 30 c-11 0 -14 -10 -8 -15");
                canvas.Restore();
            }

            Lay(canvas, "#f0b14e", "M104 140 c14 -8 26 -4 30 6 c-12 8 -24 6 -30 -6 Z", 3, inside => Line(inside, "#b97b28", 2, "M104 140 L132 146"));
        });
        Thing("bowl", 300, 170, canvas =>
        {
            Lie(canvas, "#a1563f", "M34 34 C34 108 80 156 150 156 C220 156 266 108 266 34 Z", 6, inside =>
            {
                Fill(inside, "#8a4534", "M150 156 C220 156 266 108 266 34 L236 34 C232 100 200 140 130 152 Z");
                Line(inside, "#e0a15e", 7, "M38 74 C80 96 220 96 262 74");
                // The dots follow the sag of the stripe above them: 100 at both ends, 107 beside
                // those and 111 for the three in the middle.
                for (int i = 0; i < 7; i++) Fill(inside, "#e0a15e", Outline.Circle(72 + i * 26, 106 + (i is 0 or 6 ? -6 : i is 1 or 5 ? 1 : 5), 5));
            });
            Lie(canvas, "#c3724f", "M20 20 L280 20 C284 20 284 44 278 44 L22 44 C16 44 16 20 20 20 Z", 5);
        });
        Thing("boiler", 220, 190, canvas =>
        {
            Lie(canvas, "#8b5f2e", "M92 14 L128 14 L128 60 L92 60 Z", 5);
            Lie(canvas, "#a87a38", "M84 12 L136 12 L136 26 L84 26 Z", 4);
            Lie(canvas, "#c9953f", "M20 92 C20 40 200 40 200 92 L200 160 C200 176 20 176 20 160 Z", 6, inside =>
            {
                Fill(inside, "#b07f32", "M150 40 L204 60 L204 180 L140 180 C166 140 166 90 150 40 Z");
                for (int i = 0; i < 8; i++) Fill(inside, "#7d5722", Outline.Circle(34 + i * 22, 84, 3.4f));
            });
            Lay(canvas, "#4b2f2a", "M66 110 C66 96 154 96 154 110 L154 154 L66 154 Z", 5, inside =>
            {
                Fill(inside, "#e8743b", "M76 156 C72 128 92 132 92 112 C108 120 104 130 112 132 C116 124 114 118 120 112 C138 128 146 134 142 156 Z");
                Fill(inside, "#ffcf5c", "M92 156 C90 140 102 142 104 130 C116 138 126 142 122 156 Z");
            });
        });
        Thing("steam", 74, 60, canvas => Lie(canvas, "#f3eef8", "M16 42 C6 32 14 20 24 22 C26 8 48 8 50 20 C62 16 68 32 58 40 C58 48 22 50 16 42 Z", 4));
        Dial();
        // The round end has its middle at 20 166, which is 30 above the lower edge of 196, as on
        // the dial. Laid on each other by these points at the same size, needle and dial share a
        // pivot, and the tip reaches 152 out, into the coloured band between 96 and 196.
        Thing("needle", 40, 196, canvas =>
        {
            Lie(canvas, "#7c2c45", "M20 14 L27 166 L13 166 Z", 4);
            Lie(canvas, "#d9a648", Outline.Circle(20, 166, 15), 4);
        });
        Table();

        void Card(string kind, string ground, Action<SKCanvas> paint) => Thing($"card-{kind}", 150 + 2 * Free, 210 + 2 * Free, canvas =>
        {
            // Leaves room for the shadow on every side of the card, so its page measures 174 by
            // 234. After this the paint actions can count from the card's own corner, 150 wide and
            // 210 high.
            canvas.Translate(Free, Free);
            Lie(canvas, "#fbf1dc", Rounded(0, 0, 150, 210, 16), 5);
            Lay(canvas, ground, Rounded(10, 10, 130, 190, 9), 2, inside => paint(inside));
            // Laid over the finished picture, so whatever an action paints in this corner, up to
            // 64 across and 56 down, is hidden.
            Lay(canvas, "#fbf1dc", "M16 0 L64 0 C66 32 46 56 0 56 L0 16 C0 7 7 0 16 0 Z", 3);
        });

        // The border is given in units, like the width and height, and is scaled here along with
        // them: 60 for the sheet becomes 120 pixels. The bitmap is released as soon as it is
        // stored.
        void Thing(string name, int width, int height, Action<SKCanvas> paint, int border = 0)
        {
            using SKBitmap page = Page(width * Scale, height * Scale, canvas =>
            {
                canvas.Scale(Scale);
                paint(canvas);
            });
            Store(content, name, page, border * Scale);
        }

        // The middle of its needle lies in the middle of the lower edge, 30 above it.
        void Dial() => Thing("dial", 460, 260, canvas =>
        {
            Lie(canvas, "#8b5f2e", "M14 246 C14 -42 446 -42 446 246 Z", 6);
            Lay(canvas, "#d9a648", "M24 240 C26 -26 434 -26 436 240 Z", 4);
            for (int i = 0; i < _words.Length; i++) Lay(canvas, _words[i], Segment(i, 196, 96), 3);
            for (int i = 0; i <= 24; i++)
            {
                // Five marks belong to each word. The third of them, at 2, 7, 12, 17 and 22,
                // stands in the middle of its colour and is longer and thicker.
                Vector2 a = At(i, 190), b = At(i, i % 5 == 2 ? 176 : 183);
                Line(canvas, "#3a2a44", i % 5 == 2 ? 3 : 1.6f, Invariant($"M{a.X} {a.Y} L{b.X} {b.Y}"));
            }

            Lay(canvas, "#8b5f2e", Outline.Circle(230, 230, 26), 3);
        });

        void Table()
        {
            using SKBitmap page = Page(1600, 900, canvas =>
            {
                // Not the scale of the other pictures: 1600 by 900 pixels at 1.25 leave a drawing
                // of 1280 by 720. The table top runs past those bounds at the left, the right and
                // below, so only its far edge is seen.
                canvas.Scale(1.25f);
                Fill(canvas, "#3d2c5c", "M0 0 L1280 0 L1280 720 L0 720 Z");
                (string, float)[] rings = [("#4a3468", 520), ("#5a3c72", 400), ("#6f4878", 290)];
                // From the largest to the smallest, or the wide rings would cover the narrow ones.
                foreach ((string colour, float radius) in rings) Lay(canvas, colour, Outline.Circle(640, 250, radius), 9);
                Lay(canvas, "#6b4038", "M-30 392 C300 384 900 388 1310 392 L1310 760 L-30 760 Z", 12, inside =>
                {
                    Fill(inside, "#7d4c40", "M-30 392 L1310 392 L1310 410 L-30 410 Z");
                    // The seams are 84 apart at the back and 130 at the front, spreading from the
                    // middle at 640, so the boards seem to come towards the viewer.
                    for (int i = -9; i <= 9; i++) Line(inside, "#5a342e", 2.5f, Invariant($"M{640 + i * 84} 410 L{640 + i * 130} 730"));
                });
            });
            Store(content, "table", page, 0);
        }
    }

    private static void Store(string content, string name, SKBitmap page, int border)
    {
        // The address keeps its forward slashes because it is also written into the files below,
        // where the sprite names the texture and the texture names the picture, each without its
        // ending. A change of suffix has to be made in both places.
        string address = $"marrowfen/desk/{name}", file = Path.Combine(content, address);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        page.Store($"{file}-picture.webp", quality: 90);
        File.WriteAllText($"{file}-texture.texture", $$"""{ "picture": "{{address}}-picture", "filter": "Mipmapped" }""" + "\n");
        // Without a border the field is left out altogether. Otherwise all four sides get the same
        // number, in pixels of the stored picture.
        string borders = border == 0 ? "" : $", \"border\": [{border}, {border}, {border}, {border}]";
        File.WriteAllText($"{file}.json", $$"""{ "data": "Sprite", "fields": { "texture": "{{address}}-texture"{{borders}} } }""" + "\n");
    }

    /// <summary>A sheet with its shadow on what lies below the picture.</summary>
    private static void Lie(SKCanvas canvas, string colour, string outline, float height, Action<SKCanvas>? paint = null)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline);
        using SKMaskFilter blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, height * 0.8f);
        using var shadow = new SKPaint { Color = new SKColor(13, 8, 31, 110), IsAntialias = true, MaskFilter = blur };
        canvas.Save();
        // The shadow grows and softens with the height: at 5 it falls 2.5 to the right and 4.5
        // down, with a blur of 4. The canvas is put back before the sheet is laid over it, so only
        // the shadow is moved.
        canvas.Translate(height * 0.5f, height * 0.9f);
        canvas.DrawPath(path, shadow);
        canvas.Restore();
        Lay(canvas, colour, outline, height, paint);
    }

    /// <summary>
    /// Runs clockwise from the end of the upper left corner, with four straight sides and four
    /// quarter circles. For 150 by 210 and a radius of 16 the sides are 118 and 178 long; the
    /// radius must not be more than half the shorter side, or they turn back on themselves.
    /// Invariant keeps a decimal comma out of the path, where it would split a number in two.
    /// </summary>
    private static string Rounded(float x, float y, float width, float height, float r) => Invariant(
        $"M{x + r} {y} h{width - 2 * r} a{r} {r} 0 0 1 {r} {r} v{height - 2 * r} a{r} {r} 0 0 1 {-r} {r} h{2 * r - width} a{r} {r} 0 0 1 {-r} {-r} v{2 * r - height} a{r} {r} 0 0 1 {r} {-r} Z");

    /// <summary>A place on the dial, at 7 degrees a point.</summary>
    private static Vector2 At(float points, float radius)
    {
        (float sine, float cosine) = MathF.SinCos((points - 12) * 7 * MathF.PI / 180);
        // Point 12 stands straight up, 0 lies 84 degrees to the left and 24 as far to the right.
        // The cosine is subtracted because y grows downwards.
        return new Vector2(230 + sine * radius, 230 - cosine * radius);
    }

    /// <summary>
    /// One coloured piece of the ring: along the outer arc to the right, inwards, and back along
    /// the inner arc, which is why the two sweep flags differ.
    /// </summary>
    private static string Segment(int word, float outer, float inner)
    {
        // A little less than five points, so that a gap of 0.1 stays between neighbours: word 0
        // ends at 4.45 and word 1 begins at 4.55. Word 2 runs from 9.55 to 14.45, with the upright
        // point 12 in its middle.
        float from = word * 5 - 0.45f, to = word * 5 + 4.45f;
        (Vector2 a, Vector2 b, Vector2 c, Vector2 d) = (At(from, outer), At(to, outer), At(to, inner), At(from, inner));
        return Invariant($"M{a.X} {a.Y} A{outer} {outer} 0 0 1 {b.X} {b.Y} L{c.X} {c.Y} A{inner} {inner} 0 0 0 {d.X} {d.Y} Z");
    }
}
