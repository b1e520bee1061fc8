using System;
using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <summary>The effect of a dialog on those below it on the stack.</summary>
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
public class DialogTypeInfo(
    UIManager owner, Type type, Transform? parent, string? path, DialogMode mode, Func<SetupStateBase> setupStateFactory)
{
    private Transform? _defaultParent;
    private UIManager.AdditionalAssetRequestDelegate? _additionalAssets;

    public Type type { get; } = type;

    /// <summary>Where the next dialog goes. A request with a place of its own changes it, also for those that still load.</summary>
    public Transform? parent { get; set; } = parent;

    /// <summary>The address of the template.</summary>
    public string? path { get; } = path;

    public DialogMode mode { get; } = mode;

    public Func<SetupStateBase> setupStateFactory { get; } = setupStateFactory;

    /// <summary>The requests whose dialogs load or live.</summary>
    public List<DialogRequest> requests { get; } = [];

    internal UIManager Owner { get; } = owner;

    /// <summary>Whether scripts can name the class. The program's own dialogs would hide what stories call by these names.</summary>
    internal bool IsNamed { get; init; } = true;

    /// <summary>Loads more before a dialog is made. Of several, the last one's handles count.</summary>
    public DialogTypeInfo WithAdditionalAssetRequestor(UIManager.AdditionalAssetRequestDelegate requestor)
    {
        _additionalAssets += requestor;
        return this;
    }

    /// <summary>Starts the work for a request.</summary>
    public void AddRequest(DialogRequest request)
    {
        requests.Add(request);
        _defaultParent ??= this.parent;
        this.parent = request.overrideDialogParent ?? _defaultParent;
        request.Start(_additionalAssets);
    }

    /// <summary>Ends a request with its dialog.</summary>
    public void ReleaseRequest(DialogRequest request) => request.Release();
}
