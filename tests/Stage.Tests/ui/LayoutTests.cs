using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.UI;
using Xunit;

namespace Stage.Tests.UI;

public class LayoutTests : UITest
{
    /// <summary>Row width, and for each child what it says: minimum, preferred, flexible; then where they lie: start and width.</summary>
    public static TheoryData<float, float[][], float[]> Rows => new()
    {
        { 300, [[50, 100, -1], [50, 200, -1], [50, 100, -1]], [0, 80, 80, 140, 220, 80] },
        { 600, [[50, 100, -1], [50, 200, -1]], [0, 100, 100, 200] },
        { 600, [[-1, 100, 1], [-1, 200, 2], [-1, 0, -1]], [0, 200, 200, 400, 600, 0] },
        { 100, [[80, -1, -1], [80, -1, 1]], [0, 80, 80, 80] },
        { 600, [[-1, -1, -1], [-1, -1, 1]], [0, 30, 30, 570] },
    };

    [Theory]
    [MemberData(nameof(Rows))]
    public void Children_of_a_row_share_its_width(float width, float[][] children, float[] places)
    {
        RectTransform row = Make("row", new Rect(0, 0, width, 100));
        row.SceneObject.Add<RowLayout>();
        foreach (float[] child in children) Say(Make("child", new Rect(0, 0, 30, 20), row), child);
        Engine.Run(frames: 1);
        Assert.Equal(places, row.Children.Cast<RectTransform>().SelectMany(child => new[] { PlaceOf(child).X, child.Size.X }));
        // A child that says nothing about its height keeps it, at the top.
        Assert.All(row.Children.Cast<RectTransform>(), child => Assert.Equal((80, 20), (PlaceOf(child).Y, child.Size.Y)));
    }

    [Fact]
    public void Columns_and_grids_place_their_children_by_padding_spacing_and_alignment()
    {
        RectTransform column = Make("column", new Rect(100, 100, 200, 300));
        var lines = column.SceneObject.Add<ColumnLayout>();
        (lines.Padding, lines.Spacing, lines.Alignment) = (new Insets(10, 20, 30, 40), 5, ChildAlignment.MiddleRight);
        RectTransform[] children = [.. Enumerable.Range(0, 3).Select(_ => Make("child", new Rect(0, 0, 40, 50), column))];
        Engine.Run(frames: 1);
        // 300 high: 30 + 3 * 50 + 2 * 5 + 40 leave 70 free.
        Assert.Equal([new(240, 285, 40, 50), new(240, 230, 40, 50), new(240, 175, 40, 50)], children.Select(PlaceOf));

        lines.ExpandsWidth = lines.ExpandsHeight = true;
        Engine.Run(frames: 1);
        // Nothing says anything about heights: 220 are shared.
        Assert.Equal((110, 170, 73.333f), (PlaceOf(children[0]).X, children[0].Size.X, MathF.Round(children[0].Size.Y, 3)));

        lines.DestroyNow();
        var grid = column.SceneObject.Add<GridLayout>();
        (grid.Padding, grid.CellSize, grid.Spacing) = (new Insets(10, 0, 0, 0), new Vector2(90, 50), new Vector2(10, 10));
        Engine.Run(frames: 1);
        Assert.Equal([new(110, 350, 90, 50), new(210, 350, 90, 50), new(110, 290, 90, 50)], children.Select(PlaceOf));
        Assert.Equal((300, 110), (Layout.PreferredSize(column, Axis.Horizontal), Layout.PreferredSize(column, Axis.Vertical)));
        grid.CellSize = new Vector2(float.NaN, 50);
        Engine.Run(frames: 1);
        Assert.Empty(TakeLog());
    }

    /// <summary>Widths of what is in the buttons, then where those lie: from the left, from the top, width.</summary>
    public static TheoryData<float[], bool, float[]> Buttons => new()
    {
        { [100, 190], false, [10, 10, 190, 220, 10, 190] },
        { [100, 191], false, [10, 80, 400, 10, 10, 400] },
        { [100, 191], true, [10, 10, 400, 10, 80, 400] },
        { [500], false, [10, 10, 400] },
    };

