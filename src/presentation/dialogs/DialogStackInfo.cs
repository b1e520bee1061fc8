using System;
using System.Diagnostics;

namespace CV.Praxel;

/// <summary>A dialog on the stack, from the wish for it to its end.</summary>
public class DialogStackInfo(
    DialogTypeInfo dialogTypeInfo_, string? overridePrefabPath_ = null, string? overrideDialogParent_ = null,
    Action<DialogBase, long>? timeToFirstShowCallback_ = null)
{
    private readonly Stopwatch _stopwatch = Stopwatch.StartNew();

    public DialogTypeInfo dialogTypeInfo { get; } = dialogTypeInfo_;

    public string? overridePrefabPath { get; } = overridePrefabPath_;

    public string? overrideDialogParent { get; } = overrideDialogParent_;

    /// <summary>Null when the dialog was there before, and after the end.</summary>
    public DialogRequest? DialogRequest { get; internal set; }

    public DialogBase? Dialog { get; internal set; }

    /// <summary>Its place on the stack, from the bottom.</summary>
    public int ZOrder { get; internal set; }

    public State state { get; internal set; }

    public Type DialogType => dialogTypeInfo.type;

    public DialogMode DialogMode => dialogTypeInfo.mode;

    /// <summary>Gets the dialog and the milliseconds until its first show, once.</summary>
    internal Action<DialogBase, long>? TimeToFirstShowCallback { get; set; } = timeToFirstShowCallback_;

    /// <summary>From <see cref="Loaded"/> on the stack places it, from <see cref="Unfocused"/> on it is shown.</summary>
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
}
