using System;
using System.Collections.Generic;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Engine;
using Stage;

namespace CV.Praxel;

/// <remarks>Which dialogs there are, and how they are loaded.</remarks>
public partial class UIManager
{
    private readonly OrderedDictionary<Type, DialogTypeInfo> _dialogTypeInfo = [];
    private (Transform? Parent, string Path, DialogMode Mode)? _defaultGenericDialog;
    private string? _defaultCommandButtonPath;
    private SceneObject? _defaultCommandButton;

    /// <summary>Starts what a dialog needs besides its template, and tells what to wait for.</summary>
    public delegate IReadOnlyCollection<Operation>? AdditionalAssetRequestDelegate(object? setupState);

    /// <summary>The dialogs that are shown outside of the stack, the newest last.</summary>
    public List<DialogBase> ShownDialogs { get; } = [];

    /// <summary>Every request that isn't over.</summary>
    internal List<DialogRequest> Requests { get; } = [];

    /// <summary>Takes the place of an earlier registration.</summary>
    public DialogTypeInfo RegisterDialogType(Type type, Transform? parent, string path, DialogMode mode) =>
        _dialogTypeInfo[type] = Describe(type, parent, path, mode);

    public DialogTypeInfo RegisterDialogType<T>(Transform? parent, string path, DialogMode mode) where T : DialogBase =>
        RegisterDialogType(typeof(T), parent, path, mode);

    /// <summary>For classes that aren't registered themselves.</summary>
    public void RegisterDefaultGenericDialog(Transform? parent, string path, DialogMode mode) =>
        _defaultGenericDialog = (parent, path, mode);

    public DialogTypeInfo? GetDialogTypeInfo(Type type) =>
        _dialogTypeInfo.TryGetValue(type, out DialogTypeInfo? info) ? info
        : _defaultGenericDialog is { } generic ? Describe(type, generic.Parent, generic.Path, generic.Mode)
        : null;

    public DialogTypeInfo? GetDialogTypeInfo<T>() => GetDialogTypeInfo(typeof(T));

    /// <summary>Makes a dialog's own setup state out of what a script gives.</summary>
    public bool TryCreateSetupState(Type dialogType, ScriptSetupState scriptState, out SetupStateBase? setupState)
    {
        setupState = GetDialogTypeInfo(dialogType)?.setupStateFactory();
        if (setupState?.TryInitFromScriptSetupState(scriptState) != true) setupState = null;
        return setupState is not null;
    }

    public bool TryCreateSetupState<T>(ScriptSetupState scriptState, out SetupStateBase? setupState) =>
        TryCreateSetupState(typeof(T), scriptState, out setupState);

    /// <summary>Loads and makes a dialog; the caller shows it. Null for a class that isn't registered.</summary>
    /// <param name="overrideDialogParent">The name of a field of the user interface's root.</param>
    public DialogRequest? RequestDialog(
        Type type, object? setupState, string? overridePrefabPath = null, Action<DialogBase, object?>? callback = null,
        string? overrideDialogParent = null)
    {
        if (GetDialogTypeInfo(type) is not { } info) return null;
        var request = new DialogRequest(info, setupState, overridePrefabPath, callback, FindParent(overrideDialogParent));
        info.AddRequest(request);
        return request;
    }

    public DialogRequest? RequestDialog<T>(
        object? setupState = null, string? overridePrefabPath = null, Action<T, object?>? callback = null, string? overrideDialogParent = null)
        where T : DialogBase => RequestDialog(
            typeof(T), setupState, overridePrefabPath, callback is null ? null : (dialog, state) => callback((T)dialog, state),
            overrideDialogParent);

    public void ReleaseDialogRequest(DialogRequest? request) => request?.Release();

    /// <summary>Shows a dialog outside of the stack.</summary>
    public void ShowDialog(
        Type type, object? setupState = null, Action<DialogBase>? callback = null, string? overridePrefabPath = null,
        string? overrideDialogParent = null)
    {
        if (GetDialogTypeInfo(type) is not { } info)
        {
            EndUnused(setupState);
            return;
        }

        DialogRequest request = null!;
        request = new DialogRequest(info, setupState, overridePrefabPath, (_, _) => Prepare(request, null, Show), FindParent(overrideDialogParent))
        {
            IsBesideStack = true,
        };
        info.AddRequest(request);

        void Show()
        {
            DialogBase dialog = request.dialog!;
            ShownDialogs.Add(dialog);
            Guarded.Run(dialog.Show);
            if (!request.IsOver) callback?.Invoke(dialog);
        }
    }

    public void ShowDialog<T>(
        object? setupState = null, Action<T>? callback = null, string? overridePrefabPath = null, string? overrideDialogParent = null)
        where T : DialogBase => ShowDialog(
            typeof(T), setupState, callback is null ? null : dialog => callback((T)dialog), overridePrefabPath, overrideDialogParent);

    /// <summary>Ends a dialog, wherever it is shown, and no other: those above it stay. Nothing happens if it is gone already.</summary>
    /// <param name="delete">Whether its object goes too. One that was requested goes in any case.</param>
    public void ReleaseDialog(DialogBase? dialog, bool delete = true)
    {
        if (dialog is null) return;
        ShownDialogs.Remove(dialog);
        if (GetDialogStackInfo(dialog) is { } info) EndDialog(info);
        else if (Requests.Find(request => request.dialog == dialog) is { } request) request.Release();
        else DialogEnd.Begin(dialog, isGone: false, delete, null);
    }

