using System;
using System.Collections.Generic;
using Stage.Device;
using Stage.Platform;

namespace Stage.Input;

internal sealed class TextEntryState(IPlatform platform)
{
    private Rect _area;

    public bool IsActive { get; private set; }

    public Queue<Keystroke> Strokes { get; } = new();

    public string Draft { get; private set; } = "";

    public Range DraftSelection { get; private set; }

    public void BeginFrame() => Strokes.Clear();

    public void Begin(Rect caret)
    {
        Rect area = Screen.ToWindow(caret);
        if (IsActive && area == _area) return;
        (IsActive, _area) = (true, area);
        platform.EnterText(area);
    }

    public void End()
    {
        if (!IsActive) return;
        IsActive = false;
        Strokes.Clear();
        SetDraft("", 0, 0);
        platform.EnterText(null);
    }

    public void Write(string text)
    {
        if (!IsActive) return;
        SetDraft("", 0, 0);
        Strokes.Enqueue(new Keystroke(Key.Unknown, text));
    }

    /// <summary>While an input method works on a draft, the keys are for it.</summary>
    public void Press(Key key, KeyStates keys)
    {
        if (Draft.Length > 0) return;
        Strokes.Enqueue(new Keystroke(key) { HasShift = keys.HasShift, IsShortcut = keys.HasShortcut, IsByWord = keys.MovesByWord });
    }

    public void SetDraft(string draft, int start, int length)
    {
        if (!IsActive && draft.Length > 0) return;
        start = Math.Clamp(start, 0, draft.Length);
        (Draft, DraftSelection) = (draft, start..(start + Math.Clamp(length, 0, draft.Length - start)));
    }
}
