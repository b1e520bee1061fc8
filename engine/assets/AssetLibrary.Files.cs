using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading;
using System.Threading.Tasks;
using Stage.Device;
using Stage.Web;

namespace Stage.Assets;

/// <summary>How files come from the web.</summary>
public sealed partial class AssetLibrary
{
    private readonly Lazy<AssetCache> _cache;
    private readonly HashSet<AssetPackage> _openBundles = [];
    private bool _hasEnded;
    private long _fetchedBytes;
    private int _missingFiles;

    /// <summary>Bundles and files from the web, when they begin, end and fail. Raised on the main thread.</summary>
    public event Action<AssetDownload>? Downloading;

    /// <summary>Sees every request before it goes, and may change its headers. Runs in any thread.</summary>
    public Action<WebRequest>? RequestHook { get; set; }

    /// <summary>Grows with all that comes from the web: a slow download isn't a dead one.</summary>
    public long FetchedBytes => Interlocked.Read(ref _fetchedBytes);

    /// <summary>Grows with every file that its server doesn't have, or of which it has another version than the catalog means.</summary>
    public int MissingFiles => _missingFiles;

    internal AssetCache Cache => _cache.Value;

    /// <summary>
    /// Fetches the files of an asset and of all that it needs, so that a later load takes them from this machine. Gives their number.
    /// </summary>
    public Operation<int> Download(string key)
    {
        Task<int> fetching = Task.Run(async () =>
        {
            if (Find(key) is not { } first) throw Missing(key);
            var locations = new HashSet<AssetLocation> { first };
            var next = new Queue<AssetLocation>(locations);
            while (next.TryDequeue(out AssetLocation? location))
            {
                foreach (string need in location.Needs)
                {
                    if (Find(need, location.Catalog) is { } found && locations.Add(found)) next.Enqueue(found);
                }
            }

            AssetPackage[] packages = [.. locations.Select(location => location.Package).Distinct()];
            await Task.WhenAll(packages.Select(package => package.Fetch()));
            return packages.Length;
        });
        return End(new Operation<int>(), () => fetching, key);
    }

    /// <summary>From now on somebody waits for what is asked for: it comes before all that was asked for earlier.</summary>
    public void Hurry() => Cache.Queue.Hurry();

    /// <summary>Lets the file of an asset come as early as if it were asked for now, for somebody who waits for a load that another caller has begun.</summary>
    public void AskAgain(string key) => Find(key)?.Package.AskAgain();

    internal void Tell(AssetDownload news)
    {
        if (news.State == AssetDownloadState.Invalid) Interlocked.Increment(ref _missingFiles);
        _engine.PostCompletion(() => Guarded.Raise(Downloading, news));
    }

    /// <summary>The engine's end closes the bundle: until then its files are read out of it.</summary>
    internal void KeepOpen(AssetPackage bundle)
    {
        lock (_openBundles)
        {
            ObjectDisposedException.ThrowIf(_hasEnded, this);
            _openBundles.Add(bundle);
        }
    }

    internal void Forget(AssetPackage bundle)
    {
        lock (_openBundles) _openBundles.Remove(bundle);
    }

    private void CloseBundles()
    {
        AssetPackage[] open;
        lock (_openBundles) (open, _hasEnded) = ([.. _openBundles], true);
        foreach (AssetPackage bundle in open) bundle.Close();
    }

    private async Task<byte[]> ReadCatalog(string pathOrUrl)
    {
        if (!AssetPackage.IsWeb(pathOrUrl)) return await File.ReadAllBytesAsync(pathOrUrl);
        var text = new MemoryStream();
        await Fetch(pathOrUrl, text, null);
        return text.ToArray();
    }

    /// <param name="longest">The number of bytes, where the caller knows the file.</param>
    private async Task Fetch(string url, Stream file, long? longest)
    {
        bool isCatalog = longest is null;
        var download = new ResumableDownload(Ask, file)
        {
            IsChecked = !isCatalog,
            // The program's start waits for the catalogs of all series, also for one that its server refuses.
            MostAttempts = isCatalog ? 3 : 5,
            Received = Count,
        };
        WebRequestException? error = await download.Run();
        if (error is null) return;
        if (error.IsMissing) Interlocked.Increment(ref _missingFiles);
        throw error;

        WebRequest Ask()
        {
            ObjectDisposedException.ThrowIf(_hasEnded, this);
            var request = new WebRequest(url);
            if (RequestHook is { } hook) Guarded.Run(hook, request);
            return request;
        }

        void Count(int bytes)
        {
            ObjectDisposedException.ThrowIf(_hasEnded, this);
            Interlocked.Add(ref _fetchedBytes, bytes);
            if (file.Length > longest) throw new InvalidDataException($"'{url}' is longer than its catalog says.");
        }
    }
}
