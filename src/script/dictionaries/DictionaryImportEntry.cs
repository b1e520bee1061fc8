using System;
using System.Collections.Generic;

namespace CV.Core.Collections;

/// <summary>Extends a dictionary by one pair, which shows while the base lacks its key.</summary>
public class DictionaryImportEntry : DictionaryImport
{
    public DictionaryImportEntry(IScriptDictionary base_, object key_, object? value_)
        : base(base_, new ScriptDictionaryEntry(key_, value_)) => ArgumentNullException.ThrowIfNull(key_);
}

/// <inheritdoc cref="DictionaryImportEntry"/>
public class DictionaryImportEntry<K, V>(IScriptDictionary<K, V> base_, K key_, V value_)
    : DictionaryImport<K, V>(base_, Pair(base_, key_, value_)) where K : notnull
{
    private static ScriptDictionary<K, V> Pair(object base_, K key_, V value_)
    {
        ArgumentNullException.ThrowIfNull(base_);
        ArgumentNullException.ThrowIfNull(key_);
        return new ScriptDictionary<K, V>(new Dictionary<K, V>(1) { [key_] = value_ });
    }
}
