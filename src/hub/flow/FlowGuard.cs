using System;
using System.Threading.Tasks;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Praxel;
using Stage.Device;

namespace CV.Hub.App.FlowStates;

using Task = System.Threading.Tasks.Task;

/// <summary>Keeps players from being stuck in a state.</summary>
internal static class FlowGuard
{
    /// <summary>Seconds from one try to the next.</summary>
    private const float RetryDelay = 0.5f;

    private const int MaxTries = 3;

    private static object? _offlineHub;

    /// <summary>
    /// Leaves a state that the player can't leave. The flow may refuse the change for as long as another one waits; where there is no such way,
    /// it leads to the catalog.
    /// </summary>
    public static async void GoOn(this IHubFlowStateAsync state, Type next, params object?[]? initData)
    {
        for (int tries = 1; HubFlow.Instance.CurrentFlowState == state; tries++)
        {
            (Type type, object?[]? data) = tries <= MaxTries ? (next, initData) : (typeof(CatalogLandingFlowState), []);
            if (Make(type) is { } made && await HubFlow.Instance.RequestFlowStateAsync(made, data)) return;
            await HubAsyncUtil.Until(() => HubFlow.Instance.CurrentFlowState != state, RetryDelay);
        }
    }

    /// <summary>Leaves a page whose dialog has gone: it has no buttons any more.</summary>
    public static void WhenLeftWithout(this IHubFlowStateAsync state, DialogBase dialog, Action leave) => dialog.SceneObject.Destroyed += async () =>
    {
        // The dialog may go because the state changes or the program ends: that can be told a frame later.
        await HubAsyncUtil.NextFrame();
        if (HubFlow.Instance.CurrentFlowState == state) leave();
    };

    /// <summary>Tells the player, once, for as long as there is no network. All goes on behind it.</summary>
    public static void CheckNetwork()
    {
        if (Application.IsReachable || _offlineHub == HubAsyncUtil.CurrentHub) return;
        _offlineHub = HubAsyncUtil.CurrentHub;
        Show();

        static async void Show()
        {
            await ErrorDisplay.ShowUntil(LyrraErrorCodes.FatalNetworkError, static () => Task.FromResult(Application.IsReachable));
            _offlineHub = null;
        }
    }

    private static IHubFlowStateAsync? Make(Type type) =>
        type.GetConstructor([]) is not null ? Activator.CreateInstance(type) as IHubFlowStateAsync : null;
}
