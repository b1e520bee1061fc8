using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <summary>A pair that is also a script dictionary of exactly one entry.</summary>
public readonly struct ScriptDictionaryEntry(object? key, object? value) : IScriptDictionary
{
    public object? Key { get; } = key;

    public object? Value { get; } = value;

    public static ScriptDictionaryEntry FromKeyValuePair<TKey, TValue>(KeyValuePair<TKey, TValue> pair) => new(pair.Key, pair.Value);

    /// <summary>Answers "key" and "value" alone, no keywords of dictionaries.</summary>
    public bool ScriptTryGet(object? key, out object? result)
    {
        string? name = key?.ToString();
        result = name switch { "key" => Key, "value" => Value, _ => null };
        return name is "key" or "value";
    }

    public int GetCount() => 1;

    public bool ContainsKey(object? key) => Key is null
        ? key is null
        : ScriptConvert.TryConvert(key, Key.GetType(), out object? converted) && Key.Equals(converted);

    public bool TryGetValue(object? key, out object? value)
    {
        bool found = ContainsKey(key);
        value = found ? Value : null;
        return found;
    }

    public IEnumerable<ScriptDictionaryEntry> GetScriptData() => [this];

    public ScriptDictionaryEntry[] GetScriptEntries() => [this];

    public object?[] GetScriptKeys() => [Key];

    public object?[] GetScriptValues() => [Value];

    public bool TryImport(object? import, [NotNullWhen(true)] out IScriptDictionary? result) =>
        ScriptDictionary.TryImport(this, import, out result);

    public IScriptDictionary MergeWith(object? data) => ScriptDictionary.GetMerged(this, data);

    public IScriptDictionary MergeTo(object? data) => ScriptDictionary.GetMerged(data, this);
}
