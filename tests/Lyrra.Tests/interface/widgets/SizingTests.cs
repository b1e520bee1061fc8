/*
 * Checks widgets that derive a size or a place from something else: a font size from a height or
 * from several texts, a preferred height from content, an icon's place from a text. The widgets
 * are built from JSON and then either updated by a direct call, which needs no frames, or watched
 * frame by frame where the change is gradual. Inputs are changed between updates to show when a
 * widget recalculates and when it leaves a value alone.
 */
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class SizingTests : WidgetTest
{
    [Fact]
    public void A_font_size_follows_a_height()
    {
        SceneObject made = Make("""
            "rect": { "size": [100, 80] }, "children": [
                { "name": "label", "components": { "MeshTextUI": {}, "FontSizeFitter": { "content": "#", "ratio": 0.5 } } } ]
            """);
        MeshText label = made.GetBelow<MeshText>()!;
        // The ratio applies to the parent's height: 80 * 0.5 = 40, and later 60 * 0.5 = 30.
        FontSizeFitter.UpdateFontSizes(made);
        Assert.Equal(40, label.FontSize);
        // A size set by hand survives the next update because the height is the same as before;
        // only a new height makes the fitter write again.
        label.FontSize = 10;
        FontSizeFitter.UpdateFontSizes(made);
        Assert.Equal(10, label.FontSize);
        ((RectTransform)made.Transform).SizeDelta = new Vector2(100, 60);
        FontSizeFitter.UpdateFontSizes(made);
        Assert.Equal(30, label.FontSize);
    }

    /// <summary>Without any text to measure, the labels keep their size.</summary>
    [Theory]
    [InlineData("Go|Continue the story|", true)]
    [InlineData("|", false)]
    public void Labels_of_a_group_have_one_size(string texts, bool isSized)
    {
        SceneObject made = Make("""
            "rect": {}, "components": { "FontSizeGroup": { "sizedTextBox": "#box:MeshTextUI" } }, "children": [
                { "id": "box", "active": false, "rect": { "size": [100, 30] }, "components": { "MeshTextUI": { "minFontSize": 2, "wraps": false } } } ]
            """);
        var group = made.Get<FontSizeGroup>()!;
        var measuring = made.Transform.Children[0].SceneObject.Get<MeshTextUI>()!;
        // Only the inactive box gets a font. The labels have none, so the texts have to be
        // measured in the box, which is 100x30 and does not wrap.
        measuring.Font = Font;
        // Splitting keeps empty parts: the first case gives three labels, the last without text,
        // and the second gives two empty ones. All start at 50, which is too large for the box, so
        // an unchanged 50 means that nothing was sized.
        List<MeshText> labels = [.. texts.Split('|').Select(text =>
        {
            MeshText label = new SceneObject("label", rectangle: true).Add<MeshTextUI>();
            (label.Text, label.FontSize) = (text, 50);
            group.AddElement(label);
            return label;
        })];
        group.AutoSizeElements();
        float size = labels[0].FontSize;
        Assert.All(labels, label => Assert.Equal(size, label.FontSize));
        // The longest text decides for all, the empty label included. A range is enough, since the
        // exact size depends on the font.
        if (isSized) Assert.InRange(size, 5, 14);
        else Assert.Equal(50, size);
    }

    /// <summary>Each element makes room for what the one inside of it has asked for.</summary>
    [Fact]
    public void Elements_make_room_for_their_content()
    {
        SceneObject made = Make("""
            "rect": {}, "components": { "LayoutElement": {}, "ContentSizeLayoutElement": { "content": "#inner", "contentSizeSource": "LayoutPreferredSize",
                "setPreferredHeight": true, "preferredHeightOffset": 5 } }, "children": [
                { "id": "inner", "components": { "LayoutElement": {}, "ContentSizeLayoutElement": { "content": "#text", "setPreferredHeight": true,
                    "preferredHeightOffset": 20, "minimumPreferredHeight": 100 } }, "children": [ { "id": "text", "rect": { "size": [10, 50] } } ] } ]
            """);
        var text = (RectTransform)made.Transform.Children[0].Children[0];
        var heights = new List<float>();
        foreach (float height in new[] { 50, 150 })
        {
            text.SizeDelta = new Vector2(10, height);
            // One call has to settle both levels, the inner before the outer, or the outer would
            // use a stale height. The offset is added before the minimum applies: 50 + 20 = 70 is
            // raised to 100, and the outer adds 5 for 105. With 150 the minimum no longer matters:
            // 170 and 175.
            ContentSizeLayoutElement.UpdateLayout(made);
            heights.AddRange([made.Transform.Children[0].SceneObject.Get<LayoutElement>()!.PreferredHeight, made.Get<LayoutElement>()!.PreferredHeight]);
        }

        Assert.Equal([100, 105, 170, 175], heights);
    }

    /// <summary>What is around it doesn't jump, and what is in it never moves: it can be pressed at once.</summary>
    [Fact]
    public void A_group_makes_its_room_softly()
    {
        // The card stands on its lower edge and is as high as its content: 100 at first, and 60 +
        // 12 + 8 = 80 more once the group has all its room.
        var card = (RectTransform)Make("""
            "rect": { "size": [200, 0], "pivot": [0.5, 0] }, "components": { "ColumnLayout": { "expandsWidth": true }, "SizeFitter": { "height": "Preferred" } }, "children": [
                { "rect": {}, "components": { "LayoutElement": { "minHeight": 100 } } },
                { "active": false, "rect": {}, "components": { "ButtonLayout": { "padding": [0, 0, 12, 8] }, "CanvasGroup": {}, "SoftEntrance": {} }, "children": [
                    { "rect": {}, "components": { "LayoutElement": { "minHeight": 60 } } } ] } ]
            """).Transform;
        Transform group = card.Children[1];
        group.SceneObject.SetActive(true);
        // The heights begin with the one before the group appeared, so that the first step is
        // checked as well.
        List<float> heights = [100], places = [];
        for (int frame = 0; frame < 20; frame++)
        {
            Engine.Run(1);
            heights.Add(card.Size.Y);
            places.Add(group.Children[0].Position.Y - card.Position.Y);
        }

        // The card may never shrink, and it may grow by at most 16 a frame; taking the 80 at once
        // would fail.
        Assert.All(heights.Zip(heights.Skip(1)), static step => Assert.InRange(step.Second - step.First, 0, 16));
        Assert.Equal((180, 1), (heights[^1], group.SceneObject.Get<CanvasGroup>()!.Alpha));
        // The place in the very first frame is not compared. From the second on, the content has
        // to be where it ends up, although the card is still growing.
        Assert.All(places.Skip(1), place => Assert.Equal(places[^1], place, 0.01f));
    }

    [Theory]
    [InlineData("Right", 45)]
    [InlineData("Left", -35)]
    public void An_icon_stands_at_the_end_of_a_text(string side, float expected)
    {
        SceneObject made = Make($$"""
            "rect": {}, "children": [ { "id": "text", "rect": { "size": [80, 10] }, "components": { "LayoutElement": { "preferredWidth": 60 } } },
                { "rect": { "size": [10, 10] }, "components": { "AnchorToSide": { "target": "#text", "anchorSide": "{{side}}", "updateOnEnable": true } } } ]
            """);
        // No frame is run: updateOnEnable places the icon while it is being built. The box reaches
        // from -40 to 40, and the icon's centre is expected 5 to the right of either edge.
        Assert.Equal(expected, made.Transform.Children[1].LocalPosition.X);
    }
}
