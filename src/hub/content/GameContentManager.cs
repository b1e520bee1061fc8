using System;
using System.Diagnostics.CodeAnalysis;
using System.IO;
using CV.Hub.App;
using CV.Ivra;
using Stage;
using Stage.Device;

namespace CV.Hub.Core;

/// <summary>Where the files of stories are fetched from.</summary>
public static partial class GameContentManager
{
    private static readonly PerEngine<string> _assetsRoot = new();

    /// <summary>
    /// A web address, or a folder, which makes the program run offline. The hub has a server for it; otherwise it is the folder of the stories
    /// that came with the program.
    /// </summary>
    [AllowNull]
    public static string AssetsRoot
    {
        get => _assetsRoot.Known ?? (HubManager.Session is null ? null : HubSession.GetURI(HubSession.URIType.assets))
            ?? Path.Combine(Application.DataFolder, "content", "stories");
        set => _assetsRoot.Known = value;
    }

    private static bool IsOffline => !AssetsRoot.Contains("://");

    public static string GetURI(string name)
    {
        if (!IsOffline) return $"{AssetsRoot}/{name}";
        string root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(AssetsRoot));
        string path = Path.GetFullPath(Path.Join(root, name.Replace('/', Path.DirectorySeparatorChar)));
        // A name comes from outside: it must not lead out of the folder.
        return path.StartsWith(root + Path.DirectorySeparatorChar) ? path : Path.Join(root, Path.GetFileName(path));
    }

    /// <summary>The address of a version of a data set, or of its cached file.</summary>
    public static string GetProtoDataURI(string name) =>
        !IsOffline && ProtoDataCache.VersionExists(name, out string? path) ? $"file://{path}" : GetURI(name);

    public static LoadManager.DataResource GetResource(string name) => new(GetURI(name), 0);

    public static LoadManager.DataResource GetProtoDataResource(string name) => new(GetProtoDataURI(name), 0);
}
