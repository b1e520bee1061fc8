using System;
using System.Collections.Generic;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <remarks>The stack of dialogs. What is asked for during a change follows it.</remarks>
public partial class UIManager
{
    private const string ImageMessageBox = "UI/Dialogs/ImageMessageBox";

    private readonly List<DialogStackInfo> _dialogStack = [];
    private readonly Queue<DialogStackMod> _dialogStackMods = [];
    private Action<DialogBase, long>? _dialogTimeToFirstShowHandler;
    private bool _isUpdatingDialogStack;
    private bool _isDialogStackDirty = true;

    /// <summary>The stack as scripts see it.</summary>
    public DialogStackInspector ScriptStack => field ??= new DialogStackInspector(_dialogStack);

    /// <summary>Null also while the topmost one loads.</summary>
    public DialogBase? TopDialog => _dialogStack.Count > 0 ? _dialogStack[^1].Dialog : null;

    public int StackCount => _dialogStack.Count;

    public int DialogStackCount => StackCount;

    /// <summary>From the bottom up.</summary>
    public IReadOnlyList<DialogStackInfo> DialogStack => _dialogStack;

    /// <summary>Gets each dialog that was pushed, with the milliseconds until its first show.</summary>
    public static void SetDialogTimeToFirstShowHandler(Action<DialogBase, long>? handler)
    {
        if (Instance is { } root) root._dialogTimeToFirstShowHandler = handler;
    }

    public void PushDialog(
        Type type, object? setupState = null, Action<DialogBase>? callback = null, string? overridePrefabPath = null,
        string? overrideDialogParent = null) => Push(type, setupState, callback, overridePrefabPath, overrideDialogParent);

    public void PushDialog(
        Type type, DialogTypeInfo typeInfo, object? setupState = null, Action<DialogBase>? callback = null,
        string? overridePrefabPath = null, string? overrideDialogParent = null) =>
        Push(typeInfo, setupState, callback, overridePrefabPath, overrideDialogParent);

    public void PushDialog<T>(
        object? setupState = null, Action<T>? callback = null, string? overridePrefabPath = null, string? overrideDialogParent = null)
        where T : DialogBase => PushDialog(
            typeof(T), setupState, callback is null ? null : dialog => callback((T)dialog), overridePrefabPath, overrideDialogParent);

    /// <summary>Pushes a dialog that is there already.</summary>
    public void PushDialog(DialogBase? dialog)
    {
        if (dialog is not { IsAlive: true } || GetDialogTypeInfo(dialog.GetType()) is not { } info) return;
        var entry = new DialogStackInfo(info)
        {
            Dialog = dialog, state = DialogStackInfo.State.Loaded, DialogRequest = Requests.Find(request => request.dialog == dialog),
        };
        if (entry.DialogRequest is { } made) made.Entry = entry;
        else dialog.SceneObject.Destroyed += () => EndDialog(entry, isGone: true);
        QueueStackMod(new DialogStackPush(entry));
    }

    /// <param name="num">0 means all.</param>
    public void PopDialog(int num = 1, bool popPersistent = false) => QueueStackMod(new DialogStackPop(num, popPersistent));

    /// <summary>Pops a dialog with those above it, as all forms do.</summary>
    public void PopDialog(DialogStackInfo stackInfo) => QueueStackMod(new DialogStackPop(stackInfo, true));

    public void PopDialog(DialogBase dialog) => QueueStackMod(new DialogStackPop(dialog, true));

    public void PopDialog(Type type) => QueueStackMod(new DialogStackPop(type, true));

    public void PopDialog<T>() => PopDialog(typeof(T));

    /// <summary>Pops the dialogs above the given one, as all forms do.</summary>
    public void PopTo(DialogStackInfo stackInfo) => QueueStackMod(new DialogStackPop(stackInfo, false));

    public void PopTo(DialogBase dialog) => QueueStackMod(new DialogStackPop(dialog, false));

    public void PopTo(Type type) => QueueStackMod(new DialogStackPop(type, false));

    public void PopTo<T>() => PopTo(typeof(T));

    /// <summary>False where no class of that name is on the stack.</summary>
    public bool PopTo(string dialogName)
    {
        if (_dialogStack.Find(info => info.DialogType.Name == dialogName) is not { } found) return false;
        PopTo(found.DialogType);
        return true;
    }

    /// <summary>Pops all dialogs but persistent ones, and ends the title dialog.</summary>
    public void PopAll()
    {
        PopDialog(0);
        HideAndUnloadTitleDialog();
    }