    /// <summary>Forgets all requests. What is under way still arrives.</summary>
    public void CancelAllRequests()
    {
        foreach (DialogTypeInfo info in _dialogTypeInfo.Values) info.requests.Clear();
    }

    public void RegisterDefaultCommandButton(string path) => (_defaultCommandButtonPath, _defaultCommandButton) = (path, null);

    /// <summary>Calls back with the template when it is there.</summary>
    public void GetDefaultCommandButton(Action<SceneObject> callback)
    {
        if (_defaultCommandButton is { IsAlive: true } loaded)
        {
            callback(loaded);
            return;
        }

        AddressablesManager.LoadAssetAsync<SceneObject>(_defaultCommandButtonPath, done =>
        {
            if (done.Result is { } template) callback(_defaultCommandButton = template);
        });
    }

    /// <summary>Registers the dialogs that every story can open, in the hub and without it.</summary>
    protected void RegisterStoryDialogs()
    {
        RegisterDialogType<ScriptedDialog>(MainLayerRoot, "UI/Dialogs/ScriptedDialog", DialogMode.Fullscreen);
        RegisterDialogType<ScriptedPopup>(MainLayerRoot, "UI/Dialogs/ScriptedPopup", DialogMode.Popup);
        RegisterDialogType<ScriptedExclusivePopup>(MainLayerRoot, "UI/Dialogs/ScriptedExclusivePopup", DialogMode.ExclusivePopup);
        RegisterDialogType<MessageBox>(TopLayerRoot, "UI/Dialogs/MessageBox", DialogMode.ExclusivePopup);
        RegisterDialogType<ToasterDialog>(TopLayerRoot, "UI/Base/ToasterDialog", DialogMode.Fullscreen);
        RegisterDialogType<PopupDialog>(TopLayerRoot, "UI/Dialogs/PopupDialog", DialogMode.ExclusivePopup);
        RegisterDialogType<InputPopupDialog>(TopLayerRoot, "UI/Dialogs/PopupDialog_Input", DialogMode.ExclusivePopup);
        RegisterDefaultGenericDialog(TitleLayerRoot, "UI/Dialogs/TemplateDialog", DialogMode.Fullscreen);
        RegisterDefaultCommandButton("UI/Dialogs/Widgets/DebugButton");
    }

    /// <summary>Ends a request that can't go on, with the dialog's place on the stack or beside it.</summary>
    internal void Forget(DialogRequest request, bool isGone = false)
    {
        if (request.dialog is { } dialog) ShownDialogs.Remove(dialog);
        if (request.Entry is { } entry) EndDialog(entry, isGone);
        else request.Release(isGone);
    }

    /// <summary>Cleans up a setup state that no dialog will take over.</summary>
    private static void EndUnused(object? setupState) => Guarded.Raise((setupState as SetupStateBase)?.CleanedUp);

    private DialogTypeInfo Describe(Type type, Transform? parent, string path, DialogMode mode, bool isNamed = true) =>
        new(this, type, parent, path, mode, FindSetupStateFactory(type)) { IsNamed = isNamed };

    /// <summary>Each class of dialogs says what it is set up with; else it is what its base class says.</summary>
    private static Func<SetupStateBase> FindSetupStateFactory(Type type) =>
        type is { IsAbstract: false } && Activator.CreateInstance(type, nonPublic: true) is DialogBase dialog
            ? dialog.CreateSetupState
            : static () => new SetupStateBase();

    private Transform? FindParent(string? field) =>
        field is not null && ScriptConvert.TryConvert(GetType().GetField(field)?.GetValue(this), out Transform? place) ? place : null;

    /// <summary>Registers the dialogs that the program needs by itself. The application may have its own.</summary>
    private void RegisterOwnDialogs()
    {
        Add<LoadingIndicatorDialog>("UI/Dialogs/LoadingIndicator", DialogMode.Persistent);
        Add<NotificationPromptDialog>("UI/Dialogs/NotificationPrompt", DialogMode.ExclusivePopup);
        Add<Toaster>("UI/Dialogs/Toaster", DialogMode.Persistent);

        void Add<T>(string path, DialogMode mode) =>
            _dialogTypeInfo.TryAdd(typeof(T), Describe(typeof(T), TopLayerRoot, path, mode, isNamed: false));
    }

    /// <summary>Releases the dialogs beside the stack, so that none of them lies over the next ones.</summary>
    private void ReleaseShownDialogs()
    {
        foreach (DialogBase dialog in (DialogBase[])[.. ShownDialogs]) ReleaseDialog(dialog);
        foreach (DialogRequest request in (DialogRequest[])[.. Requests])
        {
            if (request.IsBesideStack) request.Release();
        }
    }

    /// <summary>
    /// Takes a new dialog through its set-up, up to where it can be shown. Each step calls back when it is done. An error ends the request, and
    /// so nothing goes on after its end.
    /// </summary>
    private static void Prepare(DialogRequest request, DialogStackInfo? entry, Action whenReady)
    {
        DialogBase dialog = request.dialog!;
        object? state = request.setupState;
        Take(next => dialog.SetupUX(state, next), () => Take(next => dialog.SetupFromObject(state, next), () =>
        {
            if (entry is not null) entry.state = DialogStackInfo.State.Preshowing;
            Take(dialog.PreShow, whenReady);
        }));

        void Take(Action<Action> step, Action then)
        {
            bool isDone = false;
            try
            {
                step(() =>
                {
                    if (isDone || request.IsOver) return;
                    isDone = true;
                    Guarded.Run(then);
                });
            }
            catch (Exception error)
            {
                if (isDone) Log.Exception(error);
                else request.Fail(error);
            }
        }
    }
}
