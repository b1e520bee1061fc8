using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Corvane.Kelvar;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

/// <summary>Tooltips, toasts and pointers, which lie over all dialogs, and the badges on buttons.</summary>
public sealed class OverlayTests : WidgetTest
{
    private readonly KelvarUIManager _ui;
    private readonly Tooltip _tooltip;
    private readonly ToasterMessage _toast;

    public OverlayTests()
    {
        Write("show.json", """{ "data": "Timeline", "fields": { "duration": 0.5, "tracks": [ { "$type": "MarkerTrack", "name": "words" } ] } }""");
        SceneObject root = Make("""
            "rect": {}, "components": { "Canvas": {}, "KelvarUIManager": { "topOverlayCanvas": "#:Canvas", "toaster": "#toast:ToasterMessage", "tooltip": "#tooltip:Tooltip", "pointer": "#pointer:UIPointer" } }, "children": [
              { "id": "toast", "active": false, "rect": {}, "components": { "ToasterMessage": { "toasterDuration": 0.5, "fader": "#toast:CVFade", "title": "#title:MeshTextUI" }, "CanvasGroup": {}, "CVFade": { "length": 0.1 } },
                "children": [ { "id": "title", "rect": {}, "components": { "MeshTextUI": {} } } ] },
              { "id": "pointer", "active": false, "rect": { "size": [10, 10] }, "components": { "UIPointer": {} } },
              { "active": false, "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] }, "children": [
                { "id": "tooltip", "rect": { "pivot": [0.5, 1], "size": [300, 100] }, "components": { "CanvasGroup": {}, "Tooltip": { "canvasGroup": "#tooltip:CanvasGroup",
                    "topPoint": "#up", "bottomPoint": "#down", "leftPoint": "#left", "rightPoint": "#right" } }, "children": [
                  { "id": "up", "rect": { "anchorMin": [0.5, 1], "anchorMax": [0.5, 1], "pivot": [0.5, 0], "size": [20, 20] } },
                  { "id": "down", "rect": { "anchorMin": [0.5, 0], "anchorMax": [0.5, 0], "pivot": [0.5, 1], "size": [20, 20] } },
                  { "id": "left", "rect": { "anchorMin": [0, 0.5], "anchorMax": [0, 0.5], "pivot": [1, 0.5], "size": [20, 20] } },
                  { "id": "right", "rect": { "anchorMin": [1, 0.5], "anchorMax": [1, 0.5], "pivot": [0, 0.5], "size": [20, 20] } } ] } ] } ]
            """);
        (_ui, _toast) = (root.Get<KelvarUIManager>()!, root.GetBelow<ToasterMessage>(includeInactive: true)!);
        _tooltip = root.GetBelow<Tooltip>(includeInactive: true)!;
        _toast.Title!.Font = Font;
        _ui.SetScreenOrientationForStory(playInPortrait: false);
        Engine.Run(frames: 2);
        Assert.Equal((1280, 720), (Screen.Width, Screen.Height));
    }

    /// <summary>The tooltip is 300 × 100, what points from it 20 × 20, the object 80 × 40. The screen has 1280 × 720.</summary>
    [Theory]
    [InlineData(1250, 600, Tooltip.Direction.Auto, false, "1130,560 up 1250,570")]
    [InlineData(600, 500, Tooltip.Direction.Top, false, "600,640 down 600,530")]
    [InlineData(600, 600, Tooltip.Direction.Top, false, "600,560 up 600,570")]
    [InlineData(20, 100, Tooltip.Direction.Auto, false, "150,240 down 20,130")]
    [InlineData(600, 20, Tooltip.Direction.Auto, true, "810,100 left 650,20")]
    [InlineData(1200, 360, Tooltip.Direction.Auto, true, "990,410 right 1150,360")]
    public void A_tooltip_stays_on_the_screen_and_points_at_its_object(float x, float y, Tooltip.Direction direction, bool isSide, string expected)
    {
        SceneObject source = MakeSource(x, y);
        TooltipManager.ShowTooltip(source, "Title", "Text", direction, isSide);
        Engine.Run(frames: 20);
        var point = (RectTransform)Assert.Single(_tooltip.Transform.Children, static child => child.SceneObject.IsActive);
        Vector2 at = UIHelpers.ScreenRect(point).Centre;
        Assert.Equal(expected, $"{_tooltip.Transform.Position.X:0},{_tooltip.Transform.Position.Y:0} {point.Name} {at.X:0},{at.Y:0}");

        source.Transform.Position += new Vector3(0, -10, 0);
        Engine.Run(frames: 1);
        Assert.Equal(at.Y - 10, UIHelpers.ScreenRect(point).Centre.Y, 0.01f);
    }

