using System;
using System.IO;
using System.Security.Cryptography;
using System.Threading;
using System.Threading.Tasks;

namespace Stage.Assets;

/// <summary>
/// Files from the web, kept on this machine under their hashes: a new version of a catalog fetches only what changed.
/// </summary>
internal sealed class AssetCache(string folder, Func<string, Action<ReadOnlySpan<byte>>, Task> fetch)
{
    private const int MostAtOnce = 8;

    private readonly SemaphoreSlim _places = new(MostAtOnce);

    /// <summary>The path of the file, where it is here and whole. One that was damaged goes.</summary>
    public string? Find(PackageCheck promised)
    {
        string path = Path.Combine(folder, promised.Hash);
        if (!File.Exists(path)) return null;
        if (PackageCheck.Of(path) == promised) return path;
        File.Delete(path);
        return null;
    }

    /// <summary>The file appears in the cache when it has come whole, and only if it is what was promised.</summary>
    public async Task<string> Download(string url, PackageCheck promised)
    {
        string path = Path.Combine(folder, promised.Hash), part = $"{path}.{Guid.NewGuid():N}";
        await _places.WaitAsync();
        try
        {
            Directory.CreateDirectory(folder);
            using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
            await using (FileStream file = File.Create(part))
            {
                await fetch(url, bytes =>
                {
                    if (file.Length + bytes.Length > promised.Size)
                        throw new InvalidDataException($"'{url}' is longer than its catalog says.");
                    hash.AppendData(bytes);
                    file.Write(bytes);
                });
                if (file.Length < promised.Size) throw new InvalidDataException($"'{url}' is shorter than its catalog says.");
            }

            if (Convert.ToHexStringLower(hash.GetHashAndReset()) != promised.Hash)
                throw new InvalidDataException($"'{url}' isn't the file that its catalog means.");
            File.Move(part, path, overwrite: true);
            return path;
        }
        finally
        {
            _places.Release();
            if (File.Exists(part)) File.Delete(part);
        }
    }
}
