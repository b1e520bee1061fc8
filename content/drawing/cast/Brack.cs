using System;
using SkiaSharp;
using static Lyrra.Content.Drawing.Paper;
using static Lyrra.Content.Drawing.Shape;

namespace Lyrra.Content.Drawing;

/// <summary>The moorhen who is the head of the office: small, round, upright and brisk.</summary>
internal static class Brack
{
    private const string Slate = "#4b5673", Light = "#67739a", Dark = "#353d57", Red = "#d8402f", Yellow = "#f3c04b", Leg = "#c3a23c", DarkLeg = "#93782c";

    public static Puppet Draw()
    {
        var brack = new Puppet("marrowfen/cast/brack");
        brack.Joint("root", null, 0, 0);
        brack.Joint("hip", "root", 0, -38);
        brack.Joint("body", "hip", 0, -40);
        brack.Joint("tail", "body", -36, -52);
        brack.Joint("head", "body", 8, -112);
        brack.Joint("tuft", "head", -4, -168);
        brack.Joint("beak", "head", 34, -142);
        brack.Joint("jaw", "head", 32, -137);
        foreach ((string side, float x) in (ReadOnlySpan<(string, float)>)[("far", 12), ("near", -6)])
        {
            brack.Joint($"{side} leg", "hip", x, -36);
            brack.Joint($"{side} shin", $"{side} leg", x - 12, -20);
            brack.Joint($"{side} foot", $"{side} shin", x, -4);
        }

        brack.Joint("far wing", "body", 34, -92, isLimb: true);
        brack.Joint("far hand", "far wing", 40, -66, isLimb: true);
        brack.Joint("near wing", "body", -14, -94, isLimb: true);
        brack.Joint("near hand", "near wing", -24, -64, isLimb: true);

        Wing(brack, "far", 34, -92, 40, -66, Dark);
        Legs(brack, "far", 12, DarkLeg);
        brack.Sheet("tail", "tail", Dark, "M-30 -42 C-46 -44 -60 -56 -66 -76 C-56 -74 -48 -74 -42 -70 C-36 -68 -26 -62 -24 -54 Z",
            inside => Fill(inside, Cream, "M-30 -38 C-48 -42 -60 -54 -67 -80 C-64 -58 -52 -50 -30 -50 Z"));
        Legs(brack, "near", -6, Leg);
        brack.Sheet("body", "body", Slate, "M4 -122 C34 -122 52 -94 50 -66 C48 -40 28 -24 2 -24 C-28 -24 -48 -40 -48 -66 C-48 -98 -24 -122 4 -122 Z", inside =>
        {
            Fill(inside, Light, "M26 -120 C44 -100 50 -70 40 -44 C34 -32 26 -26 14 -22 L60 -20 L60 -120 Z");
            // The white streak along a moorhen's side.
            foreach ((float x, float y) in (ReadOnlySpan<(float, float)>)[(-34, -50), (-22, -44), (-10, -40), (2, -38)])
                Line(inside, Cream, 3.4f, FormattableString.Invariant($"M{x} {y} l8 -1.5"));
        });
        brack.Place("apron", "body");
        brack.Sheet("tuft", "tuft", Dark, "M-12 -160 C-20 -172 -18 -182 -10 -186 C-10 -178 -6 -174 -2 -172 C-4 -182 2 -190 10 -190 C6 -182 8 -174 12 -168 L8 -156 Z");
        brack.Sheet("jaw", "jaw", Red, "M20 -142 L40 -146 C50 -142 58 -139 63 -135 C54 -130 40 -128 24 -130 Z",
            inside => { Fill(inside, Yellow, "M50 -150 L70 -150 L70 -120 L52 -124 Z"); Fill(inside, "#7d2336", "M18 -150 L70 -150 L66 -138 C50 -139 36 -138 20 -137 Z"); });
        brack.Sheet("head", "head", Slate,
            "M13 -174 C32 -174 44 -160 43 -144 C42 -128 38 -118 34 -106 C24 -94 -6 -94 -16 -106 C-18 -118 -18 -130 -17 -144 C-16 -162 -6 -174 13 -174 Z");
        brack.Sheet("collar", "body", Cream,
            "M-20 -112 C-8 -104 22 -104 36 -112 C42 -110 44 -104 40 -100 C38 -94 32 -92 28 -95 C25 -89 18 -88 15 -92 C11 -86 4 -86 1 -91 C-3 -86 -10 -88 -12 -93 C-17 -91 -23 -94 -24 -100 C-28 -104 -26 -110 -20 -112 Z",
            inside => Line(inside, "#d9c8a4", 1.4f, "M-14 -108 L-12 -94 M0 -105 L1 -92 M14 -105 L15 -93 M27 -108 L28 -96"));
        brack.Sheet("brooch", "body", Red, Circle(10, -99, 5), inside => Fill(inside, Yellow, Circle(10, -99, 2)));
        Eye(brack, "near", "head", 15, -148, 12.5f, Slate);
        brack.Sheet("beak", "beak", Red, "M22 -170 C32 -172 40 -162 42 -152 C52 -150 62 -144 68 -136 C56 -134 42 -135 30 -137 C24 -146 20 -160 22 -170 Z",
            inside => Fill(inside, Yellow, "M52 -156 C50 -148 52 -140 54 -130 L74 -130 L74 -156 Z"));
        brack.Joint("near brow", "head", 12, -165, isLimb: true);
        brack.Sheet("near brow", "near brow", "#20263a", Limb(2, -164, 2.4f, 22, -166, 3.2f));

        Wing(brack, "near", -14, -94, -24, -64, Slate);
        Moves(brack);
        return brack;
    }

