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
    public delegate IReadOnlyCollection<Operation>? AdditionalAssetRequestDelegate(object? setupState_);

    /// <summary>The dialogs that are shown outside of the stack, the newest last.</summary>
    public List<DialogBase> ShownDialogs { get; } = [];

    /// <summary>Every request that isn't over.</summary>
    internal List<DialogRequest> Requests { get; } = [];

    /// <summary>Takes the place of an earlier registration.</summary>
    public DialogTypeInfo RegisterDialogType(Type type_, Transform? parent_, string path_, DialogMode mode_) =>
        _dialogTypeInfo[type_] = Describe(type_, parent_, path_, mode_);

    public DialogTypeInfo RegisterDialogType<T>(Transform? parent_, string path_, DialogMode mode_) where T : DialogBase =>
        RegisterDialogType(typeof(T), parent_, path_, mode_);

    /// <summary>For classes that aren't registered themselves.</summary>
    public void RegisterDefaultGenericDialog(Transform? parent_, string path_, DialogMode mode_) =>
        _defaultGenericDialog = (parent_, path_, mode_);

    public DialogTypeInfo? GetDialogTypeInfo(Type type_) =>
        _dialogTypeInfo.TryGetValue(type_, out DialogTypeInfo? info) ? info
        : _defaultGenericDialog is { } generic ? Describe(type_, generic.Parent, generic.Path, generic.Mode)
        : null;

    public DialogTypeInfo? GetDialogTypeInfo<T>() => GetDialogTypeInfo(typeof(T));

    /// <summary>Makes a dialog's own setup state out of what a script gives.</summary>
    public bool TryCreateSetupState(Type dialogType_, ScriptSetupState scriptState_, out SetupStateBase? setupState_)
    {
        setupState_ = GetDialogTypeInfo(dialogType_)?.setupStateFactory();
        if (setupState_?.TryInitFromScriptSetupState(scriptState_) != true) setupState_ = null;
        return setupState_ is not null;
    }

    public bool TryCreateSetupState<T>(ScriptSetupState scriptState_, out SetupStateBase? setupState_) =>
        TryCreateSetupState(typeof(T), scriptState_, out setupState_);

    /// <summary>Loads and makes a dialog; the caller shows it. Null for a class that isn't registered.</summary>
    /// <param name="overrideDialogParent_">The name of a field of the user interface's root.</param>
    public DialogRequest? RequestDialog(
        Type type_, object? setupState_, string? overridePrefabPath_ = null, Action<DialogBase, object?>? callback_ = null,
        string? overrideDialogParent_ = null)
    {
        if (GetDialogTypeInfo(type_) is not { } info) return null;
        var request = new DialogRequest(info, setupState_, overridePrefabPath_, callback_, FindParent(overrideDialogParent_));
        info.AddRequest(request);
        return request;
    }

    public DialogRequest? RequestDialog<T>(
        object? setupState_ = null, string? overridePrefabPath_ = null, Action<T, object?>? callback_ = null, string? overrideDialogParent_ = null)
        where T : DialogBase => RequestDialog(
            typeof(T), setupState_, overridePrefabPath_, callback_ is null ? null : (dialog, state) => callback_((T)dialog, state),
            overrideDialogParent_);

    public void ReleaseDialogRequest(DialogRequest? request_) => request_?.Release();

    /// <summary>Shows a dialog outside of the stack.</summary>
    public void ShowDialog(
        Type type_, object? setupState_ = null, Action<DialogBase>? callback_ = null, string? overridePrefabPath_ = null,
        string? overrideDialogParent_ = null)
    {
        if (GetDialogTypeInfo(type_) is not { } info)
        {
            EndUnused(setupState_);
            return;
        }

        DialogRequest request = null!;
        request = new DialogRequest(info, setupState_, overridePrefabPath_, (_, _) => Prepare(request, null, Show), FindParent(overrideDialogParent_))
        {
            IsBesideStack = true,
        };
        info.AddRequest(request);

        void Show()
        {
            DialogBase dialog = request.dialog!;
            ShownDialogs.Add(dialog);
            Guarded.Run(dialog.Show);
            if (!request.IsOver) callback_?.Invoke(dialog);
        }
    }

    public void ShowDialog<T>(
        object? setupState_ = null, Action<T>? callback_ = null, string? overridePrefabPath_ = null, string? overrideDialogParent_ = null)
        where T : DialogBase => ShowDialog(
            typeof(T), setupState_, callback_ is null ? null : dialog => callback_((T)dialog), overridePrefabPath_, overrideDialogParent_);

    /// <summary>Ends a dialog, wherever it is shown.</summary>
    /// <param name="delete_">Whether its object goes too. One that was requested goes in any case.</param>
    public void ReleaseDialog(DialogBase? dialog_, bool delete_ = true)
    {
        if (dialog_ is null) return;
        ShownDialogs.Remove(dialog_);
        if (GetDialogStackInfo(dialog_) is { } info) EndDialog(info);
        else if (Requests.Find(request => request.dialog == dialog_) is { } request) request.Release();
        else DialogEnd.Begin(dialog_, isGone: false, delete_, null);
    }

    /// <summary>Forgets all requests. What is under way still arrives.</summary>
    public void CancelAllRequests()
    {
        foreach (DialogTypeInfo info in _dialogTypeInfo.Values) info.requests.Clear();
    }

    public void RegisterDefaultCommandButton(string path_) => (_defaultCommandButtonPath, _defaultCommandButton) = (path_, null);

    /// <summary>Calls back with the template when it is there.</summary>
    public void GetDefaultCommandButton(Action<SceneObject> callback_)
    {
        if (_defaultCommandButton is { IsAlive: true } loaded)
        {
            callback_(loaded);
            return;
        }

        AddressablesManager.LoadAssetAsync<SceneObject>(_defaultCommandButtonPath, done =>
        {
            if (done.Result is { } template) callback_(_defaultCommandButton = template);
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
