using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Particles;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Script;

public class AnimationInspectorTests : ContentTest
{
    private readonly List<object?> _heard = [];

    [Fact]
    public void Clips_that_play()
    {
        var player = Make<ClipPlayer>();
        var clip = new AnimationClip { Name = "nod", Length = 0.0625f };
        player.Add(clip);
        ClipState state = player["nod"]!;
        object view = state.AsScriptInspectable()!;
        (string Key, object Written, Func<object> Engine, object Expected)[] rows =
        [
            ("enabled", true, () => state.Enabled, true), ("layer", 2L, () => state.Layer, 2), ("speed", 0.5, () => state.Speed, 0.5f),
            ("weight", 0.25, () => state.Weight, 0.25f), ("normalized_time", 0.5, () => state.Time, 0.03125f),
            ("normalized_speed", 32L, () => state.Speed, 2f), ("time", TimeSpan.FromMilliseconds(250), () => state.Time, 0.25f),
            ("blend_mode", "additive", () => state.BlendMode, BlendMode.Additive),
            ("wrap_mode", "ping_pong", () => state.WrapMode, WrapMode.PingPong),
        ];
        foreach ((string key, object written, Func<object> engine, object expected) in rows)
        {
            ((ISettable)view.ScriptGet(key)!).Set(written);
            Assert.Equal((key, expected), (key, engine()));
        }

        Rows.AreEqual(
            (TimeSpan.FromMilliseconds(63), view.ScriptGet("length")), ("nod", view.ScriptGet("name")),
            (TimeSpan.FromMilliseconds(250), view.ScriptGet("time").UnwrapGettable()), (false, view.ScriptTryGet("Speed", out _)));

        player.DestroyNow();
        foreach ((string key, object written, _, _) in rows)
        {
            ((ISettable)view.ScriptGet(key)!).Set(written);
            object value = view.ScriptGet(key).UnwrapGettable()!;
            Assert.Equal((key, Activator.CreateInstance(value.GetType())), (key, value));
        }
    }

    [Fact]
    public void Animators_are_steered_by_name()
    {
        var animator = Make<Animator>();
        WriteController("guard", "Base Layer", "Arms-IK 2", "ArmsIK2");
        WriteController("thief", "Other");
        animator.Controller = LoadController("guard");
        object view = animator.AsScriptInspectable()!, parameters = view.ScriptGet("params")!;
        object wave = parameters.ScriptGet("triggers").ScriptGet("wave")!, pace = parameters.ScriptGet("floats").ScriptGet("pace")!;
        ((IBindable)wave).OnChange!.Add(() => _heard.Add("wave"));
        ((IBindable)pace).OnChange!.Add<object?>(Hear);
        ((ISettable)wave).Set(true);
        ((ISettable)wave).Set(true);
        ((ISettable)pace).Set(0L);
        ((ISettable)pace).Set(0.5);
        Assert.Equal(["wave", "wave", 0f], _heard);
        Assert.Equal((false, true, 0.5f), (wave.UnwrapGettable(), animator.GetBool("wave"), animator.GetFloat("pace")));
        Rows.AreEqual(
            (false, parameters.ScriptGet("floats").ScriptTryGet("wave", out _)), (false, parameters.ScriptGet("floats").ScriptTryGet("Pace", out _)),
            (true, view.ScriptTryGet("position", out _)));

        Engine.Run(frames: 1);
        object arms = view.ScriptGet("layers").ScriptGet("arms_ik2")!;
        Assert.Single(TakeLog());
        ((ISettable)arms.ScriptGet("weight")!).Set(0.25);
        Assert.Equal(0.25f, animator.Layers[1].Weight);
        Assert.Equal((true, false), (((IScriptInvokable)arms.ScriptGet("is_in_state")!).Invoke("Rest"), arms.ScriptGet("transitioning")));

        ((ISettable)view.ScriptGet("runtime_animator_controller")!).Set(LoadController("thief"));
        Assert.True(view.ScriptGet("layers").ScriptTryGet("other", out _));
        Assert.False(view.ScriptGet("layers").ScriptTryGet("arms_ik2", out _));
        object mood = animator.Controller!.Parameters[2];
        Assert.Equal(("mood", ParameterKind.Int), (mood.ScriptGet("name"), mood.ScriptGet("type")));
        EngineMember.Check(
            animator,
            new("params.ints.mood", 2.5, () => animator.GetInt("mood"), 2, 0),
            new("params.bools.armed", true, () => animator.GetBool("armed"), true, false),
            new("speed", 2L, () => animator.Speed, 2f, 0f),
            new("enabled", false, () => animator.Enabled, false, false));
        ((ISettable)pace).Set(1L);
        Assert.Equal((0f, false), (pace.UnwrapGettable(), arms.ScriptGet("transitioning")));
    }

