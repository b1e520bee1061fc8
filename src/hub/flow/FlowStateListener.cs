using System;
using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core.Flow;
using CV.Praxel;

namespace CV.Hub.Core;

/// <summary>Runs actions when states of exactly the given type are entered or left, until it is disposed.</summary>
public sealed class FlowStateListener : IEventHandler, IDisposable
{
    private readonly IEventDispatcher _events = GameManager.UX?.Manager ?? throw new InvalidOperationException("The hub has no events yet.");
    private readonly Dictionary<Type, List<Action<HubFlowStateEvent>>> _enterEventMapping = [], _exitEventMapping = [];

    public FlowStateListener()
    {
        _events.AddSubscriber<HubFlowStateEnterEvent>(this);
        _events.AddSubscriber<HubFlowStateExitEvent>(this);
    }

    public void AddListenerForFlowStateEnter<T>(Action<HubFlowStateEvent> action) where T : IHubFlowStateAsync =>
        _enterEventMapping.GetOrCreate(typeof(T)).Add(action);

    public void AddListenerForFlowStateExit<T>(Action<HubFlowStateEvent> action) where T : IHubFlowStateAsync =>
        _exitEventMapping.GetOrCreate(typeof(T)).Add(action);

    public void AddListenerForFlowStateEnterOrExit<T>(Action<HubFlowStateEvent> action) where T : IHubFlowStateAsync
    {
        AddListenerForFlowStateEnter<T>(action);
        AddListenerForFlowStateExit<T>(action);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is HubFlowStateEvent { FlowState: { } state } change
            && (change is HubFlowStateEnterEvent ? _enterEventMapping : _exitEventMapping).GetOrDefault(state.GetType()) is { } actions)
        {
            foreach (Action<HubFlowStateEvent> action in (Action<HubFlowStateEvent>[])[.. actions]) action(change);
        }
    }

    public void Dispose() => _events.RemoveHandler(this);
}