    /// <summary>Pops all dialogs, persistent ones too, and ends the title dialog.</summary>
    public void PopAllReset()
    {
        PopDialog(0, true);
        HideAndUnloadTitleDialog();
    }

    /// <summary>Pushes a dialog in the place of all others.</summary>
    public void GoToDialog(Type type, object? setupState = null, Action<DialogBase>? callback = null)
    {
        PopDialog(0);
        PushDialog(type, setupState, callback);
    }

    public void GoToDialog<T>(object? setupState = null, Action<T>? callback = null) where T : DialogBase
    {
        PopDialog(0);
        PushDialog(setupState, callback);
    }

    public void GoToDialog(DialogBase dialog)
    {
        PopDialog(0);
        PushDialog(dialog);
    }

    /// <summary>The one way in which a dialog leaves the stack, wherever it stands: loading, in its set-up, or seen.</summary>
    public void EndDialog(DialogStackInfo info) => EndDialog(info, isGone: false);

    public void QueueStackMod(DialogStackMod mod)
    {
        mod.Stack = _dialogStack;
        _dialogStackMods.Enqueue(mod);
        UpdateDialogStack();
    }

    /// <summary>
    /// Makes the next change that waits, and settles who is shown and who has the focus. During that it only notes that there is more to do.
    /// </summary>
    public void UpdateDialogStack()
    {
        _isDialogStackDirty = true;
        if (_isUpdatingDialogStack) return;
        _isUpdatingDialogStack = true;
        try
        {
            while (_isDialogStackDirty)
            {
                if (_dialogStackMods.TryDequeue(out DialogStackMod? mod)) Guarded.Run(mod.Execute);
                _dialogStack.RemoveAll(static info => info.HasEnded);
                _isDialogStackDirty = false;
                PlaceDialogs();
                _dialogStack.RemoveAll(static info => info.HasEnded);
            }
        }
        finally
        {
            _isUpdatingDialogStack = false;
        }

        ScriptStack.Tell();
    }

    /// <summary>The topmost one of exactly that class: on the stack, or else outside of it.</summary>
    public DialogBase? GetTopDialog(Type type) =>
        GetTopDialogStackInfo(type) is { } info ? info.Dialog : ShownDialogs.FindLast(dialog => dialog.GetType() == type);

    public T? GetTopDialog<T>() where T : DialogBase => (T?)GetTopDialog(typeof(T));

    /// <param name="name">The name of the dialog's object.</param>
    public DialogBase? GetTopDialog(string name) =>
        _dialogStack.FindLast(info => info.HasDialog && info.Dialog!.SceneObject.Name == name)?.Dialog
        ?? ShownDialogs.FindLast(dialog => dialog.SceneObject.Name == name);

    public DialogStackInfo? GetTopDialogStackInfo(Type type) => _dialogStack.FindLast(info => info.DialogType == type);

    public DialogStackInfo? GetTopDialogStackInfo<T>() => GetTopDialogStackInfo(typeof(T));

    public DialogStackInfo? GetDialogStackInfo(DialogBase dialog) => _dialogStack.FindLast(info => info.Dialog == dialog);

    /// <summary>-1 where it isn't on the stack.</summary>
    public int StackIndex(Type type) => _dialogStack.FindLastIndex(info => info.DialogType == type);

    public int StackIndex(DialogBase dialog) => _dialogStack.FindLastIndex(info => info.Dialog == dialog);

    public int StackIndex<T>() => StackIndex(typeof(T));

    public bool IsDialogOnStack<T>() => StackIndex<T>() >= 0;

    public bool IsDialogOnTop<T>() where T : DialogBase => GetTopDialog<T>() is { } dialog && dialog == TopDialog;

    /// <summary>From the top down.</summary>
    public string[] GetDialogStackNames()
    {
        string[] names = [.. _dialogStack.ConvertAll(static info => info.HasDialog ? info.Dialog!.Name : info.DialogType.Name)];
        Array.Reverse(names);
        return names;
    }

    /// <summary>
    /// Opens the dialog that a path names. One part before its name and a slash pops first: a dot for each dialog, or the name of the dialog to
    /// go back to.
    /// </summary>
    public void LinkToDialog(LinkURI link)
    {
        string path = link.Link;
        if (path.StartsWith("//", StringComparison.Ordinal))
        {
            GameManager.UX?.Execute("goto_town_dialog");
            path = path[2..];
        }
        else if (path.IndexOf('/') is >= 0 and int slash)
        {
            string first = path[..slash];
            path = path[(slash + 1)..];
            if (first.Length > 0)
            {
                if (first.Trim('.').Length == 0) PopDialog(first.Length);
                else PopTo(first);
                if (path.Length == 0) return;
            }
        }

        foreach ((Type type, DialogTypeInfo info) in _dialogTypeInfo)
        {
            if (type.Name != path) continue;
            PushDialog(type, info, LinkHandler.CreateSetupState(info.setupStateFactory().GetType(), link));
            return;
        }
    }

