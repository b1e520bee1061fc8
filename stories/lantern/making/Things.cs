using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;
using static Lyrra.Workshop.Drawing.Scenery;

namespace Lyrra.Workshop.Making.Lantern;

/// <summary>What stands and lies on the square, and can be pressed. It is drawn around the point at which it stands.</summary>
internal static class Things
{
    private const string Iron = "#2c2446", Shine = "#51447a", Wood = "#8a5a46", DarkWood = "#6b4238", Seam = "#553040", Dark = "#33203a";

    public static void Write(string content)
    {
        var things = new PaperSet("lantern/things", hasFeet: true);
        things.Page("sheets", 2.2f);
        things.Add("post", (-44, -172, 44, 6), canvas =>
        {
            Lay(canvas, "#4d3f70", "M-26 0 L-20 -16 L20 -16 L26 0 Z", 3);
            Lay(canvas, Iron, "M-9 -14 L-5 -160 L5 -160 L9 -14 Z", 3, inside => Line(inside, Shine, 2, "M-3 -18 L-1 -158"));
            Lay(canvas, Iron, Oval(0, -40, 11, 5), 2);
            Lay(canvas, Iron, Oval(0, -150, 10, 4), 2);
        });
        things.Add("dark-lantern", (-36, -92, 36, 2), canvas => Lantern(canvas, "#6f6a9c", "#8983b4", "M-22 -56 L-6 -56 L-12 -7 L-18 -7 Z"));
        things.Add("bench", (-96, -44, 96, 4), canvas =>
        {
            foreach (float x in (ReadOnlySpan<float>)[-62, 62]) Lay(canvas, "#6f5f8c", Blob(x, -14, 16, 18, (int)x, 0.05f), 3);
            Lay(canvas, Wood, "M-92 -40 L90 -42 L93 -28 L-91 -26 Z", 4, inside => Line(inside, Seam, 1.6f, "M-84 -34 L-20 -35 M-8 -33 L70 -36"));
        });
        things.Add("bread", (-30, -30, 30, 3), canvas => Lay(canvas, "#d98a44", "M-27 0 C-32 -14 -20 -27 0 -27 C20 -27 32 -14 27 0 Z", 3, inside =>
        {
            Fill(inside, "#eba861", "M-22 -14 C-12 -26 12 -26 22 -14 C10 -20 -10 -20 -22 -14 Z");
            Line(inside, "#fbe3b4", 4, "M-12 -22 l5 10 M0 -24 l4 11 M12 -22 l3 9");
        }));
        things.Add("apple", (-20, -36, 20, 3), canvas =>
        {
            Line(canvas, DarkWood, 3, "M0 -24 C0 -30 2 -32 4 -34");
            Lay(canvas, "#d8402f", "M0 -24 C8 -30 18 -24 17 -12 C16 -2 8 1 0 -1 C-8 1 -16 -2 -17 -12 C-18 -24 -8 -30 0 -24 Z", 3, inside => Fill(inside, "#f0705a", Oval(-7, -17, 4, 5)));
            Lay(canvas, "#6fae6a", "M3 -28 C8 -36 16 -36 18 -32 C14 -27 8 -26 3 -28 Z", 2);
        });
        things.Add("socks", (-30, -36, 30, 3), canvas =>
        {
            foreach (float x in (ReadOnlySpan<float>)[-14, 10])
            {
                Lay(canvas, "#2f8f86", At(x, 0, "M-9 -32 L7 -32 L7 -15 C12 -14 19 -11 18 -4 C17 0 12 0 8 0 L-4 0 C-10 0 -10 -6 -9 -12 Z"), 3, inside =>
                {
                    Fill(inside, Cream, At(x, 0, "M-12 -34 L10 -34 L10 -26 L-12 -26 Z M11 -16 L22 -16 L22 2 L11 2 Z"));
                    Line(inside, Cream, 2, At(x, 0, "M-10 -20 L8 -20"));
                });
            }
        });
        // One sheet: seen from above, a front of its own would lie behind its lid.
        things.Add("box", (-50, -88, 50, 4), canvas =>
        {
            Lay(canvas, DarkWood, "M-44 -38 L-40 -82 L41 -84 L44 -38 Z", 3, inside => Line(inside, Seam, 2, "M-42 -60 L44 -62 M-20 -84 L-21 -38 M20 -84 L21 -38"));
            Fill(canvas, Dark, "M-43 -49 L43 -49 L44 -36 L-44 -36 Z");
            Box(canvas);
        });
        things.Add("closed-box", (-50, -66, 50, 4), canvas =>
        {
            Box(canvas);
            Lay(canvas, Wood, "M-46 -40 C-42 -66 42 -66 46 -40 Z", 3, inside => Line(inside, Brass, 6, "M-25 -70 L-25 -38 M25 -70 L25 -38"));
        });
        things.Add("chest", (-54, -84, 54, 4), canvas =>
        {
            Lay(canvas, DarkWood, "M-42 0 L-40 -14 L40 -14 L42 0 L32 0 L30 -8 L-30 -8 L-32 0 Z", 3);
            Lay(canvas, Wood, "M-45 -8 L-44 -76 L45 -77 L44 -8 Z", 3, inside =>
            {
                Fill(inside, Dark, Scenery.Box(-38, -70, 38, -44));
                // The lower drawer is painted on.
                Lay(inside, "#a87052", Scenery.Box(-38, -39, 38, -13), 3, drawer => Line(drawer, Wood, 2, "M-32 -33 L32 -34 L32 -19 L-32 -18 Z"));
                Fill(inside, Brass, Circle(0, -26, 4));
            });
            Lay(canvas, "#c08a62", "M-52 -74 L52 -76 L50 -83 L-50 -82 Z", 3);
        });
        things.Add("drawer", (-42, -16, 42, 16), canvas =>
        {
            Lay(canvas, "#b57c5a", Scenery.Box(-38, -13, 38, 13), 3, inside => Line(inside, Wood, 2, "M-32 -7 L32 -8 L32 7 L-32 8 Z"));
            Pin(canvas, 0, 0, 4.4f);
        });
        things.Add("key", (-26, -60, 26, 4), canvas =>
        {
            canvas.Translate(0, -14);
            canvas.RotateDegrees(14);
            Lay(canvas, Brass, "M-3.6 -18 A16 16 0 1 1 3.6 -18 L4 2 L14 1 L14 6 L4 7 L4 9 L11 9 L11 13 L-4 13 Z M0 -42 A8.6 8.6 0 1 0 0.1 -42 Z", 2, inside => Line(inside, "#f6d78c", 2, "M-1 -14 L-1 10 M-11 -36 C-8 -44 2 -46 8 -42"));
        });
        // No evening darkens what shines.
        things.Page("lights", 2.2f, "Sprite");
        things.Add("lantern", (-36, -92, 36, 2), canvas =>
        {
            Lantern(canvas, "#ffd98a", "#fff0c4", "M-11 -10 L11 -10 L15 -48 L-15 -48 Z");
            Fill(canvas, "#ffffff", "M0 -44 C9 -32 8 -18 0 -16 C-8 -18 -9 -32 0 -44 Z");
        });
        things.Add("jar", (-36, -92, 36, 2), Jar);
        things.Write(content);
    }

