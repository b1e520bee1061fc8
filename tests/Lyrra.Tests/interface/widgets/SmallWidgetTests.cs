/*
 * Checks small widgets one at a time, each built from JSON or assembled in code, by giving them
 * input and reading back the state they leave. Input is given by calling the handlers of a widget
 * or raising its events directly, in the order in which a user would cause them. Where a widget
 * works over time, the engine runs a few frames between the input and the check; where it must
 * react at once, no frame is run.
 */
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Corvane.UI.VisualElements;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Particles;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

/// <summary>The small pieces that screens and scenes are built with.</summary>
public sealed class SmallWidgetTests : WidgetTest
{
    [Fact]
    public void A_button_grows_while_it_is_pressed_however_short()
    {
        var button = Make(""" "rect": {}, "components": { "ButtonAnimation": { "animation": "ExpandBig", "playClickSound": false } } """).Get<ButtonAnimation>()!;
        var data = new PointerData();
        button.OnPointerDown(data);
        Engine.Run(frames: 10);
        Assert.Equal(new Vector3(1.2f, 1.2f, 1), button.Transform.LocalScale);
        button.OnPointerExit(data);
        Engine.Run(frames: 10);
        Assert.Equal(Vector3.One, button.Transform.LocalScale);
        // Entering and letting go without a press must not leave the button enlarged.
        button.OnPointerEnter(data);
        button.OnPointerUp(data);
        Engine.Run(frames: 10);
        Assert.Equal(Vector3.One, button.Transform.LocalScale);
        button.OnPointerDown(data);
        Engine.Run(frames: 3);
        // The press is cut off after three frames. The scale is checked without another frame, so
        // switching the button off has to reset it at once; otherwise it could reappear enlarged.
        button.SceneObject.SetActive(false);
        Assert.Equal(Vector3.One, button.Transform.LocalScale);
    }

    [Theory]
    [InlineData(100, 100, 100, 100), InlineData(400, 100, 200, 50), InlineData(50, 200, 25, 100)]
    public void A_picture_fits_into_the_room_that_the_row_gave_it(int width, int height, float expectedWidth, float expectedHeight)
    {
        // The row gives its only child the full 200x100. The picture is scaled by the smaller of
        // the two ratios: 400x100 by min(200 / 400, 100 / 100) = 0.5 to 200x50, and 50x200 by
        // min(4, 0.5) to 25x100.
        SceneObject row = Make("""
            "rect": {}, "components": { "Canvas": {} }, "children": [ { "rect": { "size": [200, 100] }, "components": { "RowLayout": { "expandsWidth": true, "expandsHeight": true } }, "children": [ { "rect": {}, "components": { "RawImage": {}, "ConstrainedImage": {} } } ] } ]
            """);
        var image = row.GetBelow<ConstrainedImage>()!;
        image.Initialize();
        image.SceneObject.Get<RawImage>()!.Texture = new Texture(new Picture(width, height));
        // The row is switched off before the picture is constrained, so that it can't stretch it
        // to the whole room again.
        row.GetBelow<RowLayout>()!.Enabled = false;
        image.Constrain();
        Assert.Equal(new Vector2(expectedWidth, expectedHeight), ((RectTransform)image.Transform).Size);
    }

    [Fact]
    public void Sizes_follow_the_room_around()
    {
        SceneObject made = Make("""
            "rect": {}, "components": { "Canvas": {} }, "children": [ { "rect": { "size": [200, 100] }, "children": [
              { "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1], "offsetMin": [10, 10], "offsetMax": [-10, -10] }, "components": { "RelativeSizeTransform": {} } },
              { "id": "matched", "rect": { "size": [10, 10] } } ] },
              { "rect": { "size": [500, 50] }, "components": { "RectTransformMatcher": { "target": "#matched", "widthSettings": { "constrainToParent": false, "maxSize": 300 }, "heightSettings": { "minSize": 120 } } } } ]
            """);
        Engine.Run(frames: 2);
        var relative = (RectTransform)made.Transform.Children[0].Children[0];
        // The fixed margins have become shares of the parent, 10 / 200 = 0.05 and 10 / 100 = 0.1,
        // and the offsets are gone, so the margins now scale with it.
        Assert.Equal((new Vector2(0.05f, 0.1f), new Vector2(0.95f, 0.9f), Vector2.Zero), (relative.AnchorMin, relative.AnchorMax, relative.OffsetMin));
        // The target takes the 500x50 of the matching element within the limits: the width is cut
        // to 300 and the height raised to 120.
        Assert.Equal(new Vector2(300, 120), ((RectTransform)made.Transform.Children[0].Children[1]).Size);
        // The values agree with 8 for every 160, halves rounded to the even number: 250 gives 12.5
        // and so 12, 270 gives 13.5 and so 14.
        Assert.Equal([8, 12, 14], new[] { 160f, 250, 270 }.Select(DragThresholdTweaker.ThresholdFor));
    }

