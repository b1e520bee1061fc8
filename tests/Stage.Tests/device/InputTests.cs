using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.Device;
using Stage.Input;
using Stage.Platform;
using Xunit;
using static Stage.Platform.PlatformEventKind;

namespace Stage.Tests.Input;

public class InputTests : EngineTest
{
    [Fact]
    public void Clicks_between_two_frames_are_seen_one_change_after_the_other()
    {
        Send(new(PointerMoved, 0, 10, 10), new(ButtonDown, 0, 20, 10), new(ButtonUp, 0, 30, 10),
            new(ButtonDown, 0, 40, 10), new(Wheel, 0, 0, 1));
        Assert.Equal((true, true, false, 20), (Mouse.IsHeld(0), Mouse.WentDown(0), Mouse.WentUp(0), Mouse.Position.X));
        Touch first = Touches.All[0];
        Assert.Equal((TouchPhase.Began, 1), (first.Phase, Touches.Count));

        Send();
        Assert.Equal((false, false, true, 30), (Mouse.IsHeld(0), Mouse.WentDown(0), Mouse.WentUp(0), Mouse.Position.X));
        Assert.Equal((first.Id, TouchPhase.Ended, new Vector2(10, 0)), (Touches.All[0].Id, Touches.All[0].Phase, Touches.All[0].Delta));
        Assert.Equal((0, 0), (Touches.Count, Mouse.Wheel.Y));

        Send();
        Assert.Equal((true, 40, 1), (Mouse.WentDown(0), Mouse.Position.X, Mouse.Wheel.Y));
        Assert.NotEqual(first.Id, Assert.Single(Touches.All.ToArray()).Id);
        Send();
        Assert.Equal((true, false, 0), (Mouse.IsHeld(0), Mouse.WentDown(0), Mouse.Wheel.Y));
    }

    [Fact]
    public void A_finger_that_comes_back_under_its_number_is_another_touch()
    {
        Send(new(FingerDown, 7, 100, 100), new(FingerMoved, 7, 104, 100));
        Assert.Equal((TouchPhase.Began, new Vector2(100, 100)), (Touches.All[0].Phase, Touches.All[0].Position));
        Send(new PlatformEvent(FingerMoved, 7, 110, 100));
        Touch touch = Touches.All[0];
        Assert.Equal((TouchPhase.Moved, new Vector2(110, 100), new Vector2(10, 0)), (touch.Phase, touch.Position, touch.Delta));
        Assert.Equal((new Vector2(100, 100), 1 / 60f), (touch.StartPosition, touch.StartTime));
        Send();
        Assert.Equal(TouchPhase.Stationary, Touches.All[0].Phase);
        Send(new(FingerUp, 7, 110, 100), new(FingerDown, 7, 300, 300), new(FingerCancelled, 7, 300, 300));
        Assert.Equal([TouchPhase.Ended, TouchPhase.Began], Touches.All.ToArray().Select(each => each.Phase));
        Assert.NotEqual(touch.Id, Touches.All[1].Id);
        Send();
        Assert.Equal(TouchPhase.Cancelled, Assert.Single(Touches.All.ToArray()).Phase);
    }

    [Fact]
    public void Without_multi_touch_the_first_finger_counts()
    {
        Touches.AreMultiple = false;
        Send(new(FingerDown, 1, 100, 100), new(FingerDown, 2, 200, 100));
        Assert.Equal(100, Assert.Single(Touches.All.ToArray()).Position.X);
        Send(new(FingerUp, 2, 200, 100), new(FingerUp, 1, 100, 100), new(FingerDown, 2, 200, 100));
        Assert.Equal(1, Touches.Count);
    }

    [Fact]
    public void Losing_the_focus_lets_go_of_everything()
    {
        Send(new(ButtonDown, 0, 10, 10), new(KeyDown, (long)Key.A), new(FocusLost));
        Assert.True(Mouse.IsHeld(MouseButton.Left) && Keyboard.IsHeld(Key.A));
        Send();
        Assert.Equal(TouchPhase.Cancelled, Touches.All[0].Phase);
        Assert.False(Mouse.IsHeld(MouseButton.Left) || Keyboard.IsHeld(Key.A));
        Send(new PlatformEvent(KeyDown, (long)Key.A, X: 1));
        Assert.False(Keyboard.WentDown(Key.A));
    }

    [Fact]
    public void What_is_typed_counts_for_nobody_else()
    {
        Send(new PlatformEvent(KeyDown, (long)Key.Escape));
        Assert.True(Keyboard.WentDown(Key.Escape));
        Send(new PlatformEvent(KeyUp, (long)Key.Escape));

        TextEntry.Begin(new Rect(10, 20, 2, 30));
        Assert.Equal(new Rect(10, 20, 2, 30), Platform.Caret);
        const long function = 0x4000003a;
        Send(new(KeyDown, (long)Key.LeftShift), new(KeyDown, (long)Key.A), new(TextEntered, Text: "A"),
            new(KeyDown, (long)Key.Left), new(KeyDown, (long)Key.Left, X: 1), new(KeyDown, (long)Key.Escape), new(KeyDown, function));
        Keystroke[] strokes = ReadAll();
        Assert.Equal([Key.A, Key.Unknown, Key.Left, Key.Left, Key.Escape], strokes.Select(stroke => stroke.Key));
        Assert.Equal(("A", true), (strokes[1].Text, strokes[2].HasShift));
        Assert.False(Keyboard.WentDown(Key.Escape));
        Assert.True(Keyboard.WentDown((Key)function));

        TextEntry.End();
        Assert.Null(Platform.Caret);
        Send(new PlatformEvent(KeyDown, (long)Key.Escape, X: 1));
        Assert.False(Keyboard.WentDown(Key.Escape));
    }

    [Fact]
    public void Keys_pressed_over_a_draft_are_for_the_input_method()
    {
        TextEntry.Begin(default);
        Send(new(TextDrafted, 0, 1, 5, "かな"), new(KeyDown, (long)Key.Enter));
        Assert.Equal(("かな", 1..2, 0), (TextEntry.Draft, TextEntry.DraftSelection, ReadAll().Length));
        Send(new(TextEntered, Text: "仮名"), new(KeyDown, (long)Key.Backspace));
        Assert.Equal(("", 2), (TextEntry.Draft, ReadAll().Length));
    }

    [Fact]
    public void Pointers_are_in_pixels_of_the_simulated_device()
    {
        Screen.Simulated = SimulatedDevices.Find("Phone");
        Screen.Orientation = ScreenOrientation.Portrait;
        Assert.Equal(new Rect(0, 63, 1080, 1794), Screen.SafeArea);
        foreach ((int width, int height) in ((int, int)[])[(800, 600), (300, 900)])
        {
            Platform.Resize(width, height);
            Send(new PlatformEvent(PointerMoved, 0, Screen.Area.Centre.X, Screen.Area.Centre.Y));
            Assert.Equal(new Vector2(540, 960), Mouse.Position);
        }

        Assert.True(SimulatedDevices.Find("600x1024") is { Width: 600, Height: 1024 });
        Assert.Null(SimulatedDevices.Find("0x5"));
    }

    private static Keystroke[] ReadAll()
    {
        var strokes = new List<Keystroke>();
        while (TextEntry.TryRead(out Keystroke stroke)) strokes.Add(stroke);
        return [.. strokes];
    }

    private void Send(params PlatformEvent[] events)
    {
        foreach (PlatformEvent happened in events) Platform.Send(happened);
        Engine.Run(frames: 1);
    }
}
