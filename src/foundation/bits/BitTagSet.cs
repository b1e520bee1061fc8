/*
 * Keeps named bit tags: a dictionary maps each key to its tag, and the set's own generator hands
 * out the bits. Create takes a bit and stores it, while Remove drops the key and returns the bit,
 * so a tag kept after that fails Valid even when its bit is in use again.
 */
using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Collections;

/// <summary>Up to 32 bit tags by name.</summary>
public class BitTagSet<T> : IReadOnlyDictionary<T, BitTag> where T : notnull
{
    private readonly Dictionary<T, BitTag> _tags = new(32);
    private readonly BitTag.Generator _generator = new();

    public BitTag this[T key] => _tags[key];

    public int Count => _tags.Count;

    public IEnumerable<T> Keys => _tags.Keys;

    public IEnumerable<BitTag> Values => _tags.Values;

    public BitTag Create(T key)
    {
        // Checked before the generator runs, so that a duplicate key doesn't use up a bit.
        if (_tags.ContainsKey(key)) throw new ArgumentException("duplicate tag");
        return _tags[key] = _generator.Create();
    }

    public BitTag GetOrCreate(T key) => TryGetValue(key, out BitTag tag) ? tag : Create(key);

    public bool Valid(BitTag tag) => _generator.Valid(tag);

    public bool Remove(T key) => Remove(key, out _);

    public bool Remove(T key, out BitTag removed) => _tags.Remove(key, out removed) && _generator.Return(removed);

    public bool ContainsKey(T key) => _tags.ContainsKey(key);

    public bool TryGetValue(T key, out BitTag tag) => _tags.TryGetValue(key, out tag);

    public IEnumerator<KeyValuePair<T, BitTag>> GetEnumerator() => _tags.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
