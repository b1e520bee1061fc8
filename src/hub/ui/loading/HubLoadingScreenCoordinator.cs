using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using Stage;

namespace CV.Hub.UI;

/// <summary>
/// Shows one loading screen at a time. It ends when its caller has ended it and no asset of an episode has been loading for a while. Changes of
/// the flow wait until it is on display.
/// </summary>
public sealed class HubLoadingScreenCoordinator : IHoldHubFlowState
{
    private static readonly PerHub<HubLoadingScreenCoordinator> _instance = new(static () => new HubLoadingScreenCoordinator(), static old => old.End());

    /// <summary>Assets of an episode that are loading, which keep its screen up.</summary>
    private readonly HashSet<string> _loadingAssetKeys = [];

    private HubLoadingScreenModel? _currentLoadingModel;
    private bool _isEndOfLoading;

    /// <summary>Counts the wishes of stories: one whose screen has been ended before it came brings none any more.</summary>
    private int _storyTurn;

    private HubLoadingScreenCoordinator()
    {
        HubFlow.Instance.RegisterHoldFlowState(this);
        AddressablesManager.OnAssetBeginLoad += OnAssetBeginLoad;
        AddressablesManager.OnAssetEndLoad += OnAssetEndLoad;
    }

    /// <summary>Made at its first use.</summary>
    public static HubLoadingScreenCoordinator Instance => _instance.Current;

    public HubLoadingScreenModel? CurrentLoadingModel => _currentLoadingModel;

    public bool HoldStateChange => _currentLoadingModel is { IsPendingShow: true };

    /// <summary>For a reset of the hub, which ends all dialogs.</summary>
    public static void Cleanup() => _instance.End();

    /// <summary>Shows a screen, or keeps the one that is up for the same reason.</summary>
    /// <param name="onLoadingScreenCleanup">Runs when a screen that this call has begun ends.</param>
    /// <returns>False while another screen is up.</returns>
    public bool BeginLoading(HubLoadingScreenKey loadingKey, HubLoadingScreenParams? loadingParams = null, Action? onLoadingScreenCleanup = null)
    {
        if (_currentLoadingModel is null)
        {
            HubDebug.Log($"Beginning Loading Screen. Key: {loadingKey}.");
            _currentLoadingModel = new HubLoadingScreenModel(loadingKey, loadingParams ?? HubLoadingScreenParams.DefaultParams);
            Hurry(true);
            if (onLoadingScreenCleanup is not null) _currentLoadingModel.OnCleanupLoadingScreen += onLoadingScreenCleanup;
        }

        if (Find(loadingKey) is { } model) return model.IsHeldByCaller = true;
        HubDebug.LogWarning(
            $"Unable to display requested key {loadingKey} while current key {_currentLoadingModel.LoadingKey} is still loading.");
        return false;
    }

    /// <summary>For a story that covers itself while it loads something: with the loading screen that its content has, if there is one.</summary>
    public async void BeginStoryLoading()
    {
        int turn = ++_storyTurn;
        if (HubFlow.Instance.CurrentFlowState is not IEpisodeFlowState state)
        {
            BeginLoading(HubLoadingScreenKey.GameLoadingKey);
            return;
        }

        try
        {
            string? address = await EpisodeFlowStateHelper.GetStoryLoadingDialogAddress(state.EpisodeEntry);
            if (turn != _storyTurn || this != _instance.Known) return;
            BeginLoading(HubLoadingScreenKey.GameLoadingKey, new HubLoadingScreenParams
            {
                DialogType = typeof(EpisodeLoadingDialog), PrefabOverride = address, Entry = state.EpisodeEntry,
            });
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
        }
    }

    public bool IncrementLoading(HubLoadingScreenKey loadingKey)
    {
        if (Find(loadingKey) is not { } model) return false;
        model.Count(1);
        HubDebug.Log($"Incrementing Loading Screen Ref Count. Ref Count: {model.RefCount}.");
        return true;
    }

    public bool DecrementLoading(HubLoadingScreenKey loadingKey)
    {
        if (Find(loadingKey) is not { } model) return false;
        model.Count(-1);
        HubDebug.Log($"Decrementing Loading Screen Ref Count. Ref Count: {model.RefCount}.");
        if (_isEndOfLoading) _ = EndWhenIdle(model);
        return true;
    }

