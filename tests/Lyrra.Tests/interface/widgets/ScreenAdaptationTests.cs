/*
 * Checks widgets against screens and windows of given shapes: each test sets up a simulated device
 * or a window size, builds a widget from a JSON description, runs some frames and compares the
 * resulting sizes, anchors or states. The simulated screen, its orientation and the window size
 * are static state of the engine, so a test has to set them before the frames whose result it
 * reads. Most layout tests get their element from MakeInCanvas, whose canvas is 1000 units high at
 * any resolution, and write its place with See as text in those units. That makes the expected
 * strings computable by hand: units are pixels times 1000 divided by the screen's height.
 */
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Praxel;
using CV.UI;
using Stage;
using Stage.Device;
using Stage.Input;
using Stage.Text;
using Stage.UI;
using Xunit;
using static Stage.Device.ScreenOrientation;

namespace Lyrra.Tests.Presentation;

/// <summary>Elements that follow the shape of the screen, or keep clear of its edges.</summary>
public sealed class ScreenAdaptationTests : WidgetTest
{
    /// <summary>
    /// The safe rectangle starts at 63 and is 1794 high, so of 1920 pixels it leaves 63 free at
    /// either end and nothing at the sides. Only portrait has an entry.
    /// </summary>
    private static readonly SimulatedDevice _phone = new("Phone", 1080, 1920, 420) { SafeAreas = new Dictionary<ScreenOrientation, Rect> { [Portrait] = new(0, 63, 1080, 1794) } };

    /// <summary>The canvas is 1000 units high: 63 pixels are 32.8 units.</summary>
    [Theory]
    [InlineData("", "0,32.8 562.5x934.4")]
    [InlineData(""" "left": "Extents", "minLeft": 20, "minTop": 50 """, "20,32.8 542.5x917.2")]
    [InlineData(""" "top": "Free", "right": "Free", "minLeft": 5 """, "5,32.8 100x50")]
    [InlineData(""" "bottom": "Free", "left": "Free" """, "462.5,917.2 100x50")]
    [InlineData(""" "counterSafe": true """, "0,-32.8 562.5x1065.6")]
    public void An_element_keeps_clear_of_what_covers_the_screen(string fields, string expected)
    {
        // With two dollar signs, three braces are one literal brace around an interpolated value,
        // so the fields land inside the component's own JSON object. The widths and heights
        // expected follow from 1080x1920 pixels being 562.5x1000 units. A margin counts only where
        // it exceeds the covered strip: minTop 50 beats 32.8 and leaves 1000 - 32.8 - 50 = 917.2.
        // A Free side lets the element keep its 100x50 and hold on to the opposite side, and
        // counterSafe grows it past both ends, 1000 + 2 * 32.8 = 1065.6.
        RectTransform element = MakeInCanvas($$""" "SafeAreaRectTransformAdjuster": { {{fields}} } """);
        // The element settles in the plain window first, so the frame after the switch shows that
        // it reacts to a change and not just to its start.
        Engine.Run(frames: 2);
        (Screen.Simulated, Screen.Orientation) = (_phone, Portrait);
        Engine.Run(frames: 1);
        Assert.Equal((0, 0, 63, 63), ScreenUtility.SafeOffset);
        Assert.Equal(expected, See(element));
        // Back in a window it fills that again, in the same frame.
        Screen.Simulated = null;
        Engine.Run(frames: 2);
        // Only the case without fields fills its parent completely; the others keep margins or
        // their own size.
        if (fields.Length == 0) Assert.Equal(((RectTransform)element.Parent!).Size, element.Size);
    }