    [Fact]
    public void A_tooltip_without_room_beside_its_object_lies_above_or_below()
    {
        ((RectTransform)_tooltip.Transform).SetSize(Axis.Horizontal, 1000);
        TooltipManager.ShowTooltip(MakeSource(900, 300), "Title", "Text", isSide: true);
        Engine.Run(frames: 20);
        Rect shown = UIHelpers.ScreenRect(_tooltip.Transform);
        Assert.Equal((280, 340), (MathF.Round(shown.X), MathF.Round(shown.Y)));
    }

    [Fact]
    public void A_tooltip_goes_with_its_object_and_at_the_next_press()
    {
        SceneObject source = MakeSource(600, 600);
        Tween pulse = Tween.To(source.Transform, Properties.LocalScale, Vector3.Zero, 100);
        TooltipManager.ShowTooltip(source, "Title", "Text");
        TooltipManager.HideCurrentTooltip(Time.ExactRealNow + 0.03);
        int ended = 0;
        TooltipManager.ShowTooltip(MakeSource(100, 100), "Title", "Text");
        Engine.Run(frames: 20);
        Assert.Equal((true, 1, true), (TooltipManager.TooltipActive, _tooltip.CanvasGroup!.Alpha, pulse.IsActive));
        TooltipManager.HideCurrentTooltip(Time.ExactRealNow, () => ended++);
        TooltipManager.HideCurrentTooltip();
        Engine.Run(frames: 20);
        Assert.Equal((false, 1), (TooltipManager.TooltipActive, ended));
        TooltipManager.HideCurrentTooltip(() => ended++);

        TooltipManager.ShowTooltip(source, "Title", "Text");
        Engine.Run(frames: 20);
        source.Destroy();
        Engine.Run(frames: 16);
        Assert.Equal((false, 1), (TooltipManager.TooltipActive, ended));
    }

