using System;
using System.Linq;
using System.Runtime;
using System.Threading.Tasks;
using CV.Core;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.Special;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Praxel;
using CV.Praxel.Data;
using Lyrra.Source.Hub.Core.Util;
using Stage;

namespace CV.Hub.Core;

using Task = System.Threading.Tasks.Task;

/// <summary>The one way into an episode, on to the next one, and out again. While one of these runs, further calls are dropped.</summary>
public static class EpisodeFlowStateHelper
{
    /// <summary>By this id an entry's page names the template of its own loading screen.</summary>
    public const string LoadingScreenMetaAssetName = "episode_loading_dialog_{{id}}";

    /// <summary>Seconds that an older loading screen has to go.</summary>
    private const float LoadingScreenLimit = 5;

    /// <summary>Seconds that a story's own loading screen may take: the window is black meanwhile. It comes with the pictures of the series.</summary>
    private const float OwnScreenLimit = 1;

    /// <summary>The hub in which the routine runs: the end of a hub ends it, too.</summary>
    private static object? _hubUnderWay;

    /// <summary>Found once: there is one story then.</summary>
    private static HubLoadingScreenParams? _appLoadingScreenParams;

    private static bool _isCompilingNoted;

    /// <summary>An episode is on its way in or out. No button may lead elsewhere meanwhile.</summary>
    public static bool IsUnderWay => _hubUnderWay == HubAsyncUtil.CurrentHub
        || HubFlow.Instance.CurrentFlowState is LoadingEpisodeFlowState or UnloadEpisodeFlowState or RestartSeriesFlowState;

    /// <summary>The episode that the flow is at; null outside of episodes.</summary>
    public static ICatalogProviderEpisodeEntry? CurrentEpisode => (HubFlow.Instance.CurrentFlowState as IEpisodeFlowState)?.EpisodeEntry;

    private static HubLoadingScreenCoordinator Screens => HubLoadingScreenCoordinator.Instance;

    /// <param name="entry">An episode; or a season or a series, where the player goes on.</param>
    public static void LoadEpisode(ICatalogProviderEntry? entry) => LoadEpisode(new EpisodeLoadParams(entry switch
    {
        ICatalogProviderEpisodeEntry episode => episode,
        ICatalogProviderSeasonEntry season => season.GetCurrentEpisode(),
        ICatalogProviderSeriesEntry series => series.GetCurrentSeason()?.GetCurrentEpisode(),
        _ => null,
    }));

    public static void LoadEpisode(EpisodeLoadParams loadParams) => Go(loadParams, async () =>
    {
        NoteWhatIsCompiled();
        Task<bool> change;
        try
        {
            // The publisher's button would lie over the black and the loading screen until the catalog is left.
            Guarded.Run(static () => CVOrmelleManager.SDK.HideOrmelleAccessButton());
            bool isBlack = false;
            HubUIManager.Instance?.FadeInBlackoutScreen(() => isBlack = true);
            await HubAsyncUtil.Until(() => isBlack || HubUIManager.Instance is null, HubAsyncUtil.DialogLimit);
            await DisplayLoadingScreenOnEpisodeEntry(loadParams.EpisodeEntry);
            CheckForStoryStart(loadParams.EpisodeEntry);
            change = Request(new LoadingEpisodeFlowState(), loadParams);
            HubMetaCatalogAssetManager.Instance.ReleaseAssets();
        }
        finally
        {
            HubUIManager.Instance?.FadeOutBlackoutScreen();
        }

        return await change;
    });

    /// <summary>
    /// Notes beside the program what the first episode of a run has to compile; in later runs another core compiles it while the loading
    /// screen comes. The notes of the start are written first, which would hold up a frame.
    /// </summary>
    private static void NoteWhatIsCompiled()
    {
        if (_isCompilingNoted) return;
        _isCompilingNoted = true;
        Task.Run(static () => ProfileOptimization.StartProfile("episode.profile"));
    }

    /// <summary>Back to the catalog.</summary>
    public static void ExitToHub(ICatalogProviderEpisodeEntry? current) =>
        ExitToHub(new EpisodeLoadParams(current, EpisodeLoadParams.SourceAction.ReturnToHub));

