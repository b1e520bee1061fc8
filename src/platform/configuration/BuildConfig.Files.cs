using System;
using System.Collections.Generic;
using System.Collections.Immutable;
using System.IO;
using System.Linq;
using FilePath = System.IO.Path;
using Tree = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Config;

/// <summary>
/// Settings in files: one can name a parent that it adds to, as in <c>"__parent__": "base.json"</c>, and take in others, as in
/// <c>"@{tools.json:paths.bin}"</c>.
/// </summary>
public partial class BuildConfig
{
    private const string Parent = "__parent__";

    private string? _path;

    /// <summary>The file that the settings come from, with forward slashes. Its extension may be left out.</summary>
    public string? Path
    {
        get => _path;
        set
        {
            IsModified = true;
            _path = string.IsNullOrEmpty(value) ? value : Normalise(value);
            if (!string.IsNullOrEmpty(_path)) _path = Array.Find([_path, _path + ".cvconfig", _path + ".json"], File.Exists) ?? _path;
        }
    }

    private string Folder => Normalise(FilePath.GetDirectoryName(_path) ?? "");

    private string FileName => FilePath.GetFileNameWithoutExtension(_path) ?? "";

    /// <summary>Null when there is no such file.</summary>
    public static BuildConfig? CreateFromFile(string path, IDictionary<string, string>? options) => CreateFromFile(path, options, []);

    public static BuildConfig CreateFromFileRaw(string path, bool resolveInheritance)
    {
        var config = new BuildConfig();
        config.LoadFromFileRaw(path, resolveInheritance);
        return config;
    }

    /// <param name="options">Get the names of the file and its folder, too.</param>
    public void LoadFromFile(string path, IDictionary<string, string>? options) => LoadFromFile(path, options, []);

    /// <summary>Reads the file, and its parents where that is asked for, but leaves references, variants and includes as they are.</summary>
    public void LoadFromFileRaw(string path, bool resolveInheritance)
    {
        Clear();
        Path = path;
        if (!resolveInheritance)
        {
            if (File.Exists(Path)) LoadFromJsonRaw(File.ReadAllText(Path));
            return;
        }

        var visited = new HashSet<string>();
        for (string? current = path; !string.IsNullOrEmpty(current) && visited.Add(current);)
        {
            BuildConfig layer = CreateFromFileRaw(current, resolveInheritance: false);
            var own = new Dictionary<string, string> { ["LocalConfigName"] = layer.FileName, ["LocalConfigRoot"] = layer.Folder };
            new References(own, null).Replace(layer._root);
            layer.Merge(_root);
            _root = layer._root;
            current = GetPath(Parent);
            _root.Remove(Parent);
            if (current is not null) _root["_parent_"] = current;
        }
    }

    /// <summary>An absolute path with forward slashes. A relative one begins in the folder of the file.</summary>
    public string GetFullPath(string path) => path.Length == 0 ? path
        : Normalise(FilePath.IsPathRooted(path) || string.IsNullOrEmpty(_path) ? path : $"{Folder}/{path}");

    /// <inheritdoc cref="GetFullPath"/>
    public string? GetPath(string key) => GetValue<string>(key, null) is { } path ? GetFullPath(path) : null;

    /// <inheritdoc cref="GetFullPath"/>
    public string[]? GetPathArray(string key) => GetValueAsArray<string>(key)?.Select(GetFullPath).ToArray();

    private static BuildConfig? CreateFromFile(string path, IDictionary<string, string>? options, ImmutableList<string> including)
    {
        if (!File.Exists(path)) return null;
        var config = new BuildConfig();
        config.LoadFromFile(path, options, including);
        return config;
    }

    private static string Normalise(string path) => path.Length == 0 ? path : FilePath.GetFullPath(path).Replace('\\', '/');

    private void LoadFromFile(string path, IDictionary<string, string>? options, ImmutableList<string> including)
    {
        LoadFromFileRaw(path, resolveInheritance: true);
        if (including.Contains(Path!)) throw new InvalidOperationException($"The settings {Path} include themselves");
        including = including.Add(Path!);
        options ??= new Dictionary<string, string>();
        (options["ConfigRoot"], options["ConfigName"]) = (Folder, FileName);
        new References(options, null).Replace(_root);
        Layers.ChooseVariants(_root, options);
        new References(null, this).Replace(_root);
        _root = (Tree)Include(_root)!;
        Layers.RemoveInherited(_root);

        object? Include(object? value) => value switch
        {
            Tree tree => tree.ToDictionary(static entry => entry.Key, entry => Include(entry.Value)),
            List<object?> list => list.ConvertAll(Include),
            string text when text.StartsWith("@{") && text.EndsWith('}') => Load(text[2..^1].Split(':')),
            _ => value,
        };

        object? Load(string[] parts)
        {
            BuildConfig? included = CreateFromFile(parts[0].StartsWith('/') ? parts[0] : $"{Folder}/{parts[0]}", options, including);
            return parts.Length > 1 ? included?.GetValue(parts[1], null) : included;
        }
    }
}
