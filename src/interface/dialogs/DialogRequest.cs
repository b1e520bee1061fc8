using System;
using System.Collections.Generic;
using CV.Engine;
using Stage;
using Stage.Assets;

namespace CV.Praxel;

/// <summary>One dialog that was asked for: its template loads, it is made, and it lives until the request is released.</summary>
public class DialogRequest
{
    /// <summary>The address of the dialog that comes with the program, and is there even when nothing else can be loaded.</summary>
    private const string BuiltInAddress = "UI/Dialogs/MessageBox";

    private readonly OneCall? _cleanedUp;
    private SceneObject? _template;
    private AssetHandle<SceneObject>? _templateRequest;

    public DialogRequest(
        DialogTypeInfo dialogTypeInfo, object? setupState, string? overridePrefabPath, Action<DialogBase, object?>? callback,
        Transform? overrideDialogParent)
    {
        (this.dialogTypeInfo, this.setupState, this.callback) = (dialogTypeInfo, setupState, callback);
        (this.overridePrefabPath, this.overrideDialogParent) = (overridePrefabPath, overrideDialogParent);
        // A story may wait for the end of the dialog: it must come even where no dialog ever takes the setup state over.
        if (setupState is SetupStateBase { CleanedUp: { } cleanedUp } state) state.CleanedUp = (_cleanedUp = new OneCall(cleanedUp)).Run;
    }

    public DialogTypeInfo dialogTypeInfo { get; }

    public string? overridePrefabPath { get; }

    public Transform? overrideDialogParent { get; }

    public object? setupState { get; }

    /// <summary>Null until it is made.</summary>
    public DialogBase? dialog { get; private set; }

    /// <summary>Gets the dialog and the setup state, once.</summary>
    public Action<DialogBase, object?>? callback { get; private set; }

    public IReadOnlyCollection<Operation>? AdditionalAssetRequests { get; private set; }

    /// <summary>Whether the request was released, or has failed.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Whether the user interface's root shows the dialog beside the stack.</summary>
    internal bool IsBesideStack { get; init; }

    /// <summary>The dialog's place on the stack, where it has one.</summary>
    internal DialogStackInfo? Entry { get; set; }

    /// <summary>Ends the dialog: it is hidden first where it is seen. One that still loads is never made.</summary>
    public void Release() => Release(isGone: false);

    internal void Start(UIManager.AdditionalAssetRequestDelegate? additionalAssets)
    {
        dialogTypeInfo.Owner.Requests.Add(this);
        string? address = overridePrefabPath ?? dialogTypeInfo.path;
        if (address == BuiltInAddress) _template = LoadBuiltIn();
        else _templateRequest = AddressablesManager.LoadAssetAsync<SceneObject>(address);
        if (additionalAssets is not null)
            Guarded.Run(static work => work.request.AdditionalAssetRequests = work.load(work.request.setupState), (request: this, load: additionalAssets));

        Operation?[] loads = [.. AdditionalAssetRequests ?? [], _templateRequest];
        if (Array.TrueForAll(loads, static load => load is not { IsValid: true, IsDone: false })) Notify();
        else AddressablesManager.WaitForAssets(loads, _ => Notify());

        // Not within the load: its callers may be in the middle of something.
        void Notify() => dialogTypeInfo.Owner.OnNextFrameCall(OnAssetsLoaded);
    }

    /// <summary>The dialog can't be shown. What waits for it goes on.</summary>
    internal void Fail(Exception error)
    {
        Log.Exception(error);
        dialogTypeInfo.Owner.Forget(this);
    }

    /// <param name="isGone">Whether the dialog's object is being destroyed already.</param>
    internal void Release(bool isGone)
    {
        if (IsOver) return;
        (IsOver, callback) = (true, null);
        dialogTypeInfo.requests.Remove(this);
        dialogTypeInfo.Owner.Requests.Remove(this);
        foreach (Operation handle in AdditionalAssetRequests ?? []) AddressablesManager.CancelAssetRequest(handle);
        if (dialog is null) Finish();
        else DialogEnd.Begin(dialog, isGone, destroys: true, Finish);

        void Finish()
        {
            dialog = null;
            _template = null;
            _templateRequest?.Release();
            _cleanedUp?.Run();
        }
    }

