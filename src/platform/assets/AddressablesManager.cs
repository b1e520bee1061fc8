using System;
using System.Collections.Generic;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using CV.Hub.Core.Util;
using CV.Praxel;
using CV.Praxel.Data;
using Stage;
using Stage.Assets;

namespace CV.Engine;

/// <summary>
/// Loads all content by its address, and knows which loads are held. Main thread only, but for the keys. What it knows ends with the engine.
/// </summary>
public static partial class AddressablesManager
{
    /// <summary>The dialogs have a copy of this one in the program.</summary>
    private const string OptionalKey = "UI/Dialogs/MessageBox";

    private static readonly HashSet<Operation> _held = [];
    private static readonly HashSet<Operation> _heldForCVML = [];
    private static readonly Action<Operation> _forget = static handle =>
    {
        _held.Remove(handle);
        _heldForCVML.Remove(handle);
    };

    private static Stage.Engine? _engine;

    /// <summary>Replaced as a whole: the main thread reads it while a catalog is being added.</summary>
    private static HashSet<string>? _keys;

    private static bool _isStarting;
    private static PlayerPrefBool? _enableLog;
    private static int _loadRuns, _waitRuns;

    /// <summary>A load begins, by its handle and its key. Each is followed by one end, whatever happens.</summary>
    public static event Action<Operation, string?>? OnAssetBeginLoad;

    public static event Action<Operation, string?>? OnAssetEndLoad;

    /// <summary>Takes the manager's own lines. Failed loads are reported to the engine's log, whichever this is.</summary>
    public static ILogger Logger { get; set; } = new EngineLogger();

    /// <summary>Whether keys have to be written exactly. Otherwise a key is tried in lower case first.</summary>
    public static bool IsCaseSensitive { get; set; } = true;

    /// <summary>Whether loads are told to the log. Remembered by the player's machine.</summary>
    public static bool EnableLog
    {
        get => Assets is not null && _enableLog;
        set
        {
            if (Assets is not null) _enableLog!.Set(value);
        }
    }

    /// <summary>How many loads and assets are claimed through the manager.</summary>
    internal static int HeldCount => _held.Count;

    private static AssetLibrary Assets
    {
        get
        {
            Stage.Engine engine = Stage.Engine.Current;
            if (engine != _engine) Attach(engine);
            return engine.Assets;
        }
    }

    /// <summary>Lets the program begin with the content that came with it.</summary>
    /// <exception cref="IOException">The content can't be read: the message names the folder or the file.</exception>
    public static void Start(Stage.Engine engine)
    {
        if (!Directory.Exists(engine.Assets.Folder))
            throw new DirectoryNotFoundException($"The program's content is missing: there is no folder {engine.Assets.Folder}");
        // Reads the folder.
        _ = engine.Assets.Catalogs;
        Attach(engine);
        _isStarting = true;
        engine.AddStartup(InitializeAddressables);
    }

    /// <summary>Until this has run, no asset can be asked for.</summary>
    public static Task InitializeAddressables()
    {
        if (EnableLog) Logger.Log("AddressablesManager.InitializeAddressables");
        UpdateAddressablesAssetsCache();
        return Task.CompletedTask;
    }

    /// <summary>Looks up which keys there are, after catalogs have changed. From any thread.</summary>
    public static void UpdateAddressablesAssetsCache()
    {
        var keys = new HashSet<string>();
        foreach (AssetCatalog catalog in Assets.Catalogs) keys.UnionWith(catalog.Keys);
        _keys = keys;
    }

    /// <summary>Keys are exact.</summary>
    public static bool Exists(object? address)
    {
        if (_keys is null)
        {
            if (_isStarting) throw new InvalidOperationException("Not initialized");
            UpdateAddressablesAssetsCache();
        }

        return address is string key && _keys!.Contains(key);
    }

    /// <summary>
    /// Loads an asset. The handle is a claim on it until it is released. The callback comes once, when the load has ended in any way:
    /// at once for what is there or missing, never for a load that was released while it ran.
    /// </summary>
    /// <param name="optional">Changes nothing.</param>
    public static AssetHandle<T> LoadAssetAsync<T>(object? key, Action<AssetHandle<T>>? callback = null, bool optional = false) where T : class
    {
        if (!IsCaseSensitive && key is string written && written.ToLowerInvariant() is var lower && Exists(lower)) key = lower;
        ErrorLoggingUtil.SetErrorLoggingBreadcrumb($"Starting load asset key: {key}");
        if (!Exists(key))
        {
            Logger.LogWarning($"Load Addressable called with non-existing addressable \"{key}\"");
            ErrorLoggingUtil.SetErrorLoggingBreadcrumb($"Loading asset key: {key} failed, the key does not exist");
        }

        int? run = EnableLog ? _loadRuns++ : null;
        if (run is not null) Logger.Log($"Starting LoadAssetAsync for {key}<{typeof(T).Name}> - [{run}]");
        var name = key as string;
        AssetHandle<T> handle = Assets.Load<T>(name ?? "");
        _held.Add(handle);
        handle.Released += _forget;
        Raise(OnAssetBeginLoad, handle, name);
        if (run is null)
            ErrorLoggingUtil.SetErrorLoggingBreadcrumb($"Finished loading asset key: {key} without enable log, Executing callback");
        TellImmediateEnd(handle, key);
        handle.Completed += _ =>
        {
            if (run is not null)
            {
                Logger.Log($"Finished LoadAssetAsync for {key}. [{run}]");
                ErrorLoggingUtil.SetErrorLoggingBreadcrumb($"Finished loading asset key: {key} Executing callback");
            }

            if (callback is not null && handle.IsValid) Guarded.Run(callback, handle);
            Raise(OnAssetEndLoad, handle, name);
        };
        return handle;
    }

