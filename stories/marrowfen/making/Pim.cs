/*
 * Builds the newt as a jointed paper puppet and returns it, ready to be written out. Draw first
 * hangs the joints on one another, then lays the painted sheets on them from the far side to the
 * near, then adds the gloves, and at last calls Moves, which animates the joints by name. Joints,
 * sheets and moves are tied together only by these strings and by repeated coordinates, so a
 * renamed or shifted joint has to be followed everywhere. Leg, Hand, Mitten and Cuff draw what
 * occurs more than once.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>The newt who stokes the boiler, and is sure of everything.</summary>
internal static class Pim
{
    /// <summary>
    /// Near parts are Teal, and far limbs and the tail are Dark, which sets them back. Grey belongs
    /// to the gloves alone.
    /// </summary>
    private const string Teal = "#2f8f86", Light = "#48aa9d", Dark = "#226c68", Orange = "#f08b3a", Spot = "#d66f26", Mouth = "#7d2336", Grey = "#dedede";

    public static Puppet Draw()
    {
        var pim = new Puppet("marrowfen/cast/pim") { Dye = "#d95f7e" };
        // Joint positions are points in the whole drawing, not offsets from the parent: the ground
        // is at y = 0, up is negative, and the newt looks towards positive x. Parents are declared
        // before their children.
        pim.Joint("root", null, 0, 0);
        pim.Joint("hip", "root", 0, -44);
        pim.Joint("body", "hip", 0, -46);
        pim.Joint("head", "body", 0, -108);
        pim.Joint("jaw", "head", -22, -116);
        pim.Joint("crest", "head", -12, -150);
        pim.Joint("tail", "hip", -24, -44);
        pim.Joint("tail middle", "tail", -56, -30);
        pim.Joint("tail end", "tail middle", -86, -30);
        // The knee sits 8 in front of hip and ankle, so the far leg runs through 14, 22 and 14.
        // Leg works out the same points again from x, and both must agree.
        foreach ((string side, float x) in (ReadOnlySpan<(string, float)>)[("far", 14), ("near", -12)])
        {
            pim.Joint($"{side} leg", "hip", x, -42);
            pim.Joint($"{side} shin", $"{side} leg", x + 8, -24);
            pim.Joint($"{side} foot", $"{side} shin", x, -7);
        }

        // The arm points below come back as numbers in the calls of Limb, Hand and Pin and in the
        // glove loop. Move them together, or the limbs turn about a point beside their ends.
        pim.Joint("far arm", "body", 26, -92, isLimb: true);
        pim.Joint("far forearm", "far arm", 34, -70, isLimb: true);
        pim.Joint("far hand", "far forearm", 44, -52, isLimb: true);
        pim.Joint("near arm", "body", -22, -92, isLimb: true);
        pim.Joint("near forearm", "near arm", -30, -70, isLimb: true);
        pim.Joint("near hand", "near forearm", -24, -50, isLimb: true);

        // The far side.
        Hand(pim, "far", 34, -70, 44, -52, Dark);
        // The upper arm goes on after the hand and forearm, so on this side it covers the elbow.
        pim.Sheet("far arm", "far arm", Dark, Limb(26, -92, 8, 34, -70, 6.5f));
        Leg(pim, "far", 14, Dark);
        // The tail is laid from tip to root, each piece covering the start of the one behind it.
        pim.Sheet("tail end", "tail end", Dark, "M-80 -40 C-96 -42 -112 -50 -122 -66 C-128 -44 -116 -20 -88 -20 C-76 -20 -74 -38 -80 -40 Z",
            inside => Fill(inside, Orange, "M-84 -26 C-104 -24 -118 -40 -122 -66 C-132 -40 -112 -14 -84 -16 Z"));
        pim.Sheet("tail middle", "tail middle", Dark, Limb(-56, -30, 13, -86, -30, 10), inside =>
        {
            // The orange runs past the end of the piece, to x = -96 where the joint is at -86, so
            // the stripe doesn't break off at the seam.
            Fill(inside, Orange, "M-50 -20 C-64 -21 -78 -22 -96 -23 L-96 -10 L-50 -10 Z");
            // The pin marks the joint where the next piece hangs, not the one this piece turns on.
            Pin(inside, -86, -30);
        });
        pim.Sheet("tail", "tail", Dark, Limb(-20, -46, 18, -56, -30, 13), inside =>
        {
            Fill(inside, Orange, "M-10 -32 C-30 -28 -44 -20 -70 -20 L-70 0 L-10 0 Z");
            Pin(inside, -56, -30);
        });

        // Body and near leg.
        Leg(pim, "near", -12, Teal);
        // The belly colour reaches x = 60 while the body ends before 40. Such shapes count on the
        // inside canvas being kept to the outline, so only their inner edge has to be drawn with
        // care.
        pim.Sheet("body", "body", Teal, "M0 -122 C22 -122 32 -104 36 -80 C40 -56 34 -32 4 -30 C-28 -29 -40 -48 -36 -76 C-32 -104 -22 -122 0 -122 Z", inside =>
        {
            Fill(inside, Orange, "M14 -122 C4 -104 2 -84 4 -62 C6 -44 14 -34 24 -28 L60 -28 L60 -122 Z");
            foreach ((float x, float y, float r) in (ReadOnlySpan<(float, float, float)>)[(20, -86, 2.6f), (28, -70, 3.2f), (16, -60, 2.4f), (26, -48, 2.8f)])
                Fill(inside, Spot, Circle(x, y, r));
        });

        // The head: the far eye looks over it, the mouth opens below.
        Face.DrawEye(pim, "far", "head", 42, -168, 13.5f, -1, Dark);
        // Laid before the head, which hides the root of the crest, so it can tilt and stretch
        // without showing a gap.
        pim.Sheet("crest", "crest", Orange,
            "M2 -150 L18 -178 C10 -178 4 -180 0 -188 C-6 -182 -14 -182 -22 -186 C-24 -178 -32 -174 -40 -174 C-38 -166 -44 -158 -52 -154 C-46 -148 -48 -138 -54 -130 L-30 -120 Z",
            inside => Line(inside, Spot, 1.6f, "M-2 -156 L0 -182 M-14 -152 L-21 -180 M-24 -146 L-37 -170 M-30 -138 L-49 -152"));
        // The mouth is painted on the jaw, and the head laid over it hides most of that while the
        // jaw is shut. Turning the jaw by a negative angle drops its front and uncovers the mouth,
        // as talk, glad and startled do.
        pim.Sheet("jaw", "jaw", Teal, "M-34 -126 C-10 -142 40 -142 62 -134 C70 -120 50 -98 22 -95 C-4 -92 -32 -98 -36 -112 Z", inside =>
        {
            Fill(inside, Light, "M-20 -102 C10 -100 44 -104 66 -124 L66 -90 L-20 -90 Z");
            Fill(inside, Mouth, "M-40 -150 L80 -150 L74 -128 C60 -121 20 -117 -26 -114 Z");
            Fill(inside, "#e2766c", "M4 -119 C14 -130 42 -132 56 -124 C44 -121 22 -118 4 -119 Z");
        });
        pim.Sheet("head", "head", Teal,
            "M-42 -132 C-42 -160 -18 -174 12 -172 C44 -170 70 -152 71 -134 C71 -124 60 -120 44 -118 C22 -115 2 -113 -14 -108 C-30 -104 -42 -114 -42 -132 Z", inside =>
        {
            Fill(inside, Light, "M-30 -150 C-10 -168 30 -168 54 -154 C30 -158 -4 -158 -24 -142 C-30 -138 -34 -144 -30 -150 Z");
            Line(inside, Dark, 1.8f, "M-12 -110 C-19 -111 -24 -116 -23 -122");
            Fill(inside, Dark, "M58 -142 a2.2 1.6 0 1 0 4.4 0 a2.2 1.6 0 1 0 -4.4 0 Z");
            foreach ((float x, float y, float r) in (ReadOnlySpan<(float, float, float)>)[(-28, -133, 3), (-17, -137, 2.2f), (-32, -143, 2), (-22, -145, 1.7f)])
                Fill(inside, Dark, Circle(x, y, r));
        });
        // The near eye and both brows come after the head, so they lie on top of it; the far eye
        // was laid before it and is partly covered.
        Face.DrawEye(pim, "near", "head", 16, -158, 16.5f, 1, Teal);
        Face.DrawBrow(pim, "far", "head", 44, -187, 10, "#1d4a4d");
        Face.DrawBrow(pim, "near", "head", 16, -182, 13, "#1d4a4d");

        // Here the upper arm comes first and Hand after it, the reverse of the far side, so the
        // near forearm passes in front.
        pim.Sheet("near arm", "near arm", Teal, Limb(-22, -92, 9, -30, -70, 7.5f), inside => Pin(inside, -22, -92));
        Hand(pim, "near", -30, -70, -24, -50, Teal);
        // These are the hand joints again. Both hands get a plain mitten.
        foreach ((string side, float x, float y) in (ReadOnlySpan<(string, float, float)>)[("far", 44, -52), ("near", -24, -50)])
        {
            pim.Wear("gloves", $"{side} hand", Grey, Mitten(x, y, isPointing: false), inside => Cuff(inside, x, y));
            // Only the near hand has a second picture with a finger out, so only it needs a second
            // glove, tied to that picture by name.
            if (side == "near") pim.Wear("gloves", "near hand", Grey, Mitten(x, y, isPointing: true), inside => Cuff(inside, x, y), over: "near finger");
        }

        Moves(pim);
        return pim;
    }

    /// <summary>
    /// Keys are pairs of seconds and value. Turns add up along the chain: in "fact" the near arm
    /// settles around -97 and the forearm at -70, so the hand is turned by 167 degrees, and a
    /// finger drawn pointing down points up. Base and mood keys end on the value they began with,
    /// so these moves can repeat without a jump; gesture keys start from 0.
    /// </summary>
    private static void Moves(Puppet pim)
    {
        // The tail swings as a wave: its root peaks at 1.8 seconds, the middle at 2.2 and the end
        // at 2.6. Equal times would make it a stiff rod.
        pim.Move("idle", Layer.Base, 3.6f).Up("body", (0, 0), (1.8f, -1.6f), (3.6f, 0)).Turn("head", (0, -1), (2, 1.6f), (3.6f, -1))
            .Turn("tail", (0, -4), (1.8f, 5), (3.6f, -4)).Turn("tail middle", (0, -2), (0.4f, -6), (2.2f, 7), (3.6f, -2))
            .Turn("tail end", (0, 4), (0.8f, -10), (2.6f, 12), (3.6f, 4)).Turn("near arm", (0, -3), (1.9f, 3), (3.6f, -3))
            .Turn("far arm", (0, 2), (1.7f, -2), (3.6f, 2)).Lids(null, 1.1f, 3.1f);
        // One round is two steps, so body and head nod twice in 0.62 seconds while each arm swings
        // once, the far one against the near one. A new length means new times in all the keys.
        pim.Move("walk", Layer.Base, 0.62f).Walk(1, 0.56f, 11, 2.2f).Turn("body", (0, -4), (0.155f, -2), (0.31f, -4), (0.465f, -2), (0.62f, -4))
            .Turn("head", (0, 2), (0.155f, -2), (0.31f, 2), (0.465f, -2), (0.62f, 2)).Turn("near arm", (0, -32), (0.31f, 30), (0.62f, -32))
            .Turn("near forearm", (0, 12), (0.36f, 34), (0.62f, 12)).Turn("far arm", (0, 30), (0.31f, -26), (0.62f, 30))
            .Turn("far forearm", (0, 34), (0.31f, 10), (0.62f, 34)).Turn("tail", (0, 6), (0.155f, -2), (0.31f, 6), (0.465f, -2), (0.62f, 6))
            .Turn("tail middle", (0, -4), (0.08f, 4), (0.23f, -8), (0.39f, 4), (0.54f, -8), (0.62f, -4))
            .Turn("tail end", (0, -8), (0.155f, 8), (0.31f, -8), (0.465f, 8), (0.62f, -8)).Lids(null);
        pim.Move("talk", Layer.Talk, 12).Speak("jaw", -15, "head", 4, 4.6f, 3, ("near arm", 14), ("near forearm", 30), ("far arm", 10));

        pim.Move("calm", Layer.Mood, 4.8f).Feel("calm");
        // Two bounces at 0.3 and 0.9 seconds, then rest. Arms, tail and body share these times, so
        // they rise together. The arms carry opposite signs because they open to opposite sides.
        pim.Move("glad", Layer.Mood, 2.4f).Feel("glad").Up("body", (0, 0), (0.3f, 5), (0.6f, 0), (0.9f, 5), (1.2f, 0), (2.4f, 0))
            .Turn("head", (0, 4), (0.6f, 8), (1.2f, 2), (1.8f, 7), (2.4f, 4)).Hold("jaw", -8)
            .Turn("near arm", (0, -40), (0.3f, -62), (0.6f, -40), (0.9f, -62), (1.2f, -40), (2.4f, -40)).Hold("near forearm", -34, 6)
            .Turn("far arm", (0, 44), (0.3f, 66), (0.6f, 44), (0.9f, 66), (1.2f, 44), (2.4f, 44)).Hold("far forearm", 30, 6)
            .Turn("tail", (0, -14), (0.3f, 2), (0.6f, -14), (0.9f, 2), (1.2f, -14), (1.8f, -4), (2.4f, -14));
        // In each arm the forearm turns against the upper arm, which puts the elbows out and
        // brings the hands back to the body.
        pim.Move("proud", Layer.Mood, 4.2f).Feel("proud").Hold("body", 6, 0.8f).Hold("head", 9, 1).Hold("near arm", -46, 1.5f)
            .Hold("near forearm", 62).Hold("far arm", 48, 1.5f).Hold("far forearm", -106).Hold("tail", -10, 2);
        // Both turns of an arm have the same sign here, so the hands come up in front: 34 and 92
        // make 126 for the near one. They tremble by 4 for the first 0.8 seconds and then hold
        // still.
        pim.Move("worried", Layer.Mood, 3).Feel("worried").Hold("body", -4).Up("body", (0, -3), (1.5f, -4), (3, -3)).Hold("head", -5, 1.4f)
            .Hold("crest", 8).Stretch("crest", (0, 0.86f)).Hold("tail", 14).Hold("tail middle", 12)
            .Turn("near arm", (0, 34), (0.2f, 38), (0.4f, 34), (0.6f, 38), (0.8f, 34), (3, 34)).Hold("near forearm", 92)
            .Turn("far arm", (0, 12), (0.2f, 8), (0.4f, 12), (0.6f, 8), (0.8f, 12), (3, 12)).Hold("far forearm", 104);
        // Two lashes of the tail, with its end 0.1 seconds behind the root.
        pim.Move("cross", Layer.Mood, 2.8f).Feel("cross").Hold("body", -8, 0.6f).Hold("head", -1, 1.4f).Hold("near arm", -40, 2)
            .Hold("near forearm", 24).Hold("far arm", -24, 2).Hold("far forearm", 40)
            .Turn("tail", (0, -16), (0.35f, 10), (0.7f, -16), (1.05f, 10), (1.4f, -16), (2.8f, -16))
            .Turn("tail end", (0, -14), (0.45f, 18), (0.8f, -14), (1.15f, 18), (1.5f, -14), (2.8f, -14));
        // The crest grows to 1.12 in width and 1.2 in height, where worry shrinks it to 0.86.
        pim.Move("startled", Layer.Mood, 2).Feel("startled").Hold("body", 8, 0.5f).Up("body", (0, 5), (0.1f, 6), (0.2f, 5), (2, 5)).Hold("head", 3)
            .Up("head", (0, 4)).Widen("crest", (0, 1.12f)).Stretch("crest", (0, 1.2f)).Hold("near arm", -104, 2).Hold("near forearm", -40, 3)
            .Hold("far arm", 104, 2).Hold("far forearm", 40, 3).Hold("tail", -24).Hold("tail middle", -14).Hold("tail end", -20).Hold("jaw", -9);

        // A finger up: a fact is on its way.
        pim.Move("fact", Layer.Gesture, 2.4f)
            .Turn("near arm", (0, 0), (0.2f, 26), (0.5f, -108), (0.64f, -92), (0.8f, -97), (1.1f, -94), (1.25f, -104), (1.45f, -96), (2.4f, -96))
            .Turn("near forearm", (0, 0), (0.2f, 30), (0.54f, -84), (0.7f, -62), (0.86f, -70), (2.4f, -70))
            .Turn("far arm", (0, 0), (0.2f, -10), (0.5f, 48), (2.4f, 48)).Turn("far forearm", (0, 0), (0.5f, -106), (2.4f, -106))
            .Show("near hand", (0, "near hand"), (0.3f, "near finger"), (2.3f, "near hand"))
            .Up("body", (0, 0), (0.22f, -5), (0.5f, 6), (0.7f, 3), (1.9f, 3), (2.4f, 0))
            .Turn("body", (0, 0), (0.2f, -5), (0.52f, 5), (0.7f, 3), (2, 3), (2.4f, 0))
            .Turn("head", (0, 0), (0.22f, -8), (0.54f, 10), (0.74f, 5), (1.1f, 3), (1.25f, 8), (1.5f, 5), (2, 5), (2.4f, 0));
        // The body rises by 4 while the head sinks by 6, and that pulls the neck in. A small move
        // the other way before 0.2 seconds prepares it, and the turns and lifts are back at 0 by
        // the end.
        pim.Move("shrug", Layer.Gesture, 2).Up("body", (0, 0), (0.18f, -4), (0.45f, 4), (1.3f, 4), (1.6f, -1), (2, 0))
            .Up("head", (0, 0), (0.18f, 1), (0.45f, -6), (1.3f, -6), (1.6f, 1), (2, 0))
            .Turn("head", (0, 0), (0.5f, 9), (0.8f, 7), (1.3f, 8), (1.7f, 0), (2, 0))
            .Turn("near arm", (0, 0), (0.16f, 12), (0.45f, -50), (0.6f, -42), (1.35f, -44), (1.7f, -6), (2, 0))
            .Turn("near forearm", (0, 0), (0.18f, 10), (0.48f, -74), (0.64f, -62), (1.35f, -64), (1.7f, 0), (2, 0))
            .Turn("far arm", (0, 0), (0.16f, -10), (0.45f, 46), (0.6f, 38), (1.35f, 40), (1.7f, 6), (2, 0))
            .Turn("far forearm", (0, 0), (0.18f, -10), (0.48f, 84), (0.64f, 70), (1.35f, 72), (1.7f, 0), (2, 0)).Brows(14, 6).Lids("half", 1.5f);
        // In the sun, for the first time.
        pim.Move("bask", Layer.Gesture, 5).Turn("body", (0, 0), (0.3f, -3), (1, 12), (2.4f, 10), (3.8f, 12), (4.6f, 2), (5, 0))
            .Turn("head", (0, 0), (0.3f, -4), (1.1f, 20), (2.5f, 16), (3.9f, 20), (4.7f, 2), (5, 0))
            .Up("body", (0, 0), (1.2f, 2), (2.2f, 0), (3.2f, 3), (4.2f, 0), (5, 0))
            .Turn("near arm", (0, 0), (1.1f, -62), (2.6f, -54), (4, -62), (5, -20)).Turn("near forearm", (0, 0), (1.2f, -36), (4, -30), (5, -6))
            .Turn("far arm", (0, 0), (1.1f, 66), (2.6f, 58), (4, 66), (5, 20)).Turn("far forearm", (0, 0), (1.2f, 30), (4, 24), (5, 6))
            .Turn("tail", (0, 0), (1.2f, -16), (2.6f, -8), (4, -16), (5, 0)).Turn("tail end", (0, 0), (1.5f, -22), (3, 10), (4.4f, -10), (5, 0))
            .Shut(0.6f, 4.5f, closed: "laughing").Brows(12, 5, 1).Turn("jaw", (0, 0), (1.2f, -3), (4.2f, -3), (5, 0));
    }

    /// <summary>
    /// The x is that of the hip joint. Foot, shin and thigh are laid in this order so that each
    /// upper piece covers the joint below it, and the sole rests on y = 0.
    /// </summary>
    private static void Leg(Puppet pim, string side, float x, string colour)
    {
        pim.Sheet($"{side} foot", $"{side} foot", colour, At(x, 0, "M-8 -8 C-9 -16 8 -16 10 -10 C18 -9 24 -5 22 0 L-7 0 C-11 0 -10 -5 -8 -8 Z"));
        pim.Sheet($"{side} shin", $"{side} shin", colour, Limb(x + 8, -24, 9, x, -8, 7));
        pim.Sheet($"{side} leg", $"{side} leg", colour, Limb(x, -42, 13, x + 8, -24, 9));
    }

    /// <summary>
    /// Both variants of the middle curve begin at (12, 9) and end at (-11, 9), so either fits the
    /// rest of the outline. The pointing one reaches down to about 26, past the bare fingertip near
    /// 23; the plain one stops at 18.
    /// </summary>
    private static string Mitten(float x, float y, bool isPointing) => At(x, y, "M-9 -9 L9 -9 C9 -4 10 -2 12 -1 C20 1 20 9 12 9 "
        + (isPointing ? "C7 32 -5 32 -11 9 " : "C12 20 -10 22 -11 9 ") + "C-12 2 -10 -4 -9 -9 Z");

    /// <summary>
    /// The cream band is wider than the mitten, 14 to each side against 9, so it fills the wrist
    /// from edge to edge when drawn inside it.
    /// </summary>
    private static void Cuff(SKCanvas canvas, float x, float y)
    {
        Fill(canvas, Cream, At(x, y, "M-14 -12 L14 -12 L14 -4 L-14 -4 Z"));
        Line(canvas, "#b9b9b9", 1.4f, At(x, y, "M-5 3 L-4 12 M2 3 L2 13"));
    }

    /// <summary>
    /// The elbow and hand points must equal the joints of that side. The hand goes on first and the
    /// forearm covers its wrist; the upper arm is left to the caller, because its place in the
    /// order differs between the sides.
    /// </summary>
    private static void Hand(Puppet pim, string side, float elbowX, float elbowY, float x, float y, string colour)
    {
        pim.Sheet($"{side} hand", $"{side} hand", colour,
            At(x, y, "M-6 -4 C-7 -10 7 -10 7 -3 C13 -4 15 3 10 4 C13 10 6 14 3 9 C1 15 -6 13 -5 7 C-10 7 -10 0 -6 -4 Z"));
        // With a finger out.
        if (side == "near") pim.Other("near hand", "near finger", colour, At(x, y, "M-6 -4 C-7 -10 7 -10 7 -3 C13 -2 12 6 6 6 L4 19 C3 24 -4 24 -4 19 L-5 7 C-10 7 -10 0 -6 -4 Z"));
        pim.Sheet($"{side} forearm", $"{side} forearm", colour, Limb(elbowX, elbowY, 7, x, y, 5.5f));
    }
}
