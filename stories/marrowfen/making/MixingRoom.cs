/*
 * Builds the paper set of an attic room and writes it. Write adds the pieces to three pages in
 * turn and hands the larger ones to methods of their own; Skylight paints both the whole and the
 * broken window in the roof. PaintWall cuts a real hole into the wall, and the roofs show through
 * it from further back. The broken skylight and the daylight share the outlines of pane and
 * shards, so the light fits the gap between them. Depths fall from 4 for the roofs to -1.7 for the
 * rail and the letters in front, and set.Write has to come after the last Add.
 */
using System;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;
using static Lyrra.Workshop.Drawing.Paper;
using static Lyrra.Workshop.Drawing.Scenery;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>Under the roof of the tower: the boiler, a wall for the barometer, and the window that shows what has been mixed.</summary>
internal static class MixingRoom
{
    private const string Wall = "#74445e", Stripe = "#7d4c65", Panel = "#5b3450", Beam = "#472b46", Copper = "#b5653f", CopperLight = "#d58a56", CopperDark = "#8a4735", Iron = "#3d3350";

    /// <summary>A round arch.</summary>
    private const string Opening = "M212 -142 L212 -228 C212 -318 374 -318 374 -228 L374 -142 Z";

    /// <summary>
    /// The glass of the skylight and the daylight are both made from this outline, so they fit each
    /// other. It narrows from 104 at the top to 84 at the bottom. The shards run on to -270, past
    /// its lower edge at -276, so no slit opens along the frame there.
    /// </summary>
    private const string Pane = "M82 -360 L186 -360 L176 -276 L92 -276 Z";

    /// <summary>The shards that are left of the pane when it is broken.</summary>
    private static readonly string[] _shards =
    [
        "M80 -370 L112 -370 L100 -336 L110 -318 L92 -306 L104 -290 L98 -270 L84 -270 Z",
        "M190 -370 L168 -370 L176 -344 L160 -330 L172 -308 L156 -288 L166 -270 L182 -270 Z",
        "M112 -270 L120 -284 L128 -274 L138 -290 L146 -270 Z",
    ];

