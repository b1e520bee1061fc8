using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Particles;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class EngineEventTests : UXTest
{
    [Fact]
    public void What_happens_to_an_object_is_told_to_all_though_one_fails()
    {
        var it = new SceneObject("it");
        OnEngineEventComponent relay = it.GetEventDispatcher();
        Assert.Equal((relay, null), (it.GetEventDispatcher(), ((SceneObject?)null).GetEventDispatcher()));
        relay.OnStart = Fail + Write("start");
        relay.OnUpdate = Fail + Write("update");
        relay.OnLateUpdate = Write("late");
        relay.OnDisable = Fail + Write("disable");
        relay.OnDestroy = Fail + Write("destroy");
        relay.Token.OnInvoke(Write("token"));
        Engine.Run(frames: 2);
        Assert.Equal("start update late update late", Written);
        it.DestroyNow();
        Assert.Equal("disable destroy token", Written);
        Assert.Equal(5, TakeLog().Count);

        var rests = new SceneObject("rests");
        rests.SetActive(false);
        rests.GetEventDispatcher().Token.OnInvoke(Write("never active"));
        rests.DestroyNow();
        Assert.Equal("never active", Written);

        var used = new SceneObject("used");
        used.GetEventDispatcher().OnUpdate = Write("update");
        used.ResetEventDispatcher();
        Engine.Run(frames: 1);
        Assert.Equal(("", true), (Written, used.GetEventDispatcher().Started));
    }

    [Fact]
    public void The_end_of_particles_and_clips_is_told()
    {
        var it = new SceneObject("it");
        ParticleSystem particles = it.Add<ParticleSystem>();
        (particles.Duration, particles.Loop, particles.StopAction) = (0.1f, false, StopAction.Callback);
        OnEngineEventComponent relay = it.GetEventDispatcher();
        relay.OnParticleSystemStopped = Write("stopped");
        var clip = new AnimationClip { Name = "wave", Length = 0.5f };
        ClipPlayer player = Below(it, "body").Add<ClipPlayer>();
        player.Add(clip);
        Assert.Equal("_animation == null", Assert.Throws<InvalidOperationException>(() => relay.OnAnimationComplete(player["wave"]!, Fail)).Message);
        particles.Play();
        Engine.Run(frames: 1);
        player.Play("wave");
        relay.OnAnimationComplete(player["wave"]!, Write("waved"));
        Engine.Run(frames: 20);
        Assert.Equal("", Written.Replace("stopped", ""));
        Engine.Run(frames: 300);
        Assert.Contains("waved", Written);
        relay.OnAnimationComplete(player["wave"]!, Write("at once"));
        Assert.Equal("at once", Written);
        ClipPlayer other = new SceneObject("other").Add<ClipPlayer>();
        other.Add(clip);
        Assert.Equal(
            "_animation[state_.name] != state_", Assert.Throws<InvalidOperationException>(() => relay.OnAnimationComplete(other["wave"]!, Fail)).Message);
        Assert.Equal("callback_", Assert.Throws<ArgumentNullException>(() => relay.OnAnimationComplete(player["wave"]!, null!)).ParamName);
    }

    [Fact]
    public void An_element_stays_at_what_it_belongs_to()
    {
        Camera camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        var target = new SceneObject("target");
        Canvas canvas = Engine.Scenes.Create("canvas", rectangle: true).Add<Canvas>();
        canvas.ScaleFactor = 2;
        var group = Below(canvas.SceneObject, "group", true);
        group.Transform.LocalPosition = new Vector3(30, 40, 0);
        WorldSpaceUI element = Below(group, "element", true).Add<WorldSpaceUI>();
        element.Target = target;
        element.ScriptGet("offset")!.ScriptGet("x").As<ISettable>().Set(10f);
        target.Transform.Position = camera.ScreenToWorld(new Vector3(100, 200, 5));
        Engine.Run(frames: 1);
        Assert.Equal((canvas, new Vector2(120, 200)), (element.Canvas, Place()));

        target.Transform.Position = camera.ScreenToWorld(new Vector3(50, 60, 5));
        element.Dirty = false;
        element.Offset = new Vector2(10, 1e-6f);
        Engine.Run(frames: 1);
        Assert.Equal(new Vector2(120, 200), Place());
        element.ScriptGet("dirty").As<ISettable>().Set(true);
        Engine.Run(frames: 1);
        Assert.Equal(new Vector2(70, 60), Place());
        target.Transform.Position = camera.ScreenToWorld(new Vector3(50, 60, -5));
        Engine.Run(frames: 1);
        Assert.True(Place().X > 10_000);
        Assert.Equal("element", element.ScriptGet("name").UnwrapGettable());

        Vector2 Place() => new(MathF.Round(element.Transform.Position.X), MathF.Round(element.Transform.Position.Y));
    }

    private Action Write(string text) => () => _log.Add(text);

    private static SceneObject Below(SceneObject parent, string name, bool rectangle = false)
    {
        var made = new SceneObject(name, rectangle);
        made.Transform.SetParent(parent.Transform, keepWorld: false);
        return made;
    }

    private static void Fail() => throw new InvalidOperationException("Broken");
}
