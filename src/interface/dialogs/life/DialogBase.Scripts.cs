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
    public static ProtoDialog? GetProtoDialog(Type type) =>
        GameProtoData.LoadedData.ScriptInspect("dialogs") is { } dialogs ? GetProtoDialog(GetScriptNames(type), dialogs) : null;

    /// <param name="dialogs">Definitions by their names.</param>
    public static ProtoDialog? GetProtoDialog((string ScriptName, string DeclaredName) names, object? dialogs) =>
        dialogs.ScriptGetOrDefault<ProtoDialog>(names.ScriptName) ?? dialogs.ScriptGetOrDefault<ProtoDialog>(names.DeclaredName);

    /// <summary>All other keys are those of its object.</summary>
    public virtual bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || (_inspector ??= ScriptInspectors.Get(this)!).ScriptTryGet(key, out result);

    /// <summary>Makes what scripts see, where content defines the dialog.</summary>
    public virtual void SetupUX(object? state, Action? callback)
    {
        if (UXDialog is null && ((state as ScriptSetupState)?.Proto ?? GetProtoDialog(GetType())) is { } proto)
            (UXDialog = new UXDialog(this, proto, state)).Setup(callback);
        else callback?.Invoke();
    }
}
