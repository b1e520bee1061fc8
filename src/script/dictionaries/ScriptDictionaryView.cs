using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Linq;

namespace CV.Core.Collections;

/// <summary>A read-only script dictionary made of a lookup and a walk over its entries.</summary>
public abstract class ScriptDictionaryView : IScriptDictionary, IEnumerable<ScriptDictionaryEntry>
{
    public abstract int Count { get; }

    public abstract bool ContainsKey(object? key);

    public abstract bool TryGetValue(object? key, out object? value);

    public abstract IEnumerator<ScriptDictionaryEntry> GetEnumerator();

    public virtual object? this[object key] => TryGetValue(key, out object? value) ? value : throw new KeyNotFoundException();

    public IEnumerable<object?> Keys => this.Select(static entry => entry.Key);

    public IEnumerable<object?> Values => this.Select(static entry => entry.Value);

    public bool ScriptTryGet(object? key, out object? result) =>
        this.ScriptTryGetKeyword(key, out result) || TryGetValue(key, out result);

    public int GetCount() => Count;

    public IEnumerable<ScriptDictionaryEntry> GetScriptData() => this;

    public ScriptDictionaryEntry[] GetScriptEntries() => this.ToArray();

    public object?[] GetScriptKeys() => Keys.ToArray();

    public object?[] GetScriptValues() => Values.ToArray();

    public bool TryImport(object? import, [NotNullWhen(true)] out IScriptDictionary? result) =>
        ScriptDictionary.TryImport(this, import, out result);

    public IScriptDictionary MergeWith(object? data) => ScriptDictionary.GetMerged(this, data);

    public IScriptDictionary MergeTo(object? data) => ScriptDictionary.GetMerged(data, this);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>The typed form. Keys that come from scripts are converted to <typeparamref name="K"/>.</summary>
public abstract class ScriptDictionaryView<K, V> : IScriptDictionary<K, V> where K : notnull
{
    public abstract int Count { get; }

    public abstract bool ContainsKey(K key);

    public abstract bool TryGetValue(K key, [MaybeNullWhen(false)] out V value);

    public abstract IEnumerator<KeyValuePair<K, V>> GetEnumerator();

    public V this[K key] => TryGetValue(key, out V? value) ? value : throw new KeyNotFoundException();

    public IEnumerable<K> Keys => this.Select(static pair => pair.Key);

    public IEnumerable<V> Values => this.Select(static pair => pair.Value);

    public bool ScriptTryGet(object? key, out object? result) =>
        this.ScriptTryGetKeyword(key, out result) || ((IScriptDictionary)this).TryGetValue(key, out result);

    public int GetCount() => Count;

    bool IScriptDictionary.ContainsKey(object? key) => ((IScriptDictionary)this).TryGetValue(key, out _);

    bool IScriptDictionary.TryGetValue(object? key, out object? value)
    {
        bool found = TryGet(key, out V? typed) || typeof(K) == typeof(object) && TryGet(ScriptDictionary.InOtherWidth(key), out typed);
        value = found ? typed : null;
        return found;
    }

    public IEnumerable<ScriptDictionaryEntry> GetScriptData() => this.Select(ScriptDictionaryEntry.FromKeyValuePair);

    public ScriptDictionaryEntry[] GetScriptEntries() => GetScriptData().ToArray();

    public object?[] GetScriptKeys() => Keys.Cast<object?>().ToArray();

    public object?[] GetScriptValues() => Values.Cast<object?>().ToArray();

    public bool TryImport(object? import, [NotNullWhen(true)] out IScriptDictionary? result) =>
        ScriptDictionary.TryImport(this, import, out result);

    public IScriptDictionary MergeWith(object? data) => ScriptDictionary.GetMerged<K, V>(this, data);

    public IScriptDictionary MergeTo(object? data) => ScriptDictionary.GetMerged<K, V>(data, this);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private bool TryGet(object? key, out V? value)
    {
        value = default;
        return ScriptConvert.TryConvert<K>(key, out K? converted) && converted is not null && TryGetValue(converted, out value);
    }
}
