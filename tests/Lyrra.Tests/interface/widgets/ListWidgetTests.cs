using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Platform;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

/// <summary>Long lists, tabs, and what is chosen in them.</summary>
public sealed class ListWidgetTests : WidgetTest
{
    private readonly List<string> _log = [];
    private CVScrollPanel _panel = null!;
    private ScrollView _view = null!;

    /// <summary>The copies in view: the item that each shows, and where its centre lies.</summary>
    private Dictionary<string, Vector2> Shown => _panel.ContentPanel!.Children.Where(static child => child.SceneObject.IsActive)
        .ToDictionary(static child => child.Name, static child => ((RectTransform)child).AnchoredPosition);

    private Image Template => _panel.Transform.Parent!.Children[1].SceneObject.Get<Image>()!;

    [Fact]
    public void A_list_has_copies_for_what_is_seen_and_a_little_more()
    {
        MakePanel(""" "horizontal": false, "xSpacing": 10, "ySpacing": 10 """);
        Show(100);
        Assert.Equal((44, new Vector2(100, -160), new Vector2(100, -50), 25 * 110 - 10f), (Shown.Count, Shown["4"], Shown["0"], _panel.ContentPanel!.Size.Y));

        // A jump to the middle, however it was made, and back.
        _view.NormalizedPosition = new Vector2(0, 0.5f);
        Engine.Run(frames: 2);
        AssertFilled();
        Assert.Equal(44, Shown.Count);
        _view.NormalizedPosition = new Vector2(0, 1);
        Engine.Run(frames: 2);
        Assert.Equal(new Vector2(100, -50), Shown["0"]);

        int moves = 0;
        _panel.ActionToPerformOnUpdateScroll = () => moves++;
        _panel.ScrollToItem("57", false);
        Engine.Run(frames: 2);
        Assert.Equal(0, moves);
        AssertFilled();
        Assert.InRange(Shown["57"].Y + _panel.ContentPanel.AnchoredPosition.Y, -1000, 0);
        _panel.ScrollToItem("nothing", false);
        _panel.ScrollToEnd();
        Assert.Equal((0, true), (_view.NormalizedPosition.Y, Shown.ContainsKey("99")));
        // The last ones are sold.
        _panel.UpdateBelow(60, Enumerable.Range(0, 60).Select(static index => $"{index}").ToList());
        Engine.Run(frames: 30);
        Assert.Equal((0, 44, true), (MathF.Round(_view.NormalizedPosition.Y, 3), Shown.Count, Shown.ContainsKey("59")));

        Show(3);
        Assert.Equal(["0", "1", "2"], Shown.Keys.Order());
        Show(0);
        Assert.Empty(Shown);
        Assert.Equal("index_", Assert.Throws<ArgumentOutOfRangeException>(() => _panel.UpdateBelow(0, null)).ParamName);
    }

    [Fact]
    public void A_list_can_change_while_its_items_are_filled()
    {
        MakePanel(""" "horizontal": false """);
        bool isSold = false;
        Show(1000, (_, index) =>
        {
            if (index != 700 || isSold) return;
            isSold = true;
            _panel.UpdateBelow(1, Enumerable.Range(0, 50).Select(static left => $"{left}").ToList());
        });
        _panel.ScrollToIndex(700, false);
        Engine.Run(frames: 2);
        Assert.Equal((true, 49), (isSold, Shown.Keys.Max(int.Parse)));

        Show(100, (_, _) => _panel.Refresh(false));
        AssertFilled();

        Show(100, (_, index) =>
        {
            if (index == 5) _panel.Setup<Image, string>(_panel.ContentPanel!.Children[0].SceneObject.Get<Image>()!, ["other"], static (copy, text) => copy.Name = text);
        });
        Assert.Equal(["other"], Shown.Keys);
    }

    /// <summary>An item that is filled leads to another one, takes most of the list away, or fails.</summary>
    [Theory]
    [InlineData("scrolls", 570)]
    [InlineData("sells", 0)]
    [InlineData("fails", 0)]
    public void What_is_in_view_is_filled_whatever_happened_meanwhile(string what, int seen)
    {
        MakePanel(""" "horizontal": false """);
        int happened = 0;
        Exception? error = Record.Exception(() => _panel.Setup<Image, string>(Template, Numbers(1000), (copy, text) =>
        {
            copy.Name = text;
            if (text != (what == "sells" ? "700" : "3") || happened++ > 0) return;
            if (what == "scrolls") _panel.ScrollToIndex(seen, false);
            else if (what == "sells") _panel.UpdateBelow(1, Numbers(300));
            else throw new InvalidOperationException("It can't be shown.");
        }));
        if (what == "sells") _panel.ScrollToIndex(700, false);
        Engine.Run(frames: 2);
        Assert.Equal((1, what == "fails"), (happened, error is not null));
        Assert.InRange(Shown[$"{seen}"].Y + _panel.ContentPanel!.AnchoredPosition.Y, -1000, 0);
        Assert.InRange(Shown.Count, 50, 70);
    }

