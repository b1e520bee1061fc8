using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using CV.Tolliver;
using Ossia;
using Stage;
using Stage.Drawing;
using Stage.Physics;
using Stage.Platform;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

/// <summary>Fingers on the objects of a scene.</summary>
public sealed class TouchTests : WidgetTest
{
    private readonly List<string> _log = [];
    private readonly TouchHandler _near, _far;

    public TouchTests()
    {
        var camera = Engine.Scenes.Create("camera").Add<Camera>();
        camera.SceneObject.Tag = "MainCamera";
        camera.Transform.Position = new Vector3(0, 0, -10);
        SceneObject scene = Make(""" "name": "scene", "components": { "TouchInput": { "useMainCamera": true } }, "children": [ { "name": "far", "transform": { "position": [0, 0, 5] }, "components": { "BoxCollider": { "size": [9, 9, 1] }, "TouchHandler": { "touchCollider": "#far:BoxCollider" } }, "id": "far" }, { "id": "near", "name": "near", "components": { "BoxCollider": {}, "TouchHandler": { "touchCollider": "#near:BoxCollider" } } } ] """);
        (_far, _near) = (scene.Transform.Children[0].SceneObject.Get<TouchHandler>()!, scene.Transform.Children[1].SceneObject.Get<TouchHandler>()!);
        foreach (TouchHandler handler in new[] { _near, _far })
        {
            handler.OnTouchBegan.Add(_ => _log.Add($"{handler.Name} began"));
            handler.OnTouchEnded.Add(duration => _log.Add($"ended {duration:0.0}"));
            handler.OnTap.Add(() => _log.Add("tap"));
            handler.OnDoubleTap.Add(() => _log.Add("double"));
            handler.OnLongTap.Add(() => _log.Add("long"));
        }

        // A clock that has just begun takes the first touch for the second of a double tap.
        Engine.Run(frames: 30);
    }

    [Theory]
    [InlineData("down 6 up 30", "near began, tap, ended 0.1")]
    [InlineData("down 6 up 6 down 6 up 6 down 6 up 6", "near began, tap, ended 0.1, near began, double, tap, ended 0.1, near began, tap, ended 0.1")]
    [InlineData("down 30 up 6", "near began, long, ended 0.3")]
    [InlineData("aside 6 up 6", "far began, tap, ended 0.1")]
    public void Fingers_tap_and_press_what_they_see(string moves, string expected)
    {
        Play(moves);
        Assert.Equal(expected, string.Join(", ", _log));
    }

    [Fact]
    public void A_touch_that_ended_unseen_is_over()
    {
        var input = _near.SceneObject.GetAbove<TouchInput>()!;
        Play("down 2");
        input.SceneObject.SetActive(false);
        Play("up 30");
        Assert.Empty(TouchInput.Touches);
        input.SceneObject.SetActive(true);
        Play("2");
        Assert.Equal("near began, ended 0.5", string.Join(", ", _log));
    }

    [Fact]
    public void Effects_wait_for_touches_until_others_reset_them()
    {
        var seen = new List<object?>();
        Context scope = Context.Create(ScriptFunctions.Context).Set("near", _near);
        List<Effect> Note(string name) => [new Noted(context => seen.Add(context.ScriptGet(name)))];
        var effect = new OnTouchInputEffect { Target = Name("near"), OnTouchBegan = Note("touch"), OnTouchEnded = Note("duration") };
        effect.Execute(scope);
        effect.Execute(scope);
        Play("down 6 up 30");
        Assert.Equal(4, seen.Count);
        Assert.Equal(new Vector2(640, 360), ScriptInspectors.Get(seen[0])!.ScriptGet("position"));
        Assert.InRange((float)seen[2]!, 0.1f, 0.15f);

        // The reset also takes away what the test itself listens to touches with. Taps are kept.
        _log.Clear();
        new OnTouchInputEffect { Target = Name("near"), Reset = Value(true), ResetTap = Value(false) }.Execute(scope);
        Play("down 6 up 30");
        Assert.Equal((4, "tap"), (seen.Count, string.Join(", ", _log)));
        Assert.Equal("Unable to find target (nothing)", Assert.Throws<InvalidOperationException>(() => new OnTouchInputEffect { Target = Name("nothing") }.Execute(Context.Create().Set("nothing", null))).Message);
        new OnTouchInputEffect { Target = Optional(Name("nobody")) }.Execute(scope);
        foreach (OnTouchInputEffect mistaken in new OnTouchInputEffect[]
        {
            new() { Target = Optional(Value(5)) },
            new() { Target = Name("near"), Reset = List(1, 2) },
            new() { Target = Name("near"), ResetTap = List(1, 2) },
        })
        {
            Assert.StartsWith("Conversion Error", Assert.Throws<InvalidOperationException>(() => mistaken.Execute(scope)).Message);
        }
    }

    [Fact]
    public void Touches_are_answered_after_the_end_of_the_block_that_waits_for_them()
    {
        var manager = new UXManager(null);
        int taps = 0;
        List<Effect> answer = [new WaitEffect { Frames = Value(2) }, new Noted(_ => taps++)];
        new SerialEffect { Effects = [new OnTouchInputEffect { Target = Value(_near), OnTap = answer, OnTouchBegan = answer }] }.Queue(manager.Context);
        manager.Update();
        Play("down 6 up 30");
        Assert.Equal(0, taps);
        for (int i = 0; i < 3; i++) manager.Update();
        Assert.Equal(2, taps);
    }

    [Fact]
    public void Stories_store_the_effect_in_one_form()
    {
        const string stored = "BAIAeRoso/OjBiYAAAIAAAAFUmVzZXQGX3ZhbHVlAgAAAA4AAAAAAAEAAAAAAP//AQAAAAsAAAABAAEAAQAAAP7/Af//AAAAAA==";
        var effect = new OnTouchInputEffect { Reset = Value(true) };
        Assert.Equal(stored, Convert.ToBase64String(CVSerializer.Serialize(effect, SerializableTypes.Instance)!));
        var read = (OnTouchInputEffect)CVDeserializer.Deserialize(Convert.FromBase64String(stored), SerializableTypes.Instance).Object!;
        Assert.Equal((true, null), (read.Reset.EvaluateAs<bool>(null), read.ResetTap));
    }

    /// <summary>Numbers are frames.</summary>
    private void Play(string moves)
    {
        foreach (string word in moves.Split(' '))
        {
            if (int.TryParse(word, out int frames)) Engine.Run(frames);
            else Platform.Send(new PlatformEvent(word == "up" ? PlatformEventKind.FingerUp : PlatformEventKind.FingerDown, 1, word == "aside" ? 780 : 640, 360));
        }
    }

    private sealed class Noted(Action<IScriptInspectable?> note) : Effect
    {
        public override void Execute(IScriptInspectable? context) => note(context);
    }
}
