using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;

namespace Lyrra.Workshop.Making.Lantern;

/// <summary>The keeper and the wanderer: coats like bells, large noses, and hats that one knows from afar.</summary>
internal static class People
{
    private const string Skin = "#f0b48c", DarkSkin = "#d99873", Nose = "#e98a6c", Boot = "#4a2f3c", Mouth = "#7d2336";

    public static void Write(string content)
    {
        DrawKeeper().Write(content);
        DrawWanderer().Write(content);
    }

    private static Puppet DrawKeeper()
    {
        const string coat = "#3f63ad", light = "#5680cc", dark = "#2f4a86", orange = "#f0a23c";
        Puppet one = Begin("lantern/keeper", coat, dark, Boot);
        one.Sheet("body", "body", coat, "M2 -112 C22 -112 30 -96 34 -74 C37 -56 41 -42 45 -28 C22 -19 -18 -19 -40 -27 C-37 -44 -34 -58 -31 -76 C-27 -98 -18 -112 2 -112 Z", inside =>
        {
            Fill(inside, light, "M16 -112 C20 -90 22 -50 20 -16 L60 -16 L60 -112 Z");
            Line(inside, dark, 2, "M16 -108 C20 -84 22 -54 20 -20");
            foreach (float y in (ReadOnlySpan<float>)[-84, -66, -48]) Fill(inside, "#f6d78c", Circle(28, y, 3));
            Fill(inside, orange, "M-60 -33 C-20 -24 24 -24 60 -35 L60 -10 L-60 -10 Z");
            Line(inside, dark, 1.8f, "M-22 -56 l16 3");
        });
        one.Sheet("scarf end", "body", "#d98a2c", "M-8 -104 L8 -102 L4 -66 L-12 -68 Z", inside => Line(inside, "#b56f22", 1.8f, "M-12 -76 L6 -74 M-11 -83 L7 -81"));
        // The beard goes with the words.
        one.Sheet("jaw", "jaw", "#e9dff0", "M-14 -122 C-4 -116 20 -114 32 -122 C36 -108 30 -94 14 -90 C-2 -90 -14 -102 -14 -122 Z", inside =>
        {
            Fill(inside, Mouth, "M2 -124 L34 -124 L30 -112 C22 -108 12 -108 4 -112 Z");
            Line(inside, "#c7b8d6", 1.6f, "M4 -106 L8 -94 M14 -105 L16 -93 M22 -106 L22 -96");
        });
        one.Sheet("head", "head", Skin, "M6 -158 C26 -158 36 -146 35 -132 C34 -122 28 -115 14 -114 C-6 -113 -20 -120 -20 -136 C-20 -150 -10 -158 6 -158 Z", inside =>
            Fill(inside, "#f7c7a2", "M4 -150 C20 -152 30 -146 32 -138 C22 -142 8 -142 -2 -138 Z"));
        one.Sheet("hair", "head", "#d6c8e2", "M-22 -150 C-8 -152 -4 -146 -7 -134 C-9 -124 -12 -116 -20 -114 C-30 -122 -30 -142 -22 -150 Z", inside => Line(inside, "#b7a6c8", 1.6f, "M-19 -142 C-14 -134 -16 -126 -20 -120"));
        Eyes(one, 25, -137, 7, 6, -137, 8.4f, "#a594ba");
        one.Sheet("nose", "head", Nose, "M17 -138 C24 -138 42 -134 42 -126 C42 -118 26 -116 19 -120 C13 -124 12 -136 17 -138 Z", inside => Fill(inside, "#f5ab8e", Oval(29, -131, 6, 2.6f)));
        one.Sheet("moustache", "head", "#f4ecf8", "M20 -121 C30 -124 42 -118 46 -108 C36 -106 26 -108 20 -114 C12 -106 -2 -104 -12 -110 C-8 -120 8 -126 20 -121 Z", inside => Line(inside, "#cfc0de", 1.5f, "M22 -117 C30 -117 36 -114 40 -110 M14 -117 C6 -116 0 -113 -6 -110"));
        one.Sheet("hat", "hat", "#3a2d5c", "M-26 -152 C-12 -158 -10 -160 -11 -166 L-15 -196 C-2 -202 24 -200 34 -192 L28 -160 C30 -154 40 -152 46 -146 C24 -140 -8 -142 -26 -152 Z", inside =>
        {
            Fill(inside, "#4b3c74", "M14 -206 L44 -200 L34 -150 L16 -150 Z");
            Fill(inside, orange, "M-30 -174 C0 -166 20 -166 50 -172 L50 -161 C20 -156 0 -156 -30 -163 Z");
        });
        one.Sheet("scarf", "body", orange, "M-24 -116 C-8 -104 20 -102 34 -110 C40 -102 36 -94 26 -91 C6 -87 -16 -92 -25 -100 C-29 -106 -28 -112 -24 -116 Z", inside => Line(inside, "#d98a2c", 2, "M-20 -108 C-4 -98 16 -97 32 -102"));
        Arm(one, light, Skin);
        Moves(one, jaw: -9, look: 4);
        return one;
    }

