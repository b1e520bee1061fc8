/*
 * Checks how scripts read and write cameras, colliders, materials, renderers, lines, bones and
 * planes. Rows of EngineMember carry a key, the value to write, a read of the engine, the value
 * expected there and the value expected once the object is gone; EngineMember.Check works through
 * them. Behaviour that does not fit a row, such as change events, copied materials or point
 * mapping, is checked by hand. Views needed after destruction are taken beforehand, because a
 * destroyed object gives no view.
 */
using System;
using System.Collections.Generic;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Physics;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Script;

public class RenderingInspectorTests : EngineTest
{
    /// <summary>
    /// The names declared here are the keys that scripts use below "floats", "ints", "colors" and
    /// the array groups. The 0.5 of _Gloss matters to the test of change events, which expects it
    /// as the old value.
    /// </summary>
    private const string Glossy = """
        #property float _Gloss 0.5
        #property int _Steps 3
        #property color _Color 1 1 1 1
        #property floats _Weights 4
        #property colors _Shades 2
        """;

    /// <summary>
    /// Filled by Hear with the value that a change replaced. The test framework creates a new
    /// instance for each test, so it starts out empty.
    /// </summary>
    private readonly List<object?> _heard = [];

    [Fact]
    public void Cameras_and_colliders()
    {
        Camera camera = Create<Camera>();
        // With a square picture the horizontal and vertical angles are equal, so writing 90 to
        // hfov must give a FieldOfView of 90. At 16:9 it would be about 59.
        camera.Aspect = 1;
        EngineMember.Check(
            camera,
            new("fov", 45L, () => camera.FieldOfView, 45f, 0f),
            new("hfov", 90L, () => MathF.Round(camera.FieldOfView), 90f, 0f),
            new("depth", -1L, () => camera.Depth, -1f, 0f),
            new("enabled", false, () => camera.Enabled, false, false));

        BoxCollider box = Create<BoxCollider>();
        // The child exists to show that a collider, unlike a scene object, does not find objects
        // below it by name.
        new SceneObject("shelf").Transform.SetParent(box.Transform);
        Rows.AreEqual((false, box.ScriptTryGet("shelf", out _)), (false, box.ScriptTryGet("game_object", out _)));
        EngineMember.Check(
            box,
            new("center", new FVector3(Vector3.One), () => box.Centre, Vector3.One, Vector3.Zero),
            new("size.y", 0.5, () => box.Size.Y, 0.5f, 0f),
            new("enabled", false, () => box.Enabled, false, false),
            new("name", "wall", () => box.Name, "wall", "wall"));
    }

    [Fact]
    public void Materials_and_renderers()
    {
        var material = new Material(new Shader("Glossy", Glossy));
        // A dotted key is followed step by step. "colors._Color.g" changes one channel of the same
        // colour that "color" writes as a whole, and "shader_props.ints" is a longer way to a
        // group of properties.
        EngineMember.Check(
            material,
            new("color", CVColor.red, () => material.Colour, new Colour(1, 0, 0), default(Colour)),
            new("main_texture_offset.x", 0.5, () => material.MainTextureOffset.X, 0.5f, 0f),
            new("main_texture_scale", new FVector2(new Vector2(2, 2)), () => material.MainTextureScale, new Vector2(2, 2), Vector2.Zero),
            new("floats._Gloss", 0.25, () => material.GetFloat("_Gloss"), 0.25f, 0f),
            new("shader_props.ints._Steps", 5L, () => material.GetInt("_Steps"), 5, 0),
            new("colors._Color.g", 0.5, () => material.Colour.G, 0.5f, 0f),
            new("float_arrays._Weights", new List<object?> { 1L, 0.5 }, () => material.GetFloats("_Weights"), "1 0.5", null),
            new("color_arrays._Shades", new List<object?> { CVColor.red }, () => material.GetColours("_Shades"), "(1, 0, 0, 1)", null));
    }

