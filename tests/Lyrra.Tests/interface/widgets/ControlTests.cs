using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class ControlTests : WidgetTest
{
    [Fact]
    public void What_fades_or_slides_away_is_in_nobodys_way_even_if_its_callback_fails()
    {
        SceneObject made = Make("""
            "rect": {}, "children": [
              { "rect": {}, "components": { "CanvasGroup": {}, "CVFade": { "length": 0.1, "showing": true } } },
              { "rect": {}, "components": { "CanvasGroup": {}, "CVSlideAndFade": { "length": 0.1, "showing": true } } } ]
            """);
        Engine.Run(frames: 1);
        made.GetBelow<CVFade>()!.Hide(static () => throw new InvalidOperationException("late"));
        made.GetBelow<CVSlide>()!.Hide(static () => throw new InvalidOperationException("late"));
        Engine.Run(frames: 10);
        Assert.All(made.Transform.Children, static child => Assert.False(child.SceneObject.Get<CanvasGroup>()!.BlocksHits));
        Assert.Equal(2, TakeLog().Count);
    }

    [Fact]
    public void A_fade_that_comes_and_goes_can_end_when_it_has_come()
    {
        var fade = Make(""" "rect": {}, "components": { "CanvasGroup": {}, "CVFade": { "length": 0.1, "loop": true } } """).Get<CVFade>()!;
        fade.Show(fade.Kill);
        Engine.Run(frames: 10);
        Assert.True(fade.Showing);
    }

    [Fact]
    public void Of_the_toggles_of_a_group_one_is_on_at_the_most()
    {
        var group = new SceneObject("group").Add<PraxelToggleGroup>();
        var clicks = new List<bool>();
        PraxelToggle[] toggles = [.. Enumerable.Range(0, 3).Select(_ =>
        {
            var toggle = Make("""
                "rect": {}, "components": { "PraxelToggle": { "checkmark": "#mark" } }, "children": [ { "id": "mark", "active": false } ]
                """).Get<PraxelToggle>()!;
            toggle.SetToggleGroup(group);
            toggle.SetCallback(clicks.Add);
            return toggle;
        })];
        var states = new List<string>();
        foreach (int clicked in new[] { 0, 1, 1 })
        {
            toggles[clicked].OnPointerClick(new PointerData());
            states.Add(string.Concat(toggles.Select(toggle => toggle.Transform.Children[0].SceneObject.IsActive ? 'x' : '-')));
        }

        Assert.Equal(["x--", "-x-", "---"], states);
        Assert.Equal([true, true, false], clicks);
        Assert.False(group.AnyTogglesOn());
        toggles[0].OnPointerClick(new PointerData());
        Assert.True(group.AnyTogglesOn());
        // A template may name the group that code sets, too.
        toggles[0].SetToggleGroup(group);
        toggles[0].SceneObject.DestroyNow();
        Assert.False(group.AnyTogglesOn());
    }

    [Fact]
    public void A_drop_down_opens_and_closes()
    {
        SceneObject made = Make("""
            "rect": {}, "components": { "DropDown": { "dropDownArea": "#area:DialogTransitionRectTransform" } }, "children": [
                { "id": "open", "rect": { "size": [100, 50] } }, { "id": "closed", "rect": { "size": [100, 0] } },
                { "id": "area", "components": { "DialogTransitionRectTransform": { "open": "#open", "close": "#closed", "transitionTime": 0.1 } } } ]
            """);
        var list = made.Get<DropDown>()!;
        var calls = new List<string>();
        list.OnDropDownOpen += () => calls.Add("open");
        list.OnDropDownClose += () => calls.Add("closed");
        foreach (bool isOpen in new[] { true, false, true })
        {
            Assert.Equal(!isOpen, list.DropDownObject!.IsActive);
            list.ToggleDropDown();
            Engine.Run(frames: 10);
        }

        Assert.Equal(["open", "closed", "open"], calls);
        made.SetActive(false);
        made.SetActive(true);
        Assert.False(list.DropDownObject!.IsActive);
    }

    [Fact]
    public void A_badge_asks_from_time_to_time_what_it_shows()
    {
        SceneObject made = Make("""
            "rect": {}, "components": { "Pip": { "pipObject": "#badge", "pipLabel": "#label:MeshTextUI" } }, "children": [
                { "id": "badge", "children": [ { "id": "label", "components": { "MeshTextUI": {} } } ] } ]
            """);
        (Pip pip, SceneObject badge) = (made.Get<Pip>()!, made.Transform.Children[0].SceneObject);
        MeshText label = badge.GetBelow<MeshText>()!;
        label.Font = Font;
        pip.Setup("");
        Assert.False(badge.IsActive);
        pip.Setup("3");
        Assert.Equal((true, "3"), (badge.IsActive, label.Text));

        int count = 0;
        made.SetActive(false);
        pip.Setup(() => count > 0, () => $"{count}", refreshRate: 1);
        Assert.False(badge.IsActive);
        made.SetActive(true);
        count = 5;
        Engine.Run(frames: 50);
        // The next question comes a whole second later.
        pip.PushUpdate();
        Assert.Equal((true, "5"), (badge.IsActive, label.Text));
        count = 6;
        Engine.Run(frames: 50);
        Assert.Equal("5", label.Text);
        Engine.Run(frames: 15);
        Assert.Equal("6", label.Text);
    }

    [Theory]
    [InlineData(3, 10, 2, "ratio 5 10", 0.3f, 0.5f)]
    [InlineData(3, 10, 9, "ratio 12 10", 0.3f, 1f)]
    [InlineData(3, 10, 0, "ratio 3 10", 0.3f, null)]
    [InlineData(10, 10, 5, "max", 1, null)]
    [InlineData(3, 0, 5, "", 0, null)]
    public void A_bar_shows_what_there_is_and_what_comes_on_top(int progress, int total, int second, string text, float first, float? top)
    {
        GameProtoData.LoadData("bar", new GameProtoData { Strings = new() { ["ratio"] = new("ratio"), ["max"] = new("max") } });
        StringTableManager.Instance.Tables = new Echo();
        StringTableManager.Instance.LoadStringTable("bar", null);
        try
        {
            SceneObject made = Make("""
                "rect": {}, "components": { "ProgressBarControl": { "label": "#label:MeshTextUI", "progressBarGreen": "#green", "progressBarBlue": "#blue" } },
                "children": [ { "id": "label", "components": { "MeshTextUI": {} } }, { "id": "green" }, { "id": "blue" } ]
                """);
            made.Get<ProgressBarControl>()!.SetupBar("ratio", "max", progress, total, second);
            (var green, var blue) = ((RectTransform)made.Transform.Children[1], (RectTransform)made.Transform.Children[2]);
            Assert.Equal((text, first, top), (made.GetBelow<MeshText>()!.Text, green.AnchorMax.X, blue.SceneObject.IsActive ? blue.AnchorMax.X : null));
        }
        finally
        {
            StringTableManager.Instance.UnloadStringTable("bar");
            StringTableManager.Instance.Tables = null;
            GameProtoData.ClearLoadedData();
        }
    }

    [Fact]
    public void The_feet_of_letters_can_have_another_colour()
    {
        var mesh = new GraphicMesh();
        GraphicVertex corner = new(default, new Colour32(1, 2, 3), default);
        mesh.AddQuad(corner, corner, corner, corner);
        mesh.AddQuad(corner, corner, corner, corner);
        mesh.AddTriangle(corner, corner, corner);
        var gradient = new SceneObject("text", rectangle: true).Add<TextGradient>();
        gradient.BottomColor = new Colour(0.5f, 0.5f, 0.5f);
        gradient.ModifyMesh(mesh);
        Assert.Equal("--xx--xx---", string.Concat(mesh.Vertices.ToArray().Select(vertex => vertex.Colour == new Colour32(128, 128, 128) ? 'x' : '-')));
        Assert.Equal(new Colour(20 / 255f, 185 / 255f, 57 / 255f), UIColors.FromRGB(0x14B939));
    }

    /// <summary>The text of an id is the id itself, with its arguments.</summary>
    private sealed class Echo : IStringTables
    {
        public CultureInfo Culture => CultureInfo.InvariantCulture;

        public void Load(string table, Action<bool> loaded) => loaded(true);

        public void Release(string table)
        {
        }

        public bool TryGetText(string table, string id, object?[]? arguments, [NotNullWhen(true)] out string? text)
        {
            text = string.Join(' ', [id, .. arguments ?? []]);
            return true;
        }
    }
}