    [Fact]
    public void The_action_runs_however_the_player_scrolls()
    {
        MakePanel(""" "horizontal": false """);
        Show(1000);
        int moves = 0;
        _panel.ActionToPerformOnUpdateScroll = () => moves++;
        var data = new PointerData { Wheel = new Vector2(0, -1), PressPosition = new Vector2(500, 300), Position = new Vector2(500, 350) };
        _view.VerticalBar = new SceneObject("bar", rectangle: true).Add<ScrollBar>();
        foreach (Action move in new Action[] { () => _view.OnScroll(data), () => _view.VerticalBar.Value = 0.5f, Drag })
        {
            Engine.Run(frames: 60);
            moves = 0;
            move();
            Engine.Run(frames: 1);
            Assert.Equal(1, moves);
        }

        void Drag()
        {
            _view.OnBeginDrag(data);
            _view.OnDrag(data);
        }
    }

    [Fact]
    public void The_action_on_scrolling_can_scroll_and_fail()
    {
        MakePanel(""" "horizontal": false """);
        Show(100);
        int moves = 0;
        _panel.ActionToPerformOnUpdateScroll = () =>
        {
            if (++moves < 50) _panel.ScrollToEnd();
            throw new InvalidOperationException("It can't be told.");
        };
        _panel.ScrollToIndex(10, true);
        Assert.Equal((1, 0), (moves, _view.NormalizedPosition.Y));
        Assert.Contains("99", Shown.Keys);
        Assert.Single(TakeLog());
    }

    [Fact]
    public void Columns_fill_from_above_and_wrap_to_the_right()
    {
        MakePanel(""" "xSpacing": 10, "ySpacing": 10, "leftBorder": 20, "topBorder": 30 """);
        Show(100);
        Assert.Equal((new Vector2(120, -80), new Vector2(120, -190), new Vector2(330, -80)), (Shown["0"], Shown["1"], Shown["8"]));
        for (int i = 0; i <= 20; i++)
        {
            _view.NormalizedPosition = new Vector2(1 - Math.Abs(i / 10f - 1), 1);
            Engine.Run(frames: 1);
            AssertFilled();
        }
    }

    [Fact]
    public void What_is_in_view_stays_when_something_above_grows()
    {
        MakePanel(""" "horizontal": false, "fitToWidth": true """);
        Show(100, static (copy, index) => copy.SetSize(Axis.Vertical, index % 3 == 0 ? 160 : 100));
        _panel.ScrollToIndex(50, false);
        Engine.Run(frames: 2);
        float before = PlaceOf("50");
        string above = Shown.Keys.MinBy(int.Parse)!;
        Assert.True(PlaceOf(above) > 0, $"{above} at {PlaceOf(above)}");
        ((RectTransform)_panel.ContentPanel!.Children.First(child => child.Name == above).SceneObject.Transform).SetSize(Axis.Vertical, 300);
        Engine.Run(frames: 1);
        Assert.Equal(before, PlaceOf("50"), 0.1f);
        for (int i = 0; i < 30; i++)
        {
            _view.NormalizedPosition = new Vector2(0, 1 - i / 30f);
            Engine.Run(frames: 1);
            AssertFilled();
        }

        float PlaceOf(string item) => Shown[item].Y + _panel.ContentPanel!.AnchoredPosition.Y;
    }

    [Theory]
    [InlineData("\"mode\": \"FillTabRect\"", "0-0.333, 0.333-0.667, 0.667-1")]
    [InlineData("\"mode\": \"FixedAnchorWidth\", \"fixedWidth\": 0.25, \"alignment\": \"Right\"", "0.25-0.5, 0.5-0.75, 0.75-1")]
    [InlineData("\"mode\": \"FixedWidth\", \"fixedWidth\": 200", "0.5-0.5 -300 -100, 0.5-0.5 -100 100, 0.5-0.5 100 300")]
    public void Tabs_lie_side_by_side(string layout, string expected)
    {
        TabGroup group = MakeTabs(layout);
        group.CreateTabs([Entry("a"), Entry("b"), null, Entry("c")]);
        Assert.Equal(expected, string.Join(", ", group.Tabs.Select(static tab => (RectTransform)tab.SelectedTab.Transform).Select(static rect =>
            $"{rect.AnchorMin.X:0.###}-{rect.AnchorMax.X:0.###}" + (rect.OffsetMin.X == rect.OffsetMax.X ? "" : $" {rect.OffsetMin.X:0} {rect.OffsetMax.X:0}"))));
    }