    [Fact]
    public void Values_of_shaders_are_kept_by_name_and_only_there_if_the_shader_has_them()
    {
        var material = new Material(new Shader("Glossy", Glossy));
        object floats = material.ScriptGet("floats")!;
        object gloss = floats.ScriptGet("_Gloss")!;
        // The same member has to come back for the same name, so that a listener added to it is
        // still on the member that a later lookup returns.
        Assert.Same(gloss, floats.ScriptGet("_Gloss"));
        ((IBindable)gloss).OnChange!.Add<object?>(Hear);
        ((ISettable)gloss).Set(0.5);
        ((ISettable)gloss).Set(0.75);
        // Writing 0.5 over the initial 0.5 is no change and raises nothing. The write of 0.75
        // raises one event, which carries the old value.
        Assert.Equal([0.5f], _heard);
        // An unknown property, a null key and an unknown member are reported as not found instead
        // of throwing.
        Rows.AreEqual(
            (false, floats.ScriptTryGet("_Rust", out _)), (false, floats.ScriptTryGet(null, out _)),
            (false, material.ScriptTryGet("rust", out _)));
        // A single member throws when a value can't be converted, and the material keeps the 0.75
        // written before.
        var error = Assert.Throws<InvalidOperationException>(() => ((ISettable)gloss).Set("dull"));
        Assert.Equal("Conversion Error string -> float", error.Message);
        Assert.Equal(0.75f, material.GetFloat("_Gloss"));
    }

    [Fact]
    public void A_renderers_own_material_is_a_copy_and_the_shared_one_is_for_all()
    {
        var shared = new Material(new Shader("Glossy", Glossy));
        MeshRenderer one = Create<MeshRenderer>(), other = Create<MeshRenderer>();
        // Both renderers start from one material. Red goes to "material" of the first and blue to
        // "shared_material" of the second; if the first had no copy of its own, the later blue
        // would replace its red.
        one.SharedMaterial = other.SharedMaterial = shared;
        ((ISettable)one.ScriptGet("material").ScriptGet("color")!).Set(CVColor.red);
        ((ISettable)other.ScriptGet("shared_material").ScriptGet("color")!).Set(CVColor.blue);
        Rows.AreEqual(
            (new Colour(1, 0, 0), one.Material!.Colour), (new Colour(0, 0, 1), shared.Colour),
            (1, ((Array)other.ScriptGet("materials")!).Length));

        // Taken now because Check destroys the renderer, after which the view answers with null,
        // false or empty bounds.
        IScriptInspectable view = one.AsScriptInspectable()!;
        EngineMember.Check(one, new EngineMember("enabled", false, () => one.Enabled, false, false));
        Rows.AreEqual(
            (false, view.ScriptGet("is_visible")), (default(Bounds), view.ScriptGet("bounds")), (null, view.ScriptGet("material")),
            (null, view.ScriptGet("shared_materials")), (false, view.ScriptTryGet("name", out _)));
    }

    [Fact]
    public void Both_ends_of_a_line_are_written_by_each_change_and_kept_between_reads()
    {
        LineRenderer line = Create<LineRenderer>();
        // The engine is given both ends at each change, so writing the start must leave the end
        // white; the widths and positions below are checked the same way.
        Write("start_color", CVColor.red);
        Write("end_width", 0.5);
        Write("start_pos", new FVector3(Vector3.One));
        Write("end_pos", new FVector3(Vector3.UnitY));
        Rows.AreEqual(
            (new Colour(1, 0, 0), line.StartColour), (Colour.White, line.EndColour), ((0f, 0.5f), (line.StartWidth, line.EndWidth)),
            ((Vector3.One, Vector3.UnitY), (line.GetPoint(0), line.GetPoint(1))));

        // A tween of one part holds nothing else.
        ISettable red = (ISettable)line.ScriptGet("end_color").ScriptGet("r")!;
        // The member for the whole end colour is no longer referenced by the test and may be
        // collected. The part held in red must still reach the line afterwards.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        red.Set(1.5);
        // The channel passes through a byte: 1.5 * 255 is 382.5, cut to 382, and 382 - 256 leaves
        // 126.
        Assert.Equal(126 / 255f, line.EndColour.R);

        // A width written after the line is gone can still be read back, so the value comes from
        // what is kept for the script and not from the engine. The 3L is returned as a
        // FixedPointNumber.
        line.DestroyNow();
        Write("start_width", 3L);
        Assert.Equal(FixedPointNumber.Create(3), line.ScriptGet("start_width").UnwrapGettable());

        void Write(string key, object value) => ((ISettable)line.ScriptGet(key)!).Set(value);
    }

