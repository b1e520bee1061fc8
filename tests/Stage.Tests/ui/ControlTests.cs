using System.Collections.Generic;
using Stage.Platform;
using Stage.UI;
using Xunit;
using static Stage.Platform.PlatformEventKind;

namespace Stage.Tests.UI;

public class ControlTests : UITest
{
    public ControlTests() => Engine.Scenes.Create("events").Add<EventSystem>();

    [Fact]
    public void A_slider_keeps_to_its_range_and_tells_each_change_once()
    {
        RectTransform place = Make("slider", new Rect(100, 100, 200, 20));
        place.SceneObject.Add<Image>();
        var slider = place.SceneObject.Add<Slider>();
        (slider.FillRect, slider.HandleRect) = (Make("fill", default, place), Make("handle", default, place));
        List<float> told = [];
        slider.OnChange.Add(told.Add);

        // In data, the value may stand before the range.
        slider.Value = 7;
        slider.Max = 10;
        slider.Value = 7;
        slider.SetSilently(8.4f);
        slider.WholeNumbers = true;
        slider.Value = 20;
        slider.Max = 5;
        Assert.Equal([1, 7, 8, 10, 5], told);

        (slider.Min, slider.Max) = (-10, 10);
        told.Clear();
        Send(new PlatformEvent(ButtonDown, 0, 150, 110));
        Assert.Equal((-5, 0.25f, 0.25f), (slider.Value, slider.FillRect.AnchorMax.X, slider.HandleRect.AnchorMin.X));
        Send(new PlatformEvent(PointerMoved, 0, 152, 110));
        Send(new PlatformEvent(PointerMoved, 0, 162, 110));
        Send(new PlatformEvent(PointerMoved, 0, 900, 500));
        Send(new PlatformEvent(ButtonUp, 0, 900, 500));
        Assert.Equal([-5, -4, 10], told);

        slider.Interactable = false;
        Send(new PlatformEvent(ButtonDown, 0, 150, 110));
        Assert.Equal(10, slider.Value);
    }

    [Fact]
    public void A_toggle_changes_with_each_click_and_copies_are_made_in_silence()
    {
        RectTransform place = Make("toggle", new Rect(100, 100, 20, 20)), mark = Make("mark", default, place);
        place.SceneObject.Add<Image>();
        var toggle = place.SceneObject.Add<Toggle>();
        toggle.Checkmark = mark.SceneObject.Add<Image>();
        int changes = 0;
        toggle.OnChange.Add(_ => changes++);
        Assert.False(toggle.Checkmark.Enabled);
        foreach (bool expected in (bool[])[true, false, true])
        {
            Send(new PlatformEvent(ButtonDown, 0, 110, 110));
            Send(new PlatformEvent(ButtonUp, 0, 110, 110));
            Assert.Equal((expected, expected), (toggle.Value, toggle.Checkmark.Enabled));
        }

        toggle.Value = true;
        toggle.SetSilently(false);
        Assert.Equal((3, false), (changes, toggle.Checkmark.Enabled));

        toggle.Value = true;
        toggle.OnChange.Authored.Add(new AuthoredListener { Target = toggle, Method = nameof(Toggle.SetSilently), Argument = false, HasArgument = true });
        Toggle copy = toggle.Copy();
        Assert.Equal((true, true), (copy.Value, copy.Checkmark!.Enabled));
        Assert.NotEqual(toggle.Checkmark, copy.Checkmark);
        toggle.DestroyNow();
        toggle.Value = true;
        Assert.False(toggle.Value);
    }

    private void Send(PlatformEvent happened)
    {
        Platform.Send(happened);
        Engine.Run(frames: 1);
    }
}
