using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class WidgetHelperTests : EngineTest
{
    [Fact]
    public void Texts_are_written_where_a_label_is()
    {
        MeshTextUI label = Create<MeshTextUI>();
        label.SceneObject.SetActive(false);
        var texts = new List<string>();
        foreach (object? value in new object?[] { @"a\nbc", "a\nb", 7, null })
        {
            GuiHelper.SetLabelText(label.SceneObject, value);
            texts.Add(label.Text);
        }

        Assert.Equal(["a\nbc", "a\nb", "7", ""], texts);
        var shown = new List<string>();
        foreach (string? text in new[] { "on", null, "" })
        {
            label.SetGameObjectActiveWithText(text);
            shown.Add($"{label.SceneObject.IsActive} {label.Text}");
        }

        Assert.Equal(["True on", "False on", "True "], shown);
        foreach (int number in new[] { 99_999, 100_000, 99_999_999, 100_000_000, -123_456 })
        {
            UIHelpers.SetShortFormatInt(label, number);
            shown.Add(label.Text);
        }

        Assert.Equal("99999 100K 99999K 100M -123456", string.Join(' ', shown.Skip(3)));
    }

    [Fact]
    public void Conditions_come_back_and_dead_targets_count_as_off()
    {
        Image image = Create<Image>();
        for (int life = 0; life < 2; life++)
        {
            bool isAlive = image.IsAlive;
            Rows.AreEqual(
                (isAlive, GuiHelper.ActivateIf(image, true)), (true, GuiHelper.DeactivateIf(image, true)), (isAlive, GuiHelper.EnableIf(image, true)),
                (!isAlive, GuiHelper.DisableIf(image, false)), (true, GuiHelper.IsNullOrDeactivated(image)), (isAlive, image.Enabled));
            image.SceneObject.DestroyNow();
        }
    }

    [Fact]
    public void Colours_keep_their_bytes_and_opacity()
    {
        Image image = Create<Image>();
        image.Colour = new Colour(1, 1, 1, 0.3f);
        image.SetColor("ff0000ee", keepAlpha: true);
        Assert.Equal(new Colour(1, 0, 0, 0.3f), image.Colour);
        image.SetColor("");
        ColorUtils.SetColor(image, 0, 1, 0, 0.5f);
        Rows.AreEqual(
            (new Colour(0, 1, 0, 0.5f), ColorUtils.GetColor(image)), (Colour.White, ColorUtils.GetColor((Slider?)null)),
            ((byte)128, GuiHelper.ToColor32(new CVColor(0.5, 0, 0, 0)).R), ((byte)127, ColorUtils.ToColor32(new Colour(0.5f, 0, 0)).R),
            ((byte)50, GuiHelper.ToColor32(new CVColor(1.2, 0, 0, 0)).R), ((byte)231, ColorUtils.ToColor32(new Colour(-0.1f, 0, 0)).R));
        Rows.Fail(
            ("ArgumentOutOfRangeException start", () => UIHelpers.HexToColor("ff")), ("FormatException", () => UIHelpers.HexToColor("#ff0000")));
    }

    [Theory]
    [InlineData(200, 1000, 0.25f, 400, 0.75f)]
    [InlineData(200, 1000, 0.25f, 4000, 1)]
    [InlineData(200, 1000, 0.25f, -4000, 0)]
    [InlineData(200, 200, 0, 50, 0)]
    [InlineData(200, 100, 0, 50, 0)]
    public void A_view_finds_how_far_to_scroll(float width, float contentWidth, float from, float way, float to)
    {
        ScrollView view = Create<ScrollView>();
        view.Content = Create<Image>().RectTransform;
        view.Content.SetParent(view.Transform, keepWorld: false);
        (view.RectTransform.SizeDelta, view.Content.SizeDelta) = (new Vector2(width, 100), new Vector2(contentWidth, 100));
        view.NormalizedPosition = new Vector2(from, 0);
        RectTransform target = Create<Image>().RectTransform;
        target.Position = view.Transform.Position + new Vector3(way, 30, 0);
        Vector2 found = view.GetTargetNormalizedPosition(target);
        Assert.Equal((to, view.NormalizedPosition.Y), (MathF.Round(found.X, 4), found.Y));
    }

    [Fact]
    public void Anchors_are_put_on_corners_where_the_parent_has_a_size()
    {
        RectTransform parent = Create<Image>().RectTransform, child = Create<Image>().RectTransform;
        parent.SizeDelta = new Vector2(200, 0);
        child.SetParent(parent, keepWorld: false);
        (child.SizeDelta, child.AnchoredPosition) = (new Vector2(100, 40), new Vector2(50, 10));
        Rect before = child.Rect;
        child.SetAnchorsToCorners();
        Assert.Equal((before, new Vector2(0.5f, 0.5f), new Vector2(1, 0.5f)), (child.Rect, child.AnchorMin, child.AnchorMax));
        parent.SizeDelta = new Vector2(400, 0);
        Assert.Equal(new Vector2(200, 40), child.Size);
        child.SetAnchorsToFill();
        Assert.Equal(parent.Rect, child.Rect);
    }

    [Fact]
    public void Popups_lie_towards_the_middle_of_the_screen()
    {
        new SceneObject("ui").Add<UIManager>();
        Transform control = Create<Image>().Transform;
        var (middleX, middleY) = (Stage.Device.Screen.Width / 2, Stage.Device.Screen.Height / 2);
        foreach ((int x, int y, AnchorPresets anchor, PivotPresets inverse) in new[]
        {
            (0, 0, AnchorPresets.TopRight, PivotPresets.BottomLeft), (-1, 1, AnchorPresets.BottomRight, PivotPresets.TopLeft),
            (1, 0, AnchorPresets.TopLeft, PivotPresets.BottomRight), (1, 1, AnchorPresets.BottomLeft, PivotPresets.TopRight),
        })
        {
            control.Position = new Vector3(middleX + x, middleY + y, 0);
            AnchorPivotPair pair = control.GetAnchorPivot(), other = control.GetAnchorPivot(true);
            Assert.Equal((anchor, (int)anchor, anchor, inverse), (pair.Anchor, (int)pair.Pivot, other.Anchor, other.Pivot));
        }
    }

    [Fact]
    public void Containers_use_their_widgets_again()
    {
        // Each widget holds another one of its kind, as a button with a button in it does.
        SceneObject template = SceneObject.CreateTemplate("item", rectangle: true);
        template.Add<Image>();
        SceneObject.CreateTemplate("inner", rectangle: true, template).Add<Image>();
        Transform container = new SceneObject("list", rectangle: true).Transform;
        new SceneObject("title", rectangle: true).Transform.SetParent(container);
        foreach (int count in new[] { 5, 3, 5, 0, 6 })
        {
            List<Image> shown = UIHelpers.SetupContainer(
                template.Get<Image>()!, container, Enumerable.Range(0, count), (image, number) => image.SceneObject.Name = $"{number}");
            Assert.Equal(count, shown.Count);
            Assert.Equal(
                string.Join(' ', Enumerable.Range(0, count).Select(number => $"{number}").Prepend("title")),
                string.Join(' ', container.Children.Where(child => child.SceneObject.IsActive).Select(child => child.Name)));
        }

        Assert.Equal(7, container.Children.Count);
        var left = new List<int>();
        UIHelpers.SetupContainer<Image, int>(template.Get<Image>()!, container, null, null, (index, _) => left.Add(index));
        Assert.Equal([1, 2, 3, 4, 5, 6], left);

        // Whoever fills the widgets may change the data.
        List<int> data = [1, 2, 3];
        Assert.Equal(3, UIHelpers.SetupContainer(template.Get<Image>()!, container, data, (_, number) => data.Remove(number)).Count);
    }

    [Fact]
    public void Clicks_and_presses_run_their_actions()
    {
        SceneObject button = Create<Image>().SceneObject;
        var log = new List<string>();
        UIHelpers.AddTooltip(button, "old", null, () => log.Add("old"));
        UIHelpers.AddTooltip(button, "title", null, () => log.Add("click"));
        UIHelpers.AddLongPress(button, () => log.Add("press"), () => log.Add("long"));
        PointerEvents.Send<IClickHandler>(button, new PointerData(), (handler, data) => handler.OnPointerClick(data));
        foreach (int frames in new[] { 5, 30 })
        {
            PointerEvents.Send<IDownHandler>(button, new PointerData(), (handler, data) => handler.OnPointerDown(data));
            Engine.Run(frames);
            PointerEvents.Send<IUpHandler>(button, new PointerData(), (handler, data) => handler.OnPointerUp(data));
        }

        Assert.Equal(["click", "press", "long"], log);
    }

    [Fact]
    public void Badges_show_counts_and_hide_without_one()
    {
        int count = 120;
        PipNotificationWidget template = SceneObject.CreateTemplate("pip", rectangle: true).Add<PipNotificationWidget>();
        template.Value = template.SceneObject.Add<MeshTextUI>();
        new SceneObject("ui").Add<UIManager>().Pip = template;
        PipNotificationWidget pip = UIHelpers.AddPipNotification(Create<Image>(), () => count, xOffset: 4);
        Assert.Equal(("99+", true, new Vector2(4, 0)), (pip.Value!.Text, pip.SceneObject.IsActive, ((RectTransform)pip.Transform).AnchoredPosition));
        count = 0;
        pip.Refresh();
        Assert.False(pip.SceneObject.IsActive);
    }

    private static T Create<T>() where T : Component => new SceneObject(typeof(T).Name, rectangle: true).Add<T>();
}
