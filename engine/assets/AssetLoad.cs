using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Threading.Tasks;

namespace Stage.Assets;

/// <summary>One asset on its way from its file, as its loader sees it.</summary>
public sealed class AssetLoad
{
    private readonly AssetLibrary _library;
    private readonly AssetLocation _location;
    private readonly List<AssetLoad> _needs = [];
    private object? _early;

    internal AssetLoad(AssetLibrary library, AssetLocation location, Func<AssetLoad, Task<object>> loader)
    {
        (_library, _location) = (library, location);
        Asset = Run(loader);
    }

    public string Address => _location.Address;

    /// <summary>With its extension.</summary>
    public string FileName => Path.GetFileName(_location.File);

    /// <summary>The path of a file that came with the program and stays as it is; null for one in a bundle or from the web.</summary>
    public string? OwnFile => _location.Package.OwnFile;

    /// <summary>The name of the asset among those in its file; null for what the file itself is.</summary>
    public string? Part => _location.Part;

    internal AssetCatalog Catalog => _location.Catalog;

    /// <summary>The asset, once it is finished. What it refers to in a circle may still be on its way.</summary>
    internal Task<object> Asset { get; }

    /// <summary>The asset, once everything is finished that it leads to.</summary>
    internal Task<object> Settled { get; set; } = null!;

    /// <summary>The addresses that the load has asked for so far.</summary>
    internal SortedSet<string> NeededAddresses { get; } = new(StringComparer.Ordinal);

    /// <summary>The file from its beginning. It can be sought in, and belongs to the caller.</summary>
    public Stream Open() => _location.Open();

    public byte[] ReadBytes()
    {
        using Stream stream = Open();
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    public string ReadText() => Encoding.UTF8.GetString(ReadBytes()).TrimStart('\ufeff');

    /// <summary>Loads another asset that this one needs; fails with it. Goes on in the main thread.</summary>
    public async Task<T> Need<T>(string address) where T : class => (T)await Need(address, typeof(T), mayBeUnfinished: false);

    /// <summary>
    /// Awaited to go on in the main thread, where all later awaits stay. Loads have steps of their own there, which also run while
    /// a call stands still for an asset: don't wait for frames or posted work.
    /// </summary>
    public MainStep ToMain() => _library.Steps.Enter();

    /// <summary>Assets that refer to each other get each other unfinished, where they only keep the reference.</summary>
    internal async Task<object> Need(string address, Type type, bool mayBeUnfinished)
    {
        await ToMain();
        NeededAddresses.Add(address);
        (object? asset, AssetLoad? load) = _library.Begin(address, type, Catalog);
        if (load is null) return asset!;
        bool isCircle = load.LeadsTo(this, []);
        _needs.Add(load);
        if (!isCircle) return await load.Asset;
        return mayBeUnfinished && load._early is { } early
            ? early
            : throw new AssetException($"'{Address}' and '{address}' need each other.");
    }

    /// <summary>From now on others may refer to the asset, although it isn't finished. Main thread only.</summary>
    internal void Publish(object unfinished) => _early = unfinished;

    /// <summary>Another caller wants the asset, who may be in more of a hurry.</summary>
    internal void AskAgain() => _location.Package.AskAgain();

    /// <summary>Ends when the asset is finished and everything that it leads to.</summary>
    internal async Task<object> Settle()
    {
        object asset = await Asset;
        var all = new HashSet<AssetLoad> { this };
        var next = new Queue<AssetLoad>(_needs);
        while (next.TryDequeue(out AssetLoad? load))
        {
            if (!all.Add(load)) continue;
            await Task.WhenAny(load.Asset);
            foreach (AssetLoad need in load._needs) next.Enqueue(need);
        }

        return asset;
    }

    private async Task<object> Run(Func<AssetLoad, Task<object>> loader)
    {
        Task<object> work = Task.Run(async () =>
        {
            await _location.Package.Fetch();
            return await loader(this);
        });
        await _library.Steps.Enter();
        try
        {
            return await work;
        }
        catch (Exception error) when (error is not (AssetFileException or AssetDownloadException))
        {
            throw new AssetFileException(_location.File, error);
        }
    }

    private bool LeadsTo(AssetLoad wanted, HashSet<AssetLoad> seen) =>
        this == wanted || seen.Add(this) && _needs.Any(need => !need.Asset.IsCompleted && need.LeadsTo(wanted, seen));
}
