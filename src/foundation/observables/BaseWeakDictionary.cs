using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <summary>A dictionary that doesn't keep its keys alive. Subclasses say in which form they hold the values.</summary>
public abstract class BaseWeakDictionary<TKey, TValue, TStored> : BaseDictionary<TKey, TValue> where TKey : class
{
    private readonly WeakKeyComparer<TKey> _comparer;
    private readonly Dictionary<object, TStored> _dictionary;

    private protected BaseWeakDictionary(int capacity, IEqualityComparer<TKey>? comparer)
    {
        _comparer = new WeakKeyComparer<TKey>(comparer);
        _dictionary = new Dictionary<object, TStored>(capacity, _comparer);
    }

    protected abstract TStored Store(TValue value);

    /// <summary>False when the value is gone.</summary>
    protected abstract bool TryLoad(TStored stored, out TValue value);

    /// <summary>Runs before everything but a clearing.</summary>
    protected virtual void Purge()
    {
    }

    public override int Count
    {
        get
        {
            Purge();
            return _dictionary.Count;
        }
    }

    public override void Clear() => _dictionary.Clear();

    public override void Add(TKey key, TValue value)
    {
        ArgumentNullException.ThrowIfNull(key);
        Purge();
        _dictionary.Add(new WeakKeyReference<TKey>(key, _comparer), Store(value));
    }

    protected override void SetValue(TKey key, TValue value)
    {
        // An equal key that is stored already may be another object, and be collected before this one.
        _dictionary.Remove(key);
        Add(key, value);
    }

    public override bool ContainsKey(TKey key)
    {
        Purge();
        return _dictionary.ContainsKey(key);
    }

    public override bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        Purge();
        value = default;
        return _dictionary.TryGetValue(key, out TStored? stored) && TryLoad(stored, out value);
    }

    public override bool Remove(TKey key)
    {
        Purge();
        return _dictionary.Remove(key);
    }

    /// <summary>Gives the pairs that are still alive.</summary>
    public override IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator()
    {
        Purge();
        foreach ((object reference, TStored stored) in _dictionary)
        {
            if (((WeakKeyReference<TKey>)reference).Target is { } key && TryLoad(stored, out TValue value)) yield return new(key, value);
        }
    }

    private protected void RemoveDeadEntries()
    {
        foreach ((object reference, TStored stored) in _dictionary)
        {
            if (!((WeakKeyReference<TKey>)reference).IsAlive || !TryLoad(stored, out _)) _dictionary.Remove(reference);
        }
    }
}