    [Fact]
    public void A_finger_chooses_tabs_and_slides_over_them()
    {
        TabGroup group = MakeTabs("\"mode\": \"FillTabRect\"");
        TabEntry[] entries = [Entry("a"), Entry("b"), Entry("c")];
        group.CreateTabs(entries);
        Engine.Run(frames: 2);
        Assert.Equal("a", string.Join(' ', _log));
        Send(PlatformEventKind.ButtonDown, 640);
        Send(PlatformEventKind.PointerMoved, 1000);
        Send(PlatformEventKind.ButtonUp, 1000);
        Send(PlatformEventKind.PointerMoved, 100);
        Assert.Equal("a b c", string.Join(' ', _log));
        Assert.Equal((false, true, true), (entries[1].Content.IsActive, entries[2].Content.IsActive, group.CurrentTab!.SelectedTab.IsActive));

        group.SetTabsVisibleWhere(tab => tab != group.CurrentTab);
        Assert.Equal((false, "c"), (entries[2].Content.IsActive, group.CurrentTab.TabGroupEntry.TabLabel));
        Assert.True(group.SwitchToFirstTabWhere(static _ => true));
        Assert.False(group.SwitchToFirstTabWhere(static _ => true));

        // The contents of entries that come again live on.
        group.CreateTabs(entries[..2]);
        Engine.Run(frames: 1);
        Assert.Equal([true, true, false], entries.Select(static entry => entry.Content.IsAlive));
    }

    [Fact]
    public void A_tab_can_bring_others_while_a_finger_slides_over_them()
    {
        TabGroup group = MakeTabs("\"mode\": \"FillTabRect\"");
        group.CreateTabs([Entry("a"), new TabGroupEntry("b", _ => group.CreateTabs([Entry("x"), Entry("y")]))]);
        Engine.Run(frames: 2);
        Send(PlatformEventKind.ButtonDown, 100);
        Send(PlatformEventKind.PointerMoved, 1000);
        Send(PlatformEventKind.ButtonUp, 1000);
        Send(PlatformEventKind.PointerMoved, 100);
        Send(PlatformEventKind.PointerMoved, 1000);
        Assert.Equal("a a x", string.Join(' ', _log));
    }

    [Fact]
    public void A_tab_can_lead_to_another_as_soon_as_it_is_seen_and_bring_others_when_it_is_hidden()
    {
        TabGroup group = MakeTabs("\"mode\": \"FillTabRect\"");
        TabEntry a = Entry("a"), b = Entry("b");
        b.Content.Add<Watcher>().Shown = () => group.SwitchToFirstTabWhere(tab => tab.TabGroupEntry == a);
        group.CreateTabs([a, b, Entry("c")]);
        group.SwitchToFirstTabWhere(tab => tab.TabGroupEntry == b);
        Assert.Equal(("a a", true, false), (string.Join(' ', _log), a.Content.IsActive, b.Content.IsActive));

        a.Hidden = () => group.CreateTabs([Entry("x"), Entry("y")]);
        group.SetTabsVisibleWhere(static _ => false);
        Assert.Equal(["x", "y"], group.Tabs.Select(static tab => tab.TabGroupEntry.TabLabel));
        Assert.All(group.Tabs, static tab => Assert.True(tab.Visible));
    }

    /// <summary>Clicks A, B, C and A again, and what is told: the chosen ones, those that aren't any more, and "!" where the first is another.</summary>
    [Theory]
    [InlineData(SelectionController.SelectionModes.Modal, "+A! +B -A!", "B")]
    [InlineData(SelectionController.SelectionModes.MutuallyExclusive, "+A! +B-A! +C-B! +A-C!", "A")]
    [InlineData(SelectionController.SelectionModes.EventOnly, "+A! +B! +C! +A!", "")]
    public void Clicks_choose(SelectionController.SelectionModes mode, string told, string chosen)
    {
        SelectionController controller = MakeChoice($"\"selectionMode\": \"{mode}\", \"maxItemsSelectable\": 2");
        foreach (int i in new[] { 0, 1, 2, 0 }) controller.OnPointerClick(new PointerData { Hovered = { controller.Transform.Children[i].SceneObject, controller.SceneObject } });
        Assert.Equal((told, chosen), (string.Concat(_log).Trim(), string.Concat(controller.SelectedItems.Select(static item => item.Name))));
    }

    [Fact]
    public void Fewer_can_be_chosen_and_closed_groups_take_no_clicks()
    {
        SelectionController controller = MakeChoice("\"maxItemsSelectable\": 3");
        controller.SelectItems(controller.Transform.Children.Select(static child => child.SceneObject));
        controller.AddToSelection(controller.SceneObject);
        _log.Clear();
        controller.MaxItemsSelectable = 1;
        Assert.Equal(" -B-C", string.Concat(_log));
        controller.SceneObject.Add<CanvasGroup>().Interactable = false;
        Engine.Run(frames: 1);
        controller.OnPointerClick(new PointerData { Hovered = { controller.Transform.Children[0].SceneObject } });
        Assert.Equal("A", controller.SelectedItem!.Name);
    }