    public static void Write(string content)
    {
        var set = new PaperSet("marrowfen/sets/mixing_room");
        set.Page("back", 1.6f);
        // The roofs below the window.
        set.Add("roofs", 4, (190, -176, 396, -120), canvas =>
        {
            // The box of this piece reaches 22 past the opening in the wall to the left, to the
            // right and below, so its edges stay hidden even when the two pieces shift against
            // each other.
            Lay(canvas, "#4d3a70", Ground(150, 440, -150, -60, 4, 3), 3);
            foreach ((float x, float y, float size, int seed) in (ReadOnlySpan<(float, float, float, int)>)[(232, -134, 0.8f, 1), (268, -130, 1, 2), (356, -134, 0.9f, 4)])
                House(canvas, x, y, size, -110, "#44305f", "#33264f", seed);
        });
        // Stands in front of the roofs at half their depth, so nothing of them would show without
        // the hole in it.
        set.Add("wall", 2, (-480, -440, 480, 0), PaintWall);

        set.Page("things", 1.8f);
        set.Add("boiler", 1.1f, (-282, -440, -40, 0), Boiler);
        set.Add("stove", 0.8f, (-424, -440, -328, 0), Stove);
        // The whole and the broken skylight have the same box and depth, so one can take the place
        // of the other without a jump.
        set.Add("skylight", 1.5f, (66, -352, 202, -262), canvas => Skylight(canvas, isBroken: false));
        set.Add("broken-skylight", 1.5f, (66, -352, 202, -262), canvas => Skylight(canvas, isBroken: true), isProp: true);
        // When it is light outside.
        set.Add("daylight", 1.45f, (82, -352, 186, -276), canvas =>
        {
            // Fills the whole pane and then cuts the shards out of it, which leaves light just
            // where the glass is gone. At 1.45 the piece lies in front of the skylight at 1.5,
            // whose shards show through the cuts.
            Fill(canvas, "#d3c3e2", Pane);
            // Clear makes the pixels under a shape transparent, whatever the colour of the paint.
            // With antialiasing the cut edges stay smooth.
            using var scissors = new SKPaint { BlendMode = SKBlendMode.Clear, IsAntialias = true };
            foreach (string shard in _shards)
            {
                using SKPath path = SKPath.ParseSvgPathData(shard);
                canvas.DrawPath(path, scissors);
            }
        }, isProp: true);
        set.Add("shelf", 1.4f, (44, -262, 204, -186), Shelf);
        set.Add("floor", 0.3f, (-480, -26, 480, 215), canvas =>
        {
            Cut(canvas, "#251b42", Box(-560, 40, 560, 300));
            // The posts that hold the floor, and the pipe below it.
            Lay(canvas, "#2f6566", Box(-560, 84, 560, 104), 4, inside => Fill(inside, "#3f7f7c", Box(-560, 84, 560, 89)));
            // Posts and clamps are laid after the pipe and so stand before it. Their order with
            // the beam matters too: it lies from 40 to 58 and covers the heads of the posts at 50.
            foreach (float x in (ReadOnlySpan<float>)[-360, -120, 120, 360])
            {
                Lay(canvas, "#3c2440", Box(x - 14, 50, x + 14, 300), 4);
                Lay(canvas, "#235052", Box(x + 50, 78, x + 60, 110), 3);
            }

            Lay(canvas, "#5f382f", Box(-560, 40, 560, 58), 5);
            Lay(canvas, "#86523f", "M-560 -18 L560 -18 L560 44 L-560 44 Z", 5, inside =>
            {
                // Every second board is lighter. It widens from 50 at the back to 82 in front:
                // board 1 runs from 50 to 100 at the top and from 82 to 164 at the bottom. The
                // numbers -18, 44 and 50 have to agree with the call to Boards, or the seams miss
                // the colours.
                for (int i = -9; i <= 9; i += 2) Fill(inside, "#8e5945", FormattableString.Invariant($"M{i * 50} -18 L{i * 50 + 50} -18 L{(i * 50 + 50) * 1.64f} 44 L{i * 50 * 1.64f} 44 Z"));
                Boards(inside, "#6a3f33", -18, 44, 50);
                Fill(inside, "#a56b50", Box(-560, -18, 560, -14));
            });
            // A round rug, for the one who mixes.
            Lay(canvas, "#4c5a8c", Oval(10, 14, 150, 19), 3, inside =>
            {
                // Both rings have the rug's own middle at 10, 14, so moving the rug means changing
                // three ovals.
                Line(inside, "#e0a85a", 3, Oval(10, 14, 138, 15.4f));
                Line(inside, "#6b78ab", 2.4f, Oval(10, 14, 112, 11));
            });
        });
        // The boot that was stuck in the pipe. It stands before all who come in, and within a tall window's picture of those who talk about it.
        set.Add("boot", -0.3f, (-213, -36, -167, 20), canvas => Cut(canvas, "#5f8f4a", "M-207 -34 L-187 -34 L-187 -4 C-179 -2 -169 2 -169 14 L-207 14 Z", inside =>
        {
            // Cuff and sole are boxes a little wider than the boot, so they reach its edge on both
            // sides.
            Fill(inside, "#f0e6c8", Box(-211, -36, -181, -27));
            Fill(inside, "#466f38", Box(-211, 9, -161, 16));
            Line(inside, "#7bab62", 2.4f, "M-202 -22 L-202 2");
        }), isProp: true);

        set.Add("rail", -1.7f, (-480, -62, -352, 215), canvas =>
        {
            // The posts go before the handrail, and each top lies within its slanting band: at x
            // -452 the rail spans about -31 to -17, and the post starts at -18. A post that is
            // moved sideways needs a new top.
            foreach ((float x, float top) in (ReadOnlySpan<(float, float)>)[(-452, -18), (-424, -6), (-396, 8)]) Lay(canvas, "#35223f", Limb(x, top, 4, x, 230, 4.1f), 3);
            Lay(canvas, "#472b46", "M-500 -52 L-370 6 L-370 20 L-500 -38 Z", 4);
            Lay(canvas, "#472b46", Limb(-366, 0, 8, -366, 230, 9), 4);
            Lay(canvas, "#d58a56", Circle(-366, -12, 13), 4);
        });
        set.Add("letters", -1.7f, (322, -40, 480, 215), canvas =>
        {
            // The crate below the sack shows in high windows.
            Lay(canvas, "#4b3050", Box(328, 152, 560, 300), 4, inside => Line(inside, "#382240", 2.4f, "M328 180 L560 180 M328 208 L560 208"));
            // The sack has its full size here, while the landing shrinks the same drawing to 0.48.
            // A change in Letters therefore shows in both scenes.
            Letters(canvas, "#6b4a5c", "#7b5868", "#57394d");
        });
        set.Page("cloth", 1.8f);
        // The towel hangs over the eyes of the Glass, and in front of it.
        set.Add("towel", -0.01f, (-54, -272, 54, -186), canvas => Cut(canvas, "#f6ead2", "M-38 -262 C-14 -268 14 -268 38 -263 C44 -240 44 -220 50 -196 C36 -188 26 -198 12 -191 C-4 -186 -18 -196 -30 -190 C-38 -188 -44 -192 -49 -195 C-44 -220 -43 -240 -38 -262 Z", inside =>
        {
            // The stripes go from -60 to 60, wider than the cloth, so they don't stop short of its
            // edges.
            foreach (float y in (ReadOnlySpan<float>)[-214, -206]) Line(inside, "#cf4a44", 4, FormattableString.Invariant($"M-60 {y + 3} C-20 {y - 3} 20 {y + 4} 60 {y - 1}"));
            Line(inside, "#d9c8a6", 2.4f, "M-20 -262 C-24 -238 -22 -214 -27 -190 M8 -264 C12 -240 8 -216 13 -190 M28 -262 C32 -238 32 -214 37 -192");
        }), isProp: true);
        set.Write(content);
    }