    [Fact]
    public void A_profile_knows_its_device_better_than_the_system()
    {
        // The portrait border takes 80 pixels off the top and 40 off the bottom, unlike the
        // system's 63 and 63, so the anchors reveal which of the two sources is in use.
        Write("profile.json", """{ "data": "SafeAreaProfile", "fields": { "deviceModelNames": ["Phone"], "portraitBorder": [0, 0, 80, 40], "landscapeLeftBorder": [100, 0, 0, 0] } }""");
        RectTransform element = MakeInCanvas(""" "SafeAreaController": { "profiles": ["profile"] }, "SafeAreaRectTransform": {} """);
        var controller = element.SceneObject.Get<SafeAreaController>()!;
        Engine.Run(frames: 2);
        // The window is not a device that the profile names, so the system's area is the fallback.
        Assert.Equal("System-Reported", controller.currentSafeArea!.ToString());
        (Screen.Simulated, Screen.Orientation) = (_phone, Portrait);
        Engine.Run(frames: 2);
        // These are still the system's numbers, 63 / 1920 = 0.0328 and 1857 / 1920 = 0.9672: a
        // changed device moves the anchors by itself, but the profile is not looked up again until
        // detection is asked for.
        Assert.Equal("0,0.0328 1,0.9672", Anchors());

        // Detection picks the source and the next call applies it to the elements. The anchors
        // become 40 / 1920 = 0.0208 and 1840 / 1920 = 0.9583.
        controller.UpdateDetectedSafeAreaSource();
        controller.UpdateSafeAreaRects();
        Assert.Equal(("profile (1080x1920)", "0,0.0208 1,0.9583"), (controller.currentSafeArea.ToString(), Anchors()));
        // From here on the vertical anchors stay at 0 and 1. In landscape the long side is the
        // width, so the left border gives 100 / 1920 = 0.0521; without the override portrait
        // applies again, which has no border at the sides.
        element.SceneObject.Get<SafeAreaRectTransform>()!.sides = SafeAreaSides.Horizontal;
        controller.SetOverrideSafeArea(controller.currentSafeArea, LandscapeLeft);
        Assert.Equal("0.0521,0 1,1", Anchors());
        controller.RemoveOverride();
        Assert.Equal("0,0 1,1", Anchors());

        string Anchors() => FormattableString($"{element.AnchorMin.X:0.####},{element.AnchorMin.Y:0.####} {element.AnchorMax.X:0.####},{element.AnchorMax.Y:0.####}");
    }

    [Theory]
    [InlineData(1080, 1920, 420, "Portrait, Small")]
    [InlineData(2400, 1080, 420, "Small, Short, Landscape, Wide")]
    [InlineData(2048, 1536, 264, "Large, Short, Landscape, Narrow")]
    public void Objects_are_shown_on_the_screens_that_they_are_made_for(int width, int height, int density, string expected)
    {
        // One object is made for each value of the enum and tied to it, so the objects left active
        // spell out how the manager has classified the screen.
        ShowByScreenManager.Targets[] kinds = [.. System.Enum.GetValues<ShowByScreenManager.Targets>()];
        SceneObject[] objects = [.. kinds.Select(kind => new SceneObject(kind.ToString()))];
        (Screen.Simulated, Screen.Orientation) = (new SimulatedDevice("Device", System.Math.Min(width, height), System.Math.Max(width, height), density), width > height ? LandscapeLeft : Portrait);
        var manager = new SceneObject("manager").Add<ShowByScreenManager>();
        manager.controlledObjects = [.. kinds.Select((kind, i) => new ShowByScreenManager.ControlledObject { targets = kind, element = objects[i] })];
        Engine.Run(frames: 1);
        manager.Adjust();
        // Aggregate has no seed and throws on an empty sequence, so a manager that hides
        // everything fails here and not at the comparison.
        ShowByScreenManager.Targets shown = kinds.Where((_, i) => objects[i].IsActive).Aggregate((all, kind) => all | kind);
        // Parse combines the comma-separated names into flags. Narrow is added for upright
        // screens, so the first case really expects Portrait, Small and Narrow.
        Assert.Equal(System.Enum.Parse<ShowByScreenManager.Targets>(expected) | (width < height ? ShowByScreenManager.Targets.Narrow : 0), shown);
    }

    [Theory]
    [InlineData(1600, 900, false, 1)]
    [InlineData(1200, 900, false, 0)]
    [InlineData(1350, 900, false, 0.375f)]
    [InlineData(1350, 900, true, 0.625f)]
    public void A_canvas_follows_the_height_of_wide_screens(int width, int height, bool isFlipped, float expected)
    {
        (Screen.Simulated, Screen.Orientation) = (new SimulatedDevice("Device", height, width, 96), LandscapeLeft);
        // The weight runs linearly from 0 at 4:3 to 1 at 16:9. For 1350x900 the aspect is 1.5, and
        // (1.5 - 1.3333) / (1.7778 - 1.3333) = 0.375; flipped it is 1 - 0.375 = 0.625.
        SceneObject made = Make($$""" "rect": {}, "components": { "Canvas": {}, "CanvasScaler": {}, "CanvasScaleWeightByAspect": { "flipWeight": {{(isFlipped ? "true" : "false")}} } } """);
        Engine.Run(frames: 1);
        Assert.Equal(expected, made.Get<CanvasScaler>()!.Match, 0.0001f);
    }

