using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Numerics;
using System.Text.Json;
using CV.Core;
using Stage;
using Tree = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Config;

/// <summary>
/// A tree of settings, read by dotted keys. The text may have comments, dotted keys, references to other settings as in
/// <c>"$(host)/api"</c>, and blocks that an option chooses from.
/// </summary>
public partial class BuildConfig
{
    /// <summary>A number is cast to the type asked for; anything else is 0.</summary>
    private static readonly Dictionary<Type, Func<object?, object>> _numbers = new()
    {
        [typeof(sbyte)] = Cast<sbyte>, [typeof(short)] = Cast<short>, [typeof(int)] = Cast<int>, [typeof(long)] = Cast<long>,
        [typeof(byte)] = Cast<byte>, [typeof(ushort)] = Cast<ushort>, [typeof(uint)] = Cast<uint>, [typeof(ulong)] = Cast<ulong>,
        [typeof(float)] = Cast<float>, [typeof(double)] = Cast<double>,
    };

    private Tree _root;

    public BuildConfig() : this(null)
    {
    }

    /// <summary>The entries are copied; lists and dictionaries among them stay shared.</summary>
    public BuildConfig(Tree? dictionary) => _root = dictionary is null ? [] : new Tree(dictionary);

    public bool IsEmpty => _root.Count == 0;

    public bool IsModified { get; private set; } = true;

    /// <summary>A tool has changed something that belongs into the file.</summary>
    public bool ShouldSave { get; private set; }

    public static BuildConfig CreateFromJson(string json, IDictionary<string, string>? options = null)
    {
        var config = new BuildConfig();
        config.LoadFromJson(json, options);
        return config;
    }

    public static BuildConfig CreateFromJsonRaw(string json)
    {
        var config = new BuildConfig();
        config.LoadFromJsonRaw(json);
        return config;
    }

    public static void DebugLogResult(string message, bool isMajorResult, BuildConfig config)
    {
        string rule = new(isMajorResult ? '=' : '-', 80);
        Log.Info($"{rule}\n{message}\n{rule}\n{config.ToJson(prettyPrint: true)}\n");
    }

    /// <param name="options">Values for references, and choices between the variants of a setting. Without them no choice is made.</param>
    public void LoadFromJson(string json, IDictionary<string, string>? options = null)
    {
        LoadFromJsonRaw(json);
        new References(options, this).Replace(_root);
        if (options is not null) Layers.ChooseVariants(_root, options);
    }

    /// <summary>Leaves references and variants as they are written. A text that isn't JSON is logged and gives no settings.</summary>
    public void LoadFromJsonRaw(string json)
    {
        Clear();
        string text = ConfigText.WithoutComments(json);
        try
        {
            if (Json.Read(text) is Tree tree) _root = SplitKeys(tree);
        }
        catch (JsonException error)
        {
            Log.Error($"The settings {Path ?? "of the program"} can't be read and stay empty. {error.Message}");
        }
    }

    public void Clear()
    {
        IsModified = true;
        _root.Clear();
    }

    public BuildConfig Clone() => new(_root);

    public void Merge(BuildConfig? other) => Merge(other?._root);

    /// <summary>Entries that are merged in win, except null.</summary>
    public void Merge(Tree? dictionary)
    {
        if (dictionary is null) return;
        IsModified = true;
        Layers.Merge(_root, dictionary);
    }

    public string ToJson(bool prettyPrint) =>
        Json.Write(_root, static value => value is BuildConfig included ? included._root : value, prettyPrint);

    public override string ToString() => ToJson(prettyPrint: false);

    public Tree GetDataDictionary() => _root;

    /// <exception cref="InvalidOperationException">The setting is of another kind. Only numbers become other numbers, or texts.</exception>
    public T? GetValue<T>(string key, T? defaultValue) =>
        typeof(T) == typeof(BuildConfig) ? default : Find(key, defaultValue, Convert<T>);

    public object? GetValue(string key, object? defaultValue) => Find(key, defaultValue, static value => value);

    /// <inheritdoc cref="GetValueAsList"/>
    public Dictionary<string, T>? GetValueAsDictionary<T>(string key) => Find(key, null, static value =>
        ((Tree?)value)?.ToDictionary(static entry => entry.Key, static entry => (T)entry.Value!));

