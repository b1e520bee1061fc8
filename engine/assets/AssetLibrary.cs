using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using Stage.Content;
using Stage.Device;

namespace Stage.Assets;

/// <summary>Everything that is loaded by key: from the program's own content folder, and from catalogs that come and go.</summary>
public sealed partial class AssetLibrary
{
    /// <summary>The file of the program's own catalog, where a release has one.</summary>
    public const string OwnCatalog = "assets.json";

    private readonly Engine _engine;
    private readonly Lock _lock = new();
    private AssetCatalog[]? _catalogs;

    internal AssetLibrary(Engine engine)
    {
        _engine = engine;
        _cache = new(() => new AssetCache(Path.Combine(Application.PersistentFolder, "assets"), (url, file, longest) => Fetch(url, file, longest)));
        WaitsForLoads = engine.Platform is Platform.NullPlatform;
        engine.AddStartup(() => Task.FromResult(Catalogs));
        engine.Scenes.Source = new SceneSource(this);
        engine.Disposing += CloseBundles;
    }

    /// <summary>Mistakes in the content, as they are logged. Raised in any thread.</summary>
    public event Action<string> ProblemFound
    {
        add => Problems.Found += value;
        remove => Problems.Found -= value;
    }

    /// <summary>The program's own content.</summary>
    public string Folder { get; } = Path.GetFullPath(Path.Combine(Application.DataFolder, "content"));

    /// <summary>Files that came packed with the program.</summary>
    public string PackedFolder { get; } = Path.Combine(Application.DataFolder, "packed");

    /// <summary>The catalogs and bundles among them.</summary>
    public string RuntimeFolder => Path.Combine(PackedFolder, "aa");

    /// <summary>Textures, fonts, sounds and everything else that isn't written as data.</summary>
    public AssetLoaders Loaders { get; } = new();

    /// <summary>Values of the program's own types in data files.</summary>
    public ValueKinds Values { get; } = new();

    public SceneSettingKinds SceneSettings { get; } = new();

    /// <summary>
    /// The catalogs in which keys are looked up, the newest first; the program's own content is the last. Can be read from any thread, and
    /// each list stays as it is.
    /// </summary>
    public IReadOnlyList<AssetCatalog> Catalogs
    {
        get
        {
            lock (_lock) return _catalogs ??= Own is { } own ? [own] : [];
        }
    }

    private AssetCatalog? Own
    {
        get
        {
            lock (_lock) return field ??= Directory.Exists(Folder) ? ReadOwn() : null;
        }
    }

    /// <summary>
    /// Adds the keys of a catalog, from a path or an address in the web. One that is released while it is loading adds none.
    /// </summary>
    public Operation<AssetCatalog> LoadCatalog(string pathOrUrl)
    {
        string source = pathOrUrl.StartsWith("file:") ? new Uri(pathOrUrl).LocalPath : pathOrUrl;
        Task<AssetCatalog> reading = Task.Run(async () => CatalogFile.Read(this, source, await ReadCatalog(source)));
        var operation = new Operation<AssetCatalog>();
        return End(operation, async () =>
        {
            AssetCatalog catalog = await reading;
            if (operation.IsValid) Change(catalogs => [catalog, .. catalogs]);
            return catalog;
        }, pathOrUrl);
    }

