using System;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <remarks>The dialog as scripts see it, and the scripts that content adds to it.</remarks>
public partial class DialogBase
{
    private static readonly ScriptMembers<DialogBase> _members = new ScriptMembers<DialogBase>()
        .Value("input_enabled", dialog => dialog.InputEnabled)
        .Value("is_focused", dialog => dialog.IsFocused)
        .Value("is_showing", dialog => dialog.IsShowing)
        .Value("name", dialog => dialog.Name)
        .Value("shown_before", dialog => dialog.ShownBefore)
        .Value("ux_dialog", dialog => dialog.UXDialog);

    private IScriptInspectable? _inspector;

    /// <summary>The dialog as scripts see it; null unless content defines it.</summary>
    public UXDialog? UXDialog { get; private set; }

    /// <summary>For scripts; null once it is destroyed.</summary>
    public SceneObject? ScriptDefault => IsAlive ? SceneObject : null;

    /// <summary>The name in the scripts' spelling, and the one of C#.</summary>
    public static (string ScriptName, string DeclaredName) GetScriptNames(Type type_) =>
        UIManager.GetDialogScriptNames(type_) is [string declared, _, string script] ? (script, declared) : throw new ArgumentException(null, nameof(type_));

    /// <summary>The definition that the loaded content has for a class of dialogs.</summary>
    public static ProtoDialog? GetProtoDialog(Type type_) =>
        GameProtoData.LoadedData.ScriptInspect("dialogs") is { } dialogs ? GetProtoDialog(GetScriptNames(type_), dialogs) : null;

    /// <param name="dialogs_">Definitions by their names.</param>
    public static ProtoDialog? GetProtoDialog((string ScriptName, string DeclaredName) names_, object? dialogs_) =>
        dialogs_.ScriptGetOrDefault<ProtoDialog>(names_.ScriptName) ?? dialogs_.ScriptGetOrDefault<ProtoDialog>(names_.DeclaredName);

    /// <summary>All other keys are those of its object.</summary>
    public virtual bool ScriptTryGet(object? key_, out object? result_) =>
        _members.TryGet(this, key_, out result_) || (_inspector ??= ScriptInspectors.Get(this)!).ScriptTryGet(key_, out result_);

    /// <summary>Makes what scripts see, where content defines the dialog.</summary>
    public virtual void SetupUX(object? state_, Action? callback_)
    {
        if (UXDialog is null && ((state_ as ScriptSetupState)?.Proto ?? GetProtoDialog(GetType())) is { } proto)
            (UXDialog = new UXDialog(this, proto, state_)).Setup(callback_);
        else callback_?.Invoke();
    }
}
