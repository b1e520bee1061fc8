using System;
using System.Collections.Generic;
using CV.Core;
using Stage;
using Stage.Assets;

namespace CV.Praxel;

/// <remarks>Which dialogs there are, and how they are loaded.</remarks>
public partial class UIManager
{
    /// <summary>Starts what a dialog needs besides its template, and tells what to wait for.</summary>
    public delegate IReadOnlyCollection<Operation>? AdditionalAssetRequestDelegate(object? setupState_);

    /// <summary>Every registered class, under each of its names. Made at the first use.</summary>
    public static Context DialogTypesContext => throw new NotImplementedException("UIManager.DialogTypesContext is missing");

    /// <summary>Those that are shown outside of the stack, the newest last.</summary>
    public List<DialogBase> ShownDialogs { get; } = [];

    /// <summary>What scripts and events call a class: as in C#, the same in lower case, and in the scripts' spelling.</summary>
    public static IReadOnlyList<string> GetDialogScriptNames(Type type_) =>
        throw new NotImplementedException("UIManager.GetDialogScriptNames is missing");

    /// <summary>Takes the place of an earlier registration.</summary>
    public DialogTypeInfo RegisterDialogType(Type type_, Transform? parent_, string path_, DialogMode mode_) =>
        throw new NotImplementedException("UIManager.RegisterDialogType is missing");

    public DialogTypeInfo RegisterDialogType<T>(Transform? parent_, string path_, DialogMode mode_) where T : DialogBase =>
        RegisterDialogType(typeof(T), parent_, path_, mode_);

    /// <summary>For classes that aren't registered themselves.</summary>
    public void RegisterDefaultGenericDialog(Transform? parent_, string path_, DialogMode mode_) =>
        throw new NotImplementedException("UIManager.RegisterDefaultGenericDialog is missing");

    public DialogTypeInfo? GetDialogTypeInfo(Type type_) => throw new NotImplementedException("UIManager.GetDialogTypeInfo is missing");

    public DialogTypeInfo? GetDialogTypeInfo<T>() => GetDialogTypeInfo(typeof(T));

    /// <summary>Makes a dialog's own setup state out of what a script gives.</summary>
    public bool TryCreateSetupState(Type dialogType_, ScriptSetupState scriptState_, out SetupStateBase? setupState_) =>
        throw new NotImplementedException("UIManager.TryCreateSetupState is missing");

    public bool TryCreateSetupState<T>(ScriptSetupState scriptState_, out SetupStateBase? setupState_) =>
        TryCreateSetupState(typeof(T), scriptState_, out setupState_);

    /// <summary>Loads and makes a dialog; the caller shows it. Null for a class that isn't registered.</summary>
    /// <param name="overrideDialogParent_">The name of a field of the user interface's root.</param>
    public DialogRequest? RequestDialog(
        Type type_, object? setupState_, string? overridePrefabPath_ = null, Action<DialogBase, object?>? callback_ = null,
        string? overrideDialogParent_ = null) => throw new NotImplementedException("UIManager.RequestDialog is missing");

    public DialogRequest? RequestDialog<T>(
        object? setupState_ = null, string? overridePrefabPath_ = null, Action<T, object?>? callback_ = null, string? overrideDialogParent_ = null)
        where T : DialogBase => RequestDialog(
            typeof(T), setupState_, overridePrefabPath_, callback_ is null ? null : (dialog, state) => callback_((T)dialog, state),
            overrideDialogParent_);

    public void ReleaseDialogRequest(DialogRequest? request_) => request_?.Release();

    /// <summary>Shows a dialog outside of the stack.</summary>
    public void ShowDialog(
        Type type_, object? setupState_ = null, Action<DialogBase>? callback_ = null, string? overridePrefabPath_ = null,
        string? overrideDialogParent_ = null) => throw new NotImplementedException("UIManager.ShowDialog is missing");

    public void ShowDialog<T>(
        object? setupState_ = null, Action<T>? callback_ = null, string? overridePrefabPath_ = null, string? overrideDialogParent_ = null)
        where T : DialogBase => ShowDialog(
            typeof(T), setupState_, callback_ is null ? null : dialog => callback_((T)dialog), overridePrefabPath_, overrideDialogParent_);

    /// <summary>Ends a dialog that was shown outside of the stack.</summary>
    /// <param name="delete_">Whether its object goes too. One that was requested goes in any case.</param>
    public void ReleaseDialog(DialogBase? dialog_, bool delete_ = true) => throw new NotImplementedException("UIManager.ReleaseDialog is missing");

    /// <summary>Forgets all requests. What is under way still arrives.</summary>
    public void CancelAllRequests() => throw new NotImplementedException("UIManager.CancelAllRequests is missing");

    public void RegisterDefaultCommandButton(string path_) =>
        throw new NotImplementedException("UIManager.RegisterDefaultCommandButton is missing");

    /// <summary>Calls back with the template when it is there.</summary>
    public void GetDefaultCommandButton(Action<SceneObject> callback_) =>
        throw new NotImplementedException("UIManager.GetDefaultCommandButton is missing");
}
