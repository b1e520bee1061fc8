using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using CV.Praxel.UX;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class LightTests : EngineTest
{
    [Fact]
    public void A_light_follows_its_values()
    {
        CVLight lamp = MakeLight("lamp", LightShape.Directional);
        ScriptableUXLight script = ScriptableUXLight.GetLight("lamp");
        Assert.Equal((FixedPointNumber)10, script.Range.Get());
        (string Key, object Value, Func<object?> Engine, object Expected)[] cases =
        [
            ("position", new FVector3(1, 2, 3), () => lamp.Transform.Position, new Vector3(1, 2, 3)),
            ("range", 5L, () => lamp.Light!.Range, 5f),
            ("intensity", 2L, () => lamp.Light!.Intensity, 2f),
            ("color", CVColor.red, () => lamp.Light!.Colour, new Colour(1, 0, 0)),
            ("culling_mask", 6L, () => lamp.Light!.Layers, new LayerMask(6)),
            ("tint_multiply", CVColor.red, () => lamp.TintMultiply, new Colour(1, 0, 0)),
            ("tint_add", CVColor.red, () => lamp.TintAdd, new Colour(1, 0, 0)),
            ("enabled", false, () => lamp.SceneObject.IsActive, false),
        ];
        foreach ((string key, object value, Func<object?> engine, object expected) in cases)
        {
            foreach (ScriptableUXLight light in (ScriptableUXLight[])[ScriptableUXLight.NullLight, script])
            {
                var member = (IScoped)light.ScriptGet(key)!;
                Assert.Equal((key, "UX"), (key, member.Scope));
                ((ISettable)member).Set(value);
            }
            Assert.Equal((key, expected), (key, engine()));
        }
        lamp.SceneObject.DestroyNow();
        script.Intensity.Set(FixedPointNumber.One);
        Assert.Throws<KeyNotFoundException>(() => ScriptableUXLight.GetLight("lamp"));
    }

    [Fact]
    public void Scripts_find_a_light_as_it_is_now()
    {
        CVLight lamp = MakeLight("lamp", LightShape.Directional);
        ScriptableUXLight script = ScriptableUXLight.GetLight("lamp");
        lamp.Transform.Position = Vector3.UnitY;
        lamp.SceneObject.SetActive(false);
        Assert.Same(script, ScriptableUXLight.GetLight("lamp"));
        Assert.Equal((new FVector3(0, 1, 0), false), (script.Position.Get(), script.Enabled.Get()));
        script.Enabled.Set(true);
        Assert.True(lamp.SceneObject.IsActive);
    }

    /// <summary>The light's numbers are less exact than those of scripts, and its place is one within its parent.</summary>
    [Fact]
    public void Reading_a_light_changes_neither_it_nor_what_scripts_have_set()
    {
        CVLight lamp = MakeLight("lamp", LightShape.Directional);
        var arm = new SceneObject("arm");
        (arm.Transform.Rotation, arm.Transform.LocalScale) = (Rotation.FromEuler(13, 57, 101), new Vector3(0.37f));
        lamp.Transform.SetParent(arm.Transform);
        ScriptableUXLight script = ScriptableUXLight.GetLight("lamp");
        script.Range.Set((FixedPointNumber)12.3);
        script.Position.Set(new FVector3(1, 2, 3));
        for (int i = 0; i < 9; i++)
        {
            Vector3 place = lamp.Transform.LocalPosition;
            ScriptableUXLight.GetLight("lamp");
            Assert.Equal(((FixedPointNumber)12.3, new FVector3(1, 2, 3), place), (script.Range.Get(), script.Position.Get(), lamp.Transform.LocalPosition));
        }

        // What moves with something else stays where it hangs.
        arm.Transform.Rotation = Rotation.FromEuler(5, 6, 7);
        Vector3 hung = lamp.Transform.LocalPosition;
        ScriptableUXLight.GetLight("lamp");
        Assert.Equal((hung, lamp.Transform.Position.ToFVector3()), (lamp.Transform.LocalPosition, script.Position.Get()));
    }

    [Fact]
    public void A_value_alone_moves_the_light_after_a_collection()
    {
        CVLight lamp = MakeLight("lamp", LightShape.Directional);
        ISettable intensity = GetIntensity();
        for (int i = 0; i < 3; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        intensity.Set(2L);
        Assert.Equal(2, lamp.Light!.Intensity);

        [MethodImpl(MethodImplOptions.NoInlining)]
        ISettable GetIntensity() => (ISettable)new UXManager(null).GetUXLight("lamp").ScriptGet("intensity")!;
    }

    [Fact]
    public void Near_lights_shine_on_nothing_but_know_their_layers()
    {
        CVLight lamp = MakeLight("lamp", LightShape.Point);
        ScriptableUXLight script = ScriptableUXLight.GetLight("lamp");
        Assert.Equal((LayerMask.Nothing, LayerMask.Everything), (lamp.Light!.Layers, lamp.CullingMask));
        script.CullingMask.Set(2);
        Assert.Equal(LayerMask.Nothing, lamp.Light.Layers);
        lamp.SceneObject.SetActive(false);
        Assert.Equal(new LayerMask(2), lamp.Light.Layers);
        script.CullingMask.Set(4);
        lamp.SceneObject.SetActive(true);
        Assert.Equal((LayerMask.Nothing, new LayerMask(4)), (lamp.Light.Layers, lamp.CullingMask));
    }

    [Fact]
    public void Layers_are_named_or_left_out()
    {
        Layers.SetName(8, "Characters");
        (string? Description, int Mask)[] cases =
        [
            (null, -1), ("", -1), ("~Characters", ~(1 << 8)), ("Default, Characters", 1 | 1 << 8), ("Default, ~Default", 0), ("Nowhere", 0),
        ];
        foreach ((string? description, int mask) in cases)
            Assert.Equal((description, mask), (description, ScriptableUXLight.ParseCullingMaskDescription(description)));
        Layers.SetName(8, "");
    }

    [Fact]
    public void An_object_gets_the_lights_of_its_definition()
    {
        SceneObject body = new("body"), hand = new("hand");
        hand.Transform.SetParent(body.Transform);
        hand.Add<Light>();
        Dictionary<string, ProtoLight> protos = new()
        {
            ["a"] = new ProtoLight { Name = "torch", Parent = "hand", Range = (FixedPointNumber)3, Enabled = true, Position = Script.Nodes.Of(new FVector3(0, 1, 0)) },
            ["b"] = new ProtoLight { Name = "glow", Intensity = (FixedPointNumber)2 },
            ["c"] = new ProtoLight { Name = "glow", Intensity = (FixedPointNumber)4 },
        };
        Dictionary<string, ScriptableUXLight> lights = protos.CreateScriptLights(Context.Create(), body)!;
        Assert.Equal(["torch", "glow"], lights.Keys);
        Assert.Equal((FixedPointNumber)4, lights["glow"].Intensity.Get());
        CVLight torch = lights["torch"].Light!;
        Assert.Equal((hand.Transform, new Vector3(0, 1, 0), 3f), (torch.Transform.Parent, torch.Transform.Position, torch.Light!.Range));
        Assert.Equal((false, "ScriptLights"), (lights["glow"].Light!.SceneObject.IsActive, lights["glow"].Light!.Transform.Parent!.Name));
        Assert.NotNull(hand.Get<CVLight>());
        Assert.Null(((Dictionary<string, ProtoLight>?)null).CreateScriptLights(null, body));
    }

    /// <summary>The thing stands at (1, 0, 0), and its projector 2 away from it.</summary>
    [Theory]
    [InlineData(null, 1, 2, 0, 90)]
    [InlineData(0f, 1, 0, -2, 0)]
    [InlineData(90f, 1, 2, 0, 90)]
    [InlineData(-30f, 1, 0, -2, 0)]
    [InlineData(-90f, 1, 0, 0, 0)]
    public void A_shadow_falls_away_from_the_main_light(float? lightAngle, float x, float y, float z, float angle)
    {
        var lighting = new SceneObject("Lighting");
        if (lightAngle is { } turn) MakeSet(lighting, "Default").Transform.Rotation = Rotation.FromEuler(turn, 0, 0);
        lighting.Add<CVLightingManager>();
        var thing = new SceneObject("Thing").Add<MainLightShadowProjector>();
        (thing.MoveRadius, thing.Projector, thing.Transform.Position) = (2, new SceneObject("Projector").Transform, Vector3.UnitX);
        Engine.Run(frames: 2);
        Assert.Equal(0, Vector3.Distance(new Vector3(x, y, z), thing.Projector.Position), 0.001f);
        Assert.Equal(0, Rotation.Angle(Rotation.FromEuler(angle, 0, 0), thing.Projector.Rotation), 0.1f);
    }

    [Fact]
    public void A_shadow_stays_below_its_thing()
    {
        var thing = new SceneObject("Thing").Add<ProjectorShadow>();
        thing.SceneObject.Add<Projector>().Size = new Vector2(3);
        foreach (Vector3 place in (Vector3[])[default, new(4, 1, 2), new(4, 8, 2)])
        {
            (thing.Transform.Position, thing.Transform.Rotation) = (place, Rotation.FromEuler(0, 0, place.X * 20));
            Engine.Run(frames: 2);
            Assert.Equal(place, thing.Transform.Position);
            Projector thrown = thing.Projector!.SceneObject.Get<Projector>()!;
            Assert.Equal(0, Vector3.Distance(place + new Vector3(0, 2.5f, 0), thrown.Transform.Position), 0.001f);
            Assert.Equal((new Vector2(3), 1f), (thrown.Size, MathF.Round(-thrown.Transform.Forward.Y, 3)));
        }
    }

    [Fact]
    public void One_set_of_lights_is_on()
    {
        SceneObject root = new("Lighting"), day = MakeSet(root, "Default"), night = MakeSet(root, "Night");
        root.Add<CVLightingManager>();
        Engine.Run(frames: 1);
        (Action Change, string? Name, bool Day, bool Night)[] cases =
        [
            (() => { }, "Default", true, false),
            (() => CVLightingManager.CurrentLightSet = "Night", "Night", false, true),
            (() => CVLightingManager.CurrentLightSet = null, "Night", false, true),
            (() => CVLightingManager.SetLightSet("", false), "", false, false),
            (() => CVLightingManager.SetLightSet(null, true), "Default", true, false),
        ];
        foreach ((Action change, string? name, bool isDay, bool isNight) in cases)
        {
            change();
            Assert.Equal((name, isDay, isNight), (CVLightingManager.CurrentLightSet, day.IsActive, night.IsActive));
        }
        Assert.Equal(["Default", "Night"], CVLightingManager.LightSets!.Keys);
        CVLightingManager.Cleanup();
        Assert.Null(CVLightingManager.CurrentLightSet);
    }

    [Fact]
    public void Shaders_hear_of_the_moving_light_and_the_tint()
    {
        new SceneObject("Lighting").Add<CVLightingManager>();
        _ = new UXManager(null);
        ScriptableUXLight light = ((IEnumerable<ScriptableUXLight>)new UXManager(null).Context.ScriptGet("fx_light").UnwrapGettable()!).Single();
        Engine.Run(frames: 1);
        Assert.Single(Engine.Scenes.Active.Tops, top => top.Name == "FXLight0");
        Assert.Equal((default, Vector4.One), (ShaderGlobals.GetVector("_FXLightColor"), ShaderGlobals.GetVector("_FXTintColor")));

        light.Enabled.Set(true);
        light.Position.Set(new FVector3(1, 2, 3));
        light.Range.Set((FixedPointNumber)2);
        light.Intensity.Set((FixedPointNumber)3);
        ScriptableUXLight tint = ScriptableUXLight.GetLight("FXEnvTint");
        tint.Enabled.Set(true);
        tint.TintMultiply.Set(CVColor.red);
        Engine.Run(frames: 1);
        Assert.Equal(
            (new Vector4(1, 2, 3, 1), 0.25f, new Vector4(1, 1, 1, 1.5f), new Colour(1, 0, 0)),
            (ShaderGlobals.GetVector("_FXLightPosition"), ShaderGlobals.GetFloat("_FXLightInvRangeSquared"),
                ShaderGlobals.GetVector("_FXLightColor"), ShaderGlobals.GetColour("_FXTintColor")));

        CVLight.DisableAllLights();
        Engine.Run(frames: 1);
        Assert.Equal(
            (new Vector4(1, 2, 3, 1), default, Vector4.One, 0),
            (ShaderGlobals.GetVector("_FXLightPosition"), ShaderGlobals.GetVector("_FXLightColor"), ShaderGlobals.GetVector("_FXTintColor"), CVLight.Lights.Count));
    }

    private static CVLight MakeLight(string name, LightShape shape)
    {
        var owner = new SceneObject(name);
        owner.Add<Light>().Shape = shape;
        return owner.Add<CVLight>();
    }

    private static SceneObject MakeSet(SceneObject root, string name)
    {
        var set = new SceneObject(name);
        set.Transform.SetParent(root.Transform);
        set.Add<CVRenderSettings>();
        return set;
    }
}