    [Fact]
    public void What_was_chosen_and_is_gone_leaves_room_for_others()
    {
        SelectionController controller = MakeChoice("\"maxItemsSelectable\": 1");
        SceneObject[] items = [.. controller.Transform.Children.Select(static child => child.SceneObject)];
        controller.SelectedItem = items[0];
        items[0].DestroyNow();
        controller.AddToSelection(items[1]);
        Assert.Equal((items[1], " +A! +B!"), (controller.SelectedItem, string.Concat(_log)));
    }

    private void Send(PlatformEventKind kind, float x)
    {
        Platform.Send(new PlatformEvent(kind, 0, x, 700));
        Engine.Run(frames: 2);
    }

    private void MakePanel(string fields)
    {
        SceneObject made = Make($$"""
            "rect": {}, "components": { "Canvas": {} }, "children": [ { "id": "view", "rect": { "size": [1000, 1000] }, "components": { "ScrollView": { "content": "#content" }, "CVScrollPanel": { "scrollRect": "#view:ScrollView", "contentPanel": "#content", {{fields}} } },
              "children": [ { "id": "content", "rect": {} } ] }, { "name": "template", "rect": { "size": [200, 100] }, "components": { "Image": {} } } ]
            """);
        (_panel, _view) = (made.GetBelow<CVScrollPanel>()!, made.GetBelow<ScrollView>()!);
        Engine.Run(frames: 1);
    }

    private static List<string> Numbers(int count) => [.. Enumerable.Range(0, count).Select(static index => $"{index}")];

    private void Show(int count, Action<RectTransform, int>? fill = null)
    {
        _panel.Setup<Image, string>(Template, Numbers(count), (copy, text) =>
        {
            copy.Name = text;
            fill?.Invoke((RectTransform)copy.Transform, int.Parse(text));
        });
        Engine.Run(frames: 2);
    }

    /// <summary>No gap in the view, and nothing twice.</summary>
    private void AssertFilled()
    {
        int[] shown = [.. Shown.Keys.Select(int.Parse).Order()];
        Assert.Equal(Enumerable.Range(shown[0], shown.Length), shown);
        Vector2 start = Shown[$"{shown[0]}"] + _panel.ContentPanel!.AnchoredPosition, end = Shown[$"{shown[^1]}"] + _panel.ContentPanel.AnchoredPosition;
        if (_panel.Horizontal) Assert.True((shown[0] == 0 || start.X <= 100) && (shown[^1] == 99 || end.X >= 900), $"{start} {end}");
        else Assert.True((shown[0] == 0 || start.Y >= -150) && (shown[^1] == 99 || end.Y <= -850), $"{start} {end}");
    }

    private TabGroup MakeTabs(string layout) => Make($$"""
        "rect": {}, "components": { "Canvas": {}, "EventSystem": {} }, "children": [
          { "id": "tab", "active": false, "rect": {}, "components": { "Image": {} } }, { "id": "chosen", "active": false, "rect": {} },
          { "id": "bar", "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] } }, { "id": "over", "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] } },
          { "rect": {}, "components": { "TabGroup": { "tabListRect": "#bar", "selectedTabRect": "#over", "tabPrefab": "#tab", "selectedTabPrefab": "#chosen", {{layout}} } } } ]
        """).GetBelow<TabGroup>()!;

    private SelectionController MakeChoice(string fields)
    {
        SelectionController controller = Make($$"""
            "rect": {}, "components": { "Canvas": {}, "SelectionController": { {{fields}} } }, "children": [ { "name": "A" }, { "name": "B" }, { "name": "C" } ]
            """).Get<SelectionController>()!;
        controller.SelectedItemsChanged.Add(change => _log.Add(
            " " + string.Concat(change.SelectedItems.Select(static item => $"+{item.Name}")) + string.Concat(change.DeselectedItems.Select(static item => $"-{item.Name}"))));
        controller.SelectedItemChanged.Add(() => _log.Add("!"));
        return controller;
    }

    private TabEntry Entry(string label) => new(label, _log);

    private sealed class TabEntry(string label, List<string> log) : TabGroupEntry(label, _ => log.Add(label))
    {
        public override SceneObject Content { get; } = new(label, rectangle: true);

        public Action? Hidden { get; set; }

        public override void VisibilityChanged(bool visible) => Hidden?.Invoke();
    }

    private sealed class Watcher : ScriptBehaviour
    {
        [Authored(false)]
        public Action? Shown { get; set; }

        protected override void WhenEnabled() => Shown?.Invoke();
    }
}