    /// <summary>Gives the dialog's entry, which may be over already; null for a class that isn't registered.</summary>
    internal DialogStackInfo? Push(
        Type type, object? setupState, Action<DialogBase>? callback = null, string? prefabPath = null, string? parent = null)
    {
        if (GetDialogTypeInfo(type) is not { } info)
        {
            EndUnused(setupState);
            return null;
        }

        if (prefabPath is null && setupState is MessageBox.SetupState { Image: not null }) prefabPath = ImageMessageBox;
        return Push(info, setupState, callback, prefabPath, parent);
    }

    private DialogStackInfo Push(DialogTypeInfo info, object? setupState, Action<DialogBase>? callback, string? prefabPath, string? parent)
    {
        var entry = new DialogStackInfo(info, prefabPath, parent, _dialogTimeToFirstShowHandler);
        QueueStackMod(new DialogStackPush(entry));
        if (entry.IsOver)
        {
            // Something that another dialog did meanwhile.
            EndUnused(setupState);
            return entry;
        }

        if (info.mode != DialogMode.Taptip) AddEventSystemSuppressor(entry);
        DialogRequest request = null!;
        request = new DialogRequest(info, setupState, prefabPath, (dialog, _) =>
        {
            (entry.Dialog, entry.state) = (dialog, DialogStackInfo.State.SettingUp);
            PutBelowLaterOnes(entry);
            Prepare(request, entry, () => Place(entry, callback));
        }, FindParent(parent))
        {
            Entry = entry,
        };
        entry.DialogRequest = request;
        info.AddRequest(request);
        return entry;
    }

    /// <param name="isGone">Whether the dialog's object is being destroyed already.</param>
    private void EndDialog(DialogStackInfo info, bool isGone)
    {
        if (info.IsOver) return;
        info.IsOver = true;
        RemoveEventSystemSuppressor(info);
        (DialogRequest? request, DialogBase? dialog) = (info.DialogRequest, info.Dialog);
        info.DialogRequest = null;
        if (dialog is not null) ShownDialogs.Remove(dialog);
        if (request is not null) request.Release(isGone);
        else if (dialog is not null) DialogEnd.Begin(dialog, isGone, destroys: true, null);
        UpdateDialogStack();
    }

    /// <summary>Makes the changes that wait, one at a time, so that a change can follow what the one before it has brought about.</summary>
    private void MakeWaitingChanges()
    {
        for (int left = _dialogStackMods.Count; left > 0 && _dialogStackMods.Count > 0; left--) UpdateDialogStack();
    }

    /// <summary>The dialog is ready. The player gets his input back.</summary>
    private void Place(DialogStackInfo entry, Action<DialogBase>? callback)
    {
        entry.state = DialogStackInfo.State.Loaded;
        if (entry.DialogMode == DialogMode.Persistent) entry.Show();
        UpdateDialogStack();
        RemoveEventSystemSuppressor(entry);
        if (entry.HasDialog) callback?.Invoke(entry.Dialog!);
    }

    private void PlaceDialogs()
    {
        int top = 0, lastExclusive = 0, lastFullscreen = 0;
        for (int i = 0; i < _dialogStack.Count; i++)
        {
            DialogStackInfo info = _dialogStack[i];
            if (!info.HasDialog || info.DialogMode == DialogMode.Taptip) continue;
            if (info.DialogMode != DialogMode.Persistent) top = i;
            if (info.DialogMode == DialogMode.ExclusivePopup) lastExclusive = i;
            if (info.DialogMode == DialogMode.Fullscreen) lastFullscreen = i;
        }

        string lights = "";
        for (int i = 0; i < _dialogStack.Count; i++)
        {
            DialogStackInfo info = _dialogStack[i];
            if (info.DialogMode == DialogMode.Persistent) continue;
            info.ZOrder = i;
            if (info.state < DialogStackInfo.State.Loaded) continue;
            bool isHidden = i < lastFullscreen || i > lastFullscreen && i < lastExclusive;
            info.SetState(
                isHidden ? DialogStackInfo.State.Hidden : i < top ? DialogStackInfo.State.Unfocused : DialogStackInfo.State.Focused);
            if (!isHidden && info is { HasDialog: true, Dialog.LightSet: { Length: > 0 } set }) lights = set;
        }

        CVLightingManager.CurrentLightSet = lights;
        BringToFront();
    }
}
