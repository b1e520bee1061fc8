using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using Stage.Content;
using Stage.Platform;

namespace Stage.Assets;

/// <summary>How keys become assets.</summary>
public sealed partial class AssetLibrary
{
    private readonly Dictionary<(string Key, Type Type), AssetLoad> _loading = [];
    private readonly Dictionary<(string Key, Type Type), WeakReference<object>> _loaded = [];
    private readonly List<Operation> _open = [];
    private readonly Dictionary<string, Operation> _ahead = [];

    /// <summary>How much of a frame loads may take from the main thread.</summary>
    public LoadPriority Priority { get; set; } = LoadPriority.Normal;

    /// <summary>
    /// Each frame stands still for what was being loaded when it began, so that the same frames always see the same assets. That is
    /// how it begins on a platform without real time.
    /// </summary>
    public bool WaitsForLoads { get; set; }

    internal LoadSteps Steps { get; } = new();

    /// <summary>
    /// Loads an asset by its exact key. A missing key or a wrong type has failed when this returns, an asset in memory has succeeded;
    /// everything else ends near the beginning of a frame. Main thread only.
    /// </summary>
    public AssetHandle<T> Load<T>(string key) where T : class
    {
        AssetHandle<T> handle = Load<T>(key, nearest: null);
        _ahead.Remove(key);
        return handle;
    }

    /// <summary>Begins to load what will be asked for soon. It stays in memory for the first who does, or until <see cref="UnloadUnused"/>.</summary>
    public void LoadAhead(string key) => _ahead[key] = Load<object>(key, nearest: null);

