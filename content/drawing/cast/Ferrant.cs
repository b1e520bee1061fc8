using System;
using SkiaSharp;
using static Lyrra.Content.Drawing.Paper;
using static Lyrra.Content.Drawing.Shape;

namespace Lyrra.Content.Drawing;

/// <summary>The heron who inspects, all neck and legs. He is polite, and he drips.</summary>
internal static class Ferrant
{
    private const string Pale = "#dfe5ea", Grey = "#aab6c4", Blue = "#8492a6", Dark = "#667388", Black = "#2c3040", Beak = "#e3a63f", Leg = "#8a7f6a", DarkLeg = "#6b6353";

    private static readonly string[] s_neck = ["neck", "neck middle", "neck top", "head"];

    public static Puppet Draw()
    {
        var ferrant = new Puppet("marrowfen/cast/ferrant");
        ferrant.Joint("root", null, 0, 0);
        ferrant.Joint("hip", "root", 0, -128);
        ferrant.Joint("body", "hip", -4, -134);
        ferrant.Joint("neck", "body", 24, -176);
        ferrant.Joint("neck middle", "neck", 40, -206);
        ferrant.Joint("neck top", "neck middle", 26, -238);
        ferrant.Joint("head", "neck top", 34, -270);
        ferrant.Joint("plume", "head", 24, -284);
        ferrant.Joint("jaw", "head", 52, -268);
        foreach ((string side, float x) in (ReadOnlySpan<(string, float)>)[("far", 10), ("near", -8)])
        {
            ferrant.Joint($"{side} leg", "hip", x, -126);
            ferrant.Joint($"{side} shin", $"{side} leg", x - 22, -66);
            ferrant.Joint($"{side} foot", $"{side} shin", x, -5);
        }

        ferrant.Joint("far wing", "body", 20, -178, isLimb: true);
        ferrant.Joint("far hand", "far wing", 16, -148, isLimb: true);
        ferrant.Joint("near wing", "body", 0, -182, isLimb: true);
        ferrant.Joint("near hand", "near wing", -26, -156, isLimb: true);

        Wing(ferrant, "far", 20, -178, 16, -148, Dark);
        Legs(ferrant, "far", 10, DarkLeg);
        Legs(ferrant, "near", -8, Leg);
        ferrant.Sheet("tail", "body", Blue, "M-40 -150 L-84 -112 L-66 -114 L-70 -104 L-50 -112 L-20 -124 Z");
        ferrant.Sheet("body", "body", Grey, "M34 -184 C46 -172 44 -150 28 -136 C10 -122 -22 -118 -48 -126 C-60 -130 -66 -134 -70 -130 C-58 -160 -26 -196 6 -198 C18 -198 28 -194 34 -184 Z",
            inside => Fill(inside, Pale, "M20 -200 C34 -180 34 -150 8 -120 L60 -120 L60 -200 Z"));
        ferrant.Strip("neck", s_neck, Pale, Ribbon((22, -168, 16), (38, -192, 12), (42, -210, 9.5f), (34, -226, 8.5f), (27, -240, 8.5f), (28, -256, 9), (34, -270, 10)),
            inside => Line(inside, Blue, 2.6f, "M34 -176 L40 -184 M44 -190 L46 -200 M46 -208 L43 -217 M38 -224 L33 -233 M30 -240 L30 -250"));
        ferrant.Sheet("plume", "plume", Black, "M34 -290 C16 -300 -8 -294 -26 -276 C-8 -284 2 -284 12 -282 C0 -280 -8 -274 -14 -264 C0 -272 18 -274 34 -278 Z");
        ferrant.Sheet("jaw", "jaw", "#c1832c", "M40 -272 L54 -274 L106 -262 L112 -259 C90 -256 66 -256 46 -260 Z", inside => Fill(inside, "#7d2336", "M30 -280 L116 -280 L116 -262 L54 -267 Z"));
        ferrant.Sheet("head", "head", Pale, "M18 -272 C17 -290 32 -298 46 -296 C60 -294 68 -284 68 -274 C66 -262 50 -258 38 -258 C26 -258 18 -262 18 -272 Z");
        ferrant.Sheet("beak", "head", Beak, "M56 -288 C66 -286 92 -276 118 -262 C98 -263 76 -265 58 -266 C52 -272 52 -282 56 -288 Z", inside => Line(inside, "#a9742a", 1.5f, "M72 -277 L82 -273"));
        Eye(ferrant, "near", "head", 44, -281, 9.5f, Pale, "#fbe9a6");
        ferrant.Joint("near brow", "head", 42, -293, isLimb: true);
        ferrant.Sheet("near brow", "near brow", Black, "M28 -291 C36 -297 48 -297 58 -291 C56 -288 52 -289 48 -290 C40 -292 34 -290 30 -287 C27 -287 26 -289 28 -291 Z");
        ferrant.Place("hat", "head");
        ferrant.Place("bag", "body");
        Wing(ferrant, "near", 0, -182, -26, -156, Blue);
        Moves(ferrant);
        return ferrant;
    }

    private static void Moves(Puppet ferrant)
    {
        ferrant.Move("idle", Layer.Base, 4)
            .Up("body", (0, 0), (2, -1.4f), (4, 0)).Turn("neck", (0, 0), (2, 2.5f), (4, 0)).Turn("neck top", (0, 0), (0.4f, -1), (2.4f, 3), (4, 0)).Turn("head", (0, 0), (0.5f, 0), (2.5f, -5), (4, 0))
            .Blink(null, 1.7f);
        ferrant.Move("talk", Layer.Talk, 12).Speak("jaw", -13, "head", 3, 3.8f, seed: 8);
    }

    private static void Legs(Puppet ferrant, string side, float x, string colour)
    {
        ferrant.Sheet($"{side} foot", $"{side} foot", colour,
            FormattableString.Invariant($"M{x - 3} -7 C{x} -9 {x + 4} -7 {x + 7} -5 C{x + 18} -6 {x + 28} -4 {x + 32} 0 L{x - 16} 0 C{x - 14} -3 {x - 8} -4 {x - 3} -7 Z"));
        ferrant.Sheet($"{side} shin", $"{side} shin", colour, Limb(x - 22, -66, 4.6f, x, -5, 3.4f));
        ferrant.Sheet($"{side} leg", $"{side} leg", colour, Limb(x, -126, 8, x - 22, -66, 4.6f));
    }

    private static void Wing(Puppet ferrant, string side, float x, float y, float handX, float handY, string colour)
    {
        for (int i = 2; i >= 0; i--)
        {
            string feather = $"{side} feather {i + 1}";
            ferrant.Joint(feather, $"{side} hand", handX, handY, isLimb: true);
            ferrant.Sheet(feather, feather, i == 1 ? colour : Dark, Limb(handX, handY, 9, handX - 34 + i * 9, handY + 24 + i * 6, 3.4f));
        }

        ferrant.Sheet($"{side} wing", $"{side} wing", colour, Limb(x, y, 16, handX, handY, 11), inside => Pin(inside, x, y));
    }
}