    /// <summary>Loads an asset for an episode. It is given back with the episode.</summary>
    public static AssetHandle<T> LoadAssetAsyncForCVML<T>(object? key, Action<AssetHandle<T>>? callback = null, bool optional = false)
        where T : class
    {
        ErrorLoggingUtil.SetErrorLoggingBreadcrumb($"Start load asset key: {key} for CVML");
        AssetHandle<T> handle = LoadAssetAsync(key, callback, optional);
        if (handle.IsValid) _heldForCVML.Add(handle);
        return handle;
    }

    /// <summary>Gives back the assets of the episode. Loads that still run are delivered first: screens of the hub load this way, too.</summary>
    public static void ReleaseCVMLHandlers()
    {
        Operation[] handles = [.. _heldForCVML];
        _heldForCVML.Clear();
        foreach (Operation handle in handles) handle.Completed += static done => done.Release();
    }

    /// <summary>Gives the asset back, or ends its load.</summary>
    public static void CancelAssetRequest(Operation? handle) => handle?.Release();

    /// <summary>Calls back when all have ended; at once where none of them runs.</summary>
    /// <param name="cancellation">Once it is cancelled, the loads are given back when the last of them ends, and no call comes.</param>
    public static async void WaitForAssets(
        Operation?[] handles, Action<Task>? callback = null, CancellationTokenSource? cancellation = null)
    {
        bool isLogged = EnableLog;
        (int count, int run) = isLogged ? (handles.Length, _waitRuns++) : (0, 0);
        if (isLogged) Tell($"Starting WaitForAssets with {count} assets. [{run}]");
        Operation?[] running = Array.FindAll(handles, static handle => handle is { IsValid: true, IsDone: false });
        foreach (Operation? handle in running) await handle!;
        if (running.Length > 0 && cancellation is { IsCancellationRequested: true })
        {
            if (isLogged) Logger.Log(new OperationCanceledException().Message);
            foreach (Operation? handle in handles) handle?.Release();
            return;
        }

        Tell($"Finished WaitForAssets with {count} assets. [{run}]");
        if (callback is not null) Guarded.Run(callback, Task.CompletedTask);

        void Tell(string text)
        {
            if (isLogged) Logger.Log(text);
            ErrorLoggingUtil.SetErrorLoggingBreadcrumb(text);
        }
    }

    /// <summary>Gives back everything that is held.</summary>
    public static void Cleanup()
    {
        if (Stage.Engine.Running is null) return;
        if (EnableLog) Logger.Log("AddressablesManager.Cleanup");
        foreach (Operation handle in (Operation[])[.. _held]) handle.Release();
    }

    /// <exception cref="InvalidOperationException">The handle never had an asset.</exception>
    public static string GetKeyFromHandle<T>(AssetHandle<T> handle) where T : class
    {
        if (handle.Status == OperationStatus.Failed && !Exists(handle.Key))
            throw new InvalidOperationException($"Nothing was loaded by the key '{handle.Key}'.");
        Logger.Log(handle.Key);
        return handle.Key;
    }

    private static void Attach(Stage.Engine engine)
    {
        _engine = engine;
        _enableLog = new PlayerPrefBool("CVAssetManagerEnableLog", true);
        engine.Assets.RequestHook = WebRequestOverride;
        engine.Assets.ProblemFound += static problem =>
            MainThread.Post(static text => ErrorLoggingUtil.SetErrorLoggingBreadcrumb((string?)text), problem);
        engine.Assets.Downloading += TellDownload;
        engine.Disposing += static () =>
        {
            (_engine, _keys, _isStarting, _enableLog) = (null, null, false, null);
            (IsCaseSensitive, Logger) = (true, new EngineLogger());
            _held.Clear();
            _heldForCVML.Clear();
        };
    }

    private static void TellImmediateEnd(Operation handle, object? key)
    {
        if (!handle.IsDone) return;
        bool isLoaded = handle.Status == OperationStatus.Succeeded;
        ErrorLoggingUtil.SetErrorLoggingBreadcrumb(
            $"Load {(isLoaded ? "successful" : "failed")}, handle status: AsyncOperationStatus.{handle.Status}, invoking completedCallback");
        if (isLoaded || string.Equals(key?.ToString(), OptionalKey, StringComparison.OrdinalIgnoreCase)) return;
        string message = $"AddressablesManager: Load failed for \"{key}\", exception message:\n{handle.Error?.Message}";
        Log.Error(message);
        ErrorLoggingUtil.SetErrorLoggingBreadcrumb(message);
        Telemetry.Publish(
            TelemetryConstants.Event_Error_Internal, TelemetryScope.Corvane,
            TelemetryConstants.Param_Error_Code, "AddressablesLoadError", TelemetryConstants.Param_Error_Log, message);
    }

    private static void Raise(Action<Operation, string?>? listeners, Operation handle, string? key)
    {
        foreach (Action<Operation, string?> listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(handle, key);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }
    }

    private sealed class EngineLogger : ILogger
    {
        void ILogger.Log(string? text) => Log.Info(text);

        public void LogWarning(string? text) => Log.Warning(text);

        public void LogError(string? text) => Log.Error(text);

        public void LogException(Exception error) => Log.Exception(error);
    }
}

/// <summary>Hears what happens to assets.</summary>
public interface ILogger
{
    void Log(string? text);

    void LogWarning(string? text);

    void LogError(string? text);

    void LogException(Exception error);
}
