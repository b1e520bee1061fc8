using System.Collections.Generic;
using System.Numerics;
using Stage.Device;
using Stage.Platform;

namespace Stage.Input;

/// <summary>
/// Turns what the platform reports into states that hold for a frame. However slow the frames are, each press and each release is seen,
/// at its own place: a button changes once a frame at most, and what follows waits for the next one.
/// </summary>
internal sealed class InputState
{
    private readonly Engine _engine;
    private readonly Queue<PlatformEvent> _waiting = new();

    public InputState(Engine engine)
    {
        _engine = engine;
        Text = new TextEntryState(engine.Platform);
        engine.Steps.Add(FrameSlot.Input, 0, Read);
    }

    /// <summary>Something in front of the program has all pointers and keys: for the program there are none.</summary>
    public bool IsTaken { get; set; }

    public MouseState Mouse { get; } = new();

    public TouchStates Touches { get; } = new();

    public KeyStates Keys { get; } = new();

    public TextEntryState Text { get; }

    /// <summary>Input rests while the window is minimised: what happens then is told afterwards.</summary>
    private void Read()
    {
        foreach (PlatformEvent happened in _engine.Events) _waiting.Enqueue(happened);
        if (_engine.IsPaused) return;
        Mouse.BeginFrame();
        Touches.BeginFrame();
        Keys.BeginFrame();
        Text.BeginFrame();
        while (_waiting.TryPeek(out PlatformEvent next) && TryApply(next)) _waiting.Dequeue();
    }

    /// <summary>False where the event has to wait for the next frame.</summary>
    private bool TryApply(PlatformEvent happened)
    {
        switch (happened.Kind)
        {
            case PlatformEventKind.PointerMoved:
                if (Mouse.HasClicked) return false;
                MoveMouse(happened);
                return true;
            case PlatformEventKind.PointerLeft:
                if (Mouse.HasClicked) return false;
                Mouse.Leave();
                return true;
            case PlatformEventKind.ButtonDown or PlatformEventKind.ButtonUp:
                return TryPress(happened, (MouseButton)happened.Id, happened.Kind == PlatformEventKind.ButtonDown);
            case PlatformEventKind.Wheel:
                Mouse.Turn(new Vector2(happened.X, happened.Y));
                return true;

            case PlatformEventKind.FingerDown:
                Touches.Begin(happened.Id, PlaceOf(happened));
                return true;
            case PlatformEventKind.FingerMoved:
                return Touches.TryMove(happened.Id, PlaceOf(happened));
            case PlatformEventKind.FingerUp or PlatformEventKind.FingerCancelled:
                return Touches.TryEnd(happened.Id, PlaceOf(happened), happened.Kind == PlatformEventKind.FingerCancelled);

            case PlatformEventKind.KeyDown:
                PressKey(KeyStates.FromPlatform(happened.Id), isRepeated: happened.X == 1);
                return true;
            case PlatformEventKind.KeyUp:
                Keys.Held.Remove(KeyStates.FromPlatform(happened.Id));
                return true;
            case PlatformEventKind.TextEntered:
                Text.Write(happened.Text ?? "");
                return true;
            case PlatformEventKind.TextDrafted:
                Text.SetDraft(happened.Text ?? "", (int)happened.X, (int)happened.Y);
                return true;

            case PlatformEventKind.FocusLost:
                return TryReleaseAll();
            default:
                return true;
        }
    }

    private void MoveMouse(PlatformEvent happened)
    {
        Mouse.MoveTo(PlaceOf(happened));
        Touches.TryMove(TouchStates.MouseFinger, Mouse.Position);
    }

    private bool TryPress(PlatformEvent happened, MouseButton button, bool isDown)
    {
        if (!Mouse.TryPress(button, isDown)) return false;
        MoveMouse(happened);
        if (button != MouseButton.Left) return true;
        if (isDown) Touches.Begin(TouchStates.MouseFinger, Mouse.Position);
        else Touches.TryEnd(TouchStates.MouseFinger, Mouse.Position);
        return true;
    }

    private void PressKey(Key key, bool isRepeated)
    {
        bool isTyped = Text.IsActive && KeyStates.IsForTyping(key);
        Keys.Press(key, isRepeated, isTyped);
        if (isTyped) Text.Press(key, Keys);
    }

    /// <summary>From now on the system doesn't report when something is let go.</summary>
    private bool TryReleaseAll()
    {
        if (!Touches.TryCancelAll()) return false;
        Mouse.ReleaseAll();
        Keys.Held.Clear();
        return true;
    }

    private static Vector2 PlaceOf(PlatformEvent happened) => Screen.FromWindow(new Vector2(happened.X, happened.Y));
}