    /// <summary>A copy; null where there is none.</summary>
    public List<T>? GetValueAsList<T>(string key) => Find(key, null, static value => ((IList?)value)?.Cast<T>().ToList());

    /// <inheritdoc cref="GetValueAsList"/>
    public T[]? GetValueAsArray<T>(string key) => GetValueAsList<T>(key)?.ToArray();

    /// <inheritdoc cref="GetValueAsList"/>
    public BuildConfig? GetValueAsBuildConfig(string key) => GetValueAsDictionary<object?>(key) is { } section ? Section(section) : null;

    /// <summary>Each dictionary of the list by itself; anything else becomes an empty one.</summary>
    public List<BuildConfig>? GetValueAsBuildConfigList(string key) =>
        GetValueAsList<object?>(key)?.ConvertAll(static item => new BuildConfig(item as Tree));

    /// <inheritdoc cref="GetValueAsBuildConfigList"/>
    public BuildConfig[]? GetValueAsBuildConfigArray(string key) => GetValueAsBuildConfigList(key)?.ToArray();

    /// <inheritdoc cref="GetValueAsBuildConfigList"/>
    public Dictionary<string, BuildConfig>? GetValueAsBuildConfigDictionary(string key) =>
        GetValueAsDictionary<object?>(key)?.ToDictionary(static entry => entry.Key, entry => Section(entry.Value as Tree));

    /// <summary>
    /// Changes a setting, and adds the dictionaries on the way to it. Below a setting that isn't a dictionary nothing is stored.
    /// </summary>
    public void SetValue(string key, object? value)
    {
        IsModified = true;
        Store(_root, key, value);
    }

    /// <summary>For tools that write the file afterwards.</summary>
    public void SetEditorValue(string key, object? value)
    {
        ShouldSave = true;
        Store(_root, key, value);
    }

    public void RemoveValue(string key)
    {
        IsModified = true;
        string[] parts = key.Split('.');
        Tree tree = _root;
        foreach (string part in parts[..^1])
        {
            if (!tree.TryGetValue(part, out object? inner)) return;
            tree = inner as Tree ?? throw new InvalidOperationException($"Failed to remove {key}: {part} has no settings below it");
        }
        tree.Remove(parts[^1]);
    }

    private static void Store(Tree tree, string key, object? value)
    {
        string[] parts = key.Split('.');
        foreach (string part in parts[..^1])
        {
            if (!tree.TryGetValue(part, out object? inner)) tree[part] = inner = new Tree();
            if (inner is not Tree next) return;
            tree = next;
        }
        tree[parts[^1]] = value;
    }

    /// <summary>Makes dictionaries of dotted keys, except in lists.</summary>
    private static Tree SplitKeys(Tree tree)
    {
        var split = new Tree(tree.Count);
        foreach ((string key, object? value) in tree) Store(split, key, value is Tree inner ? SplitKeys(inner) : value);
        return split;
    }

    private static T? Convert<T>(object? value)
    {
        if (_numbers.TryGetValue(typeof(T), out Func<object?, object>? cast)) return (T)cast(value);
        return (T?)(typeof(T) == typeof(string) && IsNumber(value) ? FormattableString.Invariant($"{value}") : value);
    }

    private static object Cast<T>(object? value) where T : INumberBase<T> => value switch
    {
        ulong number => T.CreateTruncating(number),
        float or double => T.CreateTruncating(System.Convert.ToDouble(value, CultureInfo.InvariantCulture)),
        _ when IsNumber(value) => T.CreateTruncating(System.Convert.ToInt64(value, CultureInfo.InvariantCulture)),
        _ => T.Zero,
    };

    private static bool IsNumber(object? value) => Type.GetTypeCode(value?.GetType()) is >= TypeCode.SByte and <= TypeCode.Double;

    private BuildConfig Section(Tree? section) => new(section) { _path = _path };

    private T? Find<T>(string key, T? missing, Func<object?, T?> convert)
    {
        try
        {
            object? value = _root;
            foreach (string part in key.Split('.'))
            {
                if (value is not Tree tree || !tree.TryGetValue(part, out value)) return missing;
            }
            return convert(value);
        }
        catch (Exception error)
        {
            throw new InvalidOperationException($"Failed to get value for {key}", error);
        }
    }
}
