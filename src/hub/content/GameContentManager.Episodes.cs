using System;
using System.Collections.Generic;
using System.Linq;
using CV.Hub.App;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Util;
using CV.Ivra;

namespace CV.Hub.Core;

using Request = LoadManager.Request;

/// <remarks>Loads the assets, definitions and texts of the catalog's episodes.</remarks>
public static partial class GameContentManager
{
    private static readonly Action<Request, Action<bool>?> _invokeCallback =
        static (request, complete) => complete?.Invoke(request.Status == LoadManager.Status.Completed);

    /// <summary>The asset catalogs of all series.</summary>
    private static readonly Stage.PerEngine<HashSet<string>> _hubCatalogs = new(static () => []);

    private static readonly Stage.PerEngine<Dictionary<string, EpisodeData>> _episodeData = new(static () => []);

    /// <summary>The episodes that were asked for since the last unload. The catalog may have other names for their data by then.</summary>
    private static readonly Stage.PerEngine<HashSet<EpisodeData>> _loaded = new(static () => []);

    /// <summary>Takes over a new catalog, and loads what its series show.</summary>
    /// <param name="callback">Runs when that is done, whether it worked or not. Without any asset catalogs it runs twice.</param>
    public static void GamesCatalogUpdated<T>(ICatalogProviderRootEntry root, T param, Action<T>? callback)
    {
        if (HubSession.GetURI(HubSession.URIType.assets) is { Length: > 0 } server) AssetsRoot = server;
        _hubCatalogs.Current.Clear();
        _episodeData.Current.Clear();
        foreach (ICatalogProviderSeriesEntry series in root.Series)
        {
            if ((series as IAssetCatalog)?.AssetCatalog is { Length: > 0 } name) _hubCatalogs.Current.Add(name);
        }

        foreach (ICatalogProviderEpisodeEntry episode in root.Episodes) HandleEpisode(episode);
        LoadHubCatalogs(param, callback);
    }

    /// <summary>Loads all that an episode needs.</summary>
    /// <param name="key">The episode's identifier.</param>
    /// <param name="complete">Gets whether everything is there.</param>
    public static void LoadEpisodeContent(string key, Action<bool>? complete)
    {
        if (!_episodeData.Current.TryGetValue(key, out EpisodeData? episode))
        {
            complete?.Invoke(false);
            return;
        }

        LoadManager manager = LoadManager.Instance;
        using LoadManager.UpdateLock batch = manager.StartUpdate();
        Request parent = manager.RequestInvoke(_invokeCallback, complete);
        if (episode.Catalog is { } address)
        {
            _loaded.Current.Add(episode);
            Request catalog = Add(manager.RequestLoadCatalog(address));
            Add(manager.RequestLoadProtoData(episode.ProtoDataCacheKey, episode.ProtoDataVersion));
            // String tables are assets of the catalog, which has to be loaded first.
            foreach (string table in episode.StringTables) manager.AddDependency(Add(manager.RequestLoadStringTable(table)), catalog);
        }

        manager.Start(parent);

        Request Add(Request request)
        {
            manager.SetPinned(request);
            manager.AddDependency(parent, request);
            return request;
        }
    }

    /// <summary>Unloads the episode, and all that was loaded before it: episodes that play on into each other leave theirs behind.</summary>
    /// <inheritdoc cref="LoadEpisodeContent"/>
    public static void UnloadEpisodeContent(string key, Action<bool>? complete)
    {
        if (_episodeData.Current.TryGetValue(key, out EpisodeData? known)) _loaded.Current.Add(known);
        if (!_loaded.Current.Any(episode => episode.ProtoDataCacheKey == key))
        {
            complete?.Invoke(false);
            return;
        }

        LoadManager manager = LoadManager.Instance;
        using LoadManager.UpdateLock batch = manager.StartUpdate();
        Request parent = manager.RequestInvoke(_invokeCallback, complete);
        foreach (EpisodeData episode in _loaded.Current)
        {
            if (episode.Catalog is { } address) manager.AddDependency(parent, manager.RequestUnloadCatalog(address));
            manager.AddDependency(parent, manager.RequestUnloadProtoData(episode.ProtoDataCacheKey));
            foreach (string table in episode.StringTables) manager.AddDependency(parent, manager.RequestUnloadStringTable(table));
        }

        _loaded.Current.Clear();
        manager.Start(parent);
    }

    /// <summary>The next load of the episode asks the server for its definitions: those that are kept on this machine may be damaged.</summary>
    public static void ForgetDefinitions(string key)
    {
        if (_episodeData.Current.TryGetValue(key, out EpisodeData? episode)) ProtoDataCache.DeleteVersion(episode.ProtoDataVersion);
    }

    /// <summary>Loads what the catalog's series show, where it isn't there.</summary>
    /// <inheritdoc cref="GamesCatalogUpdated"/>
    public static void LoadHubCatalogs<T>(T param, Action<T>? callback)
    {
        if (_hubCatalogs.Current.Count == 0) callback?.Invoke(param);
        LoadManager manager = LoadManager.Instance;
        using LoadManager.UpdateLock batch = manager.StartUpdate();
        Request parent = manager.RequestInvoke(static call => call.callback?.Invoke(call.param), (callback, param));
        foreach (string name in _hubCatalogs.Current) manager.AddDependency(parent, manager.RequestLoadCatalog(GetURI(name)));
        manager.Start(parent);
    }

    /// <summary>Unloads what the catalog's series show.</summary>
    public static void UnloadHubCatalogs()
    {
        LoadManager manager = LoadManager.Instance;
        using LoadManager.UpdateLock batch = manager.StartUpdate();
        foreach (string name in _hubCatalogs.Current) manager.Start(manager.RequestUnloadCatalog(GetURI(name)));
    }

    /// <summary>For a reset of the hub, which unloads everything.</summary>
    public static void Cleanup()
    {
        _hubCatalogs.Current.Clear();
        _episodeData.Current.Clear();
        _loaded.Current.Clear();
    }

    /// <summary>An episode without definitions can't be played.</summary>
    private static void HandleEpisode(ICatalogProviderEpisodeEntry episode)
    {
        if ((episode as IProtoDataSources)?.ProtoDataSources is not { } sources) return;
        if (sources.Values.FirstOrDefault()?.Values.FirstOrDefault() is not { Length: > 0 } version)
        {
            HubDebug.LogError($"The episode {episode.Identifier} has no version of its data.", true);
            return;
        }

        string? catalog = (episode as IAssetCatalog)?.AssetCatalog;
        string[] tables = [.. ((episode as IStrings)?.Strings ?? []).Where(static table => !string.IsNullOrEmpty(table))];
        var data = new EpisodeData(string.IsNullOrEmpty(catalog) ? null : GetURI(catalog), episode.Identifier, version, tables);
        if (!_episodeData.Current.TryAdd(episode.Identifier, data)) HubDebug.LogError($"There is more than one episode {episode.Identifier}.", true);
    }

    /// <param name="Catalog">The address of its assets. Without one nothing is loaded.</param>
    private sealed record EpisodeData(string? Catalog, string ProtoDataCacheKey, string ProtoDataVersion, string[] StringTables);
}
