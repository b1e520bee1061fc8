using System;
using System.Collections.Generic;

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

    public virtual bool Initialize(object?[]? initData) => throw new NotImplementedException("BaseDialogHubFlowState.Initialize is missing");

    public virtual Task Enter(IHubFlowStateAsync? prevState) => throw new NotImplementedException("BaseDialogHubFlowState.Enter is missing");

    public virtual Task Exit(IHubFlowStateAsync nextState) => throw new NotImplementedException("BaseDialogHubFlowState.Exit is missing");
}

/// <summary>A state whose dialogs lie on top of those of the state before.</summary>
public abstract class BaseStackedDialogHubFlowState : BaseDialogHubFlowState
{
    public override bool Initialize(object?[]? initData) =>
        throw new NotImplementedException("BaseStackedDialogHubFlowState.Initialize is missing");
}