    /// <summary>The caller no longer needs the screen.</summary>
    /// <returns>Whether this call has ended it, and not a later one.</returns>
    public Task<bool> EndLoading(HubLoadingScreenKey loadingKey)
    {
        if (loadingKey == HubLoadingScreenKey.GameLoadingKey) _storyTurn++;
        if (Find(loadingKey) is not { } model) return Task.FromResult(false);
        (_isEndOfLoading, model.IsHeldByCaller) = (true, false);
        HubDebug.Log($"Ending Loading Screen. Key: {loadingKey}. Ref Count: {model.RefCount}");
        return EndWhenIdle(model);
    }

    /// <inheritdoc cref="EndLoading"/>
    public Task<bool> EndAnyLoading() => _currentLoadingModel is { } model ? EndLoading(model.LoadingKey) : Task.FromResult(false);

    /// <summary>Ends the loading screen at once, whatever still loads.</summary>
    public void ForceCloseLoading()
    {
        _storyTurn++;
        if (_currentLoadingModel is not { } model) return;
        HubDebug.Log($"Force Closing Loading Screen. Key: {model.LoadingKey}. Ref Count: {model.RefCount}");
        foreach (string key in _loadingAssetKeys) HubDebug.Log($"{key} was unable to load before clearing the loading screen.");
        Clear(model);
    }

    /// <summary>Works only where the screen's parameters allow it.</summary>
    public bool CancelLoading(HubLoadingScreenKey loadingKey)
    {
        if (Find(loadingKey) is { LoadingParams.AllowCancel: true } model) return Clear(model);
        HubDebug.LogWarning("Unable to cancel loading.");
        return false;
    }

    /// <inheritdoc cref="HubLoadingScreenModel.UpdateProgress"/>
    public bool UpdateProgress(HubLoadingScreenKey loadingKey, float incProgress, string? status = null)
    {
        if (Find(loadingKey) is not { } model)
        {
            HubDebug.LogError("UpdateProgress failed", true);
            return false;
        }

        model.UpdateProgress(incProgress, status);
        return true;
    }

    private void End()
    {
        _currentLoadingModel = null;
        AddressablesManager.OnAssetBeginLoad -= OnAssetBeginLoad;
        AddressablesManager.OnAssetEndLoad -= OnAssetEndLoad;
    }

    private HubLoadingScreenModel? Find(HubLoadingScreenKey key) => _currentLoadingModel?.LoadingKey == key ? _currentLoadingModel : null;

    /// <summary>Unless something begins to hold it meanwhile.</summary>
    private async Task<bool> EndWhenIdle(HubLoadingScreenModel model)
    {
        int turn = model.Turn;
        if (model.RefCount > 0 || await HubAsyncUtil.Until(() => model != _currentLoadingModel || model.Turn != turn, model.LoadingParams.TimeoutMs / 1000f))
            return false;
        return Clear(model);
    }

    private bool Clear(HubLoadingScreenModel model)
    {
        _currentLoadingModel = null;
        _isEndOfLoading = false;
        _loadingAssetKeys.Clear();
        Hurry(false);
        model.Cleanup();
        return true;
    }

    private static void Hurry(bool hurries)
    {
        if (Stage.Engine.Running is { } engine) engine.Hurries = hurries;
    }

    internal void OnAssetBeginLoad(Operation operation, string? assetKey)
    {
        if (Find(HubLoadingScreenKey.GameLoadingKey) is not { } model || assetKey is null || operation.IsDone || _loadingAssetKeys.Contains(assetKey)) return;
        bool isOwn = !HubManager.StandaloneLyrraConfig.IsStandAlone && (HubFlow.Instance.CurrentFlowState is not IEpisodeFlowState
            || string.Equals(assetKey, model.LoadingParams.PrefabOverride, StringComparison.InvariantCultureIgnoreCase));
        if (!isOwn && IncrementLoading(HubLoadingScreenKey.GameLoadingKey)) _loadingAssetKeys.Add(assetKey);
    }

    internal void OnAssetEndLoad(Operation operation, string? assetKey)
    {
        if (assetKey is not null && _loadingAssetKeys.Remove(assetKey)) DecrementLoading(HubLoadingScreenKey.GameLoadingKey);
    }
}
