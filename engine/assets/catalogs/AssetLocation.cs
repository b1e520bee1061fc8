using System.IO;

namespace Stage.Assets;

/// <summary>Where an asset lies: a file of its own, or one in a bundle.</summary>
/// <param name="Kind">For data files "SceneObject", "Scene" or the class of the data asset; else what the file is by itself.</param>
/// <param name="File">Relative to the catalog, or to the bundle.</param>
/// <param name="Needs">The addresses of what it refers to.</param>
internal sealed record AssetLocation(AssetCatalog Catalog, string Address, string Kind, string File, AssetPackage Package, string[] Needs)
{
    public const string TemplateKind = nameof(SceneObject);
    public const string SceneKind = nameof(Scene);

    /// <summary>The same file in two catalogs is the same asset.</summary>
    public string Key => $"{Package.Key}!{File}";

    public bool IsData => Path.GetExtension(File) == ".json";

    public Stream Open() => Package.Open(File);
}
