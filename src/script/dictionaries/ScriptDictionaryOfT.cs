using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using CV.Core.Collections;

namespace CV.Core;

/// <summary>Shows scripts a typed dictionary, live.</summary>
public class ScriptDictionary<TKey, TValue> : ScriptDictionaryView<TKey, TValue> where TKey : notnull
{
    private readonly IReadOnlyDictionary<TKey, TValue> _source;

    public ScriptDictionary(IReadOnlyDictionary<TKey, TValue> source)
    {
        ArgumentNullException.ThrowIfNull(source);
        _source = source;
    }

    public override int Count => _source.Count;

    public override bool ContainsKey(TKey key) => _source.ContainsKey(key);

    public override bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _source.TryGetValue(key, out value);

    public override IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => _source.GetEnumerator();
}
