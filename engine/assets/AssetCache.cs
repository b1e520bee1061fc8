using System;
using System.Collections.Generic;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using Stage.Device;
using Stage.Web;

namespace Stage.Assets;

/// <summary>
/// Files from the web, kept on this machine under their hashes: a new version of a catalog fetches only what changed. What has come of a file
/// lies beside them until the rest comes, also in a later run of the program.
/// </summary>
/// <param name="fetch">Adds to a file what is missing of it, and fails where that can't be had, or gets longer than so many bytes.</param>
internal sealed class AssetCache(string folder, Func<string, Stream, long, Task> fetch)
{
    /// <summary>Files that nobody has used for so long go: stories have new versions, and players new stories.</summary>
    private static readonly TimeSpan _longestRest = TimeSpan.FromDays(150);

    /// <summary>Another program may be writing the first one.</summary>
    private static readonly string[] _drafts = [".part", ".part2"];

    private readonly Dictionary<PackageCheck, Download> _downloads = [];
    private bool _isRefused;

    public DownloadQueue Queue { get; } = new();

    /// <summary>The path of the file, where it is here and whole. One that was damaged goes.</summary>
    public string? Find(PackageCheck promised)
    {
        string path = PathOf(promised);
        try
        {
            if (!File.Exists(path)) return null;
            // Its last use, for DropUnused.
            IfAllowed(() => File.SetLastWriteTimeUtc(path, DateTime.UtcNow));
            if (PackageCheck.Of(path) == promised) return path;
            File.Delete(path);
        }
        catch (Exception error) when (IsRefusal(error))
        {
            TellOnce(error);
        }

        return null;
    }

    /// <summary>The file when it has come whole, and only if it is what was promised. All who ask for it meanwhile get the same.</summary>
    /// <returns>Where it is kept now. Where it can't be kept, its content is all there is.</returns>
    public async Task<(string? Path, byte[]? Content)> Fetch(string url, PackageCheck promised)
    {
        while (true)
        {
            Download? download;
            lock (_downloads)
            {
                if (!AskAgain(promised))
                {
                    DownloadQueue.Place place = Queue.Enter();
                    _downloads.Add(promised, new Download(url, place, Task.Run(() => Fetch(url, promised, place))));
                }

                download = _downloads[promised];
            }

            try
            {
                return await download.File;
            }
            catch when (download.Url != url)
            {
                // This address may have what the other hadn't.
            }
        }
    }

    /// <summary>Lets a file that is on its way come as early as if it were asked for now. False where it isn't.</summary>
    public bool AskAgain(PackageCheck promised)
    {
        lock (_downloads)
        {
            if (!_downloads.TryGetValue(promised, out Download? download)) return false;
            Queue.Renew(download.Place);
            return true;
        }
    }

    private async Task<(string? Path, byte[]? Content)> Fetch(string url, PackageCheck promised, DownloadQueue.Place place)
    {
        try
        {
            await place.Admitted;
            // Another program may have brought it meanwhile.
            if (Find(promised) is { } path) return (path, null);
            (string? Path, byte[]? Content) file = await FetchToDisk(url, promised);
            // It may have to ask who the server is, which nobody should wait for.
            if (file.Path is not null) _ = DropUnused(url);
            return file;
        }
        finally
        {
            lock (_downloads) _downloads.Remove(promised);
            Queue.Leave(place);
        }
    }

    private async Task<(string? Path, byte[]? Content)> FetchToDisk(string url, PackageCheck promised)
    {
        string path = PathOf(promised);
        if (OpenDraft(path) is not { } draft) return (null, await FetchToMemory(url, promised, null));
        try
        {
            try
            {
                await Complete(url, promised, draft);
                Files.Flush(draft);
            }
            finally
            {
                bool isEmpty = draft.Length == 0;
                draft.Dispose();
                if (isEmpty && promised.Size > 0) File.Delete(draft.Name);
            }

            Files.Replace(path, draft.Name);
            return (path, null);
        }
        catch (Exception error) when (IsRefusal(error))
        {
            if (Find(promised) is { } found) return (found, null);
            TellOnce(error);
            return (null, await FetchToMemory(url, promised, draft.Name));
        }
    }

    /// <param name="draft">What has come of it, which makes room on the disk: the player's saves need that more.</param>
    private async Task<byte[]> FetchToMemory(string url, PackageCheck promised, string? draft)
    {
        using var content = new MemoryStream((int)Math.Min(promised.Size, Array.MaxLength));
        if (draft is not null)
        {
            IfAllowed(() =>
            {
                using FileStream begun = File.OpenRead(draft);
                begun.CopyTo(content);
            });
            IfAllowed(() => File.Delete(draft));
        }

        try
        {
            await Complete(url, promised, content);
        }
        catch (InvalidDataException) when (draft is not null)
        {
            // The disk has lost some of what it took at first.
            await Complete(url, promised, content);
        }

        return content.Capacity == content.Length ? content.GetBuffer() : content.ToArray();
    }

    /// <summary>Fetches what is missing. What has come stays, unless it turns out to be something else.</summary>
    private async Task Complete(string url, PackageCheck promised, Stream file)
    {
        if (file.Length >= promised.Size)
        {
            if (PackageCheck.Of(file) == promised) return;
            file.SetLength(0);
        }

        try
        {
            await fetch(url, file, promised.Size);
            if (file.Length < promised.Size) throw new InvalidDataException($"'{url}' is shorter than its catalog says.");
            if (PackageCheck.Of(file) != promised) throw new InvalidDataException($"'{url}' isn't the file that its catalog means.");
        }
        catch (InvalidDataException)
        {
            file.SetLength(0);
            throw;
        }
    }

    /// <summary>Null where the disk takes none.</summary>
    private FileStream? OpenDraft(string path)
    {
        Exception? refusal = null;
        foreach (string extension in _drafts)
        {
            try
            {
                Directory.CreateDirectory(folder);
                return new FileStream(path + extension, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, bufferSize: 0);
            }
            catch (Exception error) when (IsRefusal(error))
            {
                refusal ??= error;
            }
        }

        TellOnce(refusal!);
        return null;
    }

    /// <summary>
    /// Makes room after a file has come from the internet: whatever is needed after all comes from there, too. Players without internet keep
    /// everything.
    /// </summary>
    private async Task DropUnused(string url)
    {
        if (await PrivateNetwork.Has(new Uri(url), CancellationToken.None)) return;
        DateTime oldest = DateTime.UtcNow - _longestRest;
        foreach (string path in Directory.GetFiles(folder)) IfAllowed(() =>
        {
            if (File.GetLastWriteTimeUtc(path) < oldest) File.Delete(path);
        });
    }

    /// <summary>Does what the cache can do without.</summary>
    private static void IfAllowed(Action work)
    {
        try
        {
            work();
        }
        catch (Exception error) when (IsRefusal(error))
        {
        }
    }

    private string PathOf(PackageCheck promised) => Path.Combine(folder, promised.Hash);

    /// <summary>Whether the disk is full or doesn't allow something. The last one is how the runtime reports a limit on the size of files.</summary>
    private static bool IsRefusal(Exception error) => error is IOException or UnauthorizedAccessException or ArgumentOutOfRangeException;

    /// <summary>Warns once: an error with one file of the folder mostly means all files.</summary>
    private void TellOnce(Exception error)
    {
        if (!Interlocked.Exchange(ref _isRefused, true)) Log.Warning($"Files from the web can't be kept for the next time: {error.Message}");
    }

    private sealed record Download(string Url, DownloadQueue.Place Place, Task<(string? Path, byte[]? Content)> File);
}
