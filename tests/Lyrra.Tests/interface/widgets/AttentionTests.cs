using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Tweens;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class AttentionTests : WidgetTest
{
    [Fact]
    public void A_pulse_grows_and_fades_again_and_again()
    {
        SceneObject made = Make(""" "rect": {}, "components": { "Image": {}, "PulseImage": {} } """);
        var image = made.Get<Image>()!;
        var seen = new List<string>();
        foreach (int frames in new[] { 10, 33, 10 })
        {
            Engine.Run(frames: frames);
            seen.Add($"{made.Transform.LocalScale.X:0.0} {image.Colour.A:0.0}");
        }

        Assert.Equal(["1.0 0.8", "1.5 0.0", "1.0 0.8"], seen);
        made.Get<PulseImage>()!.Stop();
        Engine.Run(frames: 30);
        Assert.Equal(1, made.Transform.LocalScale.X, 0.01f);
    }

    [Theory]
    [InlineData(1, 2, 0.5f, true)]
    [InlineData(1, 1, 0.5f, false)]
    [InlineData(1, 2, 0, false)]
    [InlineData(1, 2, -1, false)]
    public void Only_sequences_that_change_something_play(float from, float to, float duration, bool isValid) =>
        Assert.Equal(isValid, PulseImage.IsValidSequence(new PulseImage.SequenceInfo(from, new PulseImage.Step(to, 0, duration))));

    /// <summary>A pulse that begins later waits for the beat of the others.</summary>
    [Fact]
    public void Pulses_of_a_group_beat_together()
    {
        var group = Make(""" "components": { "PulseSynchronizationGroup": { "unitInterval": 1 } } """).Get<PulseSynchronizationGroup>()!;
        Engine.Run(frames: 24);
        SceneObject made = Make(""" "rect": {}, "active": false, "components": { "Image": {}, "PulseImage": {} } """);
        made.Get<PulseImage>()!.SynchronizationGroup = group;
        made.SetActive(true);
        // 0.6 seconds to the beat, and a quarter until it grows.
        Engine.Run(frames: 50);
        Assert.Equal(1, made.Transform.LocalScale.X, 0.01f);
        Engine.Run(frames: 10);
        Assert.InRange(made.Transform.LocalScale.X, 1.05f, 1.5f);
    }

    [Fact]
    public void An_arrow_fades_in_at_the_border_of_what_it_shows()
    {
        SceneObject made = Make("""
            "rect": {}, "components": { "PointerArrow": { "root": "#root", "arrow": "#arrow:Image", "offsetNormal": [1, 0] } }, "children": [
                { "id": "root", "children": [ { "id": "arrow", "components": { "Image": {} } } ] } ]
            """);
        var arrow = made.Get<PointerArrow>()!;
        var calls = new List<string>();
        Assert.Equal(0, arrow.Alpha);
        arrow.Show(new Rect(0.4f, 0.4f, 0.2f, 0.1f), 0, 0, () => calls.Add("shown"));
        Engine.Run(frames: 20);
        Assert.Equal(1, arrow.Alpha);
        Assert.Equal(UIManager.ScreenWidth * 0.1f, made.Transform.Children[0].Children[0].LocalPosition.X, 0.01f);
        arrow.Show(90, 5, () => calls.Add("still shown"));
        Assert.Equal(90, made.Transform.Children[0].LocalEulerAngles.Z, 0.01f);
        arrow.Hide(() => calls.Add("hidden"));
        Engine.Run(frames: 20);
        Assert.Equal((0, "shown, still shown, hidden"), (arrow.Alpha, string.Join(", ", calls)));

        // Stories show it, too.
        foreach ((string order, float alpha) in (ReadOnlySpan<(string, float)>)[("show", 1), ("hide", 0)])
        {
            Assert.True(((IScriptInvokable)arrow.ScriptGet(order)!).TryInvoke(out _, null, []));
            Engine.Run(frames: 20);
            Assert.Equal(alpha, arrow.Alpha);
        }
    }

    [Fact]
    public void Moves_go_around_the_place_of_the_object()
    {
        SceneObject made = Make("""
            "rect": { "position": [10, 0] }, "components": { "TweenTransform": { "transitions": [
                { "offset": [20, 0], "wait": 0.1, "duration": 0.2 }, { "offset": [0, 0], "duration": 0.2 } ] } }
            """);
        float Highest() => Enumerable.Range(0, 31).Select(_ =>
        {
            Engine.Run(frames: 1);
            return made.Transform.LocalPosition.X;
        }).Max();
        Assert.Equal(30, Highest(), 0.5f);
        Assert.Equal(30, Highest(), 0.5f);
        made.Get<TweenTransform>()!.localPosition = new Vector2(100, 0);
        Assert.Equal(120, Highest(), 0.5f);
        made.SetActive(false);
        Assert.Equal(100, made.Transform.LocalPosition.X);
    }

    [Fact]
    public void Shakes_come_and_go()
    {
        SceneObject made = Make(""" "rect": {}, "components": { "ShakeTransform": { "minRest": 0.1, "maxRest": 0.1 } } """);
        float widest = 0;
        for (int frame = 0; frame < 60; frame++)
        {
            Engine.Run(frames: 1);
            widest = Math.Max(widest, MathF.Abs(made.Transform.LocalRotation.Z));
        }

        Assert.InRange(widest, 0.05f, 1);
        made.SetActive(false);
        Quaternion resting = made.Transform.LocalRotation;
        Engine.Run(frames: 30);
        Assert.Equal(resting, made.Transform.LocalRotation);
    }
}
