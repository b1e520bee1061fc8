using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.Core.Util;
using CV.Praxel;

namespace CV.Hub.Core.Flow;

using Task = System.Threading.Tasks.Task;

/// <summary>The one flow of the hub.</summary>
public static class HubFlow
{
    private static readonly PerHub<HubFlowAsync> _instance = new(static () => new HubFlowAsync(), static old => old.End());

    /// <summary>Made at its first use.</summary>
    public static IHubFlow Instance => _instance.Current;

    /// <summary>
    /// Goes to a state for a click, unless the player is there already. A click that had to wait is looked at again when its turn comes.
    /// </summary>
    internal static void Navigate(Type flowStateType, params object?[]? initData)
    {
        if (Instance.CurrentFlowState?.GetType() != flowStateType) _instance.Current.RequestFlowState(flowStateType, initData, onlyElsewhere: true);
    }

    /// <summary>For a reset of the hub: the next use makes a new one. Whatever still waits ends here.</summary>
    public static void Cleanup()
    {
        _instance.End();
        HubAsyncUtil.EndWaits();
    }
}

/// <inheritdoc cref="IHubFlow"/>
public sealed class HubFlowAsync : IHubFlow
{
    private const int MAX_FLOWSTATE_HISTORY = 20;

    /// <summary>The newest first.</summary>
    private readonly List<HubFlowStateRequest> _flowStateRequestHistory = [];

    private readonly List<IHoldHubFlowState> _stateHolders = [];
    private HubFlowStateRequest? _currentFlowStateRequest;
    private bool _changingFlowState;

    /// <summary>Whether a request waits until the change under way is over. No more than one does.</summary>
    private bool _isRequestPending;

    private bool _isOver;

    public IHubFlowStateAsync? CurrentFlowState { get; private set; }

    private int CurrentHoldCount
    {
        get
        {
            int count = 0;
            try
            {
                foreach (IHoldHubFlowState holder in _stateHolders) count += holder.HoldStateChange ? 1 : 0;
            }
            catch (Exception error)
            {
                HubDebug.LogError(error.ToString(), true);
            }

            return count;
        }
    }

    public Task<bool> RequestFlowStateAsync(IHubFlowStateAsync? flowState, params object?[]? initData) => UpdateFlowState(flowState, initData);

    public void RequestFlowState(IHubFlowStateAsync? flowState, params object?[]? initData) => _ = UpdateFlowState(flowState, initData);

    public void RequestFlowState<T>(params object?[]? initData) where T : IHubFlowStateAsync, new() => _ = UpdateFlowState(new T(), initData);

    public void RequestFlowState(Type? flowStateType, params object?[]? initData) => RequestFlowState(flowStateType, initData, onlyElsewhere: false);

    public void RequestFlowState(HubFlowStateRequest request) => RequestFlowState(request.FlowStateType, request.InitData);

    public void RegisterHoldFlowState(IHoldHubFlowState holder)
    {
        if (!_stateHolders.Contains(holder)) _stateHolders.Add(holder);
    }

    public void UnregisterHoldFlowState(IHoldHubFlowState holder) => _stateHolders.Remove(holder);

    public HubFlowStateRequest? GetPreviousFlowStateRequest(int offset) =>
        offset < _flowStateRequestHistory.Count ? _flowStateRequestHistory[offset] : null;

    public void RequestPreviousFlowState(int offset, HubFlowStateRequest? fallbackRequest)
    {
        HubFlowStateRequest? request = GetPreviousFlowStateRequest(offset);
        if (request is null)
        {
            HubDebug.Log("Using fallback flow state request.");
            request = fallbackRequest;
        }

        if (request is null) HubDebug.LogWarning("Unable to request null state.");
        else RequestFlowState(request);
    }

