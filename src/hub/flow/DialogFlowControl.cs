using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Hub.Core.Util;
using CV.Praxel;

namespace CV.Hub.Core.Flow;

using Task = System.Threading.Tasks.Task;

/// <summary>A dialog that a state has on display.</summary>
public interface IDialogControlFlow
{
    /// <summary>Given to the dialog.</summary>
    object? SetupState { get; }

    Type DialogType { get; }

    /// <summary>The address of a template in place of the dialog's own.</summary>
    string? PrefabOverride { get; }

    DialogBase? CurrentDialog { get; }

    bool Initialize(object?[]? initData);

    Task Enter(IHubFlowStateAsync? prevState);

    Task Exit(IHubFlowStateAsync nextState);

    /// <summary>Whether both have the same dialog.</summary>
    bool CompareDialogs(IDialogControlFlow other);

    /// <summary>Takes over the dialog of another one, which stays as it is on display.</summary>
    bool TryPassDialogInstance(IDialogControlFlow other);
}

/// <summary>A state that takes over dialogs of the one before.</summary>
public interface IDialogsControlFlowState
{
    List<IDialogControlFlow> DialogFlowControls { get; }

    bool TryPassDialogInstance(IDialogControlFlow control);
}

/// <inheritdoc cref="IDialogControlFlow"/>
/// <param name="showOnEnter">False for a dialog that only gets ready.</param>
public class DialogFlowControl(Type dialogType, string? prefabOverride = null, bool showOnEnter = true) : IDialogControlFlow
{
    private DialogRequest? _request;

    /// <summary>Counts as soon as the dialog is ready.</summary>
    public bool ShowOnEnter { get; set; } = showOnEnter;

    /// <summary>The dialog can be shown and hidden.</summary>
    public bool IsReady { get; private set; }

    public object? SetupState { get; set; }

    public Type DialogType { get; } = dialogType;

    public string? PrefabOverride { get; } = prefabOverride;

    public DialogBase? CurrentDialog { get => field is { IsAlive: true } ? field : null; private set; }

    public virtual bool Initialize(object?[]? initData)
    {
        SetupState = initData;
        return true;
    }

    /// <summary>A dialog that takes too long comes later. One that can't come is left out.</summary>
    public virtual async Task Enter(IHubFlowStateAsync? prevState)
    {
        if (CurrentDialog is not null) return;
        object hub = HubAsyncUtil.CurrentHub;
        _request = UIManager.Instance?.RequestDialog(DialogType, SetupState, PrefabOverride, (dialog, _) =>
        {
            if (hub == HubAsyncUtil.CurrentHub) GetReady(dialog);
            else UIManager.Instance?.ReleaseDialog(dialog);
        });
        if (_request is null) HubDebug.LogError($"The dialog {DialogType.Name} isn't known.", true);
        else if (!await HubAsyncUtil.Until(() => IsReady || _request is not { IsOver: false }, HubAsyncUtil.DialogLimit))
            HubDebug.LogWarning($"The dialog {DialogType.Name} takes too long.", true);
    }

    public virtual async Task Exit(IHubFlowStateAsync nextState)
    {
        DialogRequest? request = _request;
        _request = null;
        if (CurrentDialog is not { } dialog)
        {
            // The dialog may still be loading.
            request?.Release();
            return;
        }

        if (nextState is not IDialogsControlFlowState next || !next.TryPassDialogInstance(this))
        {
            UIManager.Instance?.ReleaseDialog(dialog);
            await HubAsyncUtil.Until(() => dialog is not { IsAlive: true, IsShowing: true }, HubAsyncUtil.DialogLimit);
        }

        CurrentDialog = null;
    }

    public virtual bool CompareDialogs(IDialogControlFlow other) => DialogType == other.DialogType && PrefabOverride == other.PrefabOverride;

    public virtual bool TryPassDialogInstance(IDialogControlFlow other)
    {
        if (CurrentDialog is not null || other.CurrentDialog is not { } dialog || !other.CompareDialogs(this)) return false;
        (CurrentDialog, IsReady) = (dialog, true);
        return true;
    }

    private void GetReady(DialogBase dialog)
    {
        CurrentDialog = dialog;
        try
        {
            dialog.PreShow(() =>
            {
                IsReady = true;
                if (ShowOnEnter) dialog.Show();
                else dialog.Hide(false);
            });
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
            UIManager.Instance?.ReleaseDialog(dialog);
        }
    }
}

public class DialogFlowControl<T>(string? prefabOverride, bool showOnEnter) : DialogFlowControl(typeof(T), prefabOverride, showOnEnter)
    where T : DialogBase
{
    public DialogFlowControl(bool showOnEnter = true) : this(null, showOnEnter)
    {
    }
}
