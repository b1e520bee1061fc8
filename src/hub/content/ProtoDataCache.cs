using System;
using System.Diagnostics.CodeAnalysis;
using System.IO;
using System.Text;
using CV.Engine;
using Stage.Device;

namespace CV.Hub.Core;

/// <summary>
/// Keeps downloaded data sets on disk, a file for each version. The manifest says which version an alias uses: a version that none uses
/// any more is deleted. Main thread only.
/// </summary>
public static class ProtoDataCache
{
    private const string _folder = "/ProtoDataCache";
    private const string _manifestName = "manifest.json";

    private static CacheManifest? _manifest;
    private static string? _manifestPath;

    /// <summary>Read from the disk once.</summary>
    public static CacheManifest Manifest
    {
        get
        {
            if (_manifest is null || _manifestPath != ManifestPath)
            {
                _manifest = ReadManifest() ?? new CacheManifest();
                _manifestPath = ManifestPath;
            }

            return _manifest;
        }
    }

    public static string ManifestPath => PathOf($"{_folder}/{_manifestName}");

    /// <summary>Null where there is none, or where it can't be read: what is cached is found without it.</summary>
    public static CacheManifest? ReadManifest() => File.Exists(ManifestPath) ? CacheManifest.FromJson(File.ReadAllText(ManifestPath)) : null;

    public static void WriteManifest()
    {
        AllowChanges(ManifestPath);
        Files.Write(ManifestPath, Encoding.UTF8.GetBytes(CacheManifest.ToJson(Manifest)!));
    }

    public static void CreateDirectory() => Directory.CreateDirectory(PathOf(_folder));

    /// <summary>Null for what can't be the name of a version's file.</summary>
    public static string? PathFromVersion(string? version) =>
        string.IsNullOrEmpty(version) || version.AsSpan().ContainsAny('/', '\\', '\0') || version is "." or ".."
            || version.Equals(_manifestName, StringComparison.OrdinalIgnoreCase)
            ? null
            : PathOf($"{_folder}/{version}");

    public static string? PathFromAlias(string? alias) => PathFromVersion(Manifest.VersionFromAlias(alias));

    public static bool VersionExists(string? version) => VersionExists(version, out _);

    public static bool VersionExists(string? version, [NotNullWhen(true)] out string? path)
    {
        path = PathFromVersion(version);
        if (!File.Exists(path)) path = null;
        return path is not null;
    }

    public static bool AliasExists(string? alias) => AliasExists(alias, out _);

    public static bool AliasExists(string? alias, [NotNullWhen(true)] out string? path) =>
        VersionExists(Manifest.VersionFromAlias(alias), out path);

    public static bool AliasMatchesVersion(string? alias, string? version) =>
        !string.IsNullOrEmpty(alias) && !string.IsNullOrEmpty(version) && Manifest.VersionFromAlias(alias) == version;

    public static Stream? ReadVersion(string? version) => VersionExists(version, out string? path) ? File.OpenRead(path) : null;

    public static Stream? ReadAlias(string? alias) => ReadVersion(Manifest.VersionFromAlias(alias));

    /// <summary>Stores the whole stream, and leaves it where it stands.</summary>
    public static void WriteVersion(string? version, Stream? stream)
    {
        if (stream is null || PathFromVersion(version) is not { } path) return;
        long position = stream.Position;
        stream.Position = 0;
        byte[] content = new byte[stream.Length];
        stream.ReadExactly(content);
        stream.Position = position;
        AllowChanges(path);
        Files.Write(path, content);
    }

    public static void DeleteVersion(string? version)
    {
        if (!VersionExists(version, out string? path)) return;
        AllowChanges(path);
        File.Delete(path);
        Manifest.RemoveVersion(version);
        WriteManifest();
    }

    public static void AddAlias(string? version, string? alias)
    {
        Manifest.AddAlias(version, alias);
        WriteManifest();
    }

    /// <summary>Deletes an alias, and the version that it stood for where no other alias does.</summary>
    public static void DeleteAlias(string? alias)
    {
        if (string.IsNullOrEmpty(alias)) return;
        string? version = Manifest.VersionFromAlias(alias);
        Manifest.RemoveAlias(alias);
        if (version is null) WriteManifest();
        else if (!Manifest.VersionHasAliases(version)) DeleteVersion(version);
    }

    private static string PathOf(string key) => AddressablesManager.GetCachePath(key).Replace('/', Path.DirectorySeparatorChar);

    private static void AllowChanges(string path)
    {
        if (File.Exists(path)) File.SetAttributes(path, FileAttributes.Normal);
    }
}
