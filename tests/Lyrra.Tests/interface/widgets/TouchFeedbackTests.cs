using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Engine;
using CV.Praxel;
using Stage;
using Stage.UI;
using Xunit;
using static CV.Praxel.TapFXManager;

namespace Lyrra.Tests.Presentation;

/// <summary>What the player sees and feels of his taps.</summary>
public sealed class TouchFeedbackTests : WidgetTest
{
    private readonly TapFXManager _taps;

    public TouchFeedbackTests()
    {
        foreach (string name in new[] { "spark", "ring" }) Write($"fx/{name}.json", $$"""{ "object": { "name": "{{name}}", "rect": {} } }""");
        AddressablesManager.Start(Engine);
        AddressablesManager.EnableLog = false;
        // The manager comes after the session, and hears of it nonetheless.
        GameManager.UX = new GameUX();
        GameManager.UX.BindToSession(new GameSession());
        SceneObject canvas = Make(""" "rect": {}, "components": { "Canvas": {} }, "children": [ { "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] }, "components": { "TapFXManager": {} } } ] """);
        _taps = canvas.GetBelow<TapFXManager>()!;
        Engine.Run(frames: 2);
    }

    private string Effects => string.Join(' ', _taps.Transform.Children.Select(static child => (child.SceneObject.IsActive ? "+" : "") + child.Name.Replace("(Clone)", "")));

    public override void Dispose()
    {
        GameManager.UX = null;
        base.Dispose();
    }

    [Fact]
    public void A_tap_shows_the_effect_of_its_quality_where_it_was()
    {
        var map = (GetterSetter<Dictionary<TapQuality, string>>)_taps.ScriptGet("tap_quality_map")!;
        map.Set(new() { [TapQuality.Good] = "fx/ring", [TapQuality.Bad] = "fx/ring" });
        map.Set(new() { [TapQuality.Good] = "fx/spark" });
        RunUntil(() => _taps.Transform.Children.Count == 2);
        Engine.Run(frames: 20);
        Assert.Equal(["ring", "spark"], Effects.Split(' ').Order());

        GameManager.UX!.Manager.Publish(new NamedEvent("tap_fx", "quality", "good", "position", new Vector2(30, 40)));
        Transform shown = _taps.Transform.Children.Single(static child => child.SceneObject.IsActive);
        Assert.Equal(("spark(Clone)", new Vector3(30, 40, 0)), (shown.Name, shown.Position));

        _taps.ClearTapQualityMap();
        Engine.Run(frames: 1);
        _taps.PlayTapClickFX(TapQuality.Good, Vector2.One);
        Assert.Equal("", Effects);
    }

    [Fact]
    public void An_effect_that_is_nowhere_is_one_line_in_the_log()
    {
        _taps.FillQualityMap(new() { [TapQuality.Best] = "fx/nowhere" });
        Assert.Equal("Unable to load addressable - Best", Assert.Single(TakeLog()));
    }

    [Fact]
    public void A_device_vibrates_in_patterns()
    {
        TapticsManager.Haptic(HapticTypes.Failure);
        Assert.Equal([0, 40, 20, 40, 20, 80, 20, 20], TapticsManager.VibrationEffect!.Get<long[]>("timings")!);
        Assert.Equal([0, 120, 0, 120, 0, 255, 0, 40], TapticsManager.VibrationEffect.Get<int[]>("amplitudes")!);
        Assert.Equal(-1, TapticsManager.VibrationEffect.Get<int>("repeat"));
        TapticsManager.Enabled = false;
        TapticsManager.Haptic(HapticTypes.HeavyImpact);
        TapticsManager.Enabled = true;
        Assert.Equal(8, TapticsManager.VibrationEffect.Get<long[]>("timings")!.Length);
        Assert.Equal((27, 101, 0), (TapticsManager.ReadLevel("X OS 8 / API-27 (1)"), TapticsManager.ReadLevel("X OS / API-101"), TapticsManager.ReadLevel("X")));
    }
}
