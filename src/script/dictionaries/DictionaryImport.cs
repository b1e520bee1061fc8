using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Linq;

namespace CV.Core.Collections;

/// <summary>Lays a dictionary over an imported one, which fills in only the keys that the base lacks. Both stay live.</summary>
public class DictionaryImport : ScriptDictionaryView, ILayered
{
    private readonly IScriptDictionary _base;
    private readonly IScriptDictionary _import;

    public DictionaryImport(IScriptDictionary base_, IScriptDictionary import_)
    {
        ArgumentNullException.ThrowIfNull(base_);
        ArgumentNullException.ThrowIfNull(import_);
        _base = base_;
        _import = import_;
        Depth = ILayered.DepthOf(base_, import_);
    }

    public int Depth { get; }

    public override int Count => _base.GetCount() + Added.Count();

    public override bool ContainsKey(object? key) => _base.ContainsKey(key) || _import.ContainsKey(key);

    public override bool TryGetValue(object? key, out object? value) =>
        _base.TryGetValue(key, out value) || _import.TryGetValue(key, out value);

    public override IEnumerator<ScriptDictionaryEntry> GetEnumerator() =>
        (_base.GetScriptData() ?? []).Concat(Added).GetEnumerator();

    private IEnumerable<ScriptDictionaryEntry> Added =>
        (_import.GetScriptData() ?? []).Where(entry => !_base.ContainsKey(entry.Key));
}

/// <inheritdoc cref="DictionaryImport"/>
public class DictionaryImport<K, V> : ScriptDictionaryView<K, V>, ILayered where K : notnull
{
    private readonly IScriptDictionary<K, V> _base;
    private readonly IScriptDictionary<K, V> _import;

    public DictionaryImport(IScriptDictionary<K, V> base_, IScriptDictionary<K, V> import_)
    {
        ArgumentNullException.ThrowIfNull(base_);
        ArgumentNullException.ThrowIfNull(import_);
        _base = base_;
        _import = import_;
        Depth = ILayered.DepthOf(base_, import_);
    }

    public int Depth { get; }

    public override int Count => _base.GetCount() + Added.Count();

    public override bool ContainsKey(K key) => Holds(_base, key) || Holds(_import, key);

    public override bool TryGetValue(K key, [MaybeNullWhen(false)] out V value) =>
        _base.TryGetValue(key, out value) || _import.TryGetValue(key, out value);

    public override IEnumerator<KeyValuePair<K, V>> GetEnumerator() => _base.Concat(Added).GetEnumerator();

    private IEnumerable<KeyValuePair<K, V>> Added => _import.Where(pair => !Holds(_base, pair.Key));

    /// <summary>Asks by the typed key, also where K is object and both forms would fit.</summary>
    private static bool Holds(IReadOnlyDictionary<K, V> layer, K key) => layer.ContainsKey(key);
}

/// <summary>Extends a dictionary by one pair, which shows while the base lacks its key.</summary>
public class DictionaryImportEntry : DictionaryImport
{
    public DictionaryImportEntry(IScriptDictionary origin, object key_, object? value)
        : base(origin, new ScriptDictionaryEntry(key_, value)) => ArgumentNullException.ThrowIfNull(key_);
}

/// <inheritdoc cref="DictionaryImportEntry"/>
public class DictionaryImportEntry<K, V>(IScriptDictionary<K, V> origin, K key, V value)
    : DictionaryImport<K, V>(origin, Pair(origin, key, value)) where K : notnull
{
    private static ScriptDictionary<K, V> Pair(object base_, K key_, V value)
    {
        ArgumentNullException.ThrowIfNull(base_);
        ArgumentNullException.ThrowIfNull(key_);
        return new ScriptDictionary<K, V>(new Dictionary<K, V>(1) { [key_] = value });
    }
}

/// <summary>A dictionary that lies over others. A read goes through them all, which takes stack for each.</summary>
internal interface ILayered
{
    private const int MaxDepth = 1000;

    /// <summary>How many lie on each other here.</summary>
    int Depth { get; }

    static int DepthOf(object below, object import)
    {
        int depth = Math.Max((below as ILayered)?.Depth ?? 0, (import as ILayered)?.Depth ?? 0) + 1;
        return depth <= MaxDepth ? depth : throw new InvalidOperationException("Too many dictionaries lie on each other");
    }
}