    /// <summary>
    /// Paints one piece from back to front: wallpaper and firelight, panels, the slopes of the
    /// roof, the ceiling, the board for the barometer and the window. The hole has to come after
    /// everything that crosses it, since later paint would close it again, but before the bars and
    /// the plant, which would be cut away with the rest.
    /// </summary>
    private static void PaintWall(SKCanvas canvas)
    {
        Cut(canvas, Wall, Box(-560, -480, 560, 40), inside =>
        {
            // Stripes are 20 wide and start every 44 units from -540. The two patches of firelight
            // run the same loop in lighter colours. Start and step must stay alike in all three,
            // or the stripes break at the edge of the light.
            for (int x = -540; x < 560; x += 44) Fill(inside, Stripe, Box(x, -480, x + 20, 0));
            // The fire lights the wall.
            Lay(inside, "#8a5566", Blob(-170, -130, 214, 190, 3, 0.014f), 4, lit => { for (int x = -540; x < 560; x += 44) Fill(lit, "#935e6c", Box(x, -480, x + 20, 0)); });
            // A smaller and brighter patch over the first, so that the light fades in two steps.
            Lay(inside, "#a26a6a", Blob(-168, -110, 156, 142, 5, 0.014f), 4, lit => { for (int x = -540; x < 560; x += 44) Fill(lit, "#ab7370", Box(x, -480, x + 20, 0)); });
        });
        // Boards up to the hip.
        Lay(canvas, Panel, Box(-560, -92, 560, 40), 4, inside =>
        {
            for (int x = -546; x < 560; x += 34) Line(inside, "#4e2c46", 2, FormattableString.Invariant($"M{x} -92 L{x} 0"));
        });
        Lay(canvas, "#6d4260", Box(-560, -98, 560, -88), 3);
        // The roof comes down on both sides.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            canvas.Save();
            // A factor of -1 mirrors x, so the slope drawn for the right side serves for the left
            // as well.
            canvas.Scale(side, 1);
            Lay(canvas, "#553350", "M560 -170 L398 -330 L360 -480 L560 -480 Z", 4, inside =>
            {
                // The boards fan out downwards: the first goes from 384 to 420, the last from 552
                // to 658, beyond the edge of the wall.
                for (int i = 0; i < 8; i++) Line(inside, "#472b46", 2, FormattableString.Invariant($"M{384 + i * 24} -480 L{420 + i * 34} -100"));
            });
            Lay(canvas, Beam, "M560 -154 L392 -322 L404 -334 L560 -178 Z", 5);
            canvas.Restore();
        }

        // Has to follow the slopes, which go up to -480 and would otherwise cover its sides. The
        // beam laid next hides the joint at -324.
        Lay(canvas, "#553350", Box(-560, -480, 560, -324), 4, inside =>
        {
            // The middle board is upright and the others lean further outwards the further they
            // are from it: number 12 goes from 528 to 696.
            for (int i = -12; i <= 12; i++) Line(inside, Beam, 2, FormattableString.Invariant($"M{i * 44} -324 L{i * 58} -440"));
        });
        Lay(canvas, Beam, Box(-560, -334, 560, -318), 5);

