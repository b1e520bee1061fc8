/*
 * Keeps two maps in step, one from alias to version and one from version to aliases, so that
 * either can be looked up directly. Changes go through AddAlias, RemoveAlias and RemoveVersion,
 * which update both. The maps are null until the first alias is added. Their field names are also
 * the JSON keys, so renaming a field loses what stored manifests hold under the old name.
 */
using System.Collections.Generic;
using System.Text.Json;
using CV.Core;

namespace CV.Hub.Core;

/// <summary>Which version each alias uses. An alias uses one, and several may share it.</summary>
public sealed class CacheManifest
{
    private Dictionary<string, string>? _aliasToVersion;

    /// <summary>In the order in which they came. A version stays listed when its last alias has gone.</summary>
    private Dictionary<string, List<string>>? _versionToAliases;

    public static string? ToJson(CacheManifest? manifest) => manifest is null ? null : Json.Write(new Dictionary<string, object?>
    {
        [nameof(_aliasToVersion)] = manifest._aliasToVersion,
        [nameof(_versionToAliases)] = manifest._versionToAliases,
    });

    /// <summary>Null for text that isn't a JSON object.</summary>
    public static CacheManifest? FromJson(string? text)
    {
        try
        {
            if (text is null || Json.Read(text) is not Dictionary<string, object?> members) return null;
            // Each map is converted by itself: one that doesn't fit becomes null while the other
            // is kept.
            return new CacheManifest
            {
                _aliasToVersion = ScriptConvert.TryConvert(members.GetValueOrDefault(nameof(_aliasToVersion)),
                    out Dictionary<string, string>? versions) ? versions : null,
                _versionToAliases = ScriptConvert.TryConvert(members.GetValueOrDefault(nameof(_versionToAliases)),
                    out Dictionary<string, List<string>>? aliases) ? aliases : null,
            };
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public string? VersionFromAlias(string? alias) => alias is null ? null : _aliasToVersion?.GetValueOrDefault(alias);

    /// <summary>
    /// This is the manifest's own list, not a copy, so changing it changes the manifest.
    /// </summary>
    public List<string>? AliasesFromVersion(string? version) => version is null ? null : _versionToAliases?.GetValueOrDefault(version);

    public bool VersionHasAliases(string? version) => AliasesFromVersion(version) is { Count: > 0 };

    public void AddAlias(string? version, params IEnumerable<string?>? aliases)
    {
        if (string.IsNullOrEmpty(version) || aliases is null) return;
        foreach (string? alias in aliases)
        {
            if (string.IsNullOrEmpty(alias)) continue;
            // Takes the alias out of its former version's list first. Moving "a" from v1 to v2
            // would otherwise leave it under both. Adding it again to the same version puts it
            // last.
            RemoveAlias(alias);
            (_aliasToVersion ??= [])[alias] = version;
            _versionToAliases ??= [];
            if (!_versionToAliases.TryGetValue(version, out List<string>? known)) _versionToAliases[version] = known = [];
            if (!known.Contains(alias)) known.Add(alias);
        }
    }

    public void RemoveAlias(string? alias)
    {
        if (alias is null || _aliasToVersion is null || !_aliasToVersion.Remove(alias, out string? version)) return;
        AliasesFromVersion(version)?.Remove(alias);
    }

    public void RemoveVersion(string? version)
    {
        if (version is null || _versionToAliases is null || !_versionToAliases.Remove(version, out List<string>? aliases)) return;
        // The version is already taken out, so its list stays unchanged during the loop. Calling
        // RemoveAlias while it was still listed would shorten the list being walked, which throws.
        foreach (string alias in aliases) _aliasToVersion?.Remove(alias);
    }
}