    /// <summary>Frees the memory of everything that no handle and nothing alive uses. Gives the number of assets that went.</summary>
    public Operation<int> UnloadUnused()
    {
        _ahead.Clear();
        Task collected = Task.Run(() =>
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            // Gives free memory back to the system: the program would keep 100 MB after an episode.
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            NativeHeap.ReturnFreeBlocks();
        });
        return End(new Operation<int>(), async () =>
        {
            await collected;
            var gone = _loaded.Where(item => !item.Value.TryGetTarget(out _)).Select(item => item.Key).ToList();
            gone.ForEach(id => _loaded.Remove(id));
            return gone.Count;
        }, "The memory");
    }

    /// <summary>The asset where it is in memory, or else its load.</summary>
    /// <param name="nearest">Where the key is looked up first.</param>
    internal (object? Asset, AssetLoad? Load) Begin(string key, Type wanted, AssetCatalog? nearest = null)
    {
        LoadSteps.RequireMainThread();
        AssetLocation location = Find(key, nearest) ?? throw Missing(key, nearest);
        AssetLoaders.Loader loader = FindLoader(location, wanted)
            ?? throw new AssetException($"'{key}' is a {location.Kind}, not a {wanted.Name}.");
        (string, Type) id = (location.Key, loader.Type);
        if (_loading.TryGetValue(id, out AssetLoad? load))
        {
            load.AskAgain();
            return (null, load);
        }

        if (_loaded.TryGetValue(id, out WeakReference<object>? known) && known.TryGetTarget(out object? asset)
            && asset is not EngineObject { IsAlive: false })
        {
            return (asset, null);
        }

        load = new AssetLoad(this, location, loader.Load);
        _loading.Add(id, load);
        load.Settled = Keep();
        return (null, load);

        async Task<object> Keep()
        {
            await Steps.Enter();
            try
            {
                object made = await load.Settle();
                _loaded[id] = new WeakReference<object>(made);
                return made;
            }
            finally
            {
                _loading.Remove(id);
            }
        }
    }

    /// <summary>The type that the asset has by itself; null where there is none.</summary>
    internal Type? TypeOf(string key, AssetCatalog nearest) =>
        Find(key, nearest) is { } location ? FindLoader(location, typeof(object))?.Type : null;

    /// <summary>The loads' place in the frame.</summary>
    internal void Run()
    {
        if (WaitsForLoads) Finish();
        Steps.Run(WaitsForLoads ? int.MaxValue : (int)Priority);
    }

    /// <summary>Loads go on in the rest of a frame. Each of their steps would take a frame of its own otherwise.</summary>
    internal void RunFor(double seconds)
    {
        if (_open.Count > 0 && !WaitsForLoads && seconds > 0) Steps.RunFor(TimeSpan.FromSeconds(seconds), () => _open.Count > 0);
    }

    /// <summary>Stands still for all that is being loaded.</summary>
    internal void Finish()
    {
        if (_open.Count > 0) WaitFor([.. _open]);
    }

    internal Operation<SceneContent> LoadScene(AssetLocation location)
    {
        AssetLoad load = StartAlone(location)!;
        return End(new Operation<SceneContent>(), async () => (SceneContent)await load.Settle(), location.Address);
    }

    /// <summary>Makes the asset anew, for the caller alone; null where there is no loader for it.</summary>
    internal AssetLoad? StartAlone(AssetLocation location) =>
        FindLoader(location, typeof(object)) is { } loader ? new AssetLoad(this, location, loader.Load) : null;

    private AssetHandle<T> Load<T>(string key, AssetCatalog? nearest) where T : class
    {
        var handle = new AssetHandle<T>(this, key);
        try
        {
            (object? asset, AssetLoad? load) = Begin(key, typeof(T), nearest);
            if (load is null) handle.Succeed((T)asset!);
            else End(handle, async () => (T)await load.Settled, key);
        }
        catch (AssetException error)
        {
            handle.Fail(error);
        }

        return handle;
    }

    private void WaitFor(Operation[] begun) => Steps.RunUntil(() => Array.TrueForAll(begun, operation => operation.IsDone));

    private DataFile Data(AssetLoad load) => new(load, this, _engine.Types);

    private AssetLoaders.Loader? FindLoader(AssetLocation location, Type wanted)
    {
        if (!location.IsData)
            return (location.Part is null ? null : Loaders.FindPart(location.File, wanted)) ?? Loaders.Find(location.File, wanted);
        AssetLoaders.Loader? loader = location.Kind switch
        {
            AssetLocation.TemplateKind => new(typeof(SceneObject), load => Data(load).LoadTemplate(), []),
            AssetLocation.SceneKind => new(typeof(SceneContent), load => Data(load).LoadScene(), []),
            AssetLocation.DamagedKind => new(wanted == typeof(object) ? typeof(SceneObject) : wanted, load => Data(load).LoadTemplate(), []),
            _ => FindDataType(location.Kind) is { } type ? new(type, load => Data(load).LoadAsset(type), []) : null,
        };
        return wanted.IsAssignableFrom(loader?.Type) ? loader : null;
    }

    private Type? FindDataType(string name) =>
        (_engine.Types.Find(name, typeof(DataAsset)) ?? _engine.Types.Find(name, typeof(EngineObject))) is { IsAbstract: false } type
            && !typeof(Component).IsAssignableFrom(type) ? type : null;

    /// <summary>
    /// Ends the operation with the work, which goes on in the loads' steps. Its callers hear of it near the beginning of a frame.
    /// </summary>
    private Operation<T> End<T>(Operation<T> operation, Func<Task<T>> work, string key)
    {
        LoadSteps.RequireMainThread();
        _open.Add(operation);
        Finish();
        return operation;

        async void Finish()
        {
            await Steps.Enter();
            try
            {
                T result = await work();
                if (operation.IsValid) operation.Succeed(result);
                else operation.Fail(new OperationCanceledException($"'{key}' was released while it was loading."));
            }
            catch (Exception error)
            {
                operation.Fail(new AssetException($"'{key}' can't be loaded: {AssetException.Reason(error)}", error));
            }

            _open.Remove(operation);
        }
    }
}

/// <summary>How much of a frame the main thread may give to loads, in milliseconds.</summary>
public enum LoadPriority
{
    Low = 2,
    BelowNormal = 4,
    Normal = 10,
    High = 50,
}