    [Theory]
    [MemberData(nameof(Buttons))]
    public void Buttons_are_equally_wide_until_one_needs_more_and_then_the_main_one_comes_first(float[] widths, bool keepsOrder, float[] places)
    {
        RectTransform card = Make("card", new Rect(0, 0, 420, 600));
        card.SceneObject.Add<ColumnLayout>().ExpandsWidth = true;
        RectTransform row = Make("buttons", default, card);
        var layout = row.SceneObject.Add<ButtonLayout>();
        (layout.Padding, layout.Spacing, layout.KeepsOrder) = (new Insets(10, 10, 10, 10), 20, keepsOrder);
        foreach (float width in widths)
        {
            RectTransform button = Make("button", default, row);
            Say(button, [0, width, -1]);
            button.SetSize(Axis.Vertical, 50);
        }

        Engine.Run(frames: 1);
        float top = PlaceOf(row).Max.Y;
        Assert.Equal(places, row.Children.Cast<RectTransform>().SelectMany(button => new[] { PlaceOf(button).X, top - PlaceOf(button).Max.Y, button.Size.X }));
        Assert.Equal(places.Contains(80) ? 140 : 70, row.Size.Y);

        foreach (Transform button in row.Children) button.SceneObject.SetActive(false);
        Engine.Run(frames: 1);
        Assert.Equal(0, row.Size.Y);
    }

    [Fact]
    public void A_change_runs_only_the_groups_above_it()
    {
        RectTransform panel = Make("panel", new Rect(0, 0, 400, 600));
        panel.SceneObject.Add<ColumnLayout>().ExpandsWidth = true;
        panel.SceneObject.Add<SizeFitter>().Height = SizeFit.Preferred;
        List<Text> texts = [];
        for (int i = 0; i < 10; i++)
        {
            RectTransform row = Make("row", default, panel);
            row.SceneObject.Add<RowLayout>();
            for (int j = 0; j < 10; j++) texts.Add(Make("text", default, row).SceneObject.Add<Text>());
        }

        Engine.Run(frames: 1);
        Assert.Equal((11, 400, 20, 200), (Layout.RunCount, panel.Children.Count * 40, texts[0].RectTransform.Size.Y, panel.Size.Y));
        Engine.Run(frames: 1);
        Assert.Equal(0, Layout.RunCount);

        // Twice as much text takes two lines.
        texts[55].Length = 80;
        Engine.Run(frames: 1);
        Assert.Equal((2, 40, 220), (Layout.RunCount, texts[55].RectTransform.Size.Y, panel.Size.Y));
        Assert.Equal(400, texts[50].RectTransform.Parent!.Children.Cast<RectTransform>().Sum(text => text.Size.X), 0.01f);
        Engine.Run(frames: 1);
        Assert.Equal(0, Layout.RunCount);
    }

    [Fact]
    public void What_a_group_passes_over_is_laid_out_by_itself()
    {
        RectTransform button = Make("button", new Rect(0, 0, 200, 60));
        button.SceneObject.Add<ColumnLayout>();
        RectTransform badge = Make("badge", new Rect(0, 0, 100, 100), button), text = Make("text", default, badge);
        badge.SceneObject.Add<LayoutElement>().IgnoresLayout = true;
        badge.SceneObject.Add<ColumnLayout>().Padding = new Insets(5, 5, 5, 5);
        (badge.SceneObject.Add<SizeFitter>().Width, badge.SceneObject.Get<SizeFitter>()!.Height) = (SizeFit.Preferred, SizeFit.Preferred);
        text.SceneObject.Add<LayoutElement>().PreferredWidth = 30;
        Engine.Run(frames: 1);
        Assert.Equal(40, badge.Size.X);
        text.SceneObject.Get<LayoutElement>()!.PreferredWidth = 50;
        Engine.Run(frames: 1);
        Assert.Equal((60, 1), (badge.Size.X, Layout.RunCount));
    }

    [Fact]
    public void Whatever_changes_the_children_lays_them_out_again()
    {
        RectTransform row = Make("row", new Rect(0, 0, 500, 100));
        row.SceneObject.Add<RowLayout>();
        RectTransform[] children = [.. Enumerable.Range(0, 4).Select(_ => Make("child", new Rect(0, 0, 100, 20), row))];
        (string What, Action Do, float[] Starts)[] steps =
        [
            ("nothing", () => { }, [0, 100, 200, 300]),
            ("one is switched off", () => children[1].SceneObject.SetActive(false), [0, 100, 100, 200]),
            ("it comes back", () => children[1].SceneObject.SetActive(true), [0, 100, 200, 300]),
            ("one goes to the front", () => children[3].SiblingIndex = 0, [100, 200, 300, 0]),
            ("one becomes wider", () => children[0].SizeDelta = new Vector2(150, 20), [100, 250, 350, 0]),
            ("one is left out", () => children[0].SceneObject.Add<LayoutElement>().IgnoresLayout = true, [100, 100, 200, 0]),
            ("the row moves its content", () => row.SceneObject.Get<RowLayout>()!.Padding = new Insets(7, 0, 0, 0), [100, 107, 207, 7]),
            ("one is destroyed", () => children[3].SceneObject.Destroy(), [100, 7, 107, 0]),
        ];
        foreach ((string what, Action change, float[] starts) in steps)
        {
            change();
            Engine.Run(frames: 1);
            IEnumerable<float> found = children.Select(child => child.IsAlive ? PlaceOf(child).X : 0);
            Assert.Equal((what, string.Join(" ", starts)), (what, string.Join(" ", found)));
        }
    }

