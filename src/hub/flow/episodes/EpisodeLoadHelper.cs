using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using Stage;

namespace CV.Hub.Core;

using Task = System.Threading.Tasks.Task;

/// <summary>
/// Brings all that an episode needs, and takes it away again, step by step. A step that fails or takes too long stops none of the others. What
/// it still brings after its load was given up, it takes away itself.
/// </summary>
public static class EpisodeLoadHelper
{
    public const float LOAD_CONTENT_TIMEOUT = 300;
    public const float LOAD_AUDIO_TIMEOUT = 60;
    public const float DEFAULT_TIMEOUT = 60;
    public const float SIM_TIMEOUT = 300;

    /// <summary>Grows with each load and unload: a step of an earlier one has come too late.</summary>
    private static int _turn;

    /// <summary>Grows with every part that has arrived.</summary>
    private static int _parts;

    /// <summary>The hub in which something was loaded. Another one has nothing of it.</summary>
    private static object? _hub;

    /// <summary>Something of an episode is there, or on its way.</summary>
    public static bool HasEpisode => _hub == HubAsyncUtil.CurrentHub;

    /// <summary>Grows with every file that its server doesn't have: the catalog that names it is older than the server's.</summary>
    internal static int MissingFiles => LoadManager.Instance.MissingFiles + Stage.Engine.Current.Assets.MissingFiles;

    private static (int, long, long) Progress => (_parts, LoadManager.Instance.ReceivedBytes, Stage.Engine.Current.Assets.FetchedBytes);

    private static HubUIManager UI => HubUIManager.Instance ?? throw new InvalidOperationException("The hub has no user interface.");

    public static Task<bool> LoadEpisode(ICatalogProviderEntry episodeEntry) => LoadEpisode(new EpisodeLoadParams(episodeEntry));

    /// <summary>Loads all that an episode needs, and starts its simulation. True when all of it has worked.</summary>
    public static async Task<bool> LoadEpisode(EpisodeLoadParams loadParams)
    {
        _turn++;
        _hub = HubAsyncUtil.CurrentHub;
        HubDebug.Log($"EpisodeLoadHelper.LoadEpisode - begin {IdOf(loadParams)}");
        if (loadParams.EpisodeEntry is { } episode) Try(() => HubManager.UX?.ReadAhead(episode));
        bool ret = loadParams.HasContent = await LoadWithTimeout(() => LoadContent(loadParams), LOAD_CONTENT_TIMEOUT, nameof(LoadContent));
        ret &= await LoadWithTimeout(() => LoadGameConfig(loadParams), DEFAULT_TIMEOUT, nameof(LoadGameConfig));
        // A story without sound is better than none. Nobody waits for the sound of one that can't begin.
        if (loadParams.HasContent) await LoadWithTimeout(() => StartAudio(loadParams), LOAD_AUDIO_TIMEOUT, nameof(StartAudio));
        ret &= await LoadWithTimeout(() => StartSim(loadParams), SIM_TIMEOUT, nameof(StartSim));
        ret &= await LoadWithTimeout(() => StartEpisodeUI(loadParams), DEFAULT_TIMEOUT, nameof(StartEpisodeUI));
        HubDebug.Log($"EpisodeLoadHelper.LoadEpisode - end {IdOf(loadParams)} result {ret}");
        if (!ret && loadParams.HasContent) Try(() => GameContentManager.ForgetDefinitions(IdOf(loadParams)));
        if (!ret && loadParams.UnloadOnFail) await Unload(loadParams, keepsContent: false);
        return ret;
    }

    public static Task<bool> UnloadEpisode(ICatalogProviderEntry episodeEntry) => UnloadEpisode(new EpisodeLoadParams(episodeEntry));

    /// <summary>An episode that leads on by itself leaves its content to the next one.</summary>
    public static Task<bool> UnloadEpisode(EpisodeLoadParams loadParams) => Unload(
        loadParams, keepsContent: loadParams is { AutoPlayNext: true, RequestSource: EpisodeLoadParams.SourceAction.NextEpisode });

    public static async Task<bool> LoadContent(EpisodeLoadParams loadParams)
    {
        int turn = _turn;
        bool ret = await Answer(answer => GameContentManager.LoadEpisodeContent(IdOf(loadParams), answer));
        // The episode was unloaded or loaded anew meanwhile: this load is out of date.
        if (turn != _turn) return false;
        _parts++;
        ret &= await DownloadEpisodeAssets(loadParams);
        // Or each new place stays dark until its pictures have come.
        if (ret && turn == _turn && loadParams.EpisodeEntry is IProtoDataEntryPoint { ProtoDataEntryPoint: { Length: > 0 } address })
            Stage.Engine.Current.Assets.LoadAhead(address);
        return Tell(loadParams, nameof(LoadContent), ret);
    }

