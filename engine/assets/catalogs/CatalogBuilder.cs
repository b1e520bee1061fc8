using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.IO;
using System.IO.Compression;
using System.Linq;

namespace Stage.Assets;

/// <summary>
/// Makes a catalog of the assets in a folder, with their files beside it. Each asset is loaded once, so that no mistake in the
/// content gets through: unknown fields, missing references, doubled addresses, files that can't be read.
/// </summary>
public sealed class CatalogBuilder(AssetLibrary library)
{
    private static readonly DateTimeOffset _time = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly ConcurrentQueue<string> _mistakes = new();

    /// <summary>Which bundle (a zip) an address goes into, by name; null for files of their own. By default there are no bundles.</summary>
    public Func<string, string?> BundleOf { get; init; } = _ => null;

    /// <summary>Assets that only lie in the folder for others to refer to them. By default there are none.</summary>
    public Func<string, bool> IsElsewhere { get; init; } = _ => false;

    /// <summary>Writes the catalog and its files, or fails with a list of all mistakes and writes nothing.</summary>
    public void Build(string folder, string catalogPath)
    {
        CatalogFile catalog = Check(folder);
        string target = Path.GetDirectoryName(Path.GetFullPath(catalogPath))!;
        Directory.CreateDirectory(target);
        foreach (IGrouping<string?, string> files in catalog.Assets.Values.GroupBy(entry => entry.Bundle, entry => entry.File))
        {
            if (files.Key is { } bundle)
            {
                catalog.Files[bundle] = WriteBundle(Path.Combine(target, bundle), folder, files);
                continue;
            }

            foreach (string file in files.Distinct()) catalog.Files[file] = WriteFile(Path.Combine(target, file), Path.Combine(folder, file));
        }

        catalog.Write(catalogPath);
    }

    private CatalogFile Check(string folder)
    {
        _mistakes.Clear();
        library.ProblemFound += _mistakes.Enqueue;
        var catalog = new CatalogFile();
        foreach (AssetLocation location in library.ScanFolder(folder).Locations)
        {
            if (IsElsewhere(location.Address)) continue;
            string[]? needs = Check(location) is { Count: > 0 } addresses ? [.. addresses] : null;
            catalog.Assets.Add(location.Address, new(location.Kind, location.File, BundleOf(FolderScan.AddressOf(location.File)), needs));
        }

        library.ProblemFound -= _mistakes.Enqueue;
        if (_mistakes.IsEmpty) return catalog;
        throw new ContentException(folder, [.. _mistakes.Distinct()]);
    }

    /// <summary>Loads the asset, and gives the addresses of what it needs.</summary>
    private IReadOnlyCollection<string> Check(AssetLocation location)
    {
        if (library.StartAlone(location) is not { } load)
        {
            _mistakes.Enqueue($"{location.File}: there is no loader for a {location.Kind}.");
            return [];
        }

        library.Steps.RunUntil(() => load.Asset.IsCompleted);
        if (load.Asset.Exception?.InnerException is { } error) _mistakes.Enqueue(AssetException.Reason(error));
        return load.NeededAddresses;
    }

    /// <summary>Writes files into a bundle. The same content always makes the same bundle.</summary>
    private static PackageCheck WriteBundle(string path, string folder, IEnumerable<string> files)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (ZipArchive bundle = new(File.Create(path), ZipArchiveMode.Create))
        {
            foreach (string file in files.Distinct())
            {
                ZipArchiveEntry packed = bundle.CreateEntry(file);
                packed.LastWriteTime = _time;
                using Stream target = packed.Open();
                using FileStream source = File.OpenRead(Path.Combine(folder, file));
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

/// <summary>No catalog can be made of a folder.</summary>
/// <param name="mistakes">Each begins with the address or the file in which it is.</param>
public sealed class ContentException(string folder, IReadOnlyList<string> mistakes)
    : AssetException($"The content in '{folder}' has mistakes:\n{string.Join('\n', mistakes)}")
{
    public IReadOnlyList<string> Mistakes => mistakes;
}
