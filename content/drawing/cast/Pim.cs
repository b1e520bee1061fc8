/*
 * Builds the newt as a puppet: a tree of joints that branches from the hip to the head, tail, arms
 * and legs, then the sheets of paper on them, then the movements. Joints and sheets use the same
 * coordinates, with the ground at y 0 and minus above it. The numbers of a joint therefore come
 * back in its sheets, and both must change together. Sheets are added from the far side to the
 * near one; Leg and Hand serve both sides, and so does Brow, which also makes its own joint.
 */
using SkiaSharp;
using static Lyrra.Content.Drawing.Paper;
using static Lyrra.Content.Drawing.Shape;

namespace Lyrra.Content.Drawing;

/// <summary>The newt who stokes the boiler, and is sure of everything.</summary>
internal static class Pim
{
    private const string Teal = "#2f8f86", Light = "#48aa9d", Dark = "#226c68", Orange = "#f08b3a", Spot = "#d66f26", Mouth = "#7d2336";

    public static Puppet Draw()
    {
        var pim = new Puppet("marrowfen/cast/pim");
        pim.Joint("root", null, 0, 0);
        pim.Joint("hip", "root", 0, -44);
        pim.Joint("body", "hip", 0, -46);
        pim.Joint("head", "body", 0, -108);
        pim.Joint("jaw", "head", -22, -116);
        pim.Joint("crest", "head", -12, -150);
        pim.Joint("tail", "hip", -24, -44);
        pim.Joint("tail middle", "tail", -56, -30);
        pim.Joint("tail end", "tail middle", -86, -30);
        // Hip and ankle stand at x with the knee 8 ahead of them: 14, 22, 14 for the far leg and
        // -12, -4, -12 for the near one. Leg repeats these offsets.
        foreach ((string side, float x) in (System.ReadOnlySpan<(string, float)>)[("far", 14), ("near", -12)])
        {
            pim.Joint($"{side} leg", "hip", x, -42);
            pim.Joint($"{side} shin", $"{side} leg", x + 8, -24);
            pim.Joint($"{side} foot", $"{side} shin", x, -7);
        }

        pim.Joint("far arm", "body", 26, -92, isLimb: true);
        pim.Joint("far forearm", "far arm", 34, -70, isLimb: true);
        pim.Joint("far hand", "far forearm", 44, -52, isLimb: true);
        pim.Joint("near arm", "body", -22, -92, isLimb: true);
        pim.Joint("near forearm", "near arm", -30, -70, isLimb: true);
        pim.Joint("near hand", "near forearm", -24, -50, isLimb: true);

        // The far side.
        Hand(pim, "far", 34, -70, 44, -52, Dark);
        // Follows its hand and forearm, whereas the near arm comes before them: the upper arm lies
        // over the far elbow but under the near one.
        pim.Sheet("far arm", "far arm", Dark, Limb(26, -92, 8, 34, -70, 6.5f));
        Leg(pim, "far", 14, Dark);
        pim.Sheet("tail end", "tail end", Dark, "M-80 -40 C-96 -42 -112 -50 -122 -66 C-128 -44 -116 -20 -88 -20 C-76 -20 -74 -38 -80 -40 Z",
            inside => Fill(inside, Orange, "M-84 -26 C-104 -24 -118 -40 -122 -66 C-132 -40 -112 -14 -84 -16 Z"));
        // Begins as wide as the tail sheet ends, 13 at (-56, -30), so the outline stays whole when
        // the joint between them turns.
        pim.Sheet("tail middle", "tail middle", Dark, Limb(-56, -30, 13, -86, -30, 10), inside =>
        {
            Fill(inside, Orange, "M-50 -20 C-64 -21 -78 -22 -96 -23 L-96 -10 L-50 -10 Z");
            // The pin sits on the joint of the next piece, the tail end, which turns about this
            // point.
            Pin(inside, -86, -30);
        });
        pim.Sheet("tail", "tail", Dark, Limb(-20, -46, 18, -56, -30, 13), inside =>
        {
            Fill(inside, Orange, "M-10 -32 C-30 -28 -44 -20 -70 -20 L-70 0 L-10 0 Z");
            Pin(inside, -56, -30);
        });

        // Body and near leg.
        Leg(pim, "near", -12, Teal);
        pim.Sheet("body", "body", Teal, "M0 -122 C22 -122 32 -104 36 -80 C40 -56 34 -32 4 -30 C-28 -29 -40 -48 -36 -76 C-32 -104 -22 -122 0 -122 Z", inside =>
        {
            // The orange reaches out to x 60, well past the body's edge near 39, so the front edge
            // of the belly comes from the sheet's outline and not from this path.
            Fill(inside, Orange, "M14 -122 C4 -104 2 -84 4 -62 C6 -44 14 -34 24 -28 L60 -28 L60 -122 Z");
            foreach ((float x, float y, float r) in (System.ReadOnlySpan<(float, float, float)>)[(20, -86, 2.6f), (28, -70, 3.2f), (16, -60, 2.4f), (26, -48, 2.8f)])
                Fill(inside, Spot, Circle(x, y, r));
        });

        // The head: the far eye looks over it, the mouth opens below.
        pim.Place("far gap", "head");
        // Comes before the head, which hides its lower part and lets the top look out. It is
        // smaller than the near eye, 13.5 against 16.5, as it is further off.
        Eye(pim, "far", "head", 42, -168, 13.5f, Dark);
        pim.Sheet("crest", "crest", Orange,
            "M2 -150 L18 -178 C10 -178 4 -180 0 -188 C-6 -182 -14 -182 -22 -186 C-24 -178 -32 -174 -40 -174 C-38 -166 -44 -158 -52 -154 C-46 -148 -48 -138 -54 -130 L-30 -120 Z",
            inside => Line(inside, Spot, 1.6f, "M-2 -156 L0 -182 M-14 -152 L-21 -180 M-24 -146 L-37 -170 M-30 -138 L-49 -152"));
        pim.Sheet("jaw", "jaw", Teal, "M-34 -126 C-10 -142 40 -142 62 -134 C70 -120 50 -98 22 -95 C-4 -92 -32 -98 -36 -112 Z", inside =>
        {
            Fill(inside, Light, "M-20 -102 C10 -100 44 -104 66 -124 L66 -90 L-20 -90 Z");
            // Lies over the lighter fill and reaches up behind the head sheet. That sheet covers
            // most of it until the jaw turns down.
            Fill(inside, Mouth, "M-40 -150 L80 -150 L72 -121 C44 -112 0 -110 -26 -114 Z");
            Fill(inside, "#e2766c", "M6 -112 C14 -122 42 -124 54 -116 C40 -110 20 -108 6 -112 Z");
        });
        pim.Sheet("head", "head", Teal,
            "M-42 -132 C-42 -160 -18 -174 12 -172 C44 -170 70 -152 71 -134 C71 -124 60 -120 44 -118 C22 -115 2 -113 -14 -108 C-30 -104 -42 -114 -42 -132 Z", inside =>
        {
            Fill(inside, Light, "M-30 -150 C-10 -168 30 -168 54 -154 C30 -158 -4 -158 -24 -142 C-30 -138 -34 -144 -30 -150 Z");
            // Two half arcs of 4.4 across close into an oval, 4.4 wide and 3.2 high, around (60.2,
            // -142).
            Fill(inside, Dark, "M58 -142 a2.2 1.6 0 1 0 4.4 0 a2.2 1.6 0 1 0 -4.4 0 Z");
            foreach ((float x, float y, float r) in (System.ReadOnlySpan<(float, float, float)>)[(-22, -126, 3), (-12, -134, 2.2f), (-28, -138, 2), (-14, -120, 1.8f)])
                Fill(inside, Dark, Circle(x, y, r));
        });
        Eye(pim, "near", "head", 16, -158, 16.5f, Teal);
        Brow(pim, "far", "head", 44, -186, 9);
        Brow(pim, "near", "head", 17, -180, 12);

        pim.Sheet("near arm", "near arm", Teal, Limb(-22, -92, 9, -30, -70, 7.5f), inside => Pin(inside, -22, -92));
        Hand(pim, "near", -30, -70, -24, -50, Teal);
        Moves(pim);
        return pim;
    }

