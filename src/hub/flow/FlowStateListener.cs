using System;
using CV.Core;
using CV.Hub.Core.Flow;

namespace CV.Hub.Core;

/// <summary>Runs actions when states of exactly the given type are entered or left, until it is disposed.</summary>
public sealed class FlowStateListener : IEventHandler, IDisposable
{
    public void AddListenerForFlowStateEnter<T>(Action<HubFlowStateEvent> action) where T : IHubFlowStateAsync =>
        throw new NotImplementedException("FlowStateListener.AddListenerForFlowStateEnter is missing");

    public void AddListenerForFlowStateExit<T>(Action<HubFlowStateEvent> action) where T : IHubFlowStateAsync =>
        throw new NotImplementedException("FlowStateListener.AddListenerForFlowStateExit is missing");

    public void AddListenerForFlowStateEnterOrExit<T>(Action<HubFlowStateEvent> action) where T : IHubFlowStateAsync =>
        throw new NotImplementedException("FlowStateListener.AddListenerForFlowStateEnterOrExit is missing");

    public void OnEvent(IEventScope?[] scopes_, Event event_) => throw new NotImplementedException("FlowStateListener.OnEvent is missing");

    public void Dispose() => throw new NotImplementedException("FlowStateListener.Dispose is missing");
}
