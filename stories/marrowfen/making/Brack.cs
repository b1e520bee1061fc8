/*
 * Builds the paper puppet of the moorhen and returns it with its skeleton, cut sheets, clothing
 * and movements. Draw lays down the joints, adds the sheets roughly from back to front, and ends
 * by calling Moves, which attaches the animations. Legs and Wing each run once per side with their
 * own position and colours, and Wing also makes the feather joints that the counting gesture
 * moves. Joints, sheets and movements find each other through text names alone, so a renamed joint
 * has to be renamed wherever it is mentioned.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>The moorhen who is the head of the office: small, round, upright and brisk.</summary>
internal static class Brack
{
    /// <summary>
    /// The far leg and wing take the darker tones and the near ones the lighter, which keeps the
    /// two sides apart where they overlap.
    /// </summary>
    private const string Slate = "#4b5673", Light = "#5f6b8f", Dark = "#353d57", Red = "#d8402f", Yellow = "#f3c04b", Leg = "#c3a23c", DarkLeg = "#93782c", Throat = "#7d2336";

    public static Puppet Draw()
    {
        var brack = new Puppet("marrowfen/cast/brack");
        // Positions are points in the drawing itself, not offsets from the parent: up is negative
        // and the ground is at 0. That is why the head, a child of the body, can be given as -112
        // outright.
        brack.Joint("root", null, 0, 0);
        brack.Joint("hip", "root", 0, -38);
        brack.Joint("body", "hip", 0, -36);
        brack.Joint("tail", "body", -40, -56);
        brack.Joint("head", "body", 8, -112);
        brack.Joint("tuft", "head", -2, -172);
        brack.Joint("jaw", "head", 34, -138);
        // These x values are passed again to Legs further down and must stay equal to them. For
        // the near side, -6 puts the hip at (-6, -36), the knee at (-18, -20) and the ankle at
        // (-6, -4).
        foreach ((string side, float x) in (ReadOnlySpan<(string, float)>)[("far", 14), ("near", -6)])
        {
            brack.Joint($"{side} leg", "hip", x, -36);
            brack.Joint($"{side} shin", $"{side} leg", x - 12, -20);
            brack.Joint($"{side} foot", $"{side} shin", x, -4);
        }

        // The shoulder and hand points are repeated in the two Wing calls, so move both together
        // or the sheets will turn about a point beside their ends.
        brack.Joint("far wing", "body", 34, -90, isLimb: true);
        brack.Joint("far hand", "far wing", 42, -62, isLimb: true);
        brack.Joint("near wing", "body", -16, -92, isLimb: true);
        brack.Joint("near hand", "near wing", -28, -60, isLimb: true);
        // A child of the far hand, so it follows wing and hand. The point lies on the shaft, which
        // runs from x 42 to 46, a little above the bristles.
        brack.Joint("broom", "far hand", 44, -48, isLimb: true);

        brack.Place("broom", "broom", "no broom");
        brack.Other("broom", "broom", "#b98a54", "M42 -30 L42 -186 L46 -186 L46 -30 L56 -26 L63 4 L25 4 L32 -26 Z", inside =>
        {
            Fill(inside, "#e0bb6a", "M20 -24 L68 -24 L68 8 L20 8 Z");
            Line(inside, "#b98a3e", 1.6f, "M36 -18 L33 6 M44 -20 L44 6 M52 -18 L55 6");
            Fill(inside, Red, "M20 -29 L68 -29 L68 -23 L20 -23 Z");
        });
        // The same dark tone serves for wing and feather tips here, while the near wing has two
        // tones.
        Wing(brack, "far", 34, -90, 42, -62, Dark, Dark);
        Legs(brack, "far", 14, DarkLeg);
        brack.Sheet("tail", "tail", Dark, "M-30 -42 C-50 -44 -66 -58 -72 -82 C-62 -79 -54 -78 -48 -74 C-40 -70 -28 -62 -24 -54 Z",
            inside => Fill(inside, Cream, "M-30 -36 C-54 -42 -68 -58 -74 -86 C-70 -62 -56 -52 -30 -50 Z"));
        Legs(brack, "near", -6, Leg);
        // The patches inside overshoot the outline, the light one reaching x 64 where the body
        // ends near 54. They rely on the sheet's edge to trim them.
        brack.Sheet("body", "body", Slate, "M6 -122 C38 -122 56 -94 54 -66 C52 -38 30 -22 2 -22 C-30 -22 -52 -38 -52 -66 C-52 -98 -24 -122 6 -122 Z", inside =>
        {
            Fill(inside, Light, "M22 -122 C48 -104 52 -64 34 -36 C30 -30 24 -26 14 -20 L64 -20 L64 -122 Z");
            // The white feathers along a moorhen's side.
            foreach ((float x, float y) in (ReadOnlySpan<(float, float)>)[(-44, -50), (-34, -41), (-22, -35), (-9, -32), (4, -32)])
                Line(inside, Cream, 3.6f, At(x, y, "M0 0 l8 2.4"));
        });
        // Keeps a spot for the apron between body and head; its sheet only comes with the Wear
        // call further down, which uses the same name.
        brack.Place("apron", "body");
        // The pivot is the middle of the key ring drawn below, so the bunch swings from its ring.
        brack.Joint("keys", "body", 40, -66);
        brack.Place("keys", "keys");
        brack.Sheet("tuft", "tuft", Dark, "M-12 -164 C-22 -174 -22 -186 -14 -192 C-13 -184 -9 -179 -4 -177 C-7 -188 0 -198 9 -198 C4 -190 6 -180 12 -172 L8 -160 Z");
        // Added before the beak, whose lower edge overlaps the dark throat strip along the top of
        // the jaw. The strip comes into view when the jaw turns.
        brack.Sheet("jaw", "jaw", Red, "M26 -144 L46 -147 C56 -143 62 -140 67 -136 C58 -129 42 -126 28 -130 Z", inside =>
        {
            Fill(inside, Yellow, "M54 -150 L74 -150 L74 -120 L55 -124 Z");
            Fill(inside, Throat, "M18 -152 L74 -152 L72 -138 C54 -138 40 -137 22 -136 Z");
        });
        brack.Sheet("head", "head", Slate, "M12 -180 C35 -180 47 -163 46 -146 C45 -132 38 -122 34 -106 C24 -96 -6 -96 -15 -106 C-18 -120 -22 -130 -21 -146 C-20 -165 -9 -180 12 -180 Z");
        brack.Sheet("collar", "body", Cream,
            "M-22 -113 C-8 -104 24 -104 40 -113 C46 -111 48 -104 44 -100 C42 -93 35 -91 31 -95 C28 -88 20 -87 17 -92 C13 -85 5 -85 1 -91 C-3 -85 -11 -87 -14 -93 C-19 -90 -26 -93 -27 -100 C-31 -104 -28 -111 -22 -113 Z",
            inside => Line(inside, "#dccba8", 1.4f, "M-16 -108 L-14 -94 M-1 -105 L1 -92 M16 -105 L17 -93 M30 -108 L31 -96"));
        brack.Sheet("brooch", "body", Red, Circle(10, -98, 5.4f), inside => Fill(inside, Yellow, Circle(10, -98, 2.2f)));
        Face.DrawEye(brack, "near", "head", 13, -150, 13, 1, Slate);
        brack.Sheet("beak", "head", Red, "M34 -171 C41 -172 47 -163 48 -154 C58 -152 69 -146 75 -137 C62 -135 48 -136 38 -138 C31 -146 28 -163 34 -171 Z",
            inside => Fill(inside, Yellow, "M58 -160 C56 -150 57 -142 59 -130 L80 -130 L80 -160 Z"));
        Face.DrawBrow(brack, "near", "head", 11, -170, 10.5f, "#20263a");

        // Comes after body and head so that the near wing passes in front of them.
        Wing(brack, "near", -16, -92, -28, -60, Light, Slate);

        brack.Wear("apron", "apron", Cream,
            "M-6 -112 L34 -110 C42 -98 46 -88 47 -78 C52 -72 54 -58 50 -48 C44 -32 28 -22 4 -24 C-12 -25 -22 -30 -26 -36 C-20 -46 -20 -62 -17 -77 C-10 -80 -7 -84 -7 -90 Z", inside =>
        {
            Fill(inside, Red, "M-30 -82 C0 -76 30 -76 60 -84 L60 -76 C30 -69 0 -69 -30 -74 Z");
            Line(inside, "#dccba8", 1.6f, "M-24 -38 C-6 -28 26 -28 46 -44 M10 -62 L30 -62 C32 -52 28 -44 20 -44 C12 -44 8 -52 10 -62");
        });
        // Belongs to the same outfit as the apron but hangs on the keys joint, so the two are worn
        // together and yet move separately.
        brack.Wear("apron", "keys", Brass, "M40 -72 a6 6 0 1 0 0.1 0 Z M37 -62 L43 -62 L46 -38 L40 -36 L40 -42 L36 -43 L36 -47 L40 -47 Z M30 -62 L36 -64 L33 -44 L27 -45 L28 -49 L25 -50 L26 -54 L29 -54 Z",
            inside => Fill(inside, "#8a5f24", Circle(40, -66, 2.6f)));
        // Comes last, when the joints and sheets named by the movements exist, the feathers from
        // Wing included.
        Moves(brack);
        return brack;
    }

    /// <summary>
    /// Keys are pairs of time and value. In the Base and Mood movements a track with several keys
    /// ends at the full length on the value it began with, so a repeat shows no jump; keep both
    /// ends equal when editing. Two keys close together make a snap: the idle head goes from 0 to 5
    /// between 0.9 and 1.
    /// </summary>
    private static void Moves(Puppet brack)
    {
        // Birds turn their heads all at once.
        brack.Move("idle", Layer.Base, 3.2f).Up("body", (0, 0), (0.8f, -1), (1.6f, 0), (2.4f, -1), (3.2f, 0))
            .Turn("head", (0, 0), (0.9f, 0), (1, 5), (2.1f, 4), (2.2f, -2), (3, -1), (3.2f, 0)).Turn("near wing", (0, 0), (1.6f, 3), (3.2f, 0))
            .Turn("tail", (0, 0), (0.5f, 0), (0.62f, -14), (0.76f, 4), (0.88f, -9), (1.1f, 0), (3.2f, 0)).Turn("keys", (0, -2), (1.6f, 2), (3.2f, -2))
            .Lids(null, 0.98f, 2.2f);
        // Head and tail go through their swing twice in each 0.46 cycle, once per step, while
        // body, wings and keys do so once. The wings swing in opposite phase.
        brack.Move("walk", Layer.Base, 0.46f).Walk(-1, 0.58f, 9, 1.6f).Turn("body", (0, -3), (0.23f, -6), (0.46f, -3))
            .Forward("head", (0, 3), (0.13f, -3), (0.23f, 3), (0.36f, -3), (0.46f, 3))
            .Turn("tail", (0, 5), (0.115f, -5), (0.23f, 5), (0.345f, -5), (0.46f, 5)).Turn("near wing", (0, -8), (0.23f, 12), (0.46f, -8))
            .Turn("far wing", (0, 10), (0.23f, -8), (0.46f, 10)).Turn("keys", (0, -9), (0.23f, 9), (0.46f, -9)).Lids(null);
        brack.Move("talk", Layer.Talk, 12).Speak("jaw", -20, "head", 4, 5.4f, 5, ("near wing", 16), ("far wing", 12));

        brack.Move("calm", Layer.Mood, 4.4f).Feel("calm");
        // Near and far wings mirror each other, so equal gestures need opposite signs: -48 on one
        // side matches 48 on the other. Both beats peak at 0.3 and 0.9 with the body's hops, then
        // the wings rest while the tail wags on.
        brack.Move("glad", Layer.Mood, 2.4f).Feel("glad").Up("body", (0, 0), (0.3f, 5), (0.6f, 0), (0.9f, 5), (1.2f, 0), (2.4f, 0))
            .Turn("head", (0, 4), (1.2f, 8), (2.4f, 4)).Hold("jaw", -9)
            .Turn("near wing", (0, -26), (0.3f, -48), (0.6f, -26), (0.9f, -48), (1.2f, -26), (2.4f, -26))
            .Turn("far wing", (0, 26), (0.3f, 48), (0.6f, 26), (0.9f, 48), (1.2f, 26), (2.4f, 26))
            .Turn("tail", (0, -8), (0.3f, 8), (0.6f, -8), (0.9f, 8), (1.2f, -8), (1.5f, 8), (1.8f, -8), (2.1f, 8), (2.4f, -8));
        brack.Move("proud", Layer.Mood, 4).Feel("proud").Hold("body", 7, 0.8f).Hold("head", 8, 1).Up("body", (0, 2)).Hold("near wing", -40, 1)
            .Hold("near hand", 72).Hold("far wing", 34, 1).Hold("far hand", -80).Hold("tail", -12);
        // The near wing trembles between 58 and 62 up to 0.8 and is then still until 3, which
        // makes the worry come in bouts.
        brack.Move("worried", Layer.Mood, 3).Feel("worried").Hold("body", -4).Up("body", (0, -3), (1.5f, -4), (3, -3)).Hold("head", -7, 1.6f)
            .Hold("tail", 24).Turn("near wing", (0, 58), (0.2f, 62), (0.4f, 58), (0.6f, 62), (0.8f, 58), (3, 58)).Hold("near hand", 62)
            .Hold("far wing", 30).Hold("far hand", 70);
        brack.Move("cross", Layer.Mood, 3).Feel("cross").Hold("body", -9, 0.6f).Hold("head", 3, 1.2f).Hold("near wing", -46, 2).Hold("near hand", 108)
            .Hold("far wing", 30, 2).Hold("far hand", -70).Turn("tail", (0, -22), (0.2f, -10), (0.4f, -22), (0.6f, -10), (0.8f, -22), (3, -22));
        brack.Move("startled", Layer.Mood, 2).Feel("startled").Hold("body", 9, 0.5f).Up("body", (0, 6), (0.1f, 7), (0.2f, 6), (2, 6)).Hold("head", 2)
            .Up("head", (0, 5)).Stretch("tuft", (0, 1.35f)).Hold("tail", -26).Turn("near wing", (0, -98), (0.25f, -92), (0.5f, -98), (2, -98))
            .Hold("near hand", -14).Turn("far wing", (0, 96), (0.25f, 90), (0.5f, 96), (2, 96)).Hold("far hand", 14);

        // One, two, three: a feather for each thing, held out where it can be seen.
        Movement count = brack.Move("count", Layer.Gesture, 2.8f)
            .Turn("far wing", (0, 0), (0.18f, -14), (0.5f, 106), (0.64f, 94), (0.76f, 100), (0.9f, 92), (1.2f, 100), (1.34f, 92), (1.64f, 100), (1.78f, 94), (2.8f, 94))
            .Turn("far hand", (0, 0), (0.2f, -8), (0.56f, 96), (0.7f, 80), (2.8f, 82)).Turn("near wing", (0, 0), (0.5f, -38), (2.8f, -38))
            .Turn("near hand", (0, 0), (0.5f, 92), (2.8f, 92))
            .Turn("head", (0, 0), (0.5f, 4), (0.74f, 6), (0.86f, -6), (1.18f, 5), (1.3f, -6), (1.62f, 5), (1.74f, -7), (2.2f, 2), (2.8f, 0))
            .Turn("body", (0, 0), (0.18f, 3), (0.5f, -3), (2.4f, -2), (2.8f, 0));
        // The feathers get their turn at 0.74, 1.18 and 1.62, and fan out by -20, 0 and 20. The
        // head's nods above start at these same times and the wing's dips follow close by, so a
        // change to 0.3 or 0.44 means retiming those tracks too.
        for (int i = 1; i <= 3; i++)
        {
            float at = 0.3f + 0.44f * i, spread = (i - 2) * 20;
            // Each feather shrinks to 0.3, waits, springs past its final size and settles. For the
            // first one the keys fall at 0.68, 0.82 and 0.94. Times must keep rising, so the first
            // turn cannot come earlier than 0.36.
            count.Stretch($"far feather {i}", (0, 1), (0.3f, 0.3f), (at - 0.06f, 0.3f), (at + 0.08f, 1.5f), (at + 0.2f, 1.25f), (2.8f, 1.25f)).Turn($"far feather {i}", (0, 0), (0.5f, spread), (2.8f, spread));
        }

        // Upwards, where the skylight is, and thoroughly.
        (float, float)[] arm = [(0, 0), (0.3f, 50), (0.55f, 66), (0.75f, 118), (0.95f, 78), (1.15f, 120), (1.35f, 78), (1.55f, 126), (2.05f, 120), (2.35f, 60), (2.6f, 20)];
        (float, float)[] size = [(0, 0.02f), (0.18f, 0.02f), (0.34f, 1.12f), (0.46f, 1), (2.2f, 1), (2.38f, 0.02f), (2.6f, 0.02f)];
        // The broom turns by the wing's angle negated, less 8, which cancels the arm's swing: at
        // 118 it gets -126, leaving a steady lean of -8. This holds only while the far hand stays
        // at 0. The broom is shown at 0.18 and taken away at 2.38, both moments when its size is
        // 0.02, so it seems to grow and shrink instead of popping in and out.
        brack.Move("broom", Layer.Gesture, 2.6f).Turn("far wing", arm).Hold("far hand", 0).Turn("broom", [.. Array.ConvertAll(arm, key => (key.Item1, -key.Item2 - 8))])
            .Widen("broom", size).Stretch("broom", size).Show("broom", (0, null), (0.18f, "broom"), (2.38f, null))
            .Turn("near wing", (0, 0), (0.4f, 60), (0.75f, 104), (0.95f, 80), (1.15f, 104), (1.35f, 80), (1.55f, 108), (2.05f, 100), (2.6f, 20))
            .Turn("near hand", (0, 0), (0.4f, 20), (2.6f, 10))
            .Up("body", (0, 0), (0.4f, -4), (0.55f, -4), (0.75f, 7), (0.95f, -3), (1.15f, 8), (1.35f, -3), (1.55f, 9), (2.05f, 8), (2.4f, 0), (2.6f, 0))
            .Turn("head", (0, 0), (0.5f, 14), (2.05f, 18), (2.5f, 0), (2.6f, 0)).Brows(-10, 2);
    }

    /// <summary>
    /// Repeats the joint positions set in Draw: for x 14 the leg runs from (14, -36) to (2, -20)
    /// and the shin back to (14, -4). Both are 3.8 at the knee, so the pieces meet without a step.
    /// </summary>
    private static void Legs(Puppet brack, string side, float x, string colour)
    {
        brack.Sheet($"{side} leg", $"{side} leg", colour, Limb(x, -36, 5, x - 12, -20, 3.8f));
        brack.Sheet($"{side} foot", $"{side} foot", colour,
            At(x, 0, "M-3 -6.5 C0 -9 4 -7 6 -5 C14 -6 22 -4 25 0 L-11 0 C-10 -3 -6 -4 -3 -6.5 Z"));
        // Added after the foot so that the rounded end of the shin covers the top of it.
        brack.Sheet($"{side} shin", $"{side} shin", colour, Limb(x - 12, -20, 3.8f, x, -4, 3.4f));
    }

    /// <summary>
    /// Expects the wing and hand joints of this side to exist already, because the feathers are
    /// hung on the hand.
    /// </summary>
    private static void Wing(Puppet brack, string side, float x, float y, float handX, float handY, string colour, string tips)
    {
        // Three feathers to count on.
        foreach (int i in (ReadOnlySpan<int>)[3, 1, 2])
        {
            // The middle feather is added last and lies over its neighbours. The count movement
            // builds these same names for the far side.
            string feather = $"{side} feather {i}";
            brack.Joint(feather, $"{side} hand", handX, handY, isLimb: true);
            // The tips spread by 8 each, shifted 2 to the left, with the middle one longer. From
            // the near hand at (-28, -60) they end at (-38, -40), (-30, -37) and (-22, -40).
            brack.Sheet(feather, feather, i == 2 ? colour : tips, Limb(handX, handY, 6.5f, handX + (i - 2) * 8 - 2, handY + (i == 2 ? 23 : 20), 4.4f));
        }

        // One sheet covers the whole arm from shoulder to hand and hangs on the wing joint.
        // Turning the hand therefore moves the feathers, and the broom on the far side, but does
        // not bend the arm.
        brack.Sheet($"{side} wing", $"{side} wing", colour, Limb(x, y, 15, handX, handY, 10), inside => Pin(inside, x, y));
    }
}