    private static void Moves(Puppet pim)
    {
        // Each curve ends at 3.2 with its first value, so Set treats it as a loop and carries the
        // slope over the seam. The tail end passes 4 degrees at about -14.3 degrees a second, both
        // leaving and arriving. The three tail joints peak at 1.5, 1.9 and 2.3, and this delay of
        // 0.4 sends a wave down to the tip.
        pim.Move("idle", Layer.Base, 3.2f)
            .Up("body", (0, 0), (1.6f, -1.6f), (3.2f, 0)).Turn("head", (0, -1), (1.8f, 1.6f), (3.2f, -1))
            .Turn("tail", (0, -4), (1.5f, 5), (3.2f, -4)).Turn("tail middle", (0, -2), (0.4f, -7), (1.9f, 8), (3.2f, -2)).Turn("tail end", (0, 4), (0.8f, -12), (2.3f, 14), (3.2f, 4))
            .Turn("near arm", (0, -3), (1.7f, 3), (3.2f, -3)).Turn("far arm", (0, 2), (1.5f, -2), (3.2f, 2))
            .Blink(null, 1.1f);
        // A single key holds the head at 10 degrees throughout. Between blinks the lids show their
        // "low" sheets instead of nothing.
        pim.Move("proud", Layer.Mood, 3.6f).Turn("head", (0, 10)).Blink("low", 2);
        // The angle is below 0 because the jaw hangs from its back end: turning clockwise drops
        // the front and opens the mouth. At a pace of 4.6 a syllable takes about 0.17 to 0.28
        // seconds. The fixed seed gives the same phrases at each run.
        pim.Move("talk", Layer.Talk, 12).Speak("jaw", -15, "head", 4, 4.6f, seed: 3);
    }