    /// <summary>
    /// Fetches what the episode shows, and all that lead on from it by themselves. What can't be fetched for those is looked for again when they
    /// begin.
    /// </summary>
    /// <returns>False where a file of the episode itself can't be had.</returns>
    public static async Task<bool> DownloadEpisodeAssets(EpisodeLoadParams? loadParams)
    {
        bool ret = true;
        var known = new HashSet<string>();
        for (; loadParams?.EpisodeEntry is { } episode && known.Add(episode.Identifier); _parts++)
        {
            if ((episode as IProtoDataEntryPoint)?.ProtoDataEntryPoint is not { Length: > 0 } address) break;
            Operation<int> download = Stage.Engine.Current.Assets.Download(address);
            await HubAsyncUtil.Until(() => download.IsDone, float.PositiveInfinity);
            if (download.Error is { } error)
            {
                HubDebug.LogWarning($"EpisodeLoadHelper.DownloadEpisodeAssets: {error.Message}", true);
                // An address that no catalog has leads to no files.
                if (known.Count == 1 && AddressablesManager.Exists(address)) ret = false;
            }

            download.Release();
            if (!loadParams.AutoPlayNext) break;
            loadParams = new EpisodeLoadParams(episode.GetNextEpisode());
        }

        return ret;
    }

    /// <summary>Scripts read it, and sound banks go by it.</summary>
    public static Task<bool> LoadGameConfig(EpisodeLoadParams loadParams)
    {
        var entryPoints = loadParams.EpisodeEntry as IProtoDataEntryPoint;
        string? protoEntry = loadParams.UsePrologueEntryPoint ? entryPoints?.ProtoDataPrologueEntryPoint : entryPoints?.ProtoDataEntryPoint;
        HubDebug.Log($"EpisodeLoadHelper.LoadGameConfig - protoEntry {protoEntry}");
        return Do(loadParams, nameof(LoadGameConfig), () => UXManager.OverrideGameConfig(
            new() { ["project_name"] = ProjectOf(loadParams), ["episode_name"] = protoEntry }));
    }

    public static Task<bool> StartAudio(EpisodeLoadParams loadParams) => LoadSoundBanks(loadParams, nameof(StartAudio));

    /// <summary>
    /// Starts the episode's simulation. Without the episode's own data another story's would start, and be saved in its place.
    /// </summary>
    public static async Task<bool> StartSim(EpisodeLoadParams loadParams)
    {
        int turn = _turn;
        GameUX.UXSim? sim = null;
        if (loadParams is { HasContent: true, EpisodeEntry: { } episode } && HubManager.UX is { } ux) sim = await ux.LoadOrSpawnSim(episode);
        if (turn != _turn)
        {
            sim?.Destroy();
            return false;
        }

        bool ret = sim is not null;
        if (sim is null) HubDebug.LogError("UX Sim is null, failing to start.", true);
        else ret = Try(() => sim.Execute("start_graph"), static text => HubDebug.LogError(text, true));
        return Tell(loadParams, nameof(StartSim), ret);
    }

    public static Task<bool> StartEpisodeUI(EpisodeLoadParams loadParams) =>
        Do(loadParams, nameof(StartEpisodeUI), static () => UI.ToggleEpisodeCameras(true));

    /// <returns>Whether one was there.</returns>
    public static Task<bool> StopSim(EpisodeLoadParams loadParams)
    {
        bool wasThere = false;
        bool ret = Try(() => wasThere = HubManager.UX?.UnloadSim(ProjectOf(loadParams)) == true);
        return Task.FromResult(Tell(loadParams, nameof(StopSim), ret && wasThere));
    }

    public static Task<bool> StopEpisodeUI(EpisodeLoadParams loadParams) =>
        Do(loadParams, nameof(StopEpisodeUI), static () => UI.ToggleEpisodeCameras(false));

    public static Task<bool> UnloadGameConfig(EpisodeLoadParams loadParams) =>
        Do(loadParams, nameof(UnloadGameConfig), static () => UXManager.OverrideGameConfig(null));

    /// <summary>The hub's own banks come back.</summary>
    public static Task<bool> StopAudio(EpisodeLoadParams loadParams) => LoadSoundBanks(loadParams, nameof(StopAudio));

    /// <summary>Unloads the content of the episode, and all that earlier chapters have left.</summary>
    public static async Task<bool> UnloadContent(EpisodeLoadParams loadParams)
    {
        bool ret = await Answer(answer => GameContentManager.UnloadEpisodeContent(IdOf(loadParams), answer));
        if (!ret) HubDebug.LogWarning($"Failed to GameContentManager.UnloadEpisodeContent {IdOf(loadParams)}");
        return Tell(loadParams, nameof(UnloadContent), ret);
    }