        // Behind the barometer.
        Lay(canvas, "#4b2c48", "M-66 -304 C-66 -320 66 -320 66 -304 L66 -112 C66 -98 -66 -98 -66 -112 Z", 4, inside => Line(inside, "#633e58", 3, "M-57 -300 C-55 -310 55 -310 57 -300 L57 -114 C55 -106 -55 -106 -57 -114 Z"));

        // The window.
        Lay(canvas, Beam, "M198 -130 L198 -230 C198 -336 388 -336 388 -230 L388 -130 Z", 5);
        // Cuts through the frame as well as the wall behind it. The frame's outline lies 14
        // outside the opening at the sides, and that rim is what remains of it.
        using (SKPath opening = SKPath.ParseSvgPathData(Opening))
        using (var scissors = new SKPaint { BlendMode = SKBlendMode.Clear, IsAntialias = true })
            canvas.DrawPath(opening, scissors);
        Line(canvas, Beam, 7, "M293 -300 L293 -140 M210 -216 L376 -216");
        Lay(canvas, "#6d4260", Box(190, -142, 396, -128), 4);
        // The pot is drawn from 208 to 232 and moved to 344 to 368, where it stands at the right
        // end of the sill. The opposite shift below puts the canvas back, in place of Save and
        // Restore.
        canvas.Translate(136, 0);
        Lay(canvas, "#5f8f4a", "M214 -142 C206 -160 204 -168 210 -178 C216 -168 218 -160 218 -150 C222 -164 230 -170 238 -170 C236 -158 230 -150 224 -142 Z", 3);
        Lay(canvas, Copper, "M208 -152 L232 -152 L229 -138 L211 -138 Z", 3);
        canvas.Translate(-136, 0);
    }

    /// <summary>The skylight leans out of the roof, above the head of the office.</summary>
    private static void Skylight(SKCanvas canvas, bool isBroken)
    {
        Lay(canvas, Beam, "M72 -360 L196 -360 L184 -268 L84 -268 Z", 5);
        // When broken, the ground is the dark sky, with stars and shards laid on it. When whole,
        // it is the glass itself, and only reflections and bars are added.
        Lay(canvas, isBroken ? "#2b2650" : "#6f86b8", Pane, 3, inside =>
        {
            if (isBroken)
            {
                foreach ((float x, float y, float size) in (ReadOnlySpan<(float, float, float)>)[(118, -330, 2.4f), (142, -312, 3.2f), (128, -296, 1.8f), (156, -336, 2)]) Fill(inside, "#fff3cf", Circle(x, y, size));
                // Laid after the stars, so a shard would cover any star behind it. The second one
                // takes the lighter blue that the whole pane has for its reflections.
                for (int i = 0; i < _shards.Length; i++) Lay(inside, i == 1 ? "#8ea4cf" : "#6f86b8", _shards[i], 2.4f);
                // Leaves this painter only and not Skylight, which is why the handle below needs a
                // test of its own.
                return;
            }

            Fill(inside, "#8ea4cf", "M96 -360 L120 -360 L104 -270 L84 -270 Z");
            Fill(inside, "#8ea4cf", "M150 -360 L160 -360 L150 -270 L140 -270 Z");
            Line(inside, Beam, 5, "M134 -360 L134 -270 M80 -318 L190 -318");
        });
        if (!isBroken) Lay(canvas, Brass, Limb(128, -274, 2.4f, 140, -274, 2.41f), 2);
    }

    /// <summary>
    /// Goes from back to front: pipes, base, body, bands, fire, gauge and valve. The body rises to
    /// -256 and hides the lower end of the straight pipe at -238. The pipes run on to -480, above
    /// the box at -440, so they seem to go through the roof.
    /// </summary>
    private static void Boiler(SKCanvas canvas)
    {
        // To the roof, and to the dial.
        Lay(canvas, CopperDark, Box(-184, -480, -156, -238), 4, inside => Fill(inside, Copper, Box(-184, -480, -174, -238)));
        Lay(canvas, Copper, Box(-190, -300, -150, -290), 3);
        Line(canvas, CopperDark, 11, "M-98 -190 C-66 -190 -62 -214 -62 -240 L-62 -480");
        Line(canvas, Copper, 4, "M-98 -193 C-68 -193 -65 -214 -65 -240 L-65 -480");
        // The joints are 36 apart, and those of the upper row are moved by 18, so they sit between
        // the lower ones as in a brick wall.
        Lay(canvas, Iron, "M-262 -22 L-250 -44 L-92 -44 L-80 -22 L-80 0 L-262 0 Z", 4, inside => { for (int i = 0; i < 6; i++) Line(inside, "#2f2742", 2, FormattableString.Invariant($"M{-262 + i * 36} -22 l0 30 M{-244 + i * 36} -44 l0 22")); });
        Lay(canvas, Copper, "M-262 -140 C-264 -230 -218 -256 -171 -256 C-124 -256 -78 -230 -80 -140 L-84 -40 L-258 -40 Z", 6, inside =>
        {
            Fill(inside, CopperLight, "M-250 -140 C-252 -206 -226 -236 -196 -244 C-222 -222 -234 -190 -232 -140 L-230 -50 L-246 -50 Z");
            Fill(inside, CopperDark, "M-112 -240 C-88 -210 -84 -180 -88 -40 L-70 -40 L-70 -250 Z");
        });
        foreach (float y in (ReadOnlySpan<float>)[-176, -60])
        {
            Lay(canvas, CopperDark, FormattableString.Invariant($"M-266 {y} C-220 {y + 9} -122 {y + 9} -76 {y} L-76 {y + 12} C-122 {y + 21} -220 {y + 21} -266 {y + 12} Z"), 3);
            // Nine rivets from -256 to about -85. Half a sine lowers them by up to 5.4 in the
            // middle, where the band itself sags by 6.75, so they stay on it all the way across.
            for (int i = 0; i < 9; i++) Fill(canvas, CopperLight, Circle(-256 + i * 21.4f, y + 8.5f + MathF.Sin(i * MathF.PI / 8) * 5.4f, 2.6f));
        }

        // The fire.
        Lay(canvas, Iron, "M-216 -70 L-216 -118 C-216 -152 -126 -152 -126 -118 L-126 -70 Z", 5, inside =>
        {
            // Red, orange and yellow flames lie over one another, each smaller than the one
            // before. The bars come last, to stand in front of the fire.
            Fill(inside, "#c9452f", "M-206 -78 L-206 -116 C-206 -140 -136 -140 -136 -116 L-136 -78 Z");
            Fill(inside, "#f08a3c", "M-200 -78 C-204 -98 -190 -104 -188 -122 C-178 -112 -178 -104 -172 -100 C-170 -112 -164 -118 -162 -128 C-150 -114 -140 -98 -142 -78 Z");
            Fill(inside, "#ffd36e", "M-188 -78 C-190 -90 -180 -94 -178 -104 C-168 -96 -166 -92 -162 -104 C-154 -94 -152 -86 -154 -78 Z");
            foreach (float x in (ReadOnlySpan<float>)[-194, -171, -148]) Line(inside, Iron, 4.4f, FormattableString.Invariant($"M{x} -150 L{x} -74"));
        });
        // How much steam there is.
        Lay(canvas, Brass, Circle(-171, -208, 25), 4);
        Fill(canvas, Cream, Circle(-171, -208, 19.6f));
        // Seven marks from -2.1 to 2.1 radians, counted from straight up. For that reason the sine
        // goes to x, and the cosine is taken away from y, which grows downwards. Mark 3 runs from
        // -221 to -225 right above the middle; marks 5 and 6 are red.
        for (int i = 0; i <= 6; i++)
        {
            (float sin, float cos) = MathF.SinCos((i - 3) * 0.7f);
            Line(canvas, i > 4 ? "#c9452f" : "#5a4a58", 2, FormattableString.Invariant($"M{-171 + sin * 13} {-208 - cos * 13} L{-171 + sin * 17} {-208 - cos * 17}"));
        }

        // The hand is painted in and doesn't move. It leans about 0.64 radians to the right, just
        // short of mark 4 at 0.7, the last one before the red.
        Line(canvas, "#c9452f", 2.6f, "M-171 -208 L-162 -220");
        Fill(canvas, Iron, Circle(-171, -208, 3.2f));
        // The valve for the other glove.
        Line(canvas, Iron, 5, "M-262 -206 L-276 -206");
        // An SVG arc that ends where it starts isn't drawn at all, so this one ends 0.1 further
        // on, and Z closes it. The radii 8 and 20 show the wheel almost from the side, and its
        // middle lies at -206, the height of the spindle.
        Lay(canvas, "#c9452f", "M-282 -226 a8 20 0 1 0 0.1 0 Z", 3);
    }

    /// <summary>
    /// Pipe and feet go first, so that the body covers the ends where they join it.
    /// </summary>
    private static void Stove(SKCanvas canvas)
    {
        Lay(canvas, Iron, Box(-388, -480, -370, -128), 4, inside => Fill(inside, "#4b4062", Box(-388, -480, -383, -100)));
        // The test sends each foot outwards: the left one from -412 to -417, the right one from
        // -350 to -345.
        foreach (float x in (ReadOnlySpan<float>)[-412, -350]) Lay(canvas, Iron, Limb(x, -20, 5, x + (x < -380 ? -5 : 5), -4, 4), 3);
        Lay(canvas, "#4b4062", "M-418 -112 C-418 -136 -340 -136 -340 -112 L-340 -18 L-418 -18 Z", 5, inside =>
        {
            Fill(inside, "#574b70", Box(-424, -124, -408, 0));
            Fill(inside, "#f08a3c", "M-398 -44 L-398 -70 C-398 -86 -360 -86 -360 -70 L-360 -44 Z");
            Fill(inside, "#ffd36e", "M-388 -44 C-390 -56 -380 -60 -378 -70 C-370 -60 -366 -54 -370 -44 Z");
            Line(inside, Iron, 3, "M-398 -52 L-360 -52 M-398 -62 L-360 -62 M-386 -86 L-386 -42 M-372 -86 L-372 -42");
        });
        // The plate's upper edge at -118 is also the foot of the kettle, so the two have to move
        // together.
        Lay(canvas, Iron, Box(-424, -118, -334, -110), 4);
        // Tea.
        Lay(canvas, "#5b8fa8", "M-372 -118 C-378 -140 -346 -140 -350 -118 Z", 3);
        Line(canvas, "#5b8fa8", 3, "M-350 -126 L-340 -134 M-370 -136 C-368 -148 -352 -148 -352 -136");
    }

    private static void Shelf(SKCanvas canvas)
    {
        // The last jar ends at 182 and the board at 196, so another jar needs a longer board and a
        // wider box.
        ReadOnlySpan<(float X, float Width, float Height, string Glass, string Inside)> jars =
            [(62, 18, 34, "#b9c6d8", "#f0b04a"), (86, 22, 26, "#b9c6d8", "#8fa2c8"), (112, 16, 38, "#b9c6d8", "#cfe4f2"), (136, 24, 28, "#b9c6d8", "#a78fc0"), (164, 18, 36, "#b9c6d8", "#7fb3a6")];
        foreach ((float x, float width, float height, string glass, string inside) in jars)
        {
            // The height counts up from the foot at -202, so 34 puts the top at -236. The contents
            // are a blob around -204, just below the foot, so its upper half is what fills the
            // jar, here to about -225. Blob gets x a second time as a whole number, so moving a
            // jar can also change the outline of its filling.
            Lay(canvas, glass, FormattableString.Invariant($"M{x} -202 L{x} {-202 - height + 8} Q{x} {-202 - height} {x + 5} {-202 - height} L{x + width - 5} {-202 - height} Q{x + width} {-202 - height} {x + width} {-202 - height + 8} L{x + width} -202 Z"), 3,
                jar => Fill(jar, inside, Blob(x + width / 2, -204, width * 0.42f, height * 0.62f, (int)x, 0.06f)));
            // The lid reaches 4 above the top of the jar and 3 below it, which hides the edge of
            // the glass.
            Lay(canvas, "#8a5a46", Box(x + 3, -206 - height, x + width - 3, -199 - height), 2);
        }

        // Laid after the jars, with its upper edge on the line where they stand.
        Lay(canvas, "#9a6248", Box(50, -202, 196, -194), 4);
        Line(canvas, Beam, 4, "M66 -194 L66 -188 M180 -194 L180 -188");
    }
}
