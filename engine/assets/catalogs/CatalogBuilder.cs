using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.IO;
using System.IO.Compression;
using System.Linq;
using Stage.Content;

namespace Stage.Assets;

/// <summary>
/// Makes a catalog of the assets in a folder, with their files beside it. Each asset is loaded once, so that no mistake in the
/// content gets through: unknown fields, missing references, doubled addresses, files that can't be read.
/// </summary>
public sealed class CatalogBuilder(AssetLibrary library)
{
    private static readonly DateTimeOffset s_time = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly ConcurrentQueue<string> _mistakes = new();

    /// <summary>Which bundle (a zip) an address goes into, by name; null for files of their own. By default there are no bundles.</summary>
    public Func<string, string?> BundleOf { get; init; } = _ => null;

    /// <summary>Writes the catalog and its files, or fails with a list of all mistakes and writes nothing.</summary>
    public void Build(string folder, string catalogPath)
    {
        Problems.Found += _mistakes.Enqueue;
        var file = new CatalogFile();
        try
        {
            AssetCatalog content = library.ScanFolder(folder);
            foreach (AssetLocation location in content.Locations)
            {
                string[] needs = Check(location);
                file.Assets.Add(location.Address, new(location.Kind, location.File, BundleOf(location.Address), needs.Length > 0 ? needs : null));
            }
        }
        finally
        {
            Problems.Found -= _mistakes.Enqueue;
        }

        if (!_mistakes.IsEmpty) throw new AssetException($"The content in '{folder}' has mistakes:\n{string.Join('\n', _mistakes.Distinct())}");
        string target = Path.GetDirectoryName(Path.GetFullPath(catalogPath))!;
        foreach (IGrouping<string?, CatalogFile.Entry> group in file.Assets.Values.GroupBy(entry => entry.Bundle))
        {
            if (group.Key is { } bundle) file.Files[bundle] = WriteBundle(Path.Combine(target, bundle), folder, group);
            else foreach (CatalogFile.Entry entry in group) file.Files[entry.File] = WriteFile(Path.Combine(target, entry.File), Path.Combine(folder, entry.File));
        }

        file.Write(catalogPath);
    }

    /// <summary>Loads the asset, and gives the addresses of what it needs.</summary>
    private string[] Check(AssetLocation location)
    {
        if (library.StartAlone(location) is not { } load)
        {
            _mistakes.Enqueue($"{location.File}: nobody knows what a {location.Kind} is.");
            return [];
        }

        library.Steps.RunUntil(() => load.Asset.IsCompleted);
        if (load.Asset.Exception is { } error) _mistakes.Enqueue($"{location.File}: {error.GetBaseException().Message}");
        return [.. load.NeededAddresses];
    }

    /// <summary>The same content makes the same bundle.</summary>
    private static PackageCheck WriteBundle(string path, string folder, IEnumerable<CatalogFile.Entry> entries)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (ZipArchive bundle = new(File.Create(path), ZipArchiveMode.Create))
        {
            foreach (CatalogFile.Entry entry in entries)
            {
                ZipArchiveEntry packed = bundle.CreateEntry(entry.File);
                packed.LastWriteTime = s_time;
                using Stream target = packed.Open();
                using FileStream source = File.OpenRead(Path.Combine(folder, entry.File));
                source.CopyTo(target);
            }
        }

        return PackageCheck.Of(path);
    }

    private static PackageCheck WriteFile(string path, string source)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        if (Path.GetFullPath(source) != path) File.Copy(source, path, overwrite: true);
        return PackageCheck.Of(path);
    }
}
