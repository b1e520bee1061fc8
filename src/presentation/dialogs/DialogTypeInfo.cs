using System;
using System.Collections.Generic;
using Stage;
using Stage.Assets;

namespace CV.Praxel;

/// <summary>What a dialog does to those below it on the stack.</summary>
public enum DialogMode
{
    /// <summary>Hides all below it.</summary>
    Fullscreen = 0,

    /// <summary>Leaves the focus with the others, and the player's input on while it loads.</summary>
    Taptip = 1,

    /// <summary>Covers the others without hiding them.</summary>
    Popup = 2,

    /// <summary>Hides the others down to the last <see cref="Fullscreen"/> one.</summary>
    ExclusivePopup = 3,

    /// <summary>Shows when it is loaded, and stays when the others go.</summary>
    Persistent = 4,
}

/// <summary>A class of dialogs as it is registered: where its template is, and where its dialogs go.</summary>
public class DialogTypeInfo(Type type_, Transform? parent_, string? path_, DialogMode mode_, Func<SetupStateBase> setupStateFactory_)
{
    public Type type { get; } = type_;

    /// <summary>Where its dialogs go, unless a request has another place.</summary>
    public Transform? parent { get; set; } = parent_;

    /// <summary>The address of the template.</summary>
    public string? path { get; } = path_;

    public DialogMode mode { get; } = mode_;

    public Func<SetupStateBase> setupStateFactory { get; } = setupStateFactory_;

    /// <summary>Those whose dialogs load or live.</summary>
    public List<DialogRequest> requests { get; } = [];

    /// <summary>Loads more before a dialog is made. Of several, the last one's handles count.</summary>
    public DialogTypeInfo WithAdditionalAssetRequestor(UIManager.AdditionalAssetRequestDelegate requestor_) =>
        throw new NotImplementedException("DialogTypeInfo.WithAdditionalAssetRequestor is missing");

    /// <summary>Starts the work for a request.</summary>
    public void AddRequest(DialogRequest request_) => throw new NotImplementedException("DialogTypeInfo.AddRequest is missing");

    /// <summary>Ends a request with its dialog.</summary>
    public void ReleaseRequest(DialogRequest request_) => throw new NotImplementedException("DialogTypeInfo.ReleaseRequest is missing");
}

/// <summary>One dialog that was asked for.</summary>
public class DialogRequest
{
    public DialogRequest(
        DialogTypeInfo dialogTypeInfo_, object? setupState_, string? overridePrefabPath_, Action<DialogBase, object?>? callback_,
        Transform? overrideDialogParent_)
    {
        (dialogTypeInfo, setupState, callback) = (dialogTypeInfo_, setupState_, callback_);
        (overridePrefabPath, overrideDialogParent) = (overridePrefabPath_, overrideDialogParent_);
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

    public void Release() => throw new NotImplementedException("DialogRequest.Release is missing");
}