    [Theory]
    [InlineData(ObjectTracker.Mode.SnapToPosition, 0, true), InlineData(ObjectTracker.Mode.SnapToOrientation, 90, false)]
    [InlineData(ObjectTracker.Mode.SnapXZAxisAndPosition, 90, true), InlineData(ObjectTracker.Mode.SnapYZAxisAndPosition, 90, true)]
    [InlineData(ObjectTracker.Mode.SnapXYAxisAndPosition, 90, true), InlineData(ObjectTracker.Mode.LookAt, 45, false)]
    public void A_tracker_follows_the_place_or_the_turn_of_its_target(ObjectTracker.Mode mode, float turn, bool isThere)
    {
        SceneObject target = Engine.Scenes.Create("target"), above = Engine.Scenes.Create("above");
        // The scaled parent tells world from local places: (4, 0, 4) written as a local position
        // would end up at (12, 0, 12).
        above.Transform.LocalScale = new Vector3(3, 3, 3);
        var tracker = Engine.Scenes.Create("tracker").Add<ObjectTracker>();
        tracker.Transform.SetParent(above.Transform);
        (tracker.target, tracker.mode, tracker.TrackVisibility) = (target, mode, true);
        var particles = tracker.SceneObject.Add<ParticleSystem>();
        (target.Transform.Position, target.Transform.Rotation, target.Transform.LocalScale) = (new(4, 0, 4), Rotation.FromEuler(new(0, 90, 0)), new(2, 1, 1));
        Engine.Run(frames: 2);
        // The target is turned by 90 degrees, which the snapping modes copy unless they take the
        // position only. Looking at (4, 0, 4) from the origin is a turn of 45.
        Assert.Equal(turn, Rotation.ToEuler(tracker.Transform.Rotation).Y, 0.1f);
        // A tracker that only turns stays at the origin, so its distance is the length of the
        // target's position.
        Assert.Equal(isThere ? 0 : target.Transform.Position.Length(), Vector3.Distance(tracker.Transform.Position, target.Transform.Position), 0.01f);
        // The target's visibility carries over to the particles of the tracker, one frame later
        // and in both directions.
        target.SetActive(false);
        Engine.Run(frames: 1);
        Assert.False(particles.IsPlaying);
        target.SetActive(true);
        Engine.Run(frames: 1);
        Assert.True(particles.IsPlaying);
    }

    [Fact]
    public void One_of_several_texts_is_chosen()
    {
        SceneObject made = Make("""
            "rect": {}, "components": { "Canvas": {}, "RadioButtonGrid": { "template": "#button:Toggle", "rowLength": 3, "choices": ["a", "b", "c", "d", "e", "f", "g"] } },
              "children": [ { "id": "button", "active": false, "rect": {}, "components": { "Image": {}, "Toggle": {} } } ]
            """);
        var grid = made.Get<RadioButtonGrid>()!;
        var told = new List<int>();
        grid.OnChange.Add(told.Add);
        Engine.Run(frames: 2);
        // Seven choices in rows of three leave one for the last row. Nothing is chosen at first,
        // which is -1.
        Assert.Equal(("3 3 1", -1, ""), (Rows(), grid.Value, On()));
        // The second click on 4 changes nothing and is not told. The buttons are looked up anew
        // for each click.
        foreach (int clicked in new[] { 4, 4, 1 }) Buttons()[clicked].OnPointerClick(new PointerData());
        Assert.Equal(("1", "4 1"), (On(), string.Join(' ', told)));
        // There is no ninth index among seven choices, so no button stays on. A row length of 0 is
        // treated as 1, and the frame after it lets the rows be built again.
        grid.SetSilently(9);
        grid.RowLength = 0;
        Engine.Run(frames: 1);
        Assert.Equal(("1 1 1 1 1 1 1", ""), (Rows(), On()));

        List<Toggle> Buttons() => [.. made.Transform.Children.SelectMany(static row => row.Children).Select(static button => button.SceneObject.Get<Toggle>()!)];
        string On() => string.Join(' ', Buttons().Index().Where(static button => button.Item.Value).Select(static button => button.Index));
        // The template is a child of the grid too, so rows are picked by their name.
        string Rows() => string.Join(' ', made.Transform.Children.Where(static child => child.Name == "Row").Select(static row => row.Children.Count));
    }

    [Fact]
    public void The_back_key_of_a_keyboard_on_the_screen_takes_no_text_away()
    {
        SceneObject made = Make(""" "rect": {}, "components": { "InputField": {}, "AndroidInputBackButtonFix": { "inputField": "#field:InputField" } }, "id": "field" """);
        var field = made.Get<InputField>()!;
        Engine.Run(frames: 1);
        (string Text, bool IsCancelled, string After)[] edits = [("a", true, "a"), ("ab", false, "ab"), ("", true, "ab"), ("abc", false, "abc")];
        foreach ((string text, bool isCancelled, string after) in edits)
        {
            field.Text = text;
            // The status is raised before the end of the edit, so the widget knows by then whether
            // the keyboard was cancelled.
            field.OnKeyboardStatus.Raise(isCancelled ? KeyboardStatus.Canceled : KeyboardStatus.Done);
            field.OnEndEdit.Raise(field.Text);
            Assert.Equal(after, field.Text);
        }
    }
}
