using System;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using Stage.Device;

namespace Stage.Assets;

/// <summary>
/// Files from the web, kept on this machine under their hashes: a new version of a catalog fetches only what changed.
/// </summary>
internal sealed class AssetCache(string folder, Func<string, Action<ReadOnlySpan<byte>>, Task> fetch)
{
    private const int MostAtOnce = 8;

    private readonly SemaphoreSlim _places = new(MostAtOnce);
    private bool _isRefused;

    /// <summary>The path of the file, where it is here and whole. One that was damaged goes.</summary>
    public string? Find(PackageCheck promised)
    {
        string path = PathOf(promised);
        try
        {
            if (!File.Exists(path)) return null;
            if (PackageCheck.Of(path) == promised) return path;
            File.Delete(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            TellOnce(error);
        }

        return null;
    }

    /// <summary>The file when it has come whole, and only if it is what was promised.</summary>
    /// <returns>Where it is kept now. Where it can't be kept, its content is all there is.</returns>
    public async Task<(string? Path, byte[]? Content)> Download(string url, PackageCheck promised)
    {
        await _places.WaitAsync();
        try
        {
            var content = new MemoryStream();
            await fetch(url, bytes =>
            {
                if (content.Length + bytes.Length > promised.Size)
                    throw new InvalidDataException($"'{url}' is longer than its catalog says.");
                content.Write(bytes);
            });
            if (content.Length < promised.Size) throw new InvalidDataException($"'{url}' is shorter than its catalog says.");
            if (PackageCheck.Of(content.GetBuffer().AsSpan(0, (int)content.Length)) != promised)
                throw new InvalidDataException($"'{url}' isn't the file that its catalog means.");
            return Keep(PathOf(promised), content);
        }
        finally
        {
            _places.Release();
        }
    }

    private (string? Path, byte[]? Content) Keep(string path, MemoryStream content)
    {
        try
        {
            Files.Write(path, content.GetBuffer().AsSpan(0, (int)content.Length));
            return (path, null);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            TellOnce(error);
            return (null, content.ToArray());
        }
    }

    private string PathOf(PackageCheck promised) => Path.Combine(folder, promised.Hash);

    /// <summary>Warns once: an error with one file of the folder mostly means all files.</summary>
    private void TellOnce(Exception error)
    {
        if (!Interlocked.Exchange(ref _isRefused, true)) Log.Warning($"Files from the web can't be kept for the next time: {error.Message}");
    }
}
