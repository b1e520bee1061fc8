using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public sealed class MeterTests : WidgetTest
{
    [Fact]
    public void A_ring_shows_gains_behind_and_losses_in_front()
    {
        var ring = Make("""
            "rect": {}, "components": { "RadialFill": { "underfillImage": "#back:Image", "fillMaskImage": "#front:Image", "underfillDuration": 0.2, "fillDuration": 0.6 } },
            "children": [ { "id": "back", "rect": {}, "components": { "Image": {} } }, { "id": "front", "rect": {}, "components": { "Image": {} } } ]
            """).Get<RadialFill>()!;
        int filled = 0, emptied = 0;
        ring.HandleRadialFilled += () => filled++;
        ring.HandleRadialEmptied += () => emptied++;
        Assert.Equal("0 0", See());
        ring.AnimateRadial(0.5f);
        Engine.Run(frames: 8);
        Assert.Equal("0.5 0.2", See());
        ring.BlockMainFill = true;
        ring.AnimateRadial(1);
        Engine.Run(frames: 60);
        Assert.Equal("1 0.5", See());
        Assert.False(ring.IsAnimating);
        ring.BlockMainFill = false;
        Engine.Run(frames: 60);
        Assert.Equal(("1 1", 1, 0), (See(), filled, emptied));
        ring.AnimateRadial(0);
        Engine.Run(frames: 14);
        Assert.Equal("0.6 0", See());
        Engine.Run(frames: 60);
        Assert.Equal(("0 0", 1, 1), (See(), filled, emptied));

        string See() => $"{ring.UnderfillImage!.FillAmount:0.#} {ring.FillMaskImage!.FillAmount:0.#}";
    }

    [Theory]
    [InlineData(175, 0.5f, 2)]
    [InlineData(300, 1, 3)]
    [InlineData(-5, 0, 0)]
    [InlineData(0, 0, 1)]
    public void A_bar_shows_the_way_to_the_next_level(int value, float fill, int band)
    {
        var bar = Make(""" "rect": {}, "components": { "AdvancedProgressWidget": {} } """).Get<AdvancedProgressWidget>()!;
        bar.Setup(new AdvancedProgressWidget.SetupState { Thresholds = [0, 100, 250], CurrentValue = value });
        Assert.Equal((fill, band), (bar.FillAmount, bar.CurrentTableIndex));
    }

    [Fact]
    public void A_bar_tells_of_the_levels_on_its_way()
    {
        var log = new List<string>();
        var bar = Make(""" "rect": {}, "components": { "AdvancedProgressWidget": { "length": 0.5 } } """).Get<AdvancedProgressWidget>()!;
        bar.Setup(new AdvancedProgressWidget.SetupState
        {
            Thresholds = [0, 100, 250], CurrentValue = 50, OnThresholdChange = band => log.Add($"band {band}"), OnValueReached = value => log.Add($"at {value}"),
        });
        bar.Value = 10_000;
        Engine.Run(frames: 1);
        // A new way ends the old one.
        bar.Value = 120;
        Engine.Run(frames: 60);
        Assert.Equal(["band 1", "band 3", "band 2", "at 120"], log);
    }

    [Fact]
    public void A_bar_that_is_set_up_anew_on_its_way_knows_nothing_of_the_old_one()
    {
        var log = new List<string>();
        var bar = Make(""" "rect": {}, "components": { "AdvancedProgressWidget": { "length": 0.5 } } """).Get<AdvancedProgressWidget>()!;
        var next = new AdvancedProgressWidget.SetupState { Thresholds = [0, 10, 20, 30], CurrentValue = 5, OnThresholdChange = band => log.Add($"band {band}") };
        bar.Setup(new AdvancedProgressWidget.SetupState
        {
            Thresholds = [0, 100], CurrentValue = 50, OnValueChange = value =>
            {
                if (value > 90) bar.Setup(next);
            },
        });
        bar.Value = 100;
        Engine.Run(frames: 60);
        Assert.Equal(("band 1", 1), (string.Join(", ", log), bar.CurrentTableIndex));
    }

    [Theory]
    [InlineData("0.25 2", "25:10 50:20 75:10")]
    [InlineData("0.2 0", "20:10 40:10 60:10 80:10")]
    [InlineData("0 2", "")]
    [InlineData("0.00001 0", null)]
    public void A_bar_has_marks_at_even_distances(string arguments, string? expected)
    {
        SceneObject made = Make(""" "rect": { "size": [100, 20] }, "components": { "GraduatedProgressBar": {} }, "children": [ { "rect": { "anchorMin": [0, 0], "anchorMax": [0, 0] } } ] """);
        float[] numbers = [.. arguments.Split(' ').Select(float.Parse)];
        var scope = (Context)made.Get<GraduatedProgressBar>()!.ScriptGet("context")!;
        scope.ScriptInspect<IExecutable>(IExecutableExtensions.NAMED_EFFECTS, "setup_marks")!
            .Execute(scope.With(("spacing", (FixedPointNumber)numbers[0]), ("thickness", 2f), ("large_interval", (int)numbers[1])));
        RectTransform[] marks = [.. made.Transform.Children.Cast<RectTransform>().Where(static mark => mark.SceneObject.IsActive)];
        if (expected is null) Assert.InRange(marks.Length, 40, 50);
        else Assert.Equal(expected, string.Join(' ', marks.Select(static mark => $"{mark.AnchoredPosition.X:0}:{mark.Size.Y:0}")));
    }
}
