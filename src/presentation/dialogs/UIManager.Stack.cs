using System;
using CV.Core;

namespace CV.Praxel;

/// <remarks>The stack of dialogs. What is asked for during a change follows it.</remarks>
public partial class UIManager
{
    /// <summary>Null also while the topmost one loads.</summary>
    public DialogBase? TopDialog => throw new NotImplementedException("UIManager.TopDialog is missing");

    public int StackCount => throw new NotImplementedException("UIManager.StackCount is missing");

    public int DialogStackCount => StackCount;

    /// <summary>Gets each dialog that was pushed, with the milliseconds until its first show.</summary>
    public static void SetDialogTimeToFirstShowHandler(Action<DialogBase, long>? handler_) =>
        throw new NotImplementedException("UIManager.SetDialogTimeToFirstShowHandler is missing");

    public void PushDialog(
        Type type_, object? setupState_ = null, Action<DialogBase>? callback_ = null, string? overridePrefabPath_ = null,
        string? overrideDialogParent_ = null) => throw new NotImplementedException("UIManager.PushDialog is missing");

    public void PushDialog(
        Type type_, DialogTypeInfo typeInfo_, object? setupState_ = null, Action<DialogBase>? callback_ = null,
        string? overridePrefabPath_ = null, string? overrideDialogParent_ = null) =>
        throw new NotImplementedException("UIManager.PushDialog is missing");

    public void PushDialog<T>(
        object? setupState_ = null, Action<T>? callback_ = null, string? overridePrefabPath_ = null, string? overrideDialogParent_ = null)
        where T : DialogBase => PushDialog(
            typeof(T), setupState_, callback_ is null ? null : dialog => callback_((T)dialog), overridePrefabPath_, overrideDialogParent_);

    /// <summary>Pushes a dialog that is there already.</summary>
    public void PushDialog(DialogBase? dialog_) => throw new NotImplementedException("UIManager.PushDialog is missing");

    /// <param name="num_">0 means all.</param>
    public void PopDialog(int num_ = 1, bool popPersistent_ = false) => throw new NotImplementedException("UIManager.PopDialog is missing");

    /// <summary>Pops it with those above it, as all forms do.</summary>
    public void PopDialog(DialogStackInfo stackInfo_) => throw new NotImplementedException("UIManager.PopDialog is missing");

    public void PopDialog(DialogBase dialog_) => throw new NotImplementedException("UIManager.PopDialog is missing");

    public void PopDialog(Type type_) => throw new NotImplementedException("UIManager.PopDialog is missing");

    public void PopDialog<T>() => PopDialog(typeof(T));

    /// <summary>Pops those above it.</summary>
    public void PopTo(DialogStackInfo stackInfo_) => throw new NotImplementedException("UIManager.PopTo is missing");

    public void PopTo(DialogBase dialog_) => throw new NotImplementedException("UIManager.PopTo is missing");

    public void PopTo(Type type_) => throw new NotImplementedException("UIManager.PopTo is missing");

    public void PopTo<T>() => PopTo(typeof(T));

    /// <summary>False where no class of that name is on the stack.</summary>
    public bool PopTo(string dialogName_) => throw new NotImplementedException("UIManager.PopTo is missing");

    /// <summary>Also ends the title dialog.</summary>
    public void PopAll() => throw new NotImplementedException("UIManager.PopAll is missing");

    /// <summary>The same with the dialogs that stay otherwise.</summary>
    public void PopAllReset() => throw new NotImplementedException("UIManager.PopAllReset is missing");

    /// <summary>Pushes a dialog in the place of all others.</summary>
    public void GoToDialog(Type type_, object? setupState_ = null, Action<DialogBase>? callback_ = null)
    {
        PopDialog(0);
        PushDialog(type_, setupState_, callback_);
    }

    public void GoToDialog<T>(object? setupState_ = null, Action<T>? callback_ = null) where T : DialogBase
    {
        PopDialog(0);
        PushDialog(setupState_, callback_);
    }

    public void GoToDialog(DialogBase dialog_)
    {
        PopDialog(0);
        PushDialog(dialog_);
    }

    /// <summary>Settles who is shown and who has the focus, after all changes that wait.</summary>
    public void UpdateDialogStack() => throw new NotImplementedException("UIManager.UpdateDialogStack is missing");

    /// <summary>The topmost one of exactly that class: on the stack, or else outside of it.</summary>
    public DialogBase? GetTopDialog(Type type_) => throw new NotImplementedException("UIManager.GetTopDialog is missing");

    public T? GetTopDialog<T>() where T : DialogBase => (T?)GetTopDialog(typeof(T));

    /// <param name="name_">That of its object.</param>
    public DialogBase? GetTopDialog(string name_) => throw new NotImplementedException("UIManager.GetTopDialog is missing");

    public DialogStackInfo? GetTopDialogStackInfo(Type type_) => throw new NotImplementedException("UIManager.GetTopDialogStackInfo is missing");

    public DialogStackInfo? GetTopDialogStackInfo<T>() => GetTopDialogStackInfo(typeof(T));

    public DialogStackInfo? GetDialogStackInfo(DialogBase dialog_) => throw new NotImplementedException("UIManager.GetDialogStackInfo is missing");

    /// <summary>-1 where it isn't on the stack.</summary>
    public int StackIndex(Type type_) => throw new NotImplementedException("UIManager.StackIndex is missing");

    public int StackIndex(DialogBase dialog_) => throw new NotImplementedException("UIManager.StackIndex is missing");

    public int StackIndex<T>() => StackIndex(typeof(T));

    public bool IsDialogOnStack<T>() => StackIndex<T>() >= 0;

    public bool IsDialogOnTop<T>() where T : DialogBase => GetTopDialog<T>() is { } dialog && dialog == TopDialog;

    /// <summary>From the top down.</summary>
    public string[] GetDialogStackNames() => throw new NotImplementedException("UIManager.GetDialogStackNames is missing");
}