    /// <param name="onlyElsewhere">Drops the request if the flow is in such a state when its turn comes.</param>
    internal void RequestFlowState(Type? flowStateType, object?[]? initData, bool onlyElsewhere)
    {
        if (TypeHelper.ImplementsInterface(flowStateType, typeof(IHubFlowStateAsync)) && flowStateType!.GetConstructor([]) is not null
            && Activator.CreateInstance(flowStateType) is IHubFlowStateAsync made) _ = UpdateFlowState(made, initData, onlyElsewhere);
    }

    /// <summary>The hub is gone: a change under way doesn't go on.</summary>
    internal void End() => _isOver = true;

    private async Task<bool> UpdateFlowState(IHubFlowStateAsync? nextFlowState, object?[]? initData, bool onlyElsewhere = false)
    {
        if (_changingFlowState && !_isRequestPending)
        {
            _isRequestPending = true;
            while (_changingFlowState) await HubAsyncUtil.NextFrame();
            await HubAsyncUtil.NextFrame();
            _isRequestPending = false;
        }

        if (_changingFlowState)
        {
            HubDebug.LogWarning("Flow State is already changing, ignoring.");
            return false;
        }

        if (onlyElsewhere && CurrentFlowState?.GetType() == nextFlowState?.GetType()) return false;
        _changingFlowState = true;
        try
        {
            if (_stateHolders.Count > 0 && !await HubAsyncUtil.Until(() => CurrentHoldCount == 0, HubAsyncUtil.DialogLimit))
                HubDebug.LogWarning("What holds the Flow State takes too long, changing it all the same.");
            if (!Initialize(nextFlowState, initData))
            {
                HubDebug.LogWarning("Flow State failed to initialize.");
                return false;
            }

            await Change(nextFlowState!, initData);
            return true;
        }
        finally
        {
            _changingFlowState = false;
            HubDebug.Log($"Flow State Changed To {CurrentFlowState}");
        }
    }

    private static bool Initialize(IHubFlowStateAsync? state, object?[]? initData)
    {
        try
        {
            return state?.Initialize(initData) == true;
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
            return false;
        }
    }

    private async Task Change(IHubFlowStateAsync next, object?[]? initData)
    {
        (IHubFlowStateAsync? previous, HubFlowStateRequest? previousRequest) = (CurrentFlowState, _currentFlowStateRequest);
        (CurrentFlowState, _currentFlowStateRequest) = (next, new HubFlowStateRequest(next, initData));
        if (previous is not null)
        {
            HubDebug.Log($"Flow State Exiting {previous}");
            PublishEvent(new HubFlowStateExitEvent(previous));
            await Take(() => previous.Exit(next));
            HubDebug.Log($"Flow State Exited {previous}");
            AddFlowStateRequestHistory(previousRequest);
        }

        HubDebug.Log($"Flow State Entering {next}");
        PublishEvent(new HubFlowStateEnterEvent(next));
        await Take(() => next.Enter(previous));
        HubDebug.Log($"Flow State Entered {next}");
    }

    /// <summary>Takes a step into or out of a state. One that fails counts as taken all the same.</summary>
    private async Task Take(Func<Task> step)
    {
        // A handler of the event before it may have ended the hub.
        if (_isOver) await HubAsyncUtil.Never();
        try
        {
            await step();
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
        }

        if (_isOver) await HubAsyncUtil.Never();
    }

    private void AddFlowStateRequestHistory(HubFlowStateRequest? request)
    {
        if (request is null) return;
        while (_flowStateRequestHistory.Count > MAX_FLOWSTATE_HISTORY) _flowStateRequestHistory.RemoveAt(_flowStateRequestHistory.Count - 1);
        _flowStateRequestHistory.Insert(0, request);
    }

    private static void PublishEvent(HubFlowStateEvent change)
    {
        try
        {
            if (GameManager.UX?.Manager is { } events) events.Publish(change, HubEventScope.Instance);
            else Stage.Log.Error("HubFlowAsync: Requesting HubManager.UX.Manager for eventDispatcher before it's created.");
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
        }
    }
}