    /// <summary>Removes a catalog with its keys. Assets that were loaded through them live on. For any thread.</summary>
    public void Remove(AssetCatalog catalog)
    {
        Change(catalogs => [.. catalogs.Where(other => other != catalog)]);
        foreach (AssetLocation location in catalog.Locations) location.Package.Close();
    }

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
        if (handle.Error is { } error) Log.Error(error.Message);
        return asset;
    }

    /// <param name="nearest">Asked before the others: a catalog's assets belong together.</param>
    internal AssetLocation? Find(string key, AssetCatalog? nearest = null) =>
        nearest?.Find(key) ?? Catalogs.Select(catalog => catalog.Find(key)).FirstOrDefault(found => found is not null);

    /// <summary>Why there is no such asset: its file may be there, and be one that nothing reads.</summary>
    private AssetException Missing(string key, AssetCatalog? nearest = null)
    {
        string? file = nearest?.FindUnreadable(key) ?? Catalogs.Select(catalog => catalog.FindUnreadable(key)).FirstOrDefault(found => found is not null);
        string reason = file is null ? ""
            : file.EndsWith(".json") ? $": {Path.GetFileName(file)} has no \"object\", \"objects\" or \"data\""
            : $": {Path.GetFileName(file)} is a kind of file that can't be read. Pictures are .jpg, .png or .webp, sounds .ogg or .wav";
        return new($"There is no asset '{key}'{reason}.");
    }

    /// <summary>A release brings a catalog of its content. Elsewhere the content may change from start to start.</summary>
    private AssetCatalog ReadOwn()
    {
        string catalog = Path.Combine(Folder, OwnCatalog);
        try
        {
            if (File.Exists(catalog)) return CatalogFile.Read(this, catalog, File.ReadAllBytes(catalog));
        }
        catch (Exception error) when (error is JsonException or FormatException or IOException)
        {
            Problems.Add(new FileLocation(OwnCatalog), error.Message);
        }

        return ScanFolder(Folder);
    }

    internal AssetCatalog ScanFolder(string folder)
    {
        var catalog = new AssetCatalog(folder);
        foreach ((string file, string? kind) in FolderScan.Find(folder, Loaders))
        {
            string address = FolderScan.AddressOf(file);
            if (kind is null)
            {
                catalog.AddUnreadable(address, file);
                continue;
            }

            var package = new AssetPackage(this, file, Path.Combine(folder, file), isBundle: false, promised: null);
            Add(address, kind);
            foreach ((string name, string partKind) in Loaders.FindParts(Path.Combine(folder, file))) Add($"{address}/{name}", partKind);

            void Add(string address, string kind)
            {
                if (!catalog.Add(new AssetLocation(catalog, address, kind, file, package, [])))
                    Problems.Add(new FileLocation(file), $"'{catalog.Find(address)!.File}' has the same address");
            }
        }

        return catalog;
    }

    private void Change(Func<IReadOnlyList<AssetCatalog>, AssetCatalog[]> change)
    {
        lock (_lock) _catalogs = change(Catalogs);
    }
}

/// <summary>Why an asset or a catalog can't be loaded. What lies behind it is in the inner errors.</summary>
public class AssetException(string message, Exception? cause = null) : Exception(message, cause)
{
    /// <summary>Names the broken file, or else says what is at the bottom of the error.</summary>
    internal static string Reason(Exception error) => error is AssetFileException ? error.Message : error.GetBaseException().Message;

    /// <summary>What is wrong with a file: the text names it, and the line where that is known.</summary>
    public static string Describe(string file, Exception cause)
    {
        string reason = cause.GetBaseException().Message;
        if (cause is not JsonException { LineNumber: { } line }) return $"{file}: {reason}";
        int end = reason.IndexOf(" LineNumber: ", StringComparison.Ordinal);
        return $"{file}, line {line + 1}: {(end < 0 ? reason : reason[..end])}";
    }
}

/// <summary>An asset's own file is broken.</summary>
internal sealed class AssetFileException(string file, Exception cause) : AssetException(Describe(file, cause), cause);

/// <summary>Scenes come from the same catalogs as everything else, but each load makes new objects.</summary>
internal sealed class SceneSource(AssetLibrary library) : ISceneSource
{
    public Operation<SceneContent>? Load(string nameOrAddress) =>
        library.Catalogs.Select(catalog => catalog.FindScene(nameOrAddress)).FirstOrDefault(found => found is not null) is { } location
            ? library.LoadScene(location)
            : null;
}
