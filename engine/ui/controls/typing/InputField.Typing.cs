using System;
using System.Globalization;
using System.Text;
using Stage.Input;

namespace Stage.UI;

/// <summary>The player's typing, from the focus to its end.</summary>
public partial class InputField
{
    private const char Dot = '•';

    private readonly TextEdit _edit = new();
    private string _textBefore = "";
    private string _shownDraft = "";

    /// <summary>The text on the label: dots in place of secrets, and at the caret what an input method has put together so far.</summary>
    internal string ShownText
    {
        get
        {
            string text = ContentRules.IsSecret(ContentType) ? new string(Dot, new StringInfo(Text).LengthInTextElements) : Text;
            return _shownDraft.Length > 0 ? text.Insert(ToShown(_edit.Start), _shownDraft) : text;
        }
    }

    /// <summary>Begins typing here, in place of wherever it was before.</summary>
    public void Focus()
    {
        // It may be selected already, without being typed in.
        if (Engine.Current.UI.Pointers.Active is { } system && system.Selected != SceneObject) system.Select(SceneObject);
        else Begin();
    }

    /// <summary>Ends typing as if the player had pressed elsewhere.</summary>
    public void Unfocus()
    {
        if (IsFocused) End(KeyboardStatus.LostFocus);
    }

    public virtual void OnSelect(PointerData data) => Begin();

    public virtual void OnDeselect(PointerData data) => Unfocus();

    /// <summary>The press has begun typing already, unless it ended since.</summary>
    public virtual void OnPointerClick(PointerData data) => Begin();

    /// <summary>A field that can't be used takes no text.</summary>
    protected override void WhenStateChanged()
    {
        base.WhenStateChanged();
        if (State == ControlState.Disabled) Unfocus();
    }

    protected override void EachFrame()
    {
        if (!IsFocused) return;
        ReadStrokes();
        if (!IsFocused) return;
        TextEntry.Begin(FindCaret());
        if (TextEntry.Draft != _shownDraft) ShowValue();
    }

    protected override void AfterFrame()
    {
        if (IsFocused || _marks is not null) ShowCaret();
    }

    private protected override void SwitchOff()
    {
        Unfocus();
        base.SwitchOff();
    }

    private void Begin()
    {
        if (IsFocused || !IsInteractable || !Engine.Current.UI.Pointers.Reach(SceneObject)) return;
        (IsFocused, _textBefore) = (true, Text);
        _edit.Select(Text.Length, Text.Length);
        TextEntry.Begin(FindCaret());
        OnFocus.Raise(Text);
        OnKeyboardStatus.Raise(KeyboardStatus.Visible);
    }

    /// <summary>A text that is given up goes back to what it was, and listeners learn that even where nothing was typed.</summary>
    private void End(KeyboardStatus status)
    {
        if (status == KeyboardStatus.LostFocus) ReadStrokes();
        if (!IsFocused) return;
        IsFocused = false;
        TextEntry.End();
        if (status == KeyboardStatus.Canceled) SetSilently(_textBefore);
        ShowValue();
        if (status != KeyboardStatus.LostFocus && Engine.Current.UI.Pointers.Active is { } system && system.Selected == SceneObject) system.Select(null);
        // Each of the listeners may have the player go on here: all else has to be over by then.
        OnKeyboardStatus.Raise(status);
        if (status == KeyboardStatus.Canceled) OnChange.Raise(Text);
        OnEndEdit.Raise(Text);
    }

    private void ReadStrokes()
    {
        while (IsFocused && TextEntry.TryRead(out Keystroke stroke))
        {
            if (stroke.Text.Length > 0) Type(stroke.Text);
            else Press(stroke);
            if (IsFocused) Text = _edit.Text;
        }
    }

    private void Press(Keystroke stroke)
    {
        switch (stroke.Key)
        {
            case Key.Escape: End(KeyboardStatus.Canceled); break;
            case Key.Enter or Key.PadEnter when HasLines: Type("\n"); break;
            case Key.Enter or Key.PadEnter: End(KeyboardStatus.Done); break;
            case Key.Backspace: _edit.Delete(-1, stroke.IsByWord); break;
            case Key.Delete: _edit.Delete(1, stroke.IsByWord); break;
            case Key.Left: _edit.Move(-1, stroke.IsByWord, stroke.HasShift); break;
            case Key.Right: _edit.Move(1, stroke.IsByWord, stroke.HasShift); break;
            case Key.Up: _edit.MoveTo(FindLine(-1), stroke.HasShift); break;
            case Key.Down: _edit.MoveTo(FindLine(1), stroke.HasShift); break;
            case Key.Home: _edit.MoveTo(stroke.IsShortcut ? 0 : FindLineEdge(-1), stroke.HasShift); break;
            case Key.End: _edit.MoveTo(stroke.IsShortcut ? Text.Length : FindLineEdge(1), stroke.HasShift); break;
            case Key.A when stroke.IsShortcut: _edit.Select(0, Text.Length); break;
            case Key.C or Key.X when stroke.IsShortcut: Copy(cuts: stroke.Key == Key.X); break;
            case Key.V when stroke.IsShortcut: Type(TextEntry.Clipboard); break;
            case Key.Z when stroke.IsShortcut && !stroke.HasShift: _edit.Undo(); break;
            case Key.Y or Key.Z when stroke.IsShortcut: _edit.Redo(); break;
        }
    }

    /// <summary>Secrets stay where they are.</summary>
    private void Copy(bool cuts)
    {
        if (_edit.Selected.Length == 0 || ContentRules.IsSecret(ContentType)) return;
        TextEntry.Clipboard = _edit.Selected;
        if (cuts) _edit.Replace("");
    }

    /// <summary>Takes of a typed or pasted text what the content and the limit allow.</summary>
    private void Type(string typed)
    {
        typed = typed.ReplaceLineEndings("\n");
        if (!HasLines) typed = typed.TrimEnd('\n').Replace('\n', ' ');
        string before = Text[.._edit.Start], after = Text[_edit.End..];
        string taken = ContentType == ContentType.Custom && Validate is not null
            ? AskForEach(before, typed)
            : ContentRules.Filter(ContentType, before, typed, after);
        if (CharacterLimit > 0)
        {
            int room = Math.Clamp(CharacterLimit - before.Length - after.Length, 0, taken.Length);
            if (room > 0 && char.IsHighSurrogate(taken[room - 1])) room--;
            taken = taken[..room];
        }

        if (taken.Length > 0) _edit.Replace(taken);
    }

    private string AskForEach(string before, string typed)
    {
        var taken = new StringBuilder();
        foreach (char character in typed)
        {
            string left = before + taken;
            if (Validate!(left, left.Length, character) is not '\0' and char allowed) taken.Append(allowed);
        }

        return taken.ToString();
    }

    protected override string Limit(string value) => value ?? "";

    protected override void Show(string value)
    {
        if (value != _edit.Text) _edit.Reset(value);
        _shownDraft = IsFocused ? TextEntry.Draft : "";
        string shown = ShownText;
        if (TextLabel != null) (TextLabel.RichText, TextLabel.Wraps, TextLabel.Text) = (false, HasLines, shown);
        if (Placeholder != null) Placeholder.Enabled = shown.Length == 0;
    }
}
