using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Praxel;

namespace CV.Hub.Core.Flow;

using Task = System.Threading.Tasks.Task;

/// <summary>One dialog that a state has on display.</summary>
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
    public bool ShowOnEnter { get; } = showOnEnter;

    public object? SetupState { get; set; }

    public Type DialogType { get; } = dialogType;

    public string? PrefabOverride { get; } = prefabOverride;

    public DialogBase? CurrentDialog { get; private set; }

    public virtual bool Initialize(object?[]? initData)
    {
        SetupState = initData;
        return true;
    }

    public virtual Task Enter(IHubFlowStateAsync? prevState) => throw new NotImplementedException("DialogFlowControl.Enter is missing");

    public virtual Task Exit(IHubFlowStateAsync nextState) => throw new NotImplementedException("DialogFlowControl.Exit is missing");

    public virtual bool CompareDialogs(IDialogControlFlow other) => DialogType == other.DialogType && PrefabOverride == other.PrefabOverride;

    public virtual bool TryPassDialogInstance(IDialogControlFlow other)
    {
        if (other.CurrentDialog is not { IsAlive: true } dialog || !other.CompareDialogs(this)) return false;
        CurrentDialog = dialog;
        return true;
    }
}

public class DialogFlowControl<T>(string? prefabOverride, bool showOnEnter) : DialogFlowControl(typeof(T), prefabOverride, showOnEnter)
    where T : DialogBase
{
    public DialogFlowControl(bool showOnEnter = true) : this(null, showOnEnter)
    {
    }
}