    private static void Moves(Puppet brack)
    {
        brack.Move("idle", Layer.Base, 2.4f)
            .Up("body", (0, 0), (1.2f, -1.2f), (2.4f, 0)).Turn("head", (0, 0), (0.9f, 2), (1.1f, -1), (2.4f, 0))
            .Turn("tail", (0, 0), (0.5f, 0), (0.62f, -12), (0.8f, 3), (0.92f, -8), (1.2f, 0), (2.4f, 0)).Blink(null, 0.9f);
        brack.Move("talk", Layer.Talk, 12).Speak("jaw", -18, "head", 3, 5.6f, seed: 5);
    }

    private static void Legs(Puppet brack, string side, float x, string colour)
    {
        brack.Sheet($"{side} leg", $"{side} leg", colour, Limb(x, -36, 5, x - 12, -20, 3.6f));
        brack.Sheet($"{side} foot", $"{side} foot", colour,
            FormattableString.Invariant($"M{x - 3} -6 C{x} -9 {x + 4} -7 {x + 6} -5 C{x + 14} -6 {x + 22} -4 {x + 25} 0 L{x - 10} 0 C{x - 9} -3 {x - 6} -4 {x - 3} -6 Z"));
        brack.Sheet($"{side} shin", $"{side} shin", colour, Limb(x - 12, -20, 3.6f, x, -4, 3.2f));
    }

    private static void Wing(Puppet brack, string side, float x, float y, float handX, float handY, string colour)
    {
        // Three feathers to count on.
        for (int i = 2; i >= 0; i--)
        {
            string feather = $"{side} feather {i + 1}";
            brack.Joint(feather, $"{side} hand", handX, handY, isLimb: true);
            float tipX = handX + (i - 1) * 7 - 2, tipY = handY + 24 - MathF.Abs(i - 1) * 3;
            brack.Sheet(feather, feather, colour, Limb(handX, handY, 6, tipX, tipY, 3.6f));
        }

        brack.Sheet($"{side} wing", $"{side} wing", colour, Limb(x, y, 13, handX, handY, 9.5f), inside => Pin(inside, x, y));
    }
}
