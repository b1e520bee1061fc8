using System;
using System.IO;
using System.Linq;
using CV.Core.SaveService;
using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <summary>Saves that couldn't be read, kept for a repair: the next save replaces them.</summary>
internal static class DamagedSaves
{
    private const int MaxCount = 10;

    private static string Folder => Path.Combine(Application.PersistentFolder, "DamagedSaves");

    public static void Keep(string saveName, byte[] bytes) => Guarded.Run(() =>
    {
        string[] kept = Directory.Exists(Folder) ? [.. Directory.GetFiles(Folder).Order(StringComparer.Ordinal)] : [];
        // A player may try several times before he goes on without it.
        if (kept.Any(path => Files.Read(path).AsSpan().SequenceEqual(bytes))) return;
        string name = $"{DateTime.UtcNow:yyyyMMdd-HHmmss-fffffff}-{FileSaveServiceImplementation.ToFileName(saveName)}";
        Files.Write(Path.Combine(Folder, name.Length <= 100 ? name : name[..100]), bytes);
        foreach (string old in kept.SkipLast(MaxCount - 1)) File.Delete(old);
    });
}
