/*
 * Makes the files of one figure in demo/figure, the path that CastPlay's visitor has as its
 * template. Write stores the ramps and cloths as PNG pictures, then hands one ModelWriter through
 * AddBones, AddBody, AddClothes and AddMoves and writes model.glb. Bone names tie these steps
 * together: shapes hang on bones by name, and clips turn them by name. Bones are placed relative
 * to their parent but shapes in the space of the whole figure, so moving a joint means changing
 * both.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using Lyrra.Workshop.Drawing;
using Stage;
using Stage.Drawing;
using Ring = Lyrra.Workshop.Demo.RoundShapes.Ring;

namespace Lyrra.Workshop.Demo;

/// <summary>
/// A plain, friendly figure with clothes and hair to change: the model, the grey pictures of its cloth, and the ramps that colour them.
/// </summary>
internal static class Figure
{
    /// <summary>
    /// Each name becomes a file beside the cloths, so it must not be plain, stripes, knitted, hair
    /// or ink. Ramp reads the colours by position: a # and six hex digits.
    /// </summary>
    private static readonly (string Name, string Dark, string Light)[] _colours =
    [
        ("pale", "#7d4a3c", "#ffdcc2"), ("tan", "#5c3324", "#dfa878"), ("brown", "#2c1611", "#935b3d"),
        ("straw", "#7a4f1f", "#ffe08c"), ("chestnut", "#2e130c", "#a8552e"), ("night", "#0d0c16", "#4d4a63"),
        ("rose", "#5a1c37", "#f28ba0"), ("moss", "#1f3320", "#a3c071"), ("sky", "#1b2f5c", "#93c6ea"), ("slate", "#15182a", "#6f7898"),
    ];

    /// <summary>The mouth of who says nothing.</summary>
    private static readonly Dictionary<string, float[]> _closed = new() { ["mouth"] = [0.1f, 0.1f] };

    public static void Write(string content)
    {
        string folder = Path.Combine(content, "demo/figure");
        Directory.CreateDirectory(folder);
        foreach ((string name, string dark, string light) in _colours) Ramp(dark, light).Store(Path.Combine(folder, $"{name}.png"));
        Cloth((_, _) => 0.85f).Store(Path.Combine(folder, "plain.png"));
        Cloth((_, y) => y % 16 < 5 ? 0.45f : 0.92f).Store(Path.Combine(folder, "stripes.png"));
        // The shift by two pixels turns the sign of the first sine in the same rows in which the
        // second is negative, so columns stay light or dark all the way down: x = 1 reaches 0.82
        // at y = 2 and at y = 6, x = 3 falls to 0.54 at both.
        Cloth((x, y) => 0.68f + 0.14f * MathF.Sin((x + (y / 4 % 2) * 2) * MathF.PI / 2) * MathF.Sin(y * MathF.PI / 4))
            .Store(Path.Combine(folder, "knitted.png"));
        Cloth((x, _) => 0.62f + 0.2f * MathF.Sin(x * MathF.PI / 4)).Store(Path.Combine(folder, "hair.png"));
        Cloth((_, _) => 0.08f).Store(Path.Combine(folder, "ink.png"));

        var model = new ModelWriter();
        AddBones(model);
        AddBody(model);
        AddClothes(model);
        AddMoves(model);
        model.Write(Path.Combine(folder, "model.glb"));
    }

    /// <summary>
    /// Each place is an offset from the parent: the chest is at 0.86 + 0.26 = 1.12, the head at
    /// 1.44.
    /// </summary>
    private static void AddBones(ModelWriter model)
    {
        model.AddBone("hips", null, new(0, 0.86f, 0));
        model.AddBone("chest", "hips", new(0, 0.26f, 0));
        model.AddBone("head", "chest", new(0, 0.32f, 0));
        model.AddBone("mouth", "head", new(0, 0.085f, 0.165f));
        foreach ((string side, int x) in ((string, int)[])[("left", 1), ("right", -1)])
        {
            model.AddBone($"{side} arm", "chest", new(0.185f * x, 0.2f, 0));
            // Adds up to (0.22, 1.06, 0) on the left, and the hand to (0.23, 0.82, 0.01). Sleeve
            // repeats both as its elbow and wrist, so change them together.
            model.AddBone($"{side} elbow", $"{side} arm", new(0.035f * x, -0.26f, 0));
            model.AddBone($"{side} hand", $"{side} elbow", new(0.01f * x, -0.24f, 0.01f));
            model.AddBone($"{side} leg", "hips", new(0.09f * x, -0.04f, 0));
            model.AddBone($"{side} knee", $"{side} leg", new(0, -0.38f, 0));
            model.AddBone($"{side} foot", $"{side} knee", new(0, -0.36f, 0));
        }
    }

    /// <summary>
    /// Ball and Tube add to the shapes they are called on, so the loops can drop what they return.
    /// </summary>
    private static void AddBody(ModelWriter model)
    {
        RoundShapes skin = new RoundShapes().Ball("head", new(0, 1.6f, 0), new(0.165f, 0.195f, 0.17f))
            .Ball("head", new(0.165f, 1.58f, 0), new(0.025f, 0.04f, 0.03f)).Ball("head", new(-0.165f, 1.58f, 0), new(0.025f, 0.04f, 0.03f))
            .Ball("head", new(0, 1.575f, 0.172f), new(0.022f, 0.026f, 0.025f))
            .Tube(new Ring(new(0, 1.33f, 0), 0.06f, 0.06f, "chest"), new Ring(new(0, 1.48f, 0), 0.052f, 0.055f, "head"));
        RoundShapes face = new RoundShapes().Ball("mouth", new(0, 1.508f, 0.145f), new(0.036f, 0.02f, 0.014f));
        // Nine balls make a smile. The squares raise its ends and draw them back around the head:
        // at i = 4 a ball is 0.0176 higher and 0.0096 further back than the middle one. They are
        // 0.0136 wide and 0.0095 apart, so they overlap.
        for (int i = -4; i <= 4; i++) face.Ball("head", new(0.0095f * i, 1.506f + 0.0011f * i * i, 0.152f - 0.0006f * i * i), new(0.0068f, 0.0055f, 0.008f));
        foreach (int x in (int[])[1, -1])
        {
            string side = x > 0 ? "left" : "right";
            skin.Tube(Sleeve(side, x, 0.036f, 0, 1)).Ball($"{side} hand", new(0.232f * x, 0.785f, 0.012f), new(0.036f, 0.06f, 0.045f));
            face.Ball("head", new(0.062f * x, 1.615f, 0.156f), new(0.017f, 0.025f, 0.012f));
        }
        model.AddMesh("skin", skin);
        model.AddMesh("face", face);
    }

    private static void AddClothes(ModelWriter model)
    {
        RoundShapes trousers = new RoundShapes().Tube(
            new Ring(new(0, 0.73f, 0), 0.03f, 0.04f, "hips"), new Ring(new(0, 0.76f, 0), 0.13f, 0.1f, "hips"),
            new Ring(new(0, 0.81f, 0), 0.172f, 0.118f, "hips"), new Ring(new(0, 0.9f, 0), 0.17f, 0.12f, "hips"),
            new Ring(new(0, 1, 0), 0.15f, 0.11f, "hips", "chest", 0.3f));
        var shoes = new RoundShapes();
        RoundShapes shirt = Top(0.168f, 0.77f), coat = Top(0.18f, 0.6f);
        foreach (int x in (int[])[1, -1])
        {
            string side = x > 0 ? "left" : "right";
            // From the ankle up. The knee joint is at 0.44, where the ring is shared half and half
            // by leg and knee, so that the cloth bends there instead of breaking.
            trousers.Tube(
                new Ring(new(0.09f * x, 0.07f, 0), 0.066f, 0.07f, $"{side} knee"),
                new Ring(new(0.09f * x, 0.38f, 0), 0.068f, 0.072f, $"{side} knee"),
                new Ring(new(0.09f * x, 0.44f, 0), 0.07f, 0.075f, $"{side} leg", $"{side} knee", 0.5f),
                new Ring(new(0.09f * x, 0.5f, 0), 0.072f, 0.078f, $"{side} leg"),
                new Ring(new(0.088f * x, 0.74f, 0), 0.077f, 0.088f, $"{side} leg"),
                new Ring(new(0.08f * x, 0.84f, 0), 0.07f, 0.08f, "hips", $"{side} leg", 0.5f));
            shoes.Ball($"{side} foot", new(0.09f * x, 0.045f, 0.045f), new(0.062f, 0.05f, 0.125f));
            // A ball here fills the corner between body and sleeve, as Sleeve narrows towards the
            // shoulder. It follows the arm, also when that is raised.
            Vector3 shoulder = new(0.178f * x, 1.325f, 0);
            shirt.Tube(Sleeve(side, x, 0.062f, 0.62f, 1)).Ball($"{side} arm", shoulder, new(0.06f));
            coat.Tube(Sleeve(side, x, 0.064f, 0.1f, 1)).Ball($"{side} arm", shoulder, new(0.062f));
        }
        model.AddMesh("trousers", trousers);
        model.AddMesh("shoes", shoes);
        model.AddMesh("shirt", shirt);
        model.AddMesh("coat", coat.Ball("chest", new(0, 1.385f, 0), new(0.1f, 0.045f, 0.1f)));

        model.AddMesh("short hair", Hair());
        // Hair is called anew for each style, because Ball changes its shapes: a shared one would
        // carry the bun over into the curls.
        model.AddMesh("bun", Hair().Ball("head", new(0, 1.83f, -0.07f), new(0.075f, 0.07f, 0.075f)));
        RoundShapes curls = Hair();
        // Two rows of curls around the back of the head. i = 6 is right behind; the ends, at 2.16
        // radians or 124 degrees to either side, come forward past the ears, and in the lower row
        // they hang 0.132 deeper.
        for (int i = 0; i < 13; i++)
        {
            (float sine, float cosine) = MathF.SinCos((i - 6) * 0.36f);
            curls.Ball("head", new(sine * 0.175f, 1.68f - MathF.Abs(i - 6) * 0.022f, -cosine * 0.16f), new(0.062f))
                .Ball("head", new(sine * 0.12f, 1.77f, -cosine * 0.11f), new(0.06f));
        }
        model.AddMesh("curls", curls);
        // The rings follow the outline: out along the brim, back in, up the crown, and to almost
        // nothing, which closes the top.
        model.AddMesh("hat", new RoundShapes().Tube(
            new Ring(new(0, 1.7f, -0.02f), 0.15f, 0.15f, "head"), new Ring(new(0, 1.695f, -0.02f), 0.285f, 0.275f, "head"),
            new Ring(new(0, 1.715f, -0.02f), 0.285f, 0.275f, "head"), new Ring(new(0, 1.722f, -0.02f), 0.185f, 0.19f, "head"),
            new Ring(new(0, 1.86f, -0.02f), 0.165f, 0.17f, "head"), new Ring(new(0, 1.89f, -0.02f), 0.13f, 0.135f, "head"),
            new Ring(new(0, 1.895f, -0.02f), 0.001f, 0.001f, "head")));

        // Set back, so that the face comes out of it.
        static RoundShapes Hair() => new RoundShapes().Ball("head", new(0, 1.645f, -0.035f), new(0.184f, 0.175f, 0.178f));
    }

    /// <summary>From the shoulders down to a hem.</summary>
    private static RoundShapes Top(float width, float hem)
    {
        var top = new List<Ring>();
        // The lower the hem, the wider it flares: 0.018 for the shirt at 0.77, 0.052 for the coat
        // at 0.6. The hem has to stay below 0.86, the height of the next ring.
        float swing = (0.86f - hem) * 0.2f;
        top.AddRange(
        [
            new Ring(new(0, hem, 0), width + 0.016f + swing, 0.132f + swing, "hips"),
            new Ring(new(0, 0.86f, 0), width + 0.014f, 0.13f, "hips"),
            new Ring(new(0, 1.04f, 0), width - 0.005f, 0.115f, "hips", "chest", 0.5f),
            new Ring(new(0, 1.2f, 0), width + 0.005f, 0.125f, "chest"),
            new Ring(new(0, 1.3f, 0), width + 0.01f, 0.115f, "chest"),
            new Ring(new(0, 1.36f, 0), width * 0.78f, 0.09f, "chest"),
            new Ring(new(0, 1.395f, 0), 0.062f, 0.062f, "chest"),
        ]);
        return new RoundShapes().Tube([.. top]);
    }

    /// <summary>A part of an arm: 0 is the wrist, 1 the shoulder.</summary>
    private static Ring[] Sleeve(string side, int x, float width, float from, float to)
    {
        Vector3 shoulder = new(0.178f * x, 1.335f, 0), elbow = new(0.22f * x, 1.06f, 0), wrist = new(0.23f * x, 0.82f, 0.01f);
        return [.. Enumerable.Range(0, 11).Select(i =>
        {
            float at = from + (to - from) * i / 10;
            Vector3 centre = at < 0.5f ? Vector3.Lerp(wrist, elbow, at * 2) : Vector3.Lerp(elbow, shoulder, at * 2 - 1);
            // The elbow's share grows from 0 at 0.58 to 1 at 0.42 and is one half at the joint,
            // 0.5. The shirt's sleeve starts at 0.62, so it follows the upper arm alone. Past 0.87
            // the rings shrink to round off the shoulder.
            float bend = Math.Clamp((0.58f - at) / 0.16f, 0, 1), round = at > 0.97f ? 0.55f : at > 0.87f ? 0.9f : 1;
            float thick = width * round * (0.9f + 0.2f * at);
            return new Ring(centre, thick, thick, $"{side} arm", $"{side} elbow", bend);
        })];
    }

    /// <summary>
    /// A negative x swings a limb to the front, where the face is. A positive z moves the left arm
    /// away from the body, a negative one the right. Rows of looping clips end as they begin.
    /// </summary>
    private static void AddMoves(ModelWriter model)
    {
        // Bones that no clip moves stay as the last clip left them, so this one also puts both feet down.
        var standing = new Dictionary<string, Vector3[]>
        {
            ["chest"] = Turns((0, 0, 0), (1.6f, 0, 0.6f), (0, 0, 0)),
            ["head"] = Turns((0, 0, 0), (-1.5f, 3, 0), (0, 0, 0)),
            ["left arm"] = Turns((0, 0, 3), (0, 0, 5), (0, 0, 3)),
            ["right arm"] = Turns((0, 0, -3), (0, 0, -5), (0, 0, -3)),
        };
        // Brace ends with the legs at -24 and 18 degrees, and idle would keep them there without
        // these rows of zeros.
        foreach (string joint in (string[])["elbow", "leg", "knee", "foot"])
            (standing[$"left {joint}"], standing[$"right {joint}"]) = (Turns((0, 0, 0), (0, 0, 0)), Turns((0, 0, 0), (0, 0, 0)));
        model.AddMove("idle", 3.2f, loops: true, standing, _closed, [0, -0.006f, 0]);

        // Each side does the same, half a round apart: planted on the way back, which is even at 1.4 units a second, and lifted on the way forth.
        Vector3[] leg = Turns((-25, 0, 0), (-12.2f, 0, 0), (0, 0, 0), (12.2f, 0, 0), (25, 0, 0), (12, 0, 0), (-12, 0, 0), (-28, 0, 0));
        Vector3[] knee = Turns((3, 0, 0), (3, 0, 0), (3, 0, 0), (3, 0, 0), (8, 0, 0), (46, 0, 0), (46, 0, 0), (12, 0, 0));
        // Works against leg and knee to keep the sole nearly flat while planted: the three add up
        // to -8, -4.2, -3 and 1.2 degrees, then 23 as the heel lifts.
        Vector3[] foot = Turns((14, 0, 0), (5, 0, 0), (-6, 0, 0), (-14, 0, 0), (-10, 0, 0), (-4, 0, 0), (0, 0, 0), (10, 0, 0));
        Vector3[] arm = Turns((20, 0, 4), (14, 0, 4), (0, 0, 4), (-14, 0, 4), (-22, 0, 4), (-14, 0, 4), (0, 0, 4), (14, 0, 4));
        Vector3[] elbow = Turns((-10, 0, 0), (-12, 0, 0), (-16, 0, 0), (-24, 0, 0), (-30, 0, 0), (-24, 0, 0), (-16, 0, 0), (-12, 0, 0));
        // CastPlay's Stroll moves at 1.4 units a second, so length and leg angles must go on
        // fitting that. 12.2 degrees stands between 0 and 25 because its sine, 0.211, is half of
        // 0.423, which makes the steps on the ground equal. The body is lowest with the legs
        // apart, at keys 0, 4 and 8, and highest when a planted leg is upright.
        model.AddMove("walk", 0.96f, loops: true, new()
        {
            ["left leg"] = Round(leg, 0), ["right leg"] = Round(leg, 4),
            ["left knee"] = Round(knee, 0), ["right knee"] = Round(knee, 4),
            ["left foot"] = Round(foot, 0), ["right foot"] = Round(foot, 4),
            ["left arm"] = Round(arm, 0), ["right arm"] = [.. Round(arm, 4).Select(turn => turn with { Z = -turn.Z })],
            ["left elbow"] = Round(elbow, 0), ["right elbow"] = Round(elbow, 4),
            ["chest"] = Round(Turns((2, 5, 0), (2, 3, 0), (2, 0, 0), (2, -3, 0), (2, -5, 0), (2, -3, 0), (2, 0, 0), (2, 3, 0)), 0),
        }, _closed, [-0.03f, -0.012f, 0, -0.01f, -0.03f, -0.012f, 0, -0.01f, -0.03f]);

        model.AddMove("talk", 2.4f, loops: true, new()
        {
            ["head"] = Turns((0, 0, 0), (4, 3, 2), (-2, -2, 0), (3, 2, -2), (0, 0, 0)),
            ["right arm"] = Turns((0, 0, -4), (-24, 0, -10), (-18, 0, -8), (-28, 0, -12), (0, 0, -4)),
            ["right elbow"] = Turns((0, 0, 0), (-62, 0, 0), (-44, 0, 0), (-70, 0, 0), (0, 0, 0)),
        }, new() { ["mouth"] = [0.2f, 1.1f, 0.4f, 1.2f, 0.2f, 0.9f, 0.2f, 1.15f, 0.5f, 1, 0.2f, 1.2f, 0.2f] });
        // The upper arm stays near 120 degrees while the elbow goes between 25 and 62, which makes
        // the wave. CastPlay waits 1.9 seconds for it, so a longer clip needs a longer wait there.
        model.AddMove("wave", 1.8f, loops: false, new()
        {
            ["left arm"] = Turns((0, 0, 4), (0, 0, 118), (0, 0, 122), (0, 0, 118), (0, 0, 122), (0, 0, 118), (0, 0, 4)),
            ["left elbow"] = Turns((0, 0, 0), (0, 0, 30), (0, 0, 62), (0, 0, 25), (0, 0, 62), (0, 0, 30), (0, 0, 0)),
            ["head"] = Turns((0, 0, 0), (0, 0, -5), (0, 0, -6), (0, 0, -5), (0, 0, 0)),
        });

        // Against the wind, with an arm before the face.
        model.AddMove("brace", 2.2f, loops: false, new()
        {
            ["chest"] = Turns((0, 0, 0), (9, 0, 0), (16, 0, 2), (12, 0, -2), (17, 0, 1), (15, 0, 0)),
            ["head"] = Turns((0, 0, 0), (6, 0, 0), (12, 8, 4), (9, 12, 6), (13, 8, 4), (12, 10, 5)),
            ["right arm"] = Turns((0, 0, -4), (-50, 0, -4), (-92, 0, 8), (-86, 0, 6), (-95, 0, 9), (-92, 0, 8)),
            ["right elbow"] = Turns((0, 0, 0), (-40, 0, 0), (-72, 0, 0), (-66, 0, 0), (-76, 0, 0), (-72, 0, 0)),
            ["left arm"] = Turns((0, 0, 4), (12, 0, 10), (24, 0, 16), (16, 0, 12), (26, 0, 18), (22, 0, 16)),
            ["left elbow"] = Turns((0, 0, 0), (-14, 0, 0), (-22, 0, 0), (-30, 0, 0), (-20, 0, 0), (-24, 0, 0)),
            ["left leg"] = Turns((0, 0, 0), (-14, 0, 0), (-24, 0, 0), (-24, 0, 0)),
            ["left knee"] = Turns((0, 0, 0), (14, 0, 0), (20, 0, 0), (20, 0, 0)),
            ["left foot"] = Turns((0, 0, 0), (0, 0, 0), (4, 0, 0), (4, 0, 0)),
            ["right leg"] = Turns((0, 0, 0), (10, 0, 0), (18, 0, 0), (18, 0, 0)),
            ["right knee"] = Turns((0, 0, 0), (6, 0, 0), (10, 0, 0), (10, 0, 0)),
            ["right foot"] = Turns((0, 0, 0), (-14, 0, 0), (-20, 0, 0), (-20, 0, 0)),
        }, lifts: [0, -0.03f, -0.06f, -0.06f]);

        static Vector3[] Turns(params (float X, float Y, float Z)[] degrees) => [.. degrees.Select(turn => new Vector3(turn.X, turn.Y, turn.Z))];

        // Gives one key more than it gets, so that the last equals the first and the loop closes.
        // From 4, eight keys come out as 4, 5, 6, 7, 0, 1, 2, 3, 4.
        static Vector3[] Round(Vector3[] turns, int from) => [.. Enumerable.Range(from, turns.Length + 1).Select(i => turns[i % turns.Length])];
    }

    private static Picture Ramp(string dark, string light)
    {
        var picture = new Picture(64, 1);
        (Colour from, Colour to) = (Read(dark), Read(light));
        // Divided by 63, so that the last pixel is the light colour itself.
        for (int x = 0; x < picture.Width; x++) picture[x, 0] = Colour.Lerp(from, to, (float)x / (picture.Width - 1));
        return picture;

        // Skips the #: in "#7d4a3c" red is 7d, green 4a and blue 3c.
        static Colour Read(string text) => new(Part(text, 1), Part(text, 3), Part(text, 5));

        static float Part(string text, int at) => Convert.ToInt32(text[at..(at + 2)], 16) / 255f;
    }

    /// <summary>
    /// The patterns in Write repeat after 16, 8 or 4 pixels, which all divide 64, so opposite edges
    /// fit together when the picture is tiled.
    /// </summary>
    private static Picture Cloth(Func<int, int, float> shade)
    {
        var picture = new Picture(64, 64);
        for (int i = 0; i < picture.Pixels.Length; i++)
        {
            // Pixels lie row by row: i = 130 is x = 2, y = 2. This 64 is the picture's width and
            // must change with it.
            float value = shade(i % 64, i / 64);
            picture.Pixels[i] = new Colour(value, value, value);
        }
        return picture;
    }
}
