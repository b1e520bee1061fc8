using System.Collections.Generic;
using System.Linq;

namespace CV.Hub.Core.Flow;

using Task = System.Threading.Tasks.Task;

/// <summary>A state with dialogs. Those that the next state has, too, stay on display as they are.</summary>
public abstract class BaseDialogHubFlowState : IHubFlowStateAsync, IDialogsControlFlowState
{
    /// <summary>Where the state leads, if it was told.</summary>
    protected PendingFlowStateRequest? pendingFlowStateRequest;

    public virtual List<IDialogControlFlow> DialogFlowControls { get; } = [];

    public virtual bool TryPassDialogInstance(IDialogControlFlow control) =>
        DialogFlowControls.Exists(own => own.TryPassDialogInstance(control));

    /// <summary>False when none of its dialogs takes the data.</summary>
    public virtual bool Initialize(object?[]? initData)
    {
        bool isTaken = DialogFlowControls.Count == 0;
        foreach (IDialogControlFlow control in DialogFlowControls) isTaken |= control.Initialize(initData);
        pendingFlowStateRequest = initData?.OfType<PendingFlowStateRequest>().LastOrDefault() ?? pendingFlowStateRequest;
        return isTaken;
    }

    /// <summary>Ends when all dialogs are there.</summary>
    public virtual Task Enter(IHubFlowStateAsync? prevState) => Task.WhenAll(DialogFlowControls.Select(control => control.Enter(prevState)));

    /// <summary>Ends when all dialogs are gone, or belong to the next state.</summary>
    public virtual Task Exit(IHubFlowStateAsync nextState) => Task.WhenAll(DialogFlowControls.Select(control => control.Exit(nextState)));
}

/// <summary>A state whose dialogs lie on top of those of the state before.</summary>
public abstract class BaseStackedDialogHubFlowState : BaseDialogHubFlowState
{
    public override bool Initialize(object?[]? initData)
    {
        // The state before is still current.
        if (HubFlow.Instance.CurrentFlowState is BaseDialogHubFlowState below)
            DialogFlowControls.AddRange(below.DialogFlowControls.Select(static control => new DialogFlowControl(control.DialogType)));
        return base.Initialize(initData);
    }
}