    [Fact]
    public void Timelines_and_what_their_tracks_work_on()
    {
        var director = Make<TimelinePlayer>();
        director.Timeline = new Timeline
        {
            Duration = 3, Tracks = [new ActivationTrack { Name = "Hero" }, new ActivationTrack { Name = "Rain", Group = "weather" }],
        };
        object view = director.AsScriptInspectable()!, speed = view.ScriptGet("speed")!, hero = view.ScriptGet("bindings").ScriptGet("Hero")!;
        ((ISettable)speed).Set(2L);
        Assert.Equal((0.0, false, 3.0), (speed.UnwrapGettable(), view.ScriptGet("is_playing"), view.ScriptGet("duration")));
        director.Play();
        ((ISettable)speed).Set(2L);
        Assert.Equal((2.0, 2.0, true), (director.Roots[0].Speed, director.Roots[1].Speed, view.ScriptGet("is_playing")));

        SceneObject first = Engine.Scenes.Create("first"), second = Engine.Scenes.Create("second");
        director.SetBinding(director.Timeline.Tracks[0], first);
        Assert.Same(first, hero.UnwrapGettable());
        ((ISettable)hero).Set(second);
        Assert.Same(second, director.GetBinding(director.Timeline.Tracks[0]));
        ((ISettable)view.ScriptGet("time")!).Set(1.5);
        Assert.Equal(1.5, director.Time);
        Assert.False(view.ScriptGet("bindings").ScriptTryGet("hero", out _));

        object game = view.ScriptGet("game_object")!;
        director.DestroyNow();
        ((ISettable)hero).Set(first);
        Assert.Equal((null, 0.0, 0.0, false, null),
            (hero.UnwrapGettable(), speed.UnwrapGettable(), view.ScriptGet("duration"), view.ScriptGet("is_playing"), view.ScriptGet("game_object")));
        Assert.IsType<SceneObject>(game);
    }

    [Fact]
    public void Cameras_that_blend_and_paths_for_them()
    {
        var (near, far, brain) = (Make<VirtualCamera>(), Make<VirtualCamera>(), Make<CameraBrain>());
        brain.SceneObject.Add<Camera>();
        object view = brain.AsScriptInspectable()!;
        ((ISettable)view.ScriptGet("blend_style")!).Set("linear");
        ((ISettable)view.ScriptGet("blend_time")!).Set(0.5);
        Engine.Run(frames: 1);
        object before = view.ScriptGet("is_blending")!, priority = near.ScriptGet("priority")!;
        ((ISettable)near.ScriptGet("priority")!).Set(20L);
        Engine.Run(frames: 2);
        Assert.Equal((false, true, 20, true, true),
            (before, view.ScriptGet("is_blending"), priority.UnwrapGettable(), near.ScriptGet("is_live"), far.ScriptGet("is_live")));
        Assert.Equal((BlendStyle.Linear, 0.5f), (brain.BlendStyle, brain.BlendTime));
        Assert.True(view.ScriptTryGet("position", out _));
        Assert.False(near.ScriptTryGet("position", out _));

        var path = Make<SmoothPath>();
        path.Set([Vector3.Zero, new Vector3(4, 0, 0)]);
        var function = Assert.IsType<IScriptInvokable>(path.ScriptGet("evaluate_position"), exactMatch: false);
        Assert.Equal(new FVector3(new Vector3(2, 0, 0)), function.Invoke(FixedPointNumber.Create(2.0)));
        Assert.Equal(4f, path.ScriptGet("path_length"));
        Assert.Equal(new FVector3(1, 0, 0), path.ScriptInvoke("evaluate_tangent", 2));

        path.DestroyNow();
        Assert.Equal((FVector3.Zero, 0f), (function.Invoke(FixedPointNumber.One), path.ScriptGet("path_length")));
        EngineMember.Check(near, new EngineMember("priority", 5L, () => near.Priority, 5, 0));
        EngineMember.Check(
            brain,
            new("blend_style", "hard_in", () => brain.BlendStyle, BlendStyle.HardIn, default(BlendStyle)),
            new("blend_time", 1L, () => brain.BlendTime, 1f, 0f),
            new("enabled", false, () => brain.Enabled, false, false));
    }