    /// <summary>Scripts go on with what isn't a matter of the window, such as a scale.</summary>
    [Fact]
    public void An_element_has_another_form_in_tall_windows()
    {
        // The ordinary form differs from the tall one in place, size, font size and padding, so a
        // value that is not switched, or not put back, shows up in the list.
        RectTransform element = MakeInCanvas("""
            "MeshTextUI": { "fontSize": 30 }, "ColumnLayout": { "padding": [1, 2, 3, 4] },
            "TallForm": { "rect": { "anchorMin": [0, 0], "anchorMax": [1, 0], "pivot": [0.5, 0], "size": [-20, 80] }, "fontSize": 28, "padding": [5, 5, 5, 5] }
            """);
        List<string> seen = [];
        // The square window already counts as tall while 4:3 does not. The last size repeats the
        // first to prove that the ordinary form is restored.
        foreach ((int width, int height) in ((int, int)[])[(1280, 720), (1024, 768), (768, 768), (500, 1000), (1280, 720)])
        {
            Platform.Resize(width, height);
            Engine.Run(frames: 1);
            seen.Add(FormattableString($"{See(element)} {element.SceneObject.Get<MeshText>()!.FontSize} {element.SceneObject.Get<ColumnLayout>()!.Padding.Left} {element.LocalScale.X}"));
            // The scale is changed after it was recorded, so the first entry has 1 and all later
            // ones have 2. If switching forms put back a stored scale, one of them would read 1.
            element.LocalScale = new Vector3(2);
        }

        Assert.Equal(["838.9,475 100x50 30 1 1", "616.7,475 100x50 30 1 2", "10,0 980x80 28 5 2", "10,0 480x80 28 5 2", "838.9,475 100x50 30 1 2"], seen);
        // Of the missing font.
        TakeLog();
    }

    [Theory]
    [InlineData(1280, 720, 40, "388.9,0 1000x40")]
    [InlineData(1280, 1024, 40, "0,0 1250x374")]
    [InlineData(500, 1000, 40, "0,0 500x374")]
    [InlineData(500, 1000, 600, "0,0 500x600")]
    public void A_sheet_fills_what_a_tall_stage_leaves(int width, int height, int content, string expected)
    {
        Platform.Resize(width, height);
        // At 1280x720 the canvas is 1777.8 units wide, and the sheet keeps its preferred 1000 in
        // the middle: (1777.8 - 1000) / 2 = 388.9. At 1280x1024 and 500x1000 it takes the full
        // width, 1250 or 500, and is 374 high unless its content needs more, as with 600.
        SceneObject made = Make($$"""
            "rect": {}, "components": { "Canvas": {}, "CanvasScaler": { "referenceSize": [1000, 1000], "match": 1 }, "ColumnLayout": { "alignment": "BottomCenter" } }, "children": [
              { "rect": {}, "components": { "ColumnLayout": {}, "LayoutElement": { "preferredWidth": 1000, "flexibleWidth": 0 }, "TallSheet": {} }, "children": [ { "rect": {}, "components": { "LayoutElement": { "minHeight": {{content}}, "flexibleHeight": 1 } } } ] } ]
            """);
        Engine.Run(frames: 2);
        Assert.Equal(expected, See((RectTransform)made.Transform.Children[0]));
    }

    [Theory]
    [InlineData(0, 1000, 20, 120)]
    [InlineData(500, 1000, 20, 500)]
    [InlineData(0, 90, 20, 90)]
    [InlineData(1200, 1000, 0, 1000)]
    public void An_element_is_as_wide_as_its_label_between_its_limits(float least, float most, float pad, float expected)
    {
        RectTransform element = MakeInCanvas($$""" "MeshTextUI": {}, "TextSizeFitter": { "widthMode": "Preferred", "minWidth": {{least}}, "maxWidth": {{most}}, "padWidth": {{pad}} } """);
        // The font is set before the text is measured; the font size is then scaled so that the
        // label is 100 wide, whatever the font. Padding comes before the limits: 100 + 20 = 120 is
        // cut to 90 or raised to 500. Where the limits contradict each other, 1200 against 1000,
        // the upper one wins.
        var fitter = element.SceneObject.Get<TextSizeFitter>()!;
        (fitter.text!.Font, fitter.text.Text) = (Font, "Wider");
        (fitter.text.FontSize, fitter.targetRectTransform) = (fitter.text.FontSize * 100 / fitter.text.PreferredWidth, element);
        fitter.SetLayoutHorizontal();
        Assert.Equal(expected, element.Size.X, 0.5f);
        // The label was measured before it had a font.
        TakeLog();
    }

