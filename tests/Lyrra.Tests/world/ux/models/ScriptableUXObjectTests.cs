/*
 * Checks the life of a shown object and the ties between its script values and its body: first
 * sight, movement, layers, tints, taps, bounds, pooling and missing assets. Tests set values
 * before the body exists, after it exists, or on the body itself, and then run frames to see both
 * sides agree. How many frames run is part of each check, since some changes must hold at once and
 * others only after an update. The last test sets GameManager.UX, which is static, and must put it
 * back.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Script;
using Lyrra.Tests.Simulation;
using Stage;
using Stage.Drawing;
using Stage.Physics;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation.Models;

public sealed class ScriptableUXObjectTests : ModelTest
{
    [Fact]
    public void A_body_is_first_seen_where_its_values_say()
    {
        Write("Box.json", """{ "object": { "components": { "MeshRenderer": {} } } }""");
        var seen = new List<string>();
        ScriptableUXObject? first = null, second = null;
        // This step looks at both bodies in each frame and notes only the active ones. A body seen
        // for a single frame in the wrong place or size would leave an extra entry.
        Engine.Steps.Add(FrameSlot.Sound, 0, () =>
        {
            foreach (ScriptableUXObject? shown in (ScriptableUXObject?[])[first, second])
            {
                if (shown?.GameObject is { IsActiveInHierarchy: true } body) seen.Add($"{body.Transform.Position.X} {body.Transform.LocalScale.X}");
            }
        });
        bool isReady = false;
        Engine.Steps.Add(FrameSlot.Pointer, 0, () =>
        {
            // The objects are made once, in the middle of a running frame and not before the
            // first, so that a body made partway through a frame is covered.
            if (isReady || Time.Frame < 3) return;
            isReady = true;
            first = Show(new ProtoModel { Prefab = "Box", Scale = Number(2) });
            second = Show(new ProtoModel { Scale = Number(2) }, ("prefab_object", Figure()));
            foreach (ScriptableUXObject shown in (ScriptableUXObject[])[first, second])
            {
                shown.Position.x.Set(Number(7));
                shown.Scale.Set(new FVector3(3, 3, 3));
            }
        });
        Engine.Run(frames: 16);
        // The values give 7 for the place and 3 for the scale. The box carries the model's scale
        // itself and shows 2 * 3 = 6, while the figure's root shows 3.
        Assert.Equal(["7 3", "7 6"], seen.Distinct().Order());
        Scripts.Give(first!, (Name("scale")["x"], "3.0"), (Name("total_scale")["x"], "6.0"), (Name("started"), "true"));
        // In the figure the model's scale of 2 lies on the animated child and not on the root.
        Assert.Equal(new Vector3(2), second!.Model!.Transform.LocalScale);
    }

    [Fact]
    public void Values_and_body_follow_each_other()
    {
        ScriptableUXObject shown = Show(new ProtoModel { Scale = Number(2) }, ("prefab_object", SceneObject.CreateTemplate("Stone")));
        shown.Velocity.Position.x.Set(Number(1));
        // One frame goes by first, so that starting the object doesn't count in the distance. The
        // 60 frames after it are one second, at a speed of 1.
        Engine.Run(frames: 1);
        double start = shown.Position.x.Get().ToDouble();
        Engine.Run(frames: 60);
        Assert.Equal(1, shown.Position.x.Get().ToDouble() - start, 4);
        Assert.Equal(shown.Position.Get().ToVector3(), shown.GameObject!.Transform.Position);

        // The object is stopped, or the next update would move it off the place that is written to
        // the body below.
        shown.Velocity.Position.x.Set(Number(0));
        Transform body = shown.GameObject.Transform;
        (body.Position, body.EulerAngles, body.LocalScale) = (new Vector3(1, 2, 3), new Vector3(0, 90, 0), new Vector3(8));
        Engine.Run(frames: 1);
        // The body's scale of 8 is divided by the model's 2, so the script value becomes 4.
        Assert.Equal((new FVector3(1, 2, 3), new FVector3(4, 4, 4)), (shown.Position.Get(), shown.Scale.Get()));
        Assert.Equal(90, shown.Rotation.y.Get().ToDouble(), 3);
    }

    [Fact]
    public void What_is_asked_for_before_the_start_holds_from_the_start()
    {
        Layers.SetName(9, "people");
        SceneObject template = Figure();
        ScriptableUXObject hidden = Show(new ProtoModel(), ("prefab_object", template)), inactive = Show(new ProtoModel(), ("prefab_object", template));
        // The script sets the value that it reads already.
        Scripts.Give(hidden, (Name("visible"), "false"));
        ((ISettable)hidden.ScriptGet("visible")!).Set(false);
        hidden.Layer.Set("people");
        inactive.Active.Set(false);
        int starts = 0;
        // This handler waits for the start. The one added after the start is called right away,
        // which makes two.
        hidden.OnStart += () => starts++;
        Engine.Run(frames: 2);
        // Hidden and inactive differ: a hidden object's body stays active, and its layer reaches
        // the children too.
        Assert.Equal((false, true, 9), (hidden.Visible, hidden.GameObject!.IsActive, hidden.GameObject.Transform.Children[0].SceneObject.Layer));
        // An inactive object still gets started.
        Assert.Equal((true, false), (inactive.Started, inactive.GameObject!.IsActive));
        hidden.OnStart += () => starts++;
        // A layer name that nobody has defined leaves the layer at 9.
        hidden.Layer.Set("nowhere");
        Assert.Equal((2, 9), (starts, hidden.GameObject.Layer));
        hidden.Visible = true;
        Assert.True(hidden.GameObject.GetBelow<Renderer>()!.Enabled);
    }

    [Fact]
    public void Tints_count_from_the_first_colours()
    {
        ScriptableUXObject shown = Show(new ProtoModel(), ("prefab_object", Figure()));
        Engine.Run(frames: 2);
        Material material = shown.GameObject!.GetBelow<Renderer>()!.Material!;
        shown.Tint.Set(new CVColor(Number(0.5), Number(0.5), Number(1), Number(1)));
        // Each channel is multiplied by the first colour: (0.5, 1, 1) by (0.5, 0.5, 1) gives
        // (0.25, 0.5, 1).
        Assert.Equal(new Colour(0.25f, 0.5f, 1), material.Colour);
        // A colour set by parameter is written as it is, without the tint. The figure's renderer
        // has one material, so index 1 on the next line reaches nothing and must not throw.
        shown.SetMaterialParamColor(0, "_Color", CVColor.white);
        shown.SetMaterialParamFloat(1, "_Color", 0);
        Assert.Equal(Colour.White, material.Colour);
        shown.Destroy();
        Engine.Run(frames: 1);
        // The material goes with the object one frame after Destroy.
        Assert.False(material.IsAlive);
    }

    [Fact]
    public void A_missing_model_leaves_something_to_work_with()
    {
        // The text breaks off in the middle, so the asset exists but can't be read. This is
        // another failure than a name without an asset.
        Write("Broken.json", """{ "object": { """);
        ScriptableUXObject shown = Show(new ProtoModel { Prefab = "Nobody", Scenes = ["nowhere"] }), broken = Show(new ProtoModel { Prefab = "Broken" });
        shown.Position.x.Set(Number(4));
        Engine.Run(frames: 4);
        Assert.Equal(("person (Missing Prefab)", 4f, true), (shown.GameObject!.Name, shown.GameObject.Transform.Position.X, shown.Started));
        Assert.Equal("person (Missing Prefab)", broken.GameObject!.Name);
        string[] lines =
        [
            "Load Addressable called with non-existing addressable", "AddressablesManager: Load failed", "Failed to load scene nowhere",
            "'Broken' can't be loaded",
        ];
        List<string> log = TakeLog();
        // Only the beginnings of the lines are compared, and their order is left open.
        Assert.All(lines, line => Assert.Contains(log, text => text.StartsWith(line, StringComparison.Ordinal)));
        // No definition at all and a definition without a model fail at once, each with its own
        // message.
        Assert.Equal("Unable to Resolve ProtoUX", Assert.Throws<InvalidOperationException>(() => ScriptableUXObject.Create(Manager, null, null, null, null)).Message);
        Assert.Equal("Proto.Model = null", Assert.Throws<InvalidOperationException>(() => ScriptableUXObject.Create(Manager, null, new(), null, null)).Message);
    }

    [Fact]
    public void The_nearest_object_that_handles_taps_is_found_at_a_point()
    {
        SceneObject template = SceneObject.CreateTemplate("Stone");
        // The collider is on a child, so a hit must be traced up to the shown object.
        SceneObject.CreateTemplate("part", parent: template).Add<BoxCollider>();
        SceneObject camera = Engine.Scenes.Create("camera");
        camera.Tag = "MainCamera";
        camera.Add<Camera>().Transform.Position = new Vector3(0, 0, -10);
        ScriptableUXObject near = Show(new ProtoModel(), ("prefab_object", template));
        ScriptableUXObject far = Show(new ProtoModel { Radius = Number(2), Scale = Number(3) }, ("prefab_object", template), ("handles_tap", true));
        // Seen from the camera at z = -10, this one stands behind the other, at z = 5.
        far.Position.z.Set(Number(5));
        Engine.Run(frames: 2);
        Vector3 place = Camera.Main!.WorldToScreen(Vector3.Zero);
        Vector2 middle = new(place.X, place.Y);
        // With false the nearest object is taken. With true the near one is passed over, since
        // only the far one handles taps.
        Assert.Equal((near, far), (ScriptableUXObject.AtScreenPosition(middle, false), ScriptableUXObject.AtScreenPosition(middle, true)));
        Assert.Null(ScriptableUXObject.AtScreenPosition(Vector2.Zero, false));
        Assert.Null(ScriptableUXObject.FromGameObject(camera));

        // The radius is 2 * 3 = 6 and doesn't turn negative. With 1 to spare the front is 7 away,
        // and the negative x puts it at -7 and the back at 7.
        far.Scale.x.Set(Number(-1));
        Scripts.Give(
            far, (Name("radius"), "6.0"), (Name("front").Call(1)["x"], "-7.0"), (Name("back").Call(1)["x"], "7.0"),
            (Name("forward_offset").Call(2)["z"], "2.0"));
    }

    [Fact]
    public void A_second_life_loads_nothing_and_begins_as_the_first()
    {
        Write("Coin.json", """{ "object": { "components": { "MeshFilter": { "shape": "Cube" }, "MeshRenderer": { "sharedMaterials": ["gold"] } } } }""");
        Write("gold.json", """{ "data": "Material", "fields": { "shader": "Lit" } }""");
        var model = new ProtoModel { Prefab = "Coin", Pool = true, Scale = Number(2) };
        ScriptableUXObject first = Show(model);
        Engine.Run(frames: 4);
        SceneObject body = first.GameObject!;
        Material material = body.Get<Renderer>()!.Material!;
        // Tint, visibility and activity are all changed, to show that none of them leaks into the
        // next life.
        first.Tint.Set(CVColor.black);
        first.Visible = false;
        first.Active.Set(false);
        first.Destroy();
        // The body goes to the pool within Destroy, without waiting for a frame.
        Assert.Equal(("POOL:ScriptableUXObject", false), (body.Transform.Parent!.Name, body.IsActive));

        ScriptableUXObject second = Show(model, ("handles_tap", true));
        // The pooled body is there and started before any frame has run. Its scale is back to the
        // model's 2.
        Assert.Equal((body, true, true, 2f), (second.GameObject, second.Started, second.Visible, body.Transform.LocalScale.X));
        // The material is the same object, but the black tint of the first life is gone.
        Assert.Equal((material, Colour.White), (body.Get<Renderer>()!.Material, material.Colour));
        Assert.Equal(second, ScriptableUXObject.FromGameObject(body));
        Assert.Single(body.Transform.Parent.Children);

        // A body that is gone isn't used again, and neither is one of another story.
        second.Destroy();
        // The body dies while it lies in the pool, so the next Show must notice that and load a
        // new one.
        body.DestroyNow();
        ScriptableUXObject third = Show(model);
        Engine.Run(frames: 4);
        SceneObject other = third.GameObject!;
        third.Destroy();
        // Clearing the loaded data also gives up the pooled bodies, and one frame later this one
        // is dead.
        GameProtoData.ClearLoadedData();
        Engine.Run(frames: 1);
        Assert.False(other.IsAlive);
    }

    [Fact]
    public void Bounds_and_colliders_surround_what_is_shown()
    {
        // The collider's 7 is far from the cube's 1, so the two sizes can't be mixed up below.
        Write("Box.json", """
            { "object": {
                "children": [{ "name": "skin", "components": { "SkinnedMeshRenderer": {} } }],
                "components": { "MeshFilter": { "shape": "Cube" }, "MeshRenderer": {}, "BoxCollider": { "size": [7, 7, 7] } } } }
            """);
        SceneObject camera = Engine.Scenes.Create("camera");
        camera.Tag = "MainCamera";
        camera.Add<Camera>().Transform.Position = new Vector3(0, 0, -10);
        ScriptableUXObject shown = Show(new ProtoModel { Prefab = "Box", Attachments = new() { ["a"] = new() { Name = "a", Prefab = "Box", Position = new FVector3(2, 0, 0) } } });
        shown.Position.y.Set(Number(1));
        // Before the body is loaded, the bounds are a box of no size at the object's place.
        Assert.Equal(new Stage.Bounds(Vector3.UnitY, Vector3.Zero), shown.WorldBounds);
        Engine.Run(frames: 5);
        // The cube at x = 0 and the attached one at x = 2 together reach from -0.5 to 2.5. The
        // height is 1, plus and minus a half.
        Assert.Equal((new Vector3(-0.5f, 0.5f, -0.5f), new Vector3(2.5f, 1.5f, 0.5f)), (shown.WorldBounds.Min, shown.WorldBounds.Max));
        // The face at z = -0.5 is the nearest to the camera, so its edges set the width on screen.
        float left = OnScreen(-0.5f, 0.5f, -0.5f).X, right = OnScreen(2.5f, 0.5f, -0.5f).X;
        Assert.Equal(right - left, shown.ScreenBounds.Size.X, 2);
        // The y of the screen bounds counts from the middle of the screen, hence the half height
        // taken off.
        Assert.Equal(OnScreen(0, 1, 0).Y - Stage.Device.Screen.Height / 2f, shown.ScreenBounds.Centre.Y, 2);

        BoxCollider collider = shown.GameObject!.Get<BoxCollider>()!;
        shown.UpdateBoxCollider(false);
        Engine.Run(frames: 1);
        // With false the collider shrinks to nothing, and with true it gets back the size from its
        // prefab.
        Assert.Equal(Vector3.Zero, collider.Size);
        shown.UpdateBoxCollider(true);
        Engine.Run(frames: 1);
        Assert.Equal(new Vector3(7), collider.Size);
        // While the object has no scale, the call with false must leave the collider at 7.
        shown.Scale.Set(FVector3.Zero);
        shown.UpdateBoxCollider(false);
        Engine.Run(frames: 1);
        Assert.Equal(new Vector3(7), collider.Size);
        shown.Fade(true);
        // A fade without its component leaves one log line and doesn't throw.
        Assert.Equal(["ScriptableUXObject: Box(Clone) is missing a CVFade component."], TakeLog());
    }

    [Fact]
    public void A_component_of_a_scene_runs_effects_of_a_definition()
    {
        var heard = new List<object?>();
        // The effect notes what the scope knows as "bell", which is the component's ScriptName.
        var proto = new ProtoUX { NamedEffects = new() { ["ring"] = CallEffect.Block(scope => heard.Add(scope.ScriptGet("bell"))) } };
        Manager.Context.Set("bell_ux", proto);
        SceneObject template = SceneObject.CreateTemplate("Bell");
        ScriptableUXComponent part = template.Add<ScriptableUXComponent>();
        part.ScriptName = "bell";
        part.ProtoUX = new EngineSerializedExpression();
        // The expression is put into the field in its encoded form, as a scene would hold it, so
        // the component has to decode it itself.
        Encoded(part.ProtoUX) = CVSerializer.SerializeAndBase64Encode(Name("bell_ux").AsExpression(), SerializableTypes.Instance);
        // No GameManager.UX is set yet, so this call must do nothing; the list below holds one
        // entry only.
        template.Copy().Get<ScriptableUXComponent>()!.ExecuteNamedEffect("ring");
        GameManager.UX = new GameUX { Manager = Manager };
        try
        {
            ScriptableUXComponent bell = template.Copy().Get<ScriptableUXComponent>()!;
            bell.ExecuteNamedEffect("ring");
            Assert.Equal([bell], heard);
            // Destroying the scene object must also take its shown object out of the manager.
            bell.SceneObject.DestroyNow();
            Assert.Empty(Manager.GetRootUXObjects());
        }
        finally
        {
            // The field is static and would reach into other tests, so it is emptied even when an
            // assert fails.
            GameManager.UX = null;
        }
    }

    private static Vector3 OnScreen(float x, float y, float z) => Camera.Main!.WorldToScreen(new Vector3(x, y, z));

    /// <summary>Scenes are written by tools.</summary>
    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_encodedExpression")]
    private static extern ref string? Encoded(EngineSerializedExpression expression);
}
