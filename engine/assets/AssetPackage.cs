using System;
using System.IO;
using System.IO.Compression;
using System.Threading;
using System.Threading.Tasks;

namespace Stage.Assets;

/// <summary>A file of a catalog: a bundle of many assets, or the file of a single one.</summary>
/// <param name="name">The file's name in the catalog.</param>
/// <param name="source">The file's path, or its address in the web.</param>
/// <param name="promised">Known for everything from the web.</param>
internal sealed class AssetPackage(AssetLibrary library, string name, string source, bool isBundle, PackageCheck? promised)
{
    private readonly Lock _lock = new();
    private Task? _fetched;
    private string? _path;

    /// <summary>The content of a file from the web that can't be kept on this machine.</summary>
    private byte[]? _content;

    private ZipArchive? _bundle;

    public string Key => promised?.Hash ?? source;

    public bool IsRemote => IsWeb(source);

    /// <summary>The path of an asset that is a file of its own, which no cache takes away; null for others.</summary>
    public string? OwnFile => isBundle || IsRemote ? null : source;

    public static bool IsWeb(string source) => source.StartsWith("https://") || source.StartsWith("http://");

    /// <summary>Whether a fetched file has gone from this machine since, which the bundle doesn't mind while it is open.</summary>
    private bool IsLost => IsRemote && _fetched is { IsCompletedSuccessfully: true } && _content is null && _bundle is null && !File.Exists(_path);

    /// <summary>Makes sure that the file is on this machine. After a failure the next call tries again.</summary>
    public Task Fetch()
    {
        if (!IsRemote && !isBundle) return Task.CompletedTask;
        lock (_lock)
        {
            if (_fetched is null or { IsFaulted: true } || IsLost) _fetched = Task.Run(FetchNow);
            else AskAgain();
            return _fetched;
        }
    }

    /// <summary>Lets the file come as early as if it were asked for now, where it is still on its way.</summary>
    public void AskAgain()
    {
        if (IsRemote && _fetched is { IsCompleted: false }) library.Cache.AskAgain(promised!);
    }

    /// <summary>After it was fetched: the asset's own file, or the one of that name in the bundle.</summary>
    public Stream Open(string file)
    {
        if (!isBundle) return Open();
        lock (_lock)
        {
            if (_bundle is null)
            {
                library.KeepOpen(this);
                _bundle = new ZipArchive(Open());
            }

            ZipArchiveEntry entry = _bundle.GetEntry(file) ?? throw new FileNotFoundException($"The bundle '{name}' has no file '{file}'.");
            var bytes = new byte[entry.Length];
            using Stream packed = entry.Open();
            packed.ReadExactly(bytes);
            return new MemoryStream(bytes, writable: false);
        }
    }

    /// <summary>Closes the bundle, from any thread. A load that still needs it opens it again.</summary>
    public void Close()
    {
        lock (_lock)
        {
            if (_bundle is null) return;
            _bundle.Dispose();
            _bundle = null;
            library.Forget(this);
        }
    }

    private Stream Open() => _content is { } content ? new MemoryStream(content, writable: false) : File.OpenRead(_path ?? source);

    private async Task FetchNow()
    {
        string? cached = IsRemote ? library.Cache.Find(promised!) : source;
        var news = new AssetDownload(source, name, IsRemote: cached is null, AssetDownloadState.Begin);
        library.Tell(news);
        try
        {
            (_path, _content) = cached is null ? await library.Cache.Fetch(source, promised!) : (cached, null);
            if (_content is null && !File.Exists(_path)) throw new FileNotFoundException($"There is no file '{_path}'.");
            library.Tell(news with { State = AssetDownloadState.End });
        }
        catch (Exception error)
        {
            AssetDownloadState state = error.GetBaseException() is InvalidDataException ? AssetDownloadState.Invalid
                : error.Message == "Request timeout" ? AssetDownloadState.Timeout : AssetDownloadState.Failed;
            library.Tell(news with { State = state, Error = error.Message });
            throw new AssetDownloadException(source, error);
        }
    }
}