    [Fact]
    public void Toasts_come_one_after_another_and_go_at_once_when_they_are_cleared()
    {
        var seen = new List<string>();
        foreach (string title in new[] { "one", "two" }) _ui.ShowToaster(new ToasterMessage.SetupState { Title = title });
        Watch(120);
        Assert.Equal(["", "one", "two", ""], seen);

        // Cleared while it fades out: what that still had to do doesn't cut off the next one.
        seen.Clear();
        _ui.ShowToaster(new ToasterMessage.SetupState { Title = "three" });
        Watch(50);
        _ui.ClearToasters();
        _ui.ShowToaster(new ToasterMessage.SetupState { Title = "four" });
        Watch(30);
        Assert.Equal(["", "three", "", "four"], seen);
        Assert.Equal((true, 1), (_toast.Animating, _toast.Fader!.CanvasGroup!.Alpha));

        void Watch(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                Engine.Run(frames: 1);
                string now = _toast.SceneObject.IsActive ? _toast.Title!.Text : "";
                if (seen.Count == 0 || seen[^1] != now) seen.Add(now);
            }
        }
    }

    [Fact]
    public void A_control_has_one_arrow_on_the_side_to_the_middle()
    {
        SceneObject corner = MakeSource(1200, 50);
        UIPointer waiting = UIPointer.Add(new UIPointer.SetupState { Control = corner.Transform, Delay = 1 }), second = UIPointer.Add(corner.Transform);
        UIPointer.Add(MakeSource(100, 100).Transform);
        Engine.Run(frames: 1);
        Assert.Equal((false, true, 2), (waiting.IsAlive, second.SceneObject.IsActive, UIPointer.All.Count));
        Assert.Equal((UIPointer.Direction.TopLeft, new Vector2(1, 0)), (second.GetAutoDirection(), ((RectTransform)second.Transform).Pivot));
        UIPointer.RemoveAll(isInstant: true);
        Assert.Equal((false, 0), (second.IsAlive, UIPointer.All.Count));

        var camera = new SceneObject("camera").Add<Camera>();
        SceneObject thing = new("thing");
        thing.Transform.Position = camera.ScreenToWorld(new Vector3(1200, 50, 5));
        UIPointer third = UIPointer.Add(new UIPointer.SetupState { Control = thing.Transform, IsWorldSpace = true, Camera = camera });
        Assert.Equal(UIPointer.Direction.TopLeft, third.GetAutoDirection());
        Assert.Equal("direction_", Assert.Throws<ArgumentOutOfRangeException>(() => UIPointer.GetPivot((UIPointer.Direction)9)).ParamName);
    }

    [Fact]
    public void Stories_point_and_tell_only_where_they_are_played_without_the_hub()
    {
        var point = new AddPointerEffect { Control = Value(MakeSource(100, 100)), Delay = Value(TimeSpan.Zero), Direction = Value("top") };
        var tell = new ToasterEffect { Params = new() { ["title"] = Value((LocalizedString)"A letter"), ["color"] = Value(new CVColor(1, 0, 0, 1)) } };
        point.Execute(null);
        tell.Execute(null);
        Engine.Run(frames: 20);
        Assert.Single(UIPointer.All);
        Assert.Equal((true, "A letter"), (_toast.Animating, _toast.Title!.Text));
        new RemovePointerEffect { Pointer = Value(UIPointer.All[0]) }.Execute(null);
        Assert.Empty(UIPointer.All);

        _ui.Cleanup();
        foreach (Effect effect in new Effect[] { point, tell }) Assert.Throws<InvalidOperationException>(() => effect.Execute(null));
    }

    [Fact]
    public void A_badge_follows_its_latest_value_in_and_out_of_a_dialog()
    {
        var badge = Make(""" "rect": {}, "components": { "PipNotificationWidget": { "value": "#text:MeshTextUI" } }, "children": [ { "id": "text", "rect": {}, "components": { "MeshTextUI": {} } } ] """)
            .Get<PipNotificationWidget>()!;
        badge.Value!.Font = Font;
        var bound = new VarValue<int>(3, "UX");
        int asked = 0, count = 0;
        badge.Setup(new PipNotificationWidget.SetupState { GetValue = () => bound.Get(), Binding = bound });
        Assert.Equal("3", badge.Value.Text);
        bound.Set(100);
        Assert.Equal("99+", badge.Value.Text);
        badge.Setup(new PipNotificationWidget.SetupState { GetValue = () => { asked++; return count; }, RefreshInterval = 0.1f });
        bound.Set(5);
        Assert.Equal((false, 2), (badge.SceneObject.IsActive, asked));
        // Switched off, it still comes back by itself.
        count = 7;
        Engine.Run(frames: 10);
        Assert.Equal((true, "7"), (badge.SceneObject.IsActive, badge.Value.Text));
        badge.Setup<bool>(new VarValue<int>(1, "UX"));
        int before = asked;
        Engine.Run(frames: 10);
        Assert.Equal(("!", before), (badge.Value.Text, asked));
        Assert.Equal(2, TakeLog().Count);
        Assert.Equal((PipNotificationWidget.Theme.Green, PipNotificationWidget.Theme.Orange), (PipNotificationWidget.ThemeString("green"), PipNotificationWidget.ThemeString("7")));
    }

    [Fact]
    public void Stories_count_with_a_badge()
    {
        var badge = Make(""" "rect": {}, "components": { "PipNotificationWidget": { "value": "#text:MeshTextUI" } }, "children": [ { "id": "text", "rect": {}, "components": { "MeshTextUI": {} } } ] """)
            .Get<PipNotificationWidget>()!;
        badge.Value!.Font = Font;
        foreach ((object value, string text) in (ReadOnlySpan<(object, string)>)[(2L, "2"), (0L, ""), (120L, "99+"), (true, "!")])
        {
            ((ISettable)badge.ScriptGet("value")!).Set(value);
            Assert.Equal((text, text.Length > 0), (badge.Value.Text, badge.SceneObject.IsActive));
        }
    }

    [Theory]
    [InlineData(0.1f, false, false, "short")]
    [InlineData(0.5f, false, false, "long")]
    [InlineData(0.1f, true, false, "")]
    [InlineData(0.1f, false, true, "")]
    public void A_press_is_short_or_long_or_none(float seconds, bool leaves, bool isCancelled, string expected)
    {
        string heard = "";
        CVLongPressButton button = UIHelpers.AddLongPress(MakeSource(0, 0), () => heard += "short", () => heard += "long");
        button.OnPointerDown(new PointerData());
        Engine.Run(frames: (int)(seconds * 60));
        if (leaves) button.OnPointerExit(new PointerData());
        button.OnPointerUp(new PointerData { IsCancelled = isCancelled });
        Assert.Equal(expected, heard);
    }

    /// <summary>Whether it is seen while the finger is there, and afterwards.</summary>
    [Theory]
    [InlineData(true, 0.1f, false, true, "")]
    [InlineData(false, 0.1f, false, false, "press")]
    [InlineData(false, 0.5f, true, false, "")]
    public void A_tooltip_comes_with_a_click_or_for_as_long_as_a_finger_stays(bool isByClick, float seconds, bool isHeld, bool isLeft, string expected)
    {
        string heard = "";
        CVTooltip trigger = UIHelpers.AddTooltip(MakeSource(600, 300), "Title", "Text", () => heard += "press", oneClickShow: isByClick);
        trigger.OnPointerDown(new PointerData());
        Engine.Run(frames: (int)(seconds * 60));
        Assert.Equal(isHeld, TooltipManager.TooltipActive);
        trigger.OnPointerUp(new PointerData());
        trigger.OnPointerClick(new PointerData());
        Engine.Run(frames: 20);
        Assert.Equal((isLeft, expected), (TooltipManager.TooltipActive, heard));
    }

    [Theory]
    [InlineData(true, 100)]
    [InlineData(false, 10)]
    public void Words_fly_off_their_object_and_come_back_to_the_pool(bool isClamped, float x)
    {
        SceneObject template = Make(""" "rect": { "size": [200, 20] }, "components": { "FlyoffWidget": { "text": "#text:MeshTextUI", "duration": 0.2, "fadeOutDelay": 0.2 } }, "children": [ { "id": "text", "rect": { "size": [200, 20] }, "components": { "MeshTextUI": { "wraps": false } } } ] """);
        (_ui.FlyoffWidget, _ui.TopLayerRoot, PoolManager.RectTransformRoot) = (template, _ui.Transform, (RectTransform)_ui.Transform);
        MeshText label = template.GetBelow<MeshText>()!;
        (label.Font, label.Text) = (Font, "+ 20");
        label.FontSize *= 200 / label.PreferredWidth;
        _ui.SpawnFlyoff(MakeSource(10, 300), "+ 20", FlyoffWidget.Type.Notice, isClamped);
        SceneObject flying = _ui.SceneObject.GetBelow<FlyoffWidget>()!.SceneObject;
        Assert.Equal(x, flying.Transform.Position.X, 0.5f);
        Engine.Run(frames: 40);
        Assert.Equal(350, flying.Transform.Position.Y, 0.5f);
        Engine.Run(frames: 30);
        Assert.False(flying.IsActiveInHierarchy);
    }

    [Fact]
    public void Messages_and_weapons_wait_for_the_timeline_before_them()
    {
        const string player = """ "components": { "TimelinePlayer": { "timeline": "show", "playAutomatically": false } } """;
        SceneObject made = Make($$"""
            "rect": {}, "components": { "BillboardWidget": { "text": "#text:MeshTextUI", "directorOpenAndClose": "#show:TimelinePlayer" } }, "children": [
              { "id": "text", "rect": {}, "components": { "MeshTextUI": {} } }, { "id": "show", {{player}} },
              { "name": "GunDirector_Fusion", {{player}} }, { "name": "GunDirector_Crafting", {{player}} } ]
            """);
        var board = made.Get<BillboardWidget>()!;
        board.Text!.Font = Font;
        board.Label = "one";
        board.Play("two", "");
        var seen = new List<string>();
        WeaponUIHelpers.QueuePlayableDirectorForHelperType(WeaponUIHelpers.WeaponUIHelperType.Weapon_Fusion, made);
        WeaponUIHelpers.QueuePlayableDirectorForHelperType(WeaponUIHelpers.WeaponUIHelperType.Weapon_Crafting, made);
        foreach (int frames in new[] { 1, 20, 20, 30 })
        {
            Engine.Run(frames);
            seen.Add($"{board.Text.Text} {WeaponUIHelpers.CurrentPlayableDirector?.Name.Replace("GunDirector_", "")}");
        }

        Assert.Equal(["one Fusion", "one Fusion", "two Crafting", "two "], seen);
        TakeLog();
    }

    private SceneObject MakeSource(float x, float y)
    {
        var source = new SceneObject("source", rectangle: true);
        source.Transform.SetParent(_ui.Transform);
        ((RectTransform)source.Transform).SizeDelta = new Vector2(80, 40);
        source.Transform.Position = new Vector3(x, y, 0);
        return source;
    }
}
