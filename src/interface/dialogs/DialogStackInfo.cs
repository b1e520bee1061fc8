using System;
using System.Diagnostics;
using Stage;

namespace CV.Praxel;

/// <summary>A dialog on the stack, from the wish for it to its end.</summary>
public class DialogStackInfo(
    DialogTypeInfo dialogTypeInfo, string? overridePrefabPath = null, string? overrideDialogParent = null,
    Action<DialogBase, long>? timeToFirstShowCallback = null)
{
    private readonly Stopwatch _stopwatch = Stopwatch.StartNew();
    private Action<DialogBase, long>? _timeToFirstShowCallback = timeToFirstShowCallback;

    public DialogTypeInfo dialogTypeInfo { get; } = dialogTypeInfo;

    public string? overridePrefabPath { get; } = overridePrefabPath;

    public string? overrideDialogParent { get; } = overrideDialogParent;

    /// <summary>Null when the dialog was there before, and after the end.</summary>
    public DialogRequest? DialogRequest { get; internal set; }

    public DialogBase? Dialog { get; internal set; }

    /// <summary>The dialog's place on the stack, from the bottom.</summary>
    public int ZOrder { get; internal set; }

    public State state { get; internal set; }

    public Type DialogType => this.dialogTypeInfo.type;

    public DialogMode DialogMode => this.dialogTypeInfo.mode;

    /// <summary>Whether the dialog has left the stack, or will at the end of the running change.</summary>
    internal bool IsOver { get; set; }

    /// <summary>Whether it has to leave the stack: also when the same dialog had two places there.</summary>
    internal bool HasEnded => IsOver || Dialog is { IsAlive: false };

    /// <summary>Whether there is a dialog that counts for the others.</summary>
    internal bool HasDialog => !IsOver && Dialog is { IsAlive: true };

    /// <summary>Where the dialog belongs, while it lies further in front for the sake of one below it.</summary>
    internal Transform? OwnLayer { get; set; }

    /// <summary>Whether it has a place between those below and above it. One that loads has it before it is seen.</summary>
    internal bool IsInOrder => HasDialog && DialogMode != DialogMode.Persistent && state != State.Hidden;

    /// <summary>
    /// The steps of a dialog on the stack. From <see cref="Loaded"/> on the stack places it, from <see cref="Unfocused"/> on it is shown.
    /// </summary>
    public enum State
    {
        Pending = 0,
        SettingUp = 1,
        Preshowing = 2,
        Loaded = 3,
        Hidden = 4,
        Unfocused = 5,
        Focused = 6,
    }

    /// <summary>Tells a loaded dialog what it is now. Any of its answers may end it.</summary>
    internal void SetState(State next)
    {
        State before = state;
        if (before == next || !HasDialog) return;
        DialogBase dialog = Dialog!;
        if (next == State.Hidden)
        {
            if (dialog.IsShowing) Hide(dialog);
            else if (dialog.IsPreShowing) Guarded.Run(dialog.HideDuringPreShow);
            if (before == State.Focused && HasDialog) Guarded.Run(dialog.OnUnfocused);
        }
        else
        {
            if (!dialog.IsShowing || dialog.IsHiding) Show();
            if (HasDialog) Guarded.Run(next == State.Focused ? dialog.OnFocused : dialog.OnUnfocused);
        }

        state = next;
    }

    internal void Show()
    {
        DialogBase dialog = Dialog!;
        if (_timeToFirstShowCallback is { } tell && !dialog.ShownBefore)
        {
            _timeToFirstShowCallback = null;
            Guarded.Run(static call => call.tell(call.dialog, call.time), (tell, dialog, time: _stopwatch.ElapsedMilliseconds));
        }

        if (HasDialog) Guarded.Run(dialog.Show);
    }
    /// <summary>Hides the dialog. One that can't hide itself must not stay in the way.</summary>
    private void Hide(DialogBase dialog)
    {
        try
        {
            dialog.Hide(false, null);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            dialog.IsShowing = dialog.InputEnabled = false;
            dialog.SceneObject.SetActive(false);
            this.dialogTypeInfo.Owner.RemoveEventSystemSuppressor(dialog);
        }
    }
}