    /// <summary>Ends what the episode has left on display and in memory.</summary>
    public static async Task<bool> CleanupEpisode(EpisodeLoadParams loadParams)
    {
        bool ret = Try(static () =>
        {
            UI.CleanupNonHubContent();
            // Stories slow the time down, or stop it.
            HubManager.UX?.TimeScale?.Modifiers.Set(new ModifierList());
        });
        Operation<int> unloading = Stage.Engine.Current.Assets.UnloadUnused();
        await HubAsyncUtil.Until(() => unloading.IsDone, DEFAULT_TIMEOUT);
        if (unloading.Error is { } error) HubDebug.LogWarning(error.Message);
        return Tell(loadParams, nameof(CleanupEpisode), ret && unloading.Error is null);
    }

    private static async Task<bool> Unload(EpisodeLoadParams loadParams, bool keepsContent)
    {
        _turn++;
        loadParams.HasContent = false;
        HubDebug.Log($"EpisodeLoadHelper.UnloadEpisode - begin {IdOf(loadParams)}");
        bool ret = await UnloadWithTimeout(() => StopSim(loadParams), SIM_TIMEOUT, nameof(StopSim));
        ret &= await UnloadWithTimeout(() => StopEpisodeUI(loadParams), DEFAULT_TIMEOUT, nameof(StopEpisodeUI));
        ret &= await UnloadWithTimeout(() => UnloadGameConfig(loadParams), DEFAULT_TIMEOUT, nameof(UnloadGameConfig));
        await UnloadWithTimeout(() => StopAudio(loadParams), LOAD_AUDIO_TIMEOUT, nameof(StopAudio));
        if (!keepsContent)
        {
            _hub = null;
            await UnloadWithTimeout(() => UnloadContent(loadParams), DEFAULT_TIMEOUT, nameof(UnloadContent));
        }

        ret &= await UnloadWithTimeout(() => CleanupEpisode(loadParams), DEFAULT_TIMEOUT, nameof(CleanupEpisode));
        HubDebug.Log($"EpisodeLoadHelper.UnloadEpisode - end {IdOf(loadParams)}");
        return ret;
    }

    private static Task<bool> LoadWithTimeout(Func<Task<bool>> target, float timeout, string logName) =>
        UtilTimeout(target, timeout, "EpisodeLoader", "LoadEpisode", logName);

    private static Task<bool> UnloadWithTimeout(Func<Task<bool>> target, float timeout, string logName) =>
        UtilTimeout(target, timeout, "EpisodeLoader", "UnloadEpisode", logName);

    /// <summary>The time counts from the last progress. A step that fails gives false.</summary>
    private static async Task<bool> UtilTimeout(Func<Task<bool>> target, float timeout, params string[] logName)
    {
        string name = string.Join('.', logName);
        HubDebug.Log($"{name} - begin");
        bool ret = false;
        try
        {
            Task<bool> step = target();
            (int, long, long) progress;
            do progress = Progress;
            while (await HubAsyncUtil.Until(() => step.IsCompleted || progress != Progress, timeout) && !step.IsCompleted);
            if (step.IsCompleted) ret = await step;
            else HubDebug.LogError($"{name} - timed out in {timeout} seconds", true);
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
        }

        HubDebug.Log($"{name} - ret {ret}");
        return ret;
    }

    private static async Task<bool> LoadSoundBanks(EpisodeLoadParams loadParams, string name)
    {
        await Answer(static answer => CVAudioManager.TryLoadDefaultSoundBanks(() => answer(true)));
        return Tell(loadParams, name, true);
    }

    /// <summary>Waits for a callback as long as the hub lives. The limit is that of the step.</summary>
    private static async Task<bool> Answer(Action<Action<bool>> ask)
    {
        bool? given = null;
        ask(answer => given = answer);
        await HubAsyncUtil.Until(() => given is not null, float.PositiveInfinity);
        return given == true;
    }

    private static Task<bool> Do(EpisodeLoadParams loadParams, string name, Action action) => Task.FromResult(Tell(loadParams, name, Try(action)));

    private static bool Try(Action action, Action<string>? log = null)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception error)
        {
            (log ?? (static text => HubDebug.LogWarning(text)))(error.ToString());
            return false;
        }
    }

    private static bool Tell(EpisodeLoadParams loadParams, string name, bool ret)
    {
        HubDebug.Log($"EpisodeLoadHelper.{name}: {IdOf(loadParams)} ret: {ret}");
        return ret;
    }

    private static string IdOf(EpisodeLoadParams loadParams) => loadParams.EpisodeEntry?.Identifier ?? "";

    private static string? ProjectOf(EpisodeLoadParams loadParams) => (loadParams.EpisodeEntry as IProjectName)?.ProjectName;
}