    /// <summary>A jam jar that shines in place of the lantern, with what is left of the plums. Twine holds it to a saucer from the kitchen.</summary>
    private static void Jar(SKCanvas canvas)
    {
        const string twine = "#c9704c";
        Lay(canvas, "#3f8580", "M-12 1 L12 1 C20 -1 27 -4 30 -8 L-30 -8 C-27 -4 -20 -1 -12 1 Z", 2, inside => Line(inside, "#7fc2b4", 2, "M-28 -7 L28 -7"));
        Line(canvas, Iron, 2.6f, "M-19 -62 C-26 -94 26 -94 19 -62");
        Lay(canvas, "#ffcf7a", "M-21 -7 C-26 -7 -28 -10 -28 -15 L-28 -45 C-28 -53 -20 -54 -19 -60 L19 -60 C20 -54 28 -53 28 -45 L28 -15 C28 -10 26 -7 21 -7 Z", 3, inside =>
        {
            Fill(inside, "#ffe9b4", Oval(0, -32, 20, 21));
            Fill(inside, "#b8507e", "M-30 -17 C-18 -21 -8 -15 4 -18 C14 -21 22 -16 30 -19 L30 0 L-30 0 Z");
            Fill(inside, "#d9789c", "M-30 -17 C-18 -21 -8 -15 4 -18 C14 -21 22 -16 30 -19 L30 -16 C22 -13 14 -18 4 -15 C-8 -12 -18 -18 -30 -14 Z");
            Line(inside, Dark, 2.4f, "M0 -15 L0 -26");
            Fill(inside, "#ffb04a", "M0 -52 C10 -39 10 -24 0 -22 C-10 -24 -10 -39 0 -52 Z");
            Fill(inside, "#ffffff", "M0 -45 C6 -36 6 -26 0 -24 C-6 -26 -6 -36 0 -45 Z");
            Line(inside, "#fff8e2", 3, "M-22 -44 L-22 -26 M-22 -20 L-22 -18");
        });
        Lay(canvas, "#ffe3a6", "M-21 -59 L21 -59 L21 -66 L-21 -66 Z", 2);
        Line(canvas, twine, 3, "M-20 -56 C-8 -53 8 -53 20 -56");
        Line(canvas, twine, 2.4f, "M11 -54 C0 -62 2 -70 11 -54 C18 -68 28 -62 11 -54 C9 -48 11 -44 8 -38 M11 -54 C15 -48 18 -46 18 -40");
    }

    /// <summary>The story's lantern. It is drawn larger than one that a hand would carry.</summary>
    private static void Lantern(SKCanvas canvas, string glass, string gleam, string shape)
    {
        Lay(canvas, Iron, "M-16 0 L16 0 L20 -8 L-20 -8 Z", 2);
        Lay(canvas, glass, "M-18 -7 L18 -7 L26 -56 L-26 -56 Z", 3, inside => Fill(inside, gleam, shape));
        Line(canvas, Iron, 3, "M-18 -7 L-26 -56 M18 -7 L26 -56 M0 -7 L0 -14 M0 -48 L0 -56");
        Lay(canvas, Iron, "M-34 -54 L34 -54 L12 -76 L-12 -76 Z", 3, inside => Line(inside, Shine, 2, "M-28 -56 L-10 -74"));
        Lay(canvas, Iron, "M-7 -75 L7 -75 L4 -88 L-4 -88 Z", 2);
    }

    private static void Box(SKCanvas canvas) => Lay(canvas, Wood, "M-46 -42 L46 -42 L43 0 L-43 0 Z", 4, inside =>
    {
        Line(inside, Seam, 2, "M-46 -28 L46 -29 M-45 -14 L45 -14");
        Line(inside, Brass, 7, "M-25 -50 L-24 4 M25 -50 L24 4");
        Fill(inside, Brass, Scenery.Box(-7, -42, 7, -28));
        Fill(inside, Seam, Circle(0, -35, 2.4f));
    });
}
