using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.IO;
using CV.Config;
using Stage.Device;

namespace CV.Core;

/// <summary>
/// Paths of the sources that texts are translated from, for tools that work on them. A path names the language as <c>[language]</c> and
/// the game as <c>[id]</c>, with an underscore inside the brackets where the id brings one along. Tools set the two hooks.
/// </summary>
public static class LocalizationUtils
{
    public static Func<string?>? GetCurrentGameID;
    public static Func<IEnumerable<string>>? GetAllGameIDs;

    private static readonly Dictionary<string, Func<string, string>> _gameIDReplaceMethods = new()
    {
        ["[id]"] = id => id,
        ["[_id]"] = id => "_" + id,
        ["[id_]"] = id => id + "_",
        ["[_id_]"] = id => "_" + id + "_",
    };

    public static string? CurrentGameID => GetCurrentGameID?.Invoke();

    public static string GetPath(string path, string? language) => GetPath(path, language, CurrentGameID);

    /// <summary>Leaves out what is null.</summary>
    public static string GetPath(string path, string? language, string? gameID) => WithGameID(path.Replace("[language]", language), gameID);

    /// <summary>The localization build configuration, or null when there is none.</summary>
    public static BuildConfig? GetConfig() => BuildConfig.CreateFromFile(GetLocConfigPath(), null);

    public static List<string> GetSourcePaths(BuildConfig config)
    {
        var paths = new List<string>(2);
        foreach (string key in (string[])["builtinOutputPath", "downloadOutputPath"])
        {
            if (config.GetPath(key) is { } path) paths.Add(path);
        }
        return paths;
    }

    /// <summary>The source paths without a game id and, where they name one, with each known id.</summary>
    public static HashSet<string> GetAllSourcePaths(BuildConfig config)
    {
        var all = new HashSet<string>();
        List<string> paths = GetSourcePaths(config);
        foreach (string path in paths) all.Add(WithGameID(path, null));
        paths.RemoveAll(path => WithGameID(path, null) == path);
        if (paths.Count == 0 || GetAllGameIDs is null) return all;

        foreach (string id in GetAllGameIDs())
        {
            foreach (string path in paths) all.Add(WithGameID(path, id));
        }
        return all;
    }

    private static string GetLocConfigPath() =>
        Path.GetFullPath(Path.Combine(Application.DataFolder, "content", "BuildConfigs", "Localization.cvconfig")).Replace('\\', '/');

    private static string WithGameID(string path, string? gameID)
    {
        foreach ((string placeholder, Func<string, string> write) in _gameIDReplaceMethods)
        {
            path = path.Replace(placeholder, gameID is null ? null : write(gameID));
        }
        return path;
    }
}

public static class LocalizationExtensions
{
    public static LocalizedString Join(this IList<LocalizedString>? strings, string delimiter) => LocalizedString.Join(strings, delimiter);

    public static bool IsNullOrEmpty([NotNullWhen(false)] this LocalizedString? s) => LocalizedString.IsNullOrEmpty(s);
}