    [Fact]
    public void Sliders_tell_scripts_what_the_player_does()
    {
        var slider = Make<Slider>();
        slider.Value = 0.2f;
        object value = slider.ScriptGet("value")!;
        Assert.Same(value, slider.ScriptGet("value"));
        ((IBindable)value).OnChange!.Add<object?>(Hear);
        slider.Value = 0.5f;
        Assert.Equal((0.5f, 1), (value.UnwrapGettable(), _heard.Count));
        Assert.Equal("UX", ((IScoped)value).Scope);
        slider.DestroyNow();
        ((ISettable)value).Set(1L);
        Assert.Equal((0f, "UX"), (value.UnwrapGettable(), ((IScoped)value).Scope));
    }

    [Fact]
    public void Buttons_and_cells_of_textures()
    {
        var button = Make<CVButton>();
        EngineMember.Check(
            button,
            new("current_tap_quality", "best", () => button.CurrentTapQuality, TapFXManager.TapQuality.Best, TapFXManager.TapQuality.Default),
            new("interactable", false, () => button.Interactable, false, false),
            new("uxevent", "rang", () => button.UXEvent, "rang", null));
        Assert.False(Make<CVButton>().ScriptTryGet("ux_event", out _));

        var atlas = Make<TextureAtlasIndex>();
        var sides = atlas.SceneObject.Add<SpriteRenderer>();
        sides.SharedMaterials = [new Material(Shader.Find("Sprite")), new Material(Shader.Find("Sprite"))];
        Engine.Run(frames: 1);
        ((ISettable)atlas.ScriptGet("back_index")!).Set(5L);
        Assert.Equal((new Vector2(0.25f, 0.5f), new Vector2(0.25f), new Vector2(0, 0.75f)),
            (sides.Materials[1]!.MainTextureOffset, sides.Materials[1]!.MainTextureScale, sides.Materials[0]!.MainTextureOffset));
        EngineMember.Check(
            atlas,
            new("front_index", 3L, () => atlas.FrontIndex, 3, 0),
            new("back_index", 5L, () => atlas.BackIndex, 5, 0));
    }

    [Fact]
    public void Particles_begin_with_a_colour_of_bytes()
    {
        var particles = Make<ParticleSystem>();
        particles.StartColour = new Colour(0.5f, 2, 0);
        object colour = particles.ScriptGet("start_color")!;
        Assert.Equal(new Colour32(128, 255, 0), colour.UnwrapGettable());
        ((ISettable)colour.ScriptGet("r")!).Set(1L);
        Assert.Equal(new Colour(1, 1, 0), particles.StartColour.Colour);
        var image = Make<Image>();
        image.Colour = new Colour(0, 1.01f, 0.5f);
        ((ISettable)colour).Set(image.SceneObject.ScriptGet("tint"));
        ((ISettable)image.ScriptGet("color")!).Set(colour);
        Assert.Equal((new Colour32(0, 255, 128), new Colour(0, 1, 128 / 255f)), (colour.UnwrapGettable(), image.Colour));
        particles.DestroyNow();
        ((ISettable)colour).Set(CVColor.red);
        Assert.Equal(default(Colour32), colour.UnwrapGettable());
        Assert.False(particles.ScriptTryGet("position", out _));
    }

    private void WriteController(string name, params string[] layers) => Write($"{name}.json", $$"""
        { "data": "AnimatorController", "fields": {
            "parameters": [ { "name": "wave", "type": "Trigger" }, { "name": "pace", "type": "Float" },
                            { "name": "mood", "type": "Int" }, { "name": "armed", "type": "Bool" } ],
            "layers": [ {{string.Join(",", layers.Select(layer => $$"""{ "name": "{{layer}}", "states": { "Rest": {} } }"""))}} ] } }
        """);

    private AnimatorController LoadController(string name) => Engine.Assets.Load<AnimatorController>(name).Wait()!;

    private T Make<T>() where T : Component, new() => Engine.Scenes.Create("it", rectangle: true).Add<T>();

    private void Hear(object? before) => _heard.Add(before);
}