    private static Puppet DrawWanderer()
    {
        const string coat = "#c9486c", light = "#e0678a", dark = "#96304f", teal = "#2f8f86", cream = "#f3e6cf";
        Puppet one = Begin("lantern/wanderer", coat, dark, "#5a3a3a");
        one.Sheet("body", "body", coat, "M2 -110 C20 -110 28 -96 31 -76 C34 -58 39 -48 41 -34 C22 -26 -18 -26 -38 -33 C-35 -48 -32 -60 -29 -76 C-25 -98 -16 -110 2 -110 Z", inside =>
        {
            Fill(inside, light, "M14 -112 C18 -90 19 -50 17 -16 L60 -16 L60 -112 Z");
            Line(inside, dark, 2, "M14 -106 C18 -84 19 -54 17 -24");
            foreach (float y in (ReadOnlySpan<float>)[-78, -62, -46]) Line(inside, cream, 3.4f, FormattableString.Invariant($"M22 {y} l7 -1"));
            Line(inside, "#6b4231", 5, "M-30 -96 C-12 -84 4 -66 12 -40");
            Fill(inside, dark, "M-26 -58 L-6 -54 L-8 -38 L-28 -42 Z");
        });
        one.Sheet("head", "head", DarkSkin, "M6 -154 C26 -154 36 -142 35 -128 C34 -112 24 -102 10 -102 C-8 -102 -20 -112 -20 -130 C-20 -146 -10 -154 6 -154 Z", inside =>
        {
            Fill(inside, "#e8ab86", "M4 -146 C20 -148 30 -142 32 -134 C22 -138 8 -138 -2 -134 Z");
            Fill(inside, "#e08066", Oval(4, -120, 5, 3.6f));
        });
        one.Sheet("hair", "head", "#5a3140", "M-22 -146 C-8 -148 -6 -140 -9 -128 C-8 -118 -14 -106 -24 -100 C-34 -114 -32 -138 -22 -146 Z", inside => Line(inside, "#7a4656", 1.8f, "M-20 -138 C-15 -128 -18 -116 -23 -108 M-26 -132 C-23 -124 -25 -116 -28 -112"));
        Eyes(one, 25, -130, 7.4f, 6, -130, 8.8f, "#4a2836");
        one.Sheet("nose", "head", Nose, Oval(27, -121, 7, 5.6f), inside => Fill(inside, "#f5ab8e", Oval(28, -123, 4, 2)));
        // The scarf hides the mouth, and goes with the words.
        one.Sheet("jaw", "jaw", teal, "M-24 -116 C-8 -110 18 -108 34 -115 C40 -106 38 -94 28 -90 C6 -84 -18 -89 -27 -98 C-31 -106 -28 -112 -24 -116 Z", inside => Line(inside, "#48aa9d", 2.4f, "M-22 -108 C-4 -100 18 -100 34 -106 M-22 -99 C-4 -92 18 -92 32 -97"));
        one.Sheet("scarf end", "body", teal, "M-16 -94 L0 -92 L-6 -56 L-22 -59 Z", inside => Line(inside, cream, 2.4f, "M-22 -66 L-4 -63 M-20 -74 L-2 -71"));
        one.Sheet("cap", "hat", teal, "M-26 -150 C-28 -176 -8 -190 10 -189 C28 -188 40 -172 38 -150 Z", inside =>
        {
            Fill(inside, "#48aa9d", "M14 -192 C26 -180 28 -164 26 -148 L46 -148 L46 -192 Z");
            Line(inside, "#226c68", 1.8f, "M-8 -184 C-14 -174 -15 -164 -14 -154 M4 -189 C2 -176 2 -164 4 -154 M18 -188 C22 -176 23 -164 22 -154");
        });
        one.Sheet("brim", "hat", cream, "M-30 -159 C-10 -154 24 -154 41 -160 C45 -155 45 -150 41 -146 C20 -141 -8 -141 -29 -146 C-33 -150 -33 -155 -30 -159 Z", inside => Line(inside, "#dccba8", 1.8f, "M-18 -155 l-1 10 M-6 -154 l0 11 M7 -153 l0 11 M20 -154 l1 10 M32 -156 l2 10"));
        one.Sheet("bobble", "hat", cream, Scenery.Blob(2, -195, 12, 11, 3, 0.05f));
        Arm(one, light, "#f3e6cf");
        Moves(one, jaw: -5, look: 4.9f);
        return one;
    }