    public static void ExitToHub(EpisodeLoadParams current) => Go(null, async () =>
    {
        SendStoryQuitTelemetry(current.EpisodeEntry);
        HubSessionsUtil.EndStorySession();
        await DisplayAppLoadingScreen();
        AddressablesManager.ReleaseCVMLHandlers();
        return await Request(
            new UnloadEpisodeFlowState(), current, new PendingFlowStateRequest(typeof(CatalogLandingFlowState), "ReturnToHub"));
    });

    public static void LoadNextEpisode(ICatalogProviderEpisodeEntry? current, ICatalogProviderEpisodeEntry? next) => LoadNextEpisode(
        new EpisodeLoadParams(current, EpisodeLoadParams.SourceAction.NextEpisode), new EpisodeLoadParams(next, EpisodeLoadParams.SourceAction.NextEpisode));

    public static void LoadNextEpisode(EpisodeLoadParams current, EpisodeLoadParams next) => Go(next, async () =>
    {
        await DisplayLoadingScreenOnEpisodeEntry(next.EpisodeEntry);
        return await Request(
            new UnloadEpisodeFlowState(), current, new PendingFlowStateRequest(typeof(LoadingEpisodeFlowState), "nextEpisode", next));
    });

    /// <summary>Begins a series again, from this episode on.</summary>
    internal static void Replay(ICatalogProviderEpisodeEntry first) => Go(new EpisodeLoadParams(first), async () =>
    {
        await DisplayLoadingScreenOnEpisodeEntry(first);
        GameManager.UX?.Manager?.Publish(new NamedEvent("restartseries"));
        HubMetaCatalogAssetManager.Instance.ReleaseAssets();
        return await (HubFlow.Instance.CurrentFlowState is IEpisodeFlowState { EpisodeEntry: { } current }
            ? Request(new UnloadEpisodeFlowState(), current, new PendingFlowStateRequest(typeof(RestartSeriesFlowState), "ReplaySeries", first))
            : Request(new RestartSeriesFlowState(), "ReplaySeries", first));
    });

    /// <summary>The player's time with a story begins, unless it has.</summary>
    public static void CheckForStoryStart(ICatalogProviderEpisodeEntry? episode)
    {
        if (!string.IsNullOrEmpty(HubSessionsUtil.CurrentStorySessionID)) return;
        HubSessionsUtil.StartNewStorySession();
        SendStoryStartTelemetry(episode);
    }

    public static void SendStoryStartTelemetry(ICatalogProviderEpisodeEntry? episode) =>
        PublishChapter(TelemetryConstants.Event_Story_Gameplay_Start, episode, withSeconds: false);

    public static void SendStoryQuitTelemetry(ICatalogProviderEpisodeEntry? episode) =>
        PublishChapter(TelemetryConstants.Event_Chapter_Quit, episode, withSeconds: true);

    public static string GetLoadingScreenMetaAssetName(ICatalogProviderEntry? entry) => LoadingScreenMetaAssetName.Replace("{{id}}", entry?.Identifier);

    /// <summary>Covers everything until the episode plays. It ends when the screen is on display, or can't be.</summary>
    public static async Task DisplayLoadingScreenOnEpisodeEntry(ICatalogProviderEpisodeEntry? episode)
    {
        string? address = await GetStoryLoadingDialogAddress(episode);
        UIManager.Instance?.SetScreenOrientationForStory((episode as IPlayOrientation)?.PlayInPortrait == true);
        await Display(HubLoadingScreenKey.GameLoadingKey, new HubLoadingScreenParams
        {
            DialogType = typeof(EpisodeLoadingDialog), PrefabOverride = address, Entry = episode,
        });
    }

    /// <summary>Covers everything until the catalog is there.</summary>
    public static async Task DisplayAppLoadingScreen()
    {
        await Display(HubLoadingScreenKey.AppLoadingKey, await CreateAppLoadingScreenParams());
        HubUIManager.Instance?.SetScreenOrientationForHub();
    }

    /// <summary>A program for one series has a loading screen of its own.</summary>
    public static async Task<HubLoadingScreenParams?> CreateAppLoadingScreenParams()
    {
        IStandaloneLyrra standalone = HubManager.StandaloneLyrraConfig;
        if (!standalone.IsStandAlone || _appLoadingScreenParams is not null) return _appLoadingScreenParams;
        ICatalogProviderRootEntry? root = CatalogProvider.Instance is { } provider
            ? await HubAsyncUtil.AwaitWithTimeout(provider.GetCatalog(false), HubAsyncUtil.DialogLimit)
            : null;
        if (root?.Series.FirstOrDefault(series => series.Identifier == standalone.SeriesId) is not { } own) return null;
        string? address = await GetAddress(own, own, HubAsyncUtil.DialogLimit);
        if (AddressablesManager.Exists(address)) _appLoadingScreenParams = new HubLoadingScreenParams { PrefabOverride = address };
        return _appLoadingScreenParams;
    }