    [Fact]
    public void Components_that_size_themselves_are_called_for_the_width_then_for_the_height()
    {
        RectTransform box = Make("box", new Rect(0, 0, 100, 100));
        var own = box.SceneObject.Add<OwnSize>();
        Engine.Run(frames: 1);
        Assert.Equal(["resized", "horizontal", "vertical", "resized"], own.Calls);
        Engine.Run(frames: 1);
        Assert.Equal(4, own.Calls.Count);

        // A message reaches what listens above, and so does an immediate layout.
        Make("inner", default, box).SceneObject.SendUp("SetDirty");
        Engine.Run(frames: 1);
        Layout.Rebuild(box);
        Assert.Equal(["horizontal", "vertical", "horizontal", "vertical"], own.Calls.Skip(4));

        own.Fails = true;
        Layout.MarkDirty(box);
        Engine.Run(frames: 1);
        Assert.Equal(["InvalidOperationException: no width"], TakeLog());
    }

    [Fact]
    public void A_card_grows_with_its_message_until_the_screen_is_full_then_the_message_scrolls()
    {
        RectTransform screen = Make("screen", new Rect(0, 0, 300, 200)), card = Make("card", default, screen);
        screen.SceneObject.Add<ColumnLayout>().Alignment = ChildAlignment.MiddleCenter;
        card.SceneObject.Add<ColumnLayout>().ExpandsWidth = true;
        RectTransform view = Make("view", default, card), message = Make("message", default, view), buttons = Make("buttons", new Rect(0, 0, 50, 30), card);
        Say(card, [200, 200, 0]);
        (message.AnchorMin, message.AnchorMax, message.Pivot) = (Vector2.UnitY, Vector2.One, new Vector2(0.5f, 1));
        var scroll = view.SceneObject.Add<ScrollView>();
        (scroll.Content, scroll.Horizontal) = (message, false);
        view.SceneObject.Add<ScrollLayout>();
        var text = message.SceneObject.Add<LayoutElement>();
        foreach ((float wanted, float seen) in ((float, float)[])[(60, 60), (1000, 170), (90, 90)])
        {
            text.PreferredHeight = wanted;
            Engine.Run(frames: 1);
            Assert.Equal((200, MathF.Round(view.Size.Y, 2), new Vector2(200, wanted)), (view.Size.X, seen, message.Size));
            Assert.Equal((seen + 30, 30), (MathF.Round(card.Size.Y, 2), buttons.Size.Y));
            Assert.Equal((200 - seen - 30) / 2, PlaceOf(buttons).Y, 0.01f);
            if (seen == wanted) continue;
            scroll.NormalizedPosition = new Vector2(0, 0.5f);
            text.PreferredHeight++;
            Engine.Run(frames: 1);
            Assert.Equal((wanted - seen) / 2, message.AnchoredPosition.Y, 0.01f);
        }
    }

    private static void Say(RectTransform element, float[] width)
    {
        if (width.All(size => size < 0)) return;
        var said = element.SceneObject.Add<LayoutElement>();
        (said.MinWidth, said.PreferredWidth, said.FlexibleWidth) = (width[0], width[1], width[2]);
    }

    /// <summary>Something like a text: it wants a line for 40 letters, and becomes higher where there is less room.</summary>
    private sealed class Text : LayoutComponent, ILayoutElement
    {
        private Vector2 _wanted;

        public float Length
        {
            get;
            set
            {
                field = value;
                SetDirty();
            }
        } = 40;

        public void Measure(Axis axis)
        {
            if (axis == Axis.Horizontal) _wanted.X = Math.Min(Length, 40);
            else _wanted.Y = Length > 40 ? 40 : 20;
        }

        public float MinSize(Axis axis) => -1;

        public float PreferredSize(Axis axis) => _wanted[(int)axis];

        public float FlexibleSize(Axis axis) => -1;
    }

    private sealed class OwnSize : UIElement, ILayoutController
    {
        public List<string> Calls { get; } = [];

        public bool Fails { get; set; }

        public void SetLayoutHorizontal()
        {
            if (Fails) throw new InvalidOperationException("no width");
            Calls.Add("horizontal");
            RectTransform.SetSize(Axis.Horizontal, 50);
        }

        public void SetLayoutVertical() => Calls.Add("vertical");

        protected override void WhenEnabled() => SetDirty();

        protected override void WhenResized() => Calls.Add("resized");

        private void SetDirty() => Layout.MarkDirty(RectTransform);
    }
}
