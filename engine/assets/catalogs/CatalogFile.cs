using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Stage.Assets;

/// <summary>A catalog as it is written: see <c>FORMAT.md</c> in this folder.</summary>
internal sealed partial class CatalogFile
{
    private static readonly CatalogFormat _format = new(new(JsonSerializerDefaults.Web)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        AllowDuplicateProperties = false,
        WriteIndented = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    });

    /// <summary>Size and hash of the bundles, and of files that are in none.</summary>
    public SortedDictionary<string, PackageCheck> Files { get; set; } = new(StringComparer.Ordinal);

    /// <summary>By address.</summary>
    public SortedDictionary<string, Entry> Assets { get; set; } = new(StringComparer.Ordinal);

    /// <summary>Reads a catalog that came from a path or an address in the web; its files lie beside it.</summary>
    public static AssetCatalog Read(AssetLibrary library, string source, ReadOnlySpan<byte> text)
    {
        CatalogFile file = JsonSerializer.Deserialize(text, _format.CatalogFile) ?? throw new FormatException("It is empty.");
        var catalog = new AssetCatalog(source);
        var bundles = new Dictionary<string, AssetPackage>();
        foreach ((string address, Entry entry) in file.Assets)
        {
            CheckPath(entry.File);
            AssetPackage? package = null;
            if (entry.Bundle is { } bundle && !bundles.TryGetValue(bundle, out package))
                bundles.Add(bundle, package = file.Package(library, source, bundle, isBundle: true));
            package ??= file.Package(library, source, entry.File, isBundle: false);
            catalog.Add(new AssetLocation(catalog, address, entry.Type, entry.File, package, entry.Needs ?? []));
        }

        return catalog;
    }

    public void Write(string path) => File.WriteAllBytes(path, JsonSerializer.SerializeToUtf8Bytes(this, _format.CatalogFile));

    private AssetPackage Package(AssetLibrary library, string catalog, string name, bool isBundle)
    {
        CheckPath(name);
        PackageCheck? promised = Files.GetValueOrDefault(name);
        if (!AssetPackage.IsWeb(catalog))
            return new AssetPackage(library, name, Path.Combine(Path.GetDirectoryName(catalog)!, name), isBundle, promised: null);
        if (promised is not { IsSound: true }) throw new FormatException($"Size and hash of '{name}' are missing.");
        string escaped = string.Join('/', name.Split('/').Select(Uri.EscapeDataString));
        return new AssetPackage(library, name, new Uri(new Uri(catalog), escaped).AbsoluteUri, isBundle, promised);
    }

    /// <summary>Refuses paths that lead out of the catalog's own folder.</summary>
    private static void CheckPath(string path)
    {
        if (string.IsNullOrEmpty(path) || path[0] == '/' || path.AsSpan().ContainsAny(':', '\\') || path.Split('/').Contains(".."))
            throw new FormatException($"'{path}' isn't a path below the catalog.");
    }

    internal sealed record Entry(string Type, string File, string? Bundle = null, string[]? Needs = null);

    /// <summary>Written by the compiler: the first picture would wait for what reflection makes at run time.</summary>
    [JsonSerializable(typeof(CatalogFile))]
    private sealed partial class CatalogFormat : JsonSerializerContext;
}
