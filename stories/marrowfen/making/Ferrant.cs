/*
 * Builds the puppet of a heron and returns it with its clothes and movements. Draw hangs joints,
 * each parent before its children, and adds the sheets from back to front, with places between
 * them where clothes and things he holds can appear. Dress fills the places for hat, bag and
 * boots, and Moves gives the joints their turns and lifts over time. The methods meet through
 * names: a joint, place or sheet is found by its string, so a name changed in one has to change in
 * the others. Joints and outlines share one space, with the floor at 0 and heights negative.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>The heron who inspects, all neck and legs. He is polite, and he drips.</summary>
internal static class Ferrant
{
    /// <summary>
    /// The darker shades serve the far side: DarkLeg for the far leg, Dark for the far wing and
    /// DarkRubber for the far boot. That keeps the limbs apart where they cross.
    /// </summary>
    private const string Pale = "#dfe5ea", Grey = "#aab6c4", Blue = "#8492a6", Dark = "#667388", Black = "#2c3040", Beak = "#e3a63f", Leg = "#978a6c", DarkLeg = "#716750", Water = "#8fc9dd";
    private const string Felt = "#4a3a5e", Band = "#b8486a", Leather = "#8d5636", Rubber = "#5c8050", DarkRubber = "#456340";

    /// <summary>
    /// From the breast up to the head, in the order in which these joints hang on each other. The
    /// strip of the neck is laid over all four, so it bends with them in one piece.
    /// </summary>
    private static readonly string[] _neck = ["neck", "neck middle", "neck top", "head"];

    /// <summary>
    /// The numbers of a limb stand in more than one place. Shoulders and hands are given to the
    /// joints and again to Wing, and the legs' 12 and -8 to the joints, to Legs and to Dress. They
    /// have to agree, or a sheet turns about a point outside its own end.
    /// </summary>
    public static Puppet Draw()
    {
        var ferrant = new Puppet("marrowfen/cast/ferrant");
        ferrant.Joint("root", null, 0, 0);
        ferrant.Joint("hip", "root", 0, -128);
        ferrant.Joint("body", "hip", -4, -134);
        ferrant.Joint("neck", "body", 22, -178);
        ferrant.Joint("neck middle", "neck", 40, -206);
        ferrant.Joint("neck top", "neck middle", 26, -238);
        ferrant.Joint("head", "neck top", 34, -270);
        ferrant.Joint("plume", "head", 24, -284);
        ferrant.Joint("jaw", "head", 52, -268);
        // The middle joint lies 24 behind the line from hip to foot, as he looks to the right and
        // his legs bend backwards. For the near leg that gives -8, -32 and -8 from top to bottom.
        foreach ((string side, float x) in (ReadOnlySpan<(string, float)>)[("far", 12), ("near", -8)])
        {
            ferrant.Joint($"{side} leg", "hip", x, -131);
            ferrant.Joint($"{side} shin", $"{side} leg", x - 24, -68);
            ferrant.Joint($"{side} foot", $"{side} shin", x, -5);
        }

        ferrant.Joint("far wing", "body", 22, -180, isLimb: true);
        ferrant.Joint("far hand", "far wing", 0, -160, isLimb: true);
        ferrant.Joint("near wing", "body", 0, -180, isLimb: true);
        ferrant.Joint("near hand", "near wing", -24, -154, isLimb: true);
        ferrant.Joint("book", "far hand", 0, -120, isLimb: true);
        ferrant.Joint("pencil", "near hand", -54, -124, isLimb: true);

        // Before all other sheets, so the drops come out from behind him.
        for (int i = 0; i < 3; i++) Drop(ferrant, i);
        ferrant.Place("book", "book", "no book");
        // The name of this sheet is the one that the note movement shows in the place "book"; the
        // pencil further down works the same way. The place comes before the far wing, whose
        // feathers therefore lie over the book.
        ferrant.Other("book", "book", Cream, "M-14 -136 L14 -136 L14 -100 L-14 -100 Z", inside =>
        {
            Fill(inside, Band, "M-14 -136 L14 -136 L14 -131 L-14 -131 Z");
            Line(inside, "#c9b893", 1.5f, "M-9 -124 L9 -124 M-9 -118 L9 -118 M-9 -112 L4 -112");
        });
        // The far wing and the far leg come before the near leg, the tail and the body, which
        // cover them where they join.
        Wing(ferrant, "far", 22, -180, 0, -160, Dark, Dark);
        Legs(ferrant, "far", 12, DarkLeg);
        Legs(ferrant, "near", -8, Leg);
        ferrant.Sheet("tail", "body", Blue, "M-40 -154 L-90 -112 L-70 -115 L-74 -104 L-52 -112 L-18 -124 Z");
        // Each point has a place and a width. The neck narrows from 13 at the breast to 8.4 and
        // widens to 10 at the head, where its last point lies beside the head's joint so that the
        // two don't part when he nods.
        ferrant.Strip("neck", _neck, Pale, [(18, -168, 13), (35, -188, 11), (42, -207, 9.4f), (37, -224, 8.6f), (29, -240, 8.4f), (29, -256, 8.8f), (35, -270, 10)],
            inside => Line(inside, Blue, 2.6f, "M46 -194 L48 -204 M46 -212 L43 -220 M39 -226 L34 -234 M31 -241 L31 -250"));
        ferrant.Sheet("body", "body", Grey, "M30 -186 C44 -174 44 -150 28 -136 C10 -120 -22 -116 -48 -124 C-62 -128 -70 -134 -76 -128 C-62 -160 -28 -196 4 -198 C16 -198 24 -192 30 -186 Z",
            inside => Fill(inside, Blue, "M-80 -128 C-40 -142 6 -124 52 -158 L52 -110 L-80 -110 Z"));
        // The shaggy feathers of his breast hide where the neck begins.
        ferrant.Joint("breast", "body", 28, -190);
        ferrant.Sheet("breast", "breast", Pale, "M14 -192 C20 -204 40 -204 47 -192 C52 -182 50 -168 47 -158 L43 -164 L41 -148 L36 -157 L31 -142 L28 -156 L22 -146 L21 -160 C13 -168 10 -182 14 -192 Z",
            inside => Line(inside, Grey, 1.8f, "M24 -178 L26 -166 M33 -182 L35 -168 M41 -180 L42 -170"));
        ferrant.Place("bag", "body");
        ferrant.Sheet("plume", "plume", Black, "M36 -291 C18 -302 -8 -297 -30 -278 C-10 -286 2 -286 12 -284 C0 -281 -10 -274 -16 -262 C-2 -272 18 -274 34 -278 Z");
        // Laid before the head and the beak, which hide its root. It turns on its own joint, and
        // the dark red inside its upper edge comes into sight when it opens.
        ferrant.Sheet("jaw", "jaw", "#c1832c", "M40 -272 L54 -274 L108 -263 L114 -259.5 C90 -256 66 -255 46 -259 Z", inside => Fill(inside, "#7d2336", "M30 -280 L118 -280 L118 -263 L54 -266 Z"));
        ferrant.Sheet("head", "head", Pale, "M17 -273 C16 -292 31 -300 46 -298 C61 -296 70 -285 69 -274 C67 -261 50 -257 38 -257 C25 -257 17 -262 17 -273 Z");
        ferrant.Sheet("beak", "head", Beak, "M59 -288 C69 -286 96 -275 121 -261 C100 -262 78 -264 60 -265 C54 -271 54 -282 59 -288 Z", inside => Line(inside, "#a9742a", 1.5f, "M76 -276 L86 -272"));
        Face.DrawEye(ferrant, "near", "head", 43, -280, 10.5f, 1, Pale, "#fbe9a6");
        Face.DrawBrow(ferrant, "near", "head", 41, -295, 13, Black, "M24 -292 C31 -300 47 -301 58 -295 C60 -291 56 -289 52 -291 C42 -296 34 -293 29 -288 C25 -286 21 -288 24 -292 Z");
        ferrant.Place("hat", "head");
        ferrant.Place("pencil", "pencil", "no pencil");
        ferrant.Other("pencil", "pencil", Band, "M-72 -102 L-67 -106 L-38 -128 L-34 -122 L-64 -100 Z", inside => Fill(inside, Cream, "M-74 -100 L-60 -112 L-58 -98 Z"));
        // The near wing is the last sheet of the body, in front of everything, and its feathers
        // close over the pencil placed just before.
        Wing(ferrant, "near", 0, -180, -24, -154, Blue, Dark);
        // Clothes and movements come last because they refer by name to the places, sheets and
        // joints made above.
        Dress(ferrant);
        Moves(ferrant);
        return ferrant;
    }

    /// <summary>A hat that isn't his, a bag that postmen carry, and wellingtons.</summary>
    private static void Dress(Puppet ferrant)
    {
        ferrant.Wear("hat", "hat", Felt, "M8 -294 C6 -300 12 -303 20 -303 L20 -338 C28 -346 62 -348 70 -340 L72 -306 C82 -307 88 -305 87 -299 C72 -291 28 -288 8 -294 Z", inside =>
            Fill(inside, Band, "M16 -316 C34 -311 56 -311 76 -317 L76 -305 C56 -299 34 -299 16 -304 Z"));
        ferrant.Wear("bag", "bag", Leather, "M32 -196 L38 -192 L2 -150 L14 -148 C18 -148 20 -146 20 -142 L16 -116 C16 -112 13 -110 9 -111 L-28 -117 C-32 -118 -34 -120 -33 -124 L-28 -150 C-27 -154 -24 -155 -20 -154 L-8 -152 Z", inside =>
        {
            Fill(inside, "#a96c45", "M-36 -158 L24 -148 L18 -130 L-6 -128 L-34 -138 Z");
            Fill(inside, Brass, Circle(-6, -131, 3.4f));
        });
        foreach ((string side, float x, string colour) in (ReadOnlySpan<(string, float, string)>)[("near", -8, Rubber), ("far", 12, DarkRubber)])
        {
            // The near boot belongs to the skin "boot" and the far one to "boots". He can so wear
            // a single wellington, on the near leg, or the pair.
            string skin = side == "near" ? "boot" : "boots";
            // The shaft follows the slant of the shin, which runs from x - 24 at -68 to x at -5.
            // It begins at -40, well below the joint, so the leg can still bend above it.
            ferrant.Wear(skin, $"{side} boot", colour, Limb(x - 12, -40, 11, x - 1, -11, 9.4f), inside => Line(inside, Cream, 3, At(x, 0, "M-26 -42 L4 -52")));
            // Goes into the place of the bare foot itself, and so takes its stead instead of lying
            // over it.
            ferrant.Wear(skin, $"{side} foot", colour, At(x, 0, "M-11 -10 C-11 -20 8 -20 9 -13 C18 -14 25 -9 25 0 L-11 0 Z"),
                inside => Fill(inside, "#39493a", At(x, 0, "M-20 -3.4 L30 -3.4 L30 4 L-20 4 Z")));
        }

        // The pair needs the near boot as well. It is taken over from "boot", so that its sheets
        // aren't drawn a second time.
        ferrant.WearToo("boots", "near boot", from: "boot");
        ferrant.WearToo("boots", "near foot", from: "boot");
    }

    /// <summary>
    /// Keys are pairs of a time and a value. The turns and lifts written out here end on the value
    /// they began with, so a movement can repeat or give way without a jump. In the walk the four
    /// joints of the neck turn against each other: -9 + 10 - 8 + 8 makes 1 at the start and 7 - 8 +
    /// 6 - 3 makes 2 at 0.34. The head therefore travels back and forth while it hardly tilts.
    /// </summary>
    private static void Moves(Puppet ferrant)
    {
        // Neck, head and plume reach their furthest turn one after the other, at 2, 2.4, 2.5 and
        // 2.8, so the sway runs up through him instead of moving him as one piece.
        Drip(ferrant.Move("idle", Layer.Base, 4)).Up("body", (0, 0), (2, -1.4f), (4, 0)).Turn("neck", (0, 0), (2, 2.5f), (4, 0))
            .Turn("neck top", (0, 0), (0.4f, -1), (2.4f, 3), (4, 0)).Turn("head", (0, 0), (0.5f, 0), (2.5f, -5), (4, 0))
            .Turn("plume", (0, -2), (0.8f, -4), (2.8f, 4), (4, -2)).Turn("near wing", (0, 0), (2, 2), (4, 0)).Turn("breast", (0, -1), (2, 2), (4, -1))
            .Lids(null, 1.7f);
        // The head stays where it is for a moment, and then goes forward with the neck.
        Drip(ferrant.Move("walk", Layer.Base, 1.12f)).Walk(-1, 0.6f, 22, 2.4f)
            .Turn("body", (0, -2), (0.28f, -4), (0.56f, -2), (0.84f, -4), (1.12f, -2))
            .Turn("neck", (0, -9), (0.34f, 7), (0.56f, -9), (0.9f, 7), (1.12f, -9))
            .Turn("neck middle", (0, 10), (0.34f, -8), (0.56f, 10), (0.9f, -8), (1.12f, 10))
            .Turn("neck top", (0, -8), (0.34f, 6), (0.56f, -8), (0.9f, 6), (1.12f, -8))
            .Turn("head", (0, 8), (0.34f, -3), (0.56f, 8), (0.9f, -3), (1.12f, 8))
            .Turn("plume", (0, 8), (0.16f, -8), (0.4f, 6), (0.56f, 8), (0.72f, -8), (0.96f, 6), (1.12f, 8))
            .Turn("near wing", (0, -3), (0.56f, 5), (1.12f, -3)).Turn("breast", (0, 4), (0.28f, -5), (0.56f, 4), (0.84f, -5), (1.12f, 4)).Lids(null);
        ferrant.Move("talk", Layer.Talk, 12).Speak("jaw", -13, "head", 3.5f, 3.7f, 8, ("near wing", 12), ("near hand", 14), ("neck top", 3));

        ferrant.Move("calm", Layer.Mood, 5).Feel("calm", 0.8f);
        // Two little bounces, at 0.35 and 1.05, with a beat of the wing on each. From 1.4 on body
        // and wing rest, while neck and head go on swaying to the end.
        ferrant.Move("glad", Layer.Mood, 2.8f).Feel("glad", 0.8f).Turn("neck", (0, 3), (0.7f, -3), (1.4f, 3), (2.1f, -3), (2.8f, 3))
            .Hold("neck top", 3).Turn("head", (0, 4), (0.7f, 9), (1.4f, 2), (2.1f, 9), (2.8f, 4)).Hold("jaw", -7)
            .Up("body", (0, 0), (0.35f, 5), (0.7f, 0), (1.05f, 5), (1.4f, 0), (2.8f, 0))
            .Turn("near wing", (0, -16), (0.35f, -34), (0.7f, -16), (1.05f, -34), (1.4f, -16), (2.8f, -16)).Hold("near hand", -16)
            .Hold("plume", -14, 5);
        ferrant.Move("proud", Layer.Mood, 4.6f).Feel("proud", 0.8f).Hold("body", 9, 0.6f).Hold("neck", 8, 0.8f).Hold("neck middle", -12)
            .Hold("neck top", -4).Hold("head", 10, 1).Hold("near wing", -10).Hold("near hand", 6).Hold("plume", -16);
        // The wing trembles by 3 degrees up to 0.8 and then lies still until the end, so the
        // shiver comes in bouts when the mood goes on.
        ferrant.Move("worried", Layer.Mood, 3.4f).Feel("worried", 0.8f).Hold("body", -4).Up("body", (0, -3), (1.7f, -4), (3.4f, -3))
            .Hold("neck", 16, 0.8f).Hold("neck middle", 2).Hold("neck top", -12).Hold("head", -12, 1.6f).Hold("plume", 20)
            .Turn("near wing", (0, 62), (0.2f, 65), (0.4f, 62), (0.6f, 65), (0.8f, 62), (3.4f, 62)).Hold("near hand", 58);
        // The neck is drawn back by 20 and 14, and the joint above it turns 24 the other way, so
        // the head stays nearly upright on a bent neck. The plume shakes during the first 1.2
        // only.
        ferrant.Move("cross", Layer.Mood, 3.2f).Feel("cross", 0.8f).Hold("body", -6, 0.5f).Hold("neck", -20, 1).Hold("neck middle", -14)
            .Hold("neck top", 24).Hold("head", -2, 1.2f).Hold("near wing", -22, 1.5f).Hold("near hand", 20)
            .Turn("plume", (0, -30), (0.3f, -20), (0.6f, -30), (0.9f, -20), (1.2f, -30), (3.2f, -30));
        ferrant.Move("startled", Layer.Mood, 2).Feel("startled", 0.8f).Hold("body", 8, 0.4f).Up("body", (0, 5), (0.1f, 6), (0.2f, 5), (2, 5))
            .Hold("neck", 16, 0.4f).Hold("neck middle", -26).Hold("neck top", 4).Hold("head", 8).Hold("jaw", -12).Hold("plume", -44, 2)
            .Hold("near wing", -74, 2).Hold("near hand", -24, 2).Hold("far wing", 84, 2).Hold("far hand", 50, 2);

        // With a wing before his breast, and down for longer than he would have to be. His neck stays back: who he bows to stands close.
        ferrant.Move("bow", Layer.Gesture, 2.6f).Turn("body", (0, 0), (0.26f, 7), (0.85f, -20), (1.05f, -17), (1.6f, -18), (2.2f, 3), (2.6f, 0))
            .Forward("body", (0, 0), (0.26f, 2), (0.85f, -12), (1.6f, -12), (2.2f, 0), (2.6f, 0))
            .Turn("neck", (0, 0), (0.3f, -6), (0.95f, 34), (1.65f, 32), (2.3f, -4), (2.6f, 0))
            .Turn("neck top", (0, 0), (0.3f, 4), (1, -58), (1.65f, -56), (2.35f, 3), (2.6f, 0))
            .Turn("head", (0, 0), (0.3f, 5), (1.05f, -14), (1.65f, -12), (2.4f, 3), (2.6f, 0))
            .Turn("near wing", (0, 0), (0.26f, -20), (0.9f, 92), (1.1f, 84), (1.6f, 86), (2.3f, 0), (2.6f, 0))
            .Turn("near hand", (0, 0), (0.3f, -20), (1, 56), (1.65f, 50), (2.35f, 0), (2.6f, 0))
            .Hold("far wing", 0).Hold("far hand", 0)
            .Turn("plume", (0, 0), (0.5f, 14), (1.1f, -24), (1.4f, -10), (2, 18), (2.6f, 0)).Turn("breast", (0, 0), (1, 24), (1.6f, 22), (2.6f, 0))
            .Shut(0.9f, 1.7f);
        // Book and pencil appear while the wings are still rising and vanish at 2.95, before they
        // are down at 3.2, so the change is lost in the movement. The book is turned by -110 from
        // the very start, as it must lie right when it first shows: 78 of the wing and 40 of the
        // hand leave it tilted by only 8. The quick keys of the near hand between 0.85 and 2.3 are
        // the writing.
        ferrant.Move("note", Layer.Gesture, 3.4f).Turn("far wing", (0, 0), (0.2f, -8), (0.6f, 84), (0.75f, 78), (2.7f, 78), (3.2f, 0), (3.4f, 0))
            .Turn("far hand", (0, 0), (0.6f, 40), (2.7f, 40), (3.2f, 0), (3.4f, 0)).Turn("book", (0, -110), (2.7f, -110), (3.4f, -110))
            .Show("book", (0, null), (0.34f, "book"), (2.95f, null)).Show("pencil", (0, null), (0.4f, "pencil"), (2.95f, null))
            .Turn("near wing", (0, 0), (0.24f, -10), (0.7f, 76), (2.6f, 76), (3.2f, 0), (3.4f, 0))
            .Turn("near hand", (0, 0), (0.7f, 52), (0.85f, 60), (0.95f, 50), (1.05f, 60), (1.15f, 51), (1.25f, 61), (1.5f, 52), (1.6f, 62), (1.7f, 53), (1.8f, 62), (1.9f, 54), (2.1f, 54), (2.2f, 64), (2.3f, 46), (2.6f, 52), (3.2f, 0), (3.4f, 0))
            .Turn("neck", (0, 0), (0.7f, -6), (2.5f, -6), (3.2f, 0), (3.4f, 0))
            .Turn("neck top", (0, 0), (0.7f, -10), (2.5f, -10), (3.1f, 1), (3.4f, 0))
            .Turn("head", (0, 0), (0.75f, -22), (1.3f, -18), (1.5f, -22), (2.3f, -20), (2.9f, 3), (3.4f, 0))
            .Look((0, 0, 0), (0.5f, 1.4f, -2.4f), (2.6f, 0, 0)).Lids(null, 1.35f, 2.4f).Brows(12, 4);
        Hop(ferrant.Move("hop", Layer.Gesture, 2.2f));
    }

    /// <summary>On the near leg, with the far one tucked up. He sinks, jumps and lands, three times.</summary>
    private static void Hop(Movement hop)
    {
        (float, float)[] sink = [(0, 0), (0.3f, -16), (0.44f, 0), (0.72f, 0), (0.84f, -15), (0.98f, 0), (1.26f, 0), (1.38f, -15), (1.52f, 0), (1.78f, 0), (1.9f, -12), (2.2f, 0)];
        // Both can be asked for a height at any time between the keys, which the legs below need.
        // The far foot is up at 0.28, sags to 0.86 at each jump and is set down at 2.15.
        Func<float, float> hip = hop.Between(sink), lift = hop.Between((0, 0), (0.28f, 1), (0.5f, 0.86f), (0.84f, 1), (1.04f, 0.86f), (1.38f, 1), (1.58f, 0.86f), (1.8f, 0.9f), (2.15f, 0), (2.2f, 0));
        // The hip sinks by the same keys that are given to the legs, and the near foot gets no
        // offset of its own: the leg folds and the foot keeps its place. With different keys the
        // foot would slide or leave the floor. The jump itself is in "root", which lifts the whole
        // bird. It starts at 0.42, just before the hip has risen from its dip, and the next dip at
        // 0.84 follows the landing at 0.74.
        hop.Up("hip", sink).Step(["near leg", "near shin", "near foot"], -1, time => new SKPoint(0, hip(time)), _ => (0, 0, 0), 44)
            .Up("root", (0, 0), (0.42f, 0), (0.58f, 20), (0.74f, 0), (0.96f, 0), (1.12f, 20), (1.28f, 0), (1.5f, 0), (1.65f, 16), (1.8f, 0), (2.2f, 0))
            .Step(["far leg", "far shin", "far foot"], -1, time => new SKPoint(0, hip(time)), time => (lift(time) * 10, lift(time) * 50, lift(time) * -40), 44)
            .Turn("near wing", (0, 0), (0.3f, -20), (0.56f, -78), (0.8f, -24), (1.1f, -78), (1.34f, -24), (1.64f, -70), (2.2f, 0))
            .Turn("near hand", (0, 0), (0.36f, 10), (0.62f, -34), (0.86f, 10), (1.16f, -34), (1.4f, 10), (1.7f, -30), (2.2f, 0))
            .Turn("far wing", (0, 0), (0.3f, 30), (0.56f, 88), (0.8f, 34), (1.1f, 88), (1.34f, 34), (1.64f, 80), (2.2f, 0)).Hold("far hand", 0)
            .Turn("body", (0, 0), (0.3f, -6), (0.56f, 3), (0.84f, -6), (1.1f, 3), (1.38f, -6), (1.64f, 2), (2.2f, 0))
            .Turn("plume", (0, 0), (0.5f, 22), (0.76f, -26), (1.04f, 22), (1.3f, -26), (1.58f, 20), (1.84f, -18), (2.2f, 0))
            .Turn("neck", (0, 0), (0.4f, -5), (0.66f, 5), (0.92f, -5), (1.2f, 5), (1.46f, -5), (1.74f, 5), (2.2f, 0)).Brows(14, 5);
    }

    /// <summary>Drops fall from under his feathers, whatever else he does.</summary>
    private static Movement Drip(Movement movement)
    {
        // The time one drop takes to reach the floor, whichever height it falls from.
        const float fall = 0.52f;
        float end = movement.Length;
        // The length tells standing from walking: 4 gets three drops, 1.12 gets two. A start needs
        // 0.66 after it for the fall and the splash. The last ones end at 3.56 and at 1.08, inside
        // their movements; a later start would be cut off.
        float[] starts = end > 3 ? [0.4f, 1.9f, 2.9f] : [0.06f, 0.42f];
        for (int i = 0; i < starts.Length; i++)
        {
            (string drop, float start, float height) = ($"drop {i + 1}", starts[i], HeightOf(i));
            // One more than the eight keys of the fall. The first stays at its default of time 0
            // and height 0, which keeps the drop under his feathers until it starts.
            var keys = new (float, float)[9];
            // The way grows with the square of the time, so the drop gathers speed: of a height of
            // 112 it has fallen about 2 after one seventh of the time, 9 after two and all of it
            // after seven. Up counts upwards, so falling is negative here.
            for (int k = 0; k < 8; k++) keys[k + 1] = (start + fall * k / 7, -height * k * k / 49);
            // When he walks they stay behind.
            if (end < 3) movement.Forward(drop, (0, 0), (start, 0), (start + fall, -150 * fall), (end, -150 * (end - start)));
            // Drop and splash take turns in one place: nothing, the drop from its start, the
            // splash for 0.14 when it lands, then nothing again. The joint may stay on the floor
            // after that, as the place is empty.
            movement.Up(drop, keys).Show(drop, (0, null), (start, drop), (start + fall, "splash"), (start + fall + 0.14f, null));
        }

        return movement;
    }

    /// <summary>
    /// Shared by Drop, which hangs the joint at this height, and Drip, which lets it fall as far:
    /// 112, 116 and 120. Apart from each other, the drops would land above or below the floor.
    /// </summary>
    private static float HeightOf(int drop) => 112 + drop * 4;

    /// <summary>
    /// The joint hangs on "root" and not on the body, so a drop falls straight while he sways. It
    /// begins 4 higher than its fall is long and so ends at -4, where the lowest points of the
    /// splash, 4 below its middle, just touch the floor.
    /// </summary>
    private static void Drop(Puppet ferrant, int number)
    {
        string drop = $"drop {number + 1}";
        (float x, float y) = (number == 0 ? -54 : number == 1 ? -2 : -30, -HeightOf(number) - 4);
        ferrant.Joint(drop, "root", x, y);
        ferrant.Place(drop, drop, "no drop");
        ferrant.Other(drop, drop, Water, At(x, y, "M0 -8 C2 -3 4 -1 4 1.6 A4 4 0 0 1 -4 1.6 C-4 -1 -2 -3 0 -8 Z"));
        // The three splashes share a name, so that Drip can show each in the same way, but each
        // has its own outline at its own x and therefore its own region.
        ferrant.Other(drop, "splash", Water, At(x, y, "M-9 -4 L-3 1 L0 -7 L3 1 L9 -4 L6 4 L-6 4 Z"), region: $"splash {number + 1}");
    }

    private static void Legs(Puppet ferrant, string side, float x, string colour)
    {
        // Shin and leg meet at the same point with the same width of 4, so the joint shows no step
        // when it bends.
        ferrant.Sheet($"{side} shin", $"{side} shin", colour, Limb(x - 24, -68, 4, x, -5, 3.2f));
        // Both parts of a boot in a row: they are drawn together.
        ferrant.Sheet($"{side} foot", $"{side} foot", colour,
            At(x, 0, "M-3 -7 C0 -9 4 -7 7 -5 C18 -6 28 -4 32 0 L-16 0 C-14 -3 -8 -4 -3 -7 Z"));
        ferrant.Place($"{side} boot", $"{side} shin");
        // After the shin and the boot, so the upper leg lies over the joint between them.
        ferrant.Sheet($"{side} leg", $"{side} leg", colour, Limb(x, -131, 6, x - 24, -68, 4));
    }

    /// <summary>
    /// Takes the points of the shoulder and the hand, which must be those of the joints "wing" and
    /// "hand" on that side. The feathers hang on the hand and follow it.
    /// </summary>
    private static void Wing(Puppet ferrant, string side, float x, float y, float handX, float handY, string colour, string tips)
    {
        // The middle feather comes last, on top of the other two, and alone has the colour of the
        // wing; its neighbours have that of the tips.
        foreach (int i in (ReadOnlySpan<int>)[3, 1, 2])
        {
            string feather = $"{side} feather {i}";
            ferrant.Joint(feather, $"{side} hand", handX, handY, isLimb: true);
            // The feathers fan out from the hand: 1 ends 34 behind and 27 below it, 2 ends 25
            // behind and 34 below, 3 ends 16 behind and 41 below.
            ferrant.Sheet(feather, feather, i == 2 ? colour : tips, Limb(handX, handY, 10, handX - 43 + i * 9, handY + 20 + i * 7, 3.4f));
        }

        // Laid over the feathers: its end at the hand is 12 wide where they begin with 10, which
        // hides their roots.
        ferrant.Sheet($"{side} wing", $"{side} wing", colour, Limb(x, y, 17, handX, handY, 12), inside => Pin(inside, x, y));
    }
}
