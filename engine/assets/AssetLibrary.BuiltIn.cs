using System.IO;
using System.Linq;
using System.Text;
using Stage.Device;

namespace Stage.Assets;

/// <summary>What came with the program and is there at once, whatever catalogs say.</summary>
public sealed partial class AssetLibrary
{
    /// <summary>The program's own content.</summary>
    public string Folder { get; } = Path.GetFullPath(Path.Combine(Application.DataFolder, "content"));

    /// <summary>Files that came packed with the program.</summary>
    public string PackedFolder { get; } = Path.Combine(Application.DataFolder, "packed");

    /// <summary>The catalogs and bundles among them.</summary>
    public string RuntimeFolder => Path.Combine(PackedFolder, "aa");

    /// <summary>The path is one below <see cref="PackedFolder"/>.</summary>
    public bool IsPacked(string path) => File.Exists(Path.Combine(PackedFolder, path));

    /// <summary>A file of the program's own content, by its path without the last extension; null where there is none.</summary>
    public byte[]? ReadBuiltIn(string path)
    {
        string file = Path.GetFullPath(Path.Combine(Folder, path)), folder = Path.GetDirectoryName(file)!;
        if (!file.StartsWith(Folder + Path.DirectorySeparatorChar) || !Directory.Exists(folder)) return null;
        string? found = Directory.EnumerateFiles(folder).Order().FirstOrDefault(candidate => Path.ChangeExtension(candidate, null) == file);
        return found is null ? null : File.ReadAllBytes(found);
    }

    /// <inheritdoc cref="ReadBuiltIn"/>
    public string? ReadBuiltInText(string path) =>
        ReadBuiltIn(path) is { } bytes ? Encoding.UTF8.GetString(bytes).TrimStart('\ufeff') : null;

    /// <summary>A template or another asset of the program's own content; null where there is none.</summary>
    public T? LoadBuiltIn<T>(string path) where T : class
    {
        if (Own?.Find(path) is null) return null;
        AssetHandle<T> handle = Load<T>(path, Own);
        T? asset = handle.Wait();
        if (handle.Error is { } error) Log.Exception(error);
        return asset;
    }
}