    private static Puppet Begin(string address, string coat, string dark, string boot)
    {
        var one = new Puppet(address);
        one.Joint("root", null, 0, 0);
        one.Joint("hip", "root", 0, -40);
        one.Joint("body", "hip", 0, -42);
        one.Joint("head", "body", 4, -112);
        one.Joint("hat", "head", 4, -150);
        one.Joint("jaw", "head", -4, -116);
        // The pack hangs there.
        one.Joint("back", "body", -40, -70);
        foreach ((string side, float x) in (ReadOnlySpan<(string, float)>)[("far", 15), ("near", -11)])
        {
            one.Joint($"{side} leg", "hip", x, -40);
            one.Joint($"{side} shin", $"{side} leg", x + 4, -24);
            one.Joint($"{side} foot", $"{side} shin", x, -8);
        }

        one.Joint("far arm", "body", 24, -92, isLimb: true);
        one.Joint("far hand", "far arm", 42, -62, isLimb: true);
        one.Joint("near arm", "body", -16, -92, isLimb: true);
        one.Joint("near forearm", "near arm", -26, -70, isLimb: true);
        one.Joint("near hand", "near forearm", -14, -50, isLimb: true);
        // A lantern hangs there, and always straight down.
        one.Joint("grip", "far hand", 43, -55);
        one.Sheet("far hand", "far hand", DarkSkin, Circle(43, -58, 7));
        one.Sheet("far arm", "far arm", dark, Limb(24, -92, 9, 42, -64, 8));
        foreach ((string side, float x) in (ReadOnlySpan<(string, float)>)[("far", 15), ("near", -11)])
        {
            one.Sheet($"{side} leg", $"{side} leg", "#4a3a5e", Limb(x, -38, 8, x + 4, -24, 7));
            one.Sheet($"{side} shin", $"{side} shin", "#4a3a5e", Limb(x + 4, -24, 7, x, -10, 6.5f));
            one.Sheet($"{side} foot", $"{side} foot", boot, At(x, 0, "M-8 -16 L8 -16 C8 -10 14 -9 19 -6 C22 -3 21 0 18 0 L-9 0 Z"), inside => Fill(inside, "#2d1c2c", At(x, 0, "M-20 -3 L30 -3 L30 2 L-20 2 Z")));
        }

        return one;
    }

    private static void Eyes(Puppet one, float farX, float farY, float far, float nearX, float nearY, float near, string brow)
    {
        Face.DrawEye(one, "far", "head", farX, farY, far, -1, DarkSkin);
        Face.DrawEye(one, "near", "head", nearX, nearY, near, 1, Skin);
        Face.DrawBrow(one, "far", "head", farX + 1, farY - far - 3, far * 0.8f, brow);
        Face.DrawBrow(one, "near", "head", nearX, nearY - near - 3, near * 0.9f, brow);
    }

    private static void Arm(Puppet one, string sleeve, string hand)
    {
        one.Sheet("near hand", "near hand", hand, At(-14, -50, "M-7 -4 C-6 -9 5 -9 7 -3 C12 -4 13 2 8 3 C8 10 -2 12 -6 8 C-9 5 -9 0 -7 -4 Z"));
        one.Sheet("near forearm", "near forearm", sleeve, Limb(-26, -70, 8.6f, -15, -54, 8.2f));
        one.Sheet("near arm", "near arm", sleeve, Limb(-16, -92, 10, -26, -70, 8.8f), inside => Pin(inside, -16, -92));
    }

    /// <param name="look">How long the eyes take for all that they do. Two who stand side by side blink each at their own time.</param>
    private static void Moves(Puppet one, float jaw, float look)
    {
        one.Move("idle", Layer.Base, 3.6f).Up("body", (0, 0), (1.8f, -1.4f), (3.6f, 0)).Turn("head", (0, -1), (2, 1.6f), (3.6f, -1)).Turn("near arm", (0, -2), (1.9f, 3), (3.6f, -2))
            .Turn("far arm", (0, 2), (1.7f, -2), (3.6f, 2)).Turn("hat", (0, 0), (2.2f, -1), (3.6f, 0));
        one.Move("walk", Layer.Base, 0.62f).Walk(1, 0.56f, 9, 2).Turn("body", (0, -4), (0.155f, -2), (0.31f, -4), (0.465f, -2), (0.62f, -4))
            .Turn("near arm", (0, -26), (0.31f, 28), (0.62f, -26)).Turn("near forearm", (0, 10), (0.36f, 26), (0.62f, 10)).Turn("far arm", (0, 24), (0.31f, -24), (0.62f, 24))
            .Turn("hat", (0, 2), (0.155f, -2), (0.31f, 2), (0.465f, -2), (0.62f, 2));
        one.Move("calm", Layer.Mood, look).Feel("calm");
        // Holds a lantern, and lets it look around.
        one.Move("light", Layer.Mood, look).Feel("calm").Hold("far arm", 52, 2).Hold("far hand", 20);
        one.Move("talk", Layer.Talk, 12).Speak("jaw", jaw, "head", 4, 4.6f, 3, ("near arm", 16), ("near forearm", 34), ("far arm", 16));
        one.Move("greet", Layer.Gesture, 1.8f).Turn("near arm", (0, 0), (0.3f, -120), (1.4f, -120), (1.8f, 0)).Turn("near forearm", (0, 0), (0.3f, -30), (0.5f, -64), (0.7f, -20), (0.9f, -64), (1.1f, -20), (1.4f, -40), (1.8f, 0))
            .Turn("head", (0, 0), (0.3f, 6), (1.4f, 5), (1.8f, 0));
    }
}