    private static void Leg(Puppet pim, string side, float x, string colour)
    {
        // The sole lies on y 0. The numbers are parted by spaces alone, so the only commas to
        // replace are decimal ones from the current culture.
        pim.Sheet($"{side} foot", $"{side} foot", colour, $"M{x - 8} -8 C{x - 9} -16 {x + 8} -16 {x + 10} -10 C{x + 18} -9 {x + 24} -5 {x + 22} 0 L{x - 7} 0 C{x - 11} 0 {x - 10} -5 {x - 8} -8 Z".Replace(',', '.'));
        pim.Sheet($"{side} shin", $"{side} shin", colour, Limb(x + 8, -24, 9, x, -8, 7));
        pim.Sheet($"{side} leg", $"{side} leg", colour, Limb(x, -42, 13, x + 8, -24, 9));
    }

    /// <summary>
    /// The elbow and the wrist (x, y) must be those of the forearm and hand joints. The hand is
    /// drawn around the wrist and added first, so the forearm overlaps it there.
    /// </summary>
    private static void Hand(Puppet pim, string side, float elbowX, float elbowY, float x, float y, string colour)
    {
        pim.Sheet($"{side} hand", $"{side} hand", colour,
            $"M{x - 6} {y - 4} C{x - 7} {y - 10} {x + 7} {y - 10} {x + 7} {y - 3} C{x + 13} {y - 4} {x + 15} {y + 3} {x + 10} {y + 4} C{x + 13} {y + 10} {x + 6} {y + 14} {x + 3} {y + 9} C{x + 1} {y + 15} {x - 6} {y + 13} {x - 5} {y + 7} C{x - 10} {y + 7} {x - 10} {y} {x - 6} {y - 4} Z");
        pim.Sheet($"{side} forearm", $"{side} forearm", colour, Limb(elbowX, elbowY, 7, x, y, 5.5f));
    }

    /// <summary>
    /// The joint sits in the middle and width is half the length: the near brow, at 17 with 12,
    /// runs from 5 to 29. Its back end is 1.5 lower and thinner.
    /// </summary>
    private static void Brow(Puppet pim, string side, string head, float x, float y, float width)
    {
        pim.Joint($"{side} brow", head, x, y, isLimb: true);
        pim.Sheet($"{side} brow", $"{side} brow", "#1f4f52", Limb(x - width, y + 1.5f, 2, x + width, y, 3));
    }
}
