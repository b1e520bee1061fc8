using System.Collections.Generic;
using Stage.Platform;
using Stage.Text;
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
            Click(110, 110);
            Assert.Equal((expected, expected), (toggle.Value, toggle.Checkmark.Enabled));
        }

        toggle.Value = true;
        toggle.SetSilently(false);
        Assert.Equal((3, false), (changes, toggle.Checkmark.Enabled));

        toggle.Value = true;
        var listener = new AuthoredListener { Target = toggle, Method = nameof(Toggle.SetSilently), Argument = false, HasArgument = true };
        toggle.OnChange.Authored.Add(listener);
        Toggle copy = toggle.Copy();
        Assert.Equal((true, true), (copy.Value, copy.Checkmark!.Enabled));
        Assert.NotEqual(toggle.Checkmark, copy.Checkmark);
        toggle.DestroyNow();
        toggle.Value = true;
        Assert.False(toggle.Value);
    }

    /// <summary>As where the system doesn't allow what the player has switched on.</summary>
    [Fact]
    public void A_listener_can_take_a_change_back_and_the_others_know()
    {
        var toggle = Make("toggle", default).SceneObject.Add<Toggle>();
        List<bool> told = [];
        toggle.OnChange.Add(_ => toggle.Value = false);
        toggle.OnChange.Add(told.Add);
        toggle.Value = true;
        Assert.Equal([false], told);
    }

    [Fact]
    public void A_choice_opens_its_list_and_closes_it_with_a_press()
    {
        RectTransform mask = Make("mask", new Rect(100, 300, 200, 30));
        mask.SceneObject.Add<RectMask>();
        RectTransform place = Make("choice", new Rect(0, 0, 200, 30), mask), list = Make("list", new Rect(0, -100, 200, 100), place);
        place.SceneObject.Add<Image>();
        list.SceneObject.SetActive(false);
        RectTransform item = Make("item", new Rect(0, 0, 200, 20), list);
        item.SceneObject.Add<Image>();
        item.SceneObject.Add<Toggle>();
        Make("text", default, item).SceneObject.Add<MeshTextUI>();
        var choice = place.SceneObject.Add<ChoiceList>();
        (choice.ListTemplate, choice.Caption) = (list, Make("caption", default, place).SceneObject.Add<MeshTextUI>());
        choice.Add("one", "two", "three");
        List<int> told = [];
        choice.OnChange.Add(told.Add);
        bool isBehindPressed = false;
        RectTransform behind = Make("behind", new Rect(0, 0, 1280, 290));
        behind.SceneObject.Add<Image>();
        behind.SceneObject.Add<EventTrigger>().Add(PointerEventKind.Down, _ => isBehindPressed = true);

        Click(150, 310);
        Assert.True(choice.IsOpen);
        Click(900, 100);
        Assert.Equal((false, false, "one"), (choice.IsOpen, isBehindPressed, choice.Caption.Text));
        Click(150, 310);
        Click(150, 270);
        Assert.Equal((false, 1, "two", "two"), (choice.IsOpen, choice.Value, choice.ChosenText, choice.Caption.Text));
        Click(150, 310);
        Click(150, 270);
        Assert.Equal([1], told);
        choice.Clear();
        Assert.Equal((0, "", ""), (choice.Value, choice.ChosenText, choice.Caption.Text));
        choice.Options = ["four", "five"];
        Assert.Equal("five", choice.Caption.Text);
    }

    [Theory]
    [InlineData(3, 20, false)]
    [InlineData(3, 600, false)]
    [InlineData(30, 20, true)]
    [InlineData(30, 680, true)]
    public void A_list_opens_where_the_screen_has_room_and_scrolls(int count, float bottom, bool scrolls)
    {
        RectTransform place = Make("choice", new Rect(100, bottom, 200, 30)), list = Make("list", default, place);
        place.SceneObject.Add<Image>();
        // As wide as the control, and a bit below it.
        (list.AnchorMin, list.AnchorMax, list.Pivot) = (default, new(1, 0), new(0.5f, 1));
        (list.SizeDelta, list.AnchoredPosition) = (default, new(0, -5));
        list.SceneObject.SetActive(false);
        list.SceneObject.Add<ColumnLayout>().ExpandsWidth = true;
        list.SceneObject.Add<SizeFitter>().Height = SizeFit.Preferred;
        RectTransform item = Make("item", new Rect(0, 0, 200, 40), list);
        item.SceneObject.Add<Image>();
        item.SceneObject.Add<Toggle>();
        var choice = place.SceneObject.Add<ChoiceList>();
        choice.ListTemplate = list;
        for (int i = 0; i < count; i++) choice.Add($"{i}");
        for (int wanted = count - 1; wanted >= 0; wanted--)
        {
            Click(150, bottom + 15);
            SceneObject shown = Engine.Scenes.Find(scrolls ? "View" : "list(Clone)")!;
            Rect area = PlaceOf((RectTransform)shown.Transform);
            Assert.True(area.Y >= 0 && area.Max.Y <= 720, $"{area}");
            Assert.Equal((bottom < 300, 100, 200), (area.Y > bottom, area.X, area.Width));
            Assert.Equal(5, bottom < 300 ? area.Y - bottom - 30 : bottom - area.Max.Y, 0.01f);

            // As a player turns the wheel until the option is there.
            Send(new PlatformEvent(PointerMoved, 0, area.Centre.X, area.Centre.Y));
            var options = new List<Toggle>();
            shown.GetAllBelow(options);
            RectTransform option = options[wanted].RectTransform;
            for (int turns = 0; turns < 40 && !area.Contains(PlaceOf(option).Centre); turns++)
                Send(new PlatformEvent(Wheel, 0, 0, PlaceOf(option).Y < area.Y ? -1 : 1));
            Click(PlaceOf(option).Centre.X, PlaceOf(option).Centre.Y);
            Assert.Equal((false, wanted), (choice.IsOpen, choice.Value));
        }
    }

    [Fact]
    public void A_control_fades_to_the_look_of_its_state()
    {
        RectTransform place = Make("button", new Rect(100, 100, 20, 20));
        var image = place.SceneObject.Add<Image>();
        image.Colour = new Colour(1, 0.5f, 0);
        var button = place.SceneObject.Add<Button>();
        var pressed = new Drawing.Sprite();
        (button.Hovered, button.Pressed) = (new ControlLook { Tint = new Colour(0, 1, 1) }, new ControlLook { Sprite = pressed });
        button.FadeTime = 4 / 60f;
        Send(new PlatformEvent(PointerMoved, 0, 110, 110));
        Engine.Run(frames: 2);
        Assert.Equal(0.5f, image.Tint.R, 0.01f);
        Engine.Run(frames: 2);
        Assert.Equal((new Colour(0, 1, 1), new Colour(1, 0.5f, 0)), (image.Tint, image.Colour));
        Send(new PlatformEvent(ButtonDown, 0, 110, 110));
        Assert.Equal(pressed, image.StateSprite);
        button.SceneObject.SetActive(false);
        button.SceneObject.SetActive(true);
        Assert.Equal((null, Colour.White), (image.StateSprite, image.Tint));
    }

    private void Click(float x, float y)
    {
        Send(new PlatformEvent(ButtonDown, 0, x, y));
        Send(new PlatformEvent(ButtonUp, 0, x, y));
    }

    private void Send(PlatformEvent happened)
    {
        Platform.Send(happened);
        Engine.Run(frames: 1);
    }
}