    [Fact]
    public void A_text_that_does_not_fit_is_told()
    {
        RectTransform element = MakeInCanvas(""" "MeshTextUI": { "wraps": false, "overflow": "Truncate" } """);
        var label = element.SceneObject.Get<MeshText>()!;
        // Set before the first frame, since a complaint about a missing font would break the
        // expectation of an empty log below.
        label.Font = Font;
        TextFitValidation.SetTextAndCheck(label, "Ok");
        Engine.Run(frames: 3);
        Assert.Empty(TakeLog());
        TextFitValidation.SetTextAndCheck(label, "Datenschutzgrundverordnung");
        Engine.Run(frames: 3);
        // The 100 is the width that MakeInCanvas gives the element.
        Assert.Matches("^Text did not fit: .*: \nWidth:[0-9.]+ vs 100 Truncate:[0-9]+ \nText:\"Datenschutzgrundverordnung\"$", Assert.Single(TakeLog()));
    }

    [Theory]
    [InlineData(30, 5, true)]
    [InlineData(5, 30, false)]
    public void Drags_across_an_inner_view_move_the_outer_one(float x, float y, bool isOuter)
    {
        // The outer view scrolls only sideways and the inner one only up and down, so each drag
        // has one view that can follow it.
        SceneObject made = Make("""
            "rect": { "size": [200, 200] }, "components": { "ScrollView": { "content": "#wide", "vertical": false } }, "children": [
              { "id": "wide", "rect": { "size": [600, 200] }, "children": [
                { "id": "inner", "rect": { "size": [200, 200] }, "components": { "SubScrollView": { "content": "#tall", "horizontal": false } }, "children": [
                  { "id": "tall", "rect": { "size": [200, 800] }, "children": [ { "rect": { "position": [0, 300], "size": [200, 200] } }, { "rect": { "position": [0, -300], "size": [200, 200] } } ] } ] } ] } ]
            """);
        (ScrollView outer, SubScrollView inner) = (made.Get<ScrollView>()!, made.GetBelow<SubScrollView>()!);
        Engine.Run(frames: 1);
        (Vector2 wide, Vector2 tall) = (outer.Content!.AnchoredPosition, inner.Content!.AnchoredPosition);
        var drag = new PointerData { PressPosition = new Vector2(100, 100), Position = new Vector2(100 + x, 100 + y), Button = MouseButton.Left };
        // Only the inner view is given the events, in the order of a real drag. The outer one can
        // move only if the inner view passes them on, which it decides by the longer axis of the
        // way from the press.
        inner.OnPotentialDrag(drag);
        inner.OnBeginDrag(drag);
        inner.OnDrag(drag);
        inner.OnEndDrag(drag);
        Assert.Equal((isOuter, !isOuter), (outer.Content.AnchoredPosition != wide, inner.Content.AnchoredPosition != tall));

        // The second child lies at the bottom of the tall content and the first at its top, which
        // are the normalized positions 0 and 1.
        inner.ScrollToChild((RectTransform)inner.Content.Children[1]);
        Assert.Equal(0, inner.NormalizedPosition.Y);
        inner.ScrollToChild((RectTransform)inner.Content.Children[0]);
        Assert.Equal(1, inner.NormalizedPosition.Y);
        // The outer view is not inside the inner content; this is logged and does not throw.
        inner.ScrollToChild(outer.RectTransform);
        Assert.Equal("Tried to scroll to am item that wasn't present.", Assert.Single(TakeLog()));
    }

    /// <summary>
    /// Numbers are written with a decimal point whatever the culture of the machine, as the
    /// expected strings need.
    /// </summary>
    private static string FormattableString(System.FormattableString text) => System.FormattableString.Invariant(text);

    /// <summary>
    /// Gives the lower left corner, measured from that of the parent, and the size. Pivots cancel
    /// out because the minimum of either rectangle is relative to its own pivot. The scale of the
    /// element is left out, so a scaled element reads the same. The parent must be a RectTransform.
    /// </summary>
    private static string See(RectTransform element)
    {
        Vector2 corner = new Vector2(element.LocalPosition.X, element.LocalPosition.Y) + element.Rect.Min - ((RectTransform)element.Parent!).Rect.Min;
        return FormattableString($"{corner.X:0.#},{corner.Y:0.#} {element.Size.X:0.#}x{element.Size.Y:0.#}");
    }

    /// <summary>
    /// Matching the height alone makes the canvas 1000 units high and 1000 * width / height wide.
    /// The argument is the inside of a JSON object, without its braces; the element starts at
    /// 100x50.
    /// </summary>
    private RectTransform MakeInCanvas(string components) => (RectTransform)Make($$"""
        "rect": {}, "components": { "Canvas": {}, "CanvasScaler": { "referenceSize": [1000, 1000], "match": 1 } }, "children": [
          { "rect": { "size": [100, 50] }, "components": { {{components}} } } ]
        """).Transform.Children[0];
}
