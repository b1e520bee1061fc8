using System.IO;

namespace Stage.Assets;

/// <summary>The place of an asset: a file of its own, or one in a bundle.</summary>
/// <param name="Kind">For data files "SceneObject", "Scene" or the class of the data asset; else what the file is by itself.</param>
/// <param name="File">Relative to the catalog, or to the bundle.</param>
/// <param name="Needs">The addresses of what it refers to.</param>
internal sealed record AssetLocation(AssetCatalog Catalog, string Address, string Kind, string File, AssetPackage Package, string[] Needs)
{
    public const string TemplateKind = nameof(SceneObject);
    public const string SceneKind = nameof(Scene);

    /// <summary>A data file that ends, or is broken, before it says what it is. Whoever loads it hears why, whatever they expect.</summary>
    public const string DamagedKind = "damaged file";

    /// <summary>Tells assets apart: the same file in two catalogs is the same asset.</summary>
    public string Key => $"{Package.Key}!{File}!{Part}";

    /// <summary>Which of the assets in its file it is; null for the file itself.</summary>
    public string? Part => FolderScan.AddressOf(File) is var own && Address.Length > own.Length + 1 && Address.StartsWith(own) && Address[own.Length] == '/'
        ? Address[(own.Length + 1)..]
        : null;

    public bool IsData => Path.GetExtension(File) == ".json";

    public Stream Open() => Package.Open(File);
}
