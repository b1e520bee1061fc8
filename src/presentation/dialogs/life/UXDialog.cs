using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>What scripts see of a dialog that content defines. It runs the definition's effects in the course of the dialog's life.</summary>
public class UXDialog : UXObject
{
    public UXDialog(DialogBase dialog_, ProtoDialog proto_, object? setupState_)
        : base(GameManager.UX?.Manager, null, proto_, null, (setupState_ as ScriptSetupState)?.Params) =>
        throw new NotImplementedException("UXDialog is missing");

    public DialogBase Dialog { get; }

    public string? Name => Proto?.Name;

    /// <summary>Also the dialog's own switch. False when the dialog is destroyed.</summary>
    public IValue<bool> ScriptInputEnabled => throw new NotImplementedException("UXDialog.ScriptInputEnabled is missing");

    public IGettable<bool> ScriptFocused => throw new NotImplementedException("UXDialog.ScriptFocused is missing");

    /// <summary>Calls back before the effect.</summary>
    public void Setup(Action? callback_) => throw new NotImplementedException("UXDialog.Setup is missing");

    public void Show() => throw new NotImplementedException("UXDialog.Show is missing");

    public void Hide() => throw new NotImplementedException("UXDialog.Hide is missing");

    public void Focused() => throw new NotImplementedException("UXDialog.Focused is missing");

    public void UnFocused() => throw new NotImplementedException("UXDialog.UnFocused is missing");
}
