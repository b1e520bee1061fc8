using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <summary>The read-only face that every kind of dictionary shows to scripts.</summary>
public interface IScriptDictionary : IScriptInspectable
{
    int GetCount();

    bool ContainsKey(object? key);

    bool TryGetValue(object? key, out object? value);

    /// <summary>The entries as they are at each walk. None counts as empty.</summary>
    IEnumerable<ScriptDictionaryEntry>? GetScriptData();

    ScriptDictionaryEntry[] GetScriptEntries();

    object?[] GetScriptKeys();

    object?[] GetScriptValues();

    /// <summary>A live view in which the import fills in the keys that this dictionary lacks. None imports nothing.</summary>
    bool TryImport(object? import, [NotNullWhen(true)] out IScriptDictionary? result);

    /// <summary>A new dictionary of both, in which the entries of this one win.</summary>
    IScriptDictionary MergeWith(object? data);

    /// <summary>A new dictionary of both, in which the entries of the data win.</summary>
    IScriptDictionary MergeTo(object? data);
}

public interface IScriptDictionary<TKey, TValue> : IReadOnlyDictionary<TKey, TValue>, IScriptDictionary;