    private void OnAssetsLoaded()
    {
        if (IsOver) return;
        if ((_template ??= _templateRequest?.Result ?? LoadBuiltIn()) is not { } template)
        {
            Log.Error($"UIManager couldn't find dialog asset: {dialogTypeInfo.path} | {overridePrefabPath ?? dialogTypeInfo.path}");
            dialogTypeInfo.Owner.Forget(this);
            return;
        }

        try
        {
            dialog ??= Make(template);
        }
        catch (Exception error)
        {
            Fail(error);
            return;
        }

        Action<DialogBase, object?>? deliver = callback;
        callback = null;
        if (deliver is not null) Guarded.Run(static call => call.deliver(call.request.dialog!, call.request.setupState), (deliver, request: this));
    }

    private DialogBase Make(SceneObject template)
    {
        Type type = dialogTypeInfo.type;
        Transform? parent = dialogTypeInfo.parent is { IsAlive: true } place ? place : null;
        SceneObject body = template.Copy(parent);
        body.SetActive(false);
        if (parent is not null) body.SetLayers(parent.SceneObject.Layer);
        if ((body.Get(type) ?? (type.IsAssignableTo(typeof(DialogBase)) ? body.Add(type) : null)) is not DialogBase made)
        {
            body.Destroy();
            throw new InvalidOperationException($"Dialog Prefab {template.Name} does not have component {type.Name}");
        }

        body.Destroyed += () =>
        {
            // A scene, or something above it, took the dialog away.
            if (!IsOver) dialogTypeInfo.Owner.Forget(this, isGone: true);
        };
        return made;
    }

    private SceneObject? LoadBuiltIn() =>
        dialogTypeInfo.path is { } path ? Stage.Engine.Current.Assets.LoadBuiltIn<SceneObject>(path) : null;

    /// <summary>Runs an action once, however often it is asked to.</summary>
    private sealed class OneCall
    {
        private readonly Action? _action;
        private bool _isOver;

        /// <summary>A setup state may serve several dialogs: each of them has a call of its own.</summary>
        public OneCall(Action action)
        {
            foreach (Action each in Delegate.EnumerateInvocationList(action)) _action += each.Target is OneCall former ? former._action : each;
        }

        public void Run()
        {
            if (_isOver) return;
            _isOver = true;
            Guarded.Raise(_action);
        }
    }
}

/// <summary>The way out of a dialog. Who ends one that is on its way already only waits with the others.</summary>
internal sealed class DialogEnd
{
    private bool _destroys, _isOver;
    private Action? _whenEnded;

    /// <summary>
    /// Hides a dialog where it is seen, cleans it up and destroys its object. An error in one step stops none of the others, nor does the early
    /// end of the object.
    /// </summary>
    /// <param name="isGone">Whether the object is being destroyed already.</param>
    public static void Begin(DialogBase dialog, bool isGone, bool destroys, Action? whenEnded)
    {
        bool isFirst = dialog.Ending is null;
        DialogEnd end = dialog.Ending ??= new DialogEnd();
        end._destroys |= destroys;
        if (end._isOver) Guarded.Raise(whenEnded);
        else end._whenEnded += whenEnded;
        if (isFirst) end.Run(dialog, isGone);
    }

    private void Run(DialogBase dialog, bool isGone)
    {
        SceneObject body = dialog.SceneObject;
        if (isGone || !dialog.IsAlive || !dialog.IsShowing)
        {
            Finish();
            return;
        }

        body.Destroyed += Finish;
        try
        {
            dialog.Hide(true, Finish);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            Finish();
        }

        void Finish()
        {
            if (_isOver) return;
            _isOver = true;
            Guarded.Run(dialog.Cleanup);
            if (_destroys) body.Destroy();
            // One that stays can be shown, and ended, again.
            else dialog.Ending = null;
            Guarded.Raise(_whenEnded);
        }
    }
}