    /// <summary>The template of an episode's own loading screen, if it, its season or its series has one.</summary>
    public static async Task<string?> GetStoryLoadingDialogAddress(ICatalogProviderEpisodeEntry? episode)
    {
        if (episode is null) return null;
        string?[] addresses = await Task.WhenAll(
            GetAddress(episode, episode, OwnScreenLimit), GetAddress(episode, episode.SeasonEntry, OwnScreenLimit),
            GetAddress(episode, episode.SeriesEntry, OwnScreenLimit));
        return Array.Find(addresses, static address => !string.IsNullOrEmpty(address));
    }

    /// <summary>
    /// The one routine. Whatever becomes of the change, the player can act again afterwards: the next state ends the loading screen, or there is
    /// none.
    /// </summary>
    /// <param name="target">The episode that is to be played; none for the way out.</param>
    private static async void Go(EpisodeLoadParams? target, Func<Task<bool>> change)
    {
        if (IsUnderWay)
        {
            HubDebug.Log("An episode is on its way, ignoring another request.");
            return;
        }

        if (target is not null)
        {
            if (!IsPlayable(target.EpisodeEntry)) return;
            // Behind the pictures of a large catalog, the episode would begin to come minutes later.
            Stage.Engine.Current.Assets.Hurry();
        }

        _hubUnderWay = HubAsyncUtil.CurrentHub;
        // A letter behind the menu would come again for a moment, while the loading screen does.
        Veil.StayBack();
        HubLoadingScreenModel? before = Screens.CurrentLoadingModel;
        bool hasChanged = false;
        try
        {
            hasChanged = await change();
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
        }

        _hubUnderWay = null;
        Veil.ComeBack();
        if (hasChanged) return;
        if (Screens.CurrentLoadingModel != before) Screens.ForceCloseLoading();
        if (HubFlow.Instance.CurrentFlowState is not IEpisodeFlowState) HubSessionsUtil.EndStorySession();
        if (HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState) Guarded.Run(static () => CVOrmelleManager.SDK.ShowOrmelleAccessButton());
    }

    private static bool IsPlayable(ICatalogProviderEpisodeEntry? episode)
    {
        if (episode is null) HubDebug.LogError("could not find next episode.", true);
        else if (episode is IComingSoon { IsComingSoon: true }) HubDebug.LogWarning($"{episode.Identifier} isn't out yet.");
        else return true;
        return false;
    }

    private static Task<bool> Request(IHubFlowStateAsync state, params object?[] initData) => HubFlow.Instance.RequestFlowStateAsync(state, initData);

    private static async Task Display(HubLoadingScreenKey key, HubLoadingScreenParams? wishes)
    {
        if (!await HubAsyncUtil.Until(static () => Screens.CurrentLoadingModel is null, LoadingScreenLimit)) Screens.ForceCloseLoading();
        Screens.BeginLoading(key, wishes);
        await HubAsyncUtil.Until(static () => Screens.CurrentLoadingModel is not { IsPendingShow: true }, HubAsyncUtil.DialogLimit);
    }

    /// <param name="owner">The entry that the loading screen belongs to.</param>
    private static async Task<string?> GetAddress(ICatalogProviderEntry entry, ICatalogProviderEntry? owner, float limit)
    {
        if (owner is null) return null;
        try
        {
            return await HubAsyncUtil.AwaitWithTimeout(
                HubMetaCatalogAssetManager.Instance.GetAddressAsync(entry, GetLoadingScreenMetaAssetName(owner)), limit);
        }
        catch (Exception error)
        {
            // The usual screen does as well.
            HubDebug.LogWarning(error.ToString());
            return null;
        }
    }

    private static void PublishChapter(string name, ICatalogProviderEpisodeEntry? episode, bool withSeconds)
    {
        var data = Telemetry.RequestDictionary();
        TelemetryDataHelper.AddCommonChapterData(episode, data);
        if (withSeconds) TelemetryDataHelper.AddSecondPlayedData(data);
        Telemetry.Publish(name, data, true, TelemetryScope.Shared);
    }
}