    [Fact]
    public void Cameras_map_points()
    {
        Camera camera = Create<Camera>();
        (camera.FieldOfView, camera.Aspect) = (60, 16f / 9);
        // From the vertical 60 degrees: 2 * atan(tan(30°) * 16 / 9) is 91.49 degrees.
        Assert.Equal(91.49, Math.Round((float)camera.ScriptGet("hfov").UnwrapGettable()!, 2));
        var ahead = new FVector3(new Vector3(0, 0, 2));
        IScriptInspectable view = camera.AsScriptInspectable()!;
        // The picture is 1280 by 720, so its middle is (640, 360) in pixels and (0.5, 0.5) in the
        // viewport. The third number is the distance from the camera and passes through the
        // mappings unchanged.
        Rows.AreEqual(
            ("<0.5, 0.5, 2>", Members.Call(view, "world_to_viewport_point", ahead)),
            ("<640, 360, 2>", Members.Call(view, "world_to_screen_point", ahead)),
            ("<0, 0, 2>", Members.Call(view, "screen_to_world_point", new FVector3(new Vector3(640, 360, 2)))),
            ("<0.5, 0.5, 2>", Members.Call(view, "screen_to_viewport_point", new FVector3(new Vector3(640, 360, 2)))),
            ("<1280, 0, 2>", Members.Call(view, "viewport_to_screen_point", new FVector3(new Vector3(1, 0, 2)))),
            ("<0, 0, 2>", Members.Call(view, "viewport_to_world_point", new FVector3(new Vector3(0.5f, 0.5f, 2)))),
            (1280, view.ScriptGet("pixel_width")), (720, view.ScriptGet("pixel_height")),
            (new Rect(0, 0, 1280, 720), view.ScriptGet("pixel_rect")), (16f / 9, view.ScriptGet("aspect_ratio")),
            (camera.Near, view.ScriptGet("near_clip")), (camera.Far, view.ScriptGet("far_clip")));

        // The earlier view stays usable and gives zeros, while asking the destroyed camera for a
        // new view gives null.
        camera.DestroyNow();
        Rows.AreEqual(
            ("<0, 0, 0>", Members.Call(view, "world_to_screen_point", ahead)), (0, view.ScriptGet("pixel_width")),
            (default(Rect), view.ScriptGet("pixel_rect")), (null, camera.AsScriptInspectable()));
    }

    [Fact]
    public void Bones_are_found_by_alias_or_name_once_the_model_is_there()
    {
        SceneObject? model = null;
        // The model is passed as a function and is asked for at lookup, so the inspector can be
        // built before there is a model. Until then even a known alias is not found.
        var bones = new BoneInspector(() => model, new Dictionary<string, string> { ["head"] = "HeadBone", ["tail"] = "" });
        Assert.False(bones.ScriptTryGet("head", out _));

        model = new SceneObject("model");
        // As long as its parts are missing, the model stands in for them.
        Assert.Same(model, bones.ScriptGet("head"));
        // HeadBone sits two levels below the model, so the search has to go deeper than direct
        // children. The earlier lookup of "head" gave the model, and that answer must not be
        // remembered.
        SceneObject neck = new("Neck"), head = new("HeadBone");
        neck.Transform.SetParent(model.Transform);
        head.Transform.SetParent(neck.Transform);
        // "head" is found through its alias and "Neck" by its own name. "hand" matches nothing and
        // gives the model itself, but a null key is not found at all.
        Rows.AreEqual(
            (head, bones.ScriptGet("head")), (neck, bones.ScriptGet("Neck")), (model, bones.ScriptGet("hand")),
            (false, bones.ScriptTryGet("tail", out _)), (false, bones.ScriptTryGet(null, out _)));
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(0, false)]
    [InlineData(-1, false)]
    public void A_plane_has_a_side_that_its_normal_points_to(int height, bool expected)
    {
        // The plane goes through the origin and faces up, so the signed distance of a point is its
        // height. A point at height 0 lies on the plane and does not count as being on its side.
        var ground = new Plane(Vector3.UnitY, 0);
        Assert.Equal(expected ? "true" : "false", Members.Call(ground, "get_side", new FVector3(new Vector3(5, height, 0))));
        Assert.Equal("(0, 1, 0)", Members.Read(ground, "normal"));
    }

    private static T Create<T>() where T : Component => new SceneObject("thing").Add<T>();

    private void Hear(object? old) => _heard.Add(old);
}
