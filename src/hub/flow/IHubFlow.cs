using System;
using System.Threading.Tasks;

namespace CV.Hub.Core.Flow;

/// <summary>Brings the player from one page of the hub to the next, one change at a time.</summary>
public interface IHubFlow
{
    /// <summary>
    /// Null before the first change. While one runs it is the new state already, but not yet during its
    /// <see cref="IHubFlowStateAsync.Initialize"/>.
    /// </summary>
    IHubFlowStateAsync? CurrentFlowState { get; }

    /// <summary>Goes to that state. A state must not wait for a change that it asked for: that one waits for the state.</summary>
    /// <returns>Whether it is current now. The second request during a change is refused.</returns>
    Task<bool> RequestFlowStateAsync(IHubFlowStateAsync flowState, params object?[]? initData);

    void RequestFlowState(IHubFlowStateAsync flowState, params object?[]? initData);

    /// <summary>Goes to a new state of that kind.</summary>
    void RequestFlowState<T>(params object?[]? initData) where T : IHubFlowStateAsync, new();

    /// <summary>Goes to a new state of that type. A type that is no state does nothing.</summary>
    void RequestFlowState(Type flowStateType, params object?[]? initData);

    void RequestFlowState(HubFlowStateRequest request);

    /// <summary>Lets changes wait for the holder as long as it says so.</summary>
    void RegisterHoldFlowState(IHoldHubFlowState holder);

    void UnregisterHoldFlowState(IHoldHubFlowState holder);

    /// <param name="offset">0 for the state before the current one.</param>
    HubFlowStateRequest? GetPreviousFlowStateRequest(int offset);

    /// <summary>Goes back. Where there is nothing to go back to, the fallback counts.</summary>
    void RequestPreviousFlowState(int offset, HubFlowStateRequest? fallbackRequest);
}

/// <summary>A page of the hub, or a step of playing an episode.</summary>
public interface IHubFlowStateAsync
{
    /// <summary>The state before this one is still current.</summary>
    /// <returns>False to refuse the change.</returns>
    bool Initialize(object?[]? initData);

    /// <param name="prevState">Null for the first state.</param>
    Task Enter(IHubFlowStateAsync? prevState);

    Task Exit(IHubFlowStateAsync nextState);
}

/// <summary>Something that changes of the state have to wait for.</summary>
public interface IHoldHubFlowState
{
    bool HoldStateChange { get; }
}

/// <summary>A state that has to do with one episode.</summary>
public interface IEpisodeFlowState
{
    DataProviders.Catalog.Models.Interfaces.ICatalogProviderEpisodeEntry? EpisodeEntry { get; }

    EpisodeLoadParams? EpisodeLoadParams { get; }
}

/// <summary>A type of state and its data, with which the flow can go there again.</summary>
public sealed record HubFlowStateRequest(Type FlowStateType, object?[]? InitData)
{
    public HubFlowStateRequest(IHubFlowStateAsync flowState, object?[]? initData) : this(flowState.GetType(), initData)
    {
    }
}
