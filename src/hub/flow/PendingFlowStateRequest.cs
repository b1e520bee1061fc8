using System;
using CV.Hub.Core.Flow;

namespace CV.Hub.Core;

/// <summary>Tells a state where to go when it is done. It comes with the state's data.</summary>
/// <param name="requestID">For people.</param>
public class PendingFlowStateRequest(Type flowStateType, string requestID, params object?[]? flowStateParams)
{
    public string RequestID { get; set; } = requestID;

    public Type FlowStateType { get; set; } = flowStateType;

    public object?[]? FlowStateParams { get; set; } = flowStateParams;

    public void ExecuteRequest() => HubFlow.Instance.RequestFlowState(FlowStateType, FlowStateParams);
}
