using System.Collections.Generic;

namespace CV.Core;

/// <summary>Holds keys weakly and values strongly. Entries whose key is gone disappear by themselves.</summary>
public class WeakKeyedDictionary<TKey, TValue>(int capacity, IEqualityComparer<TKey>? comparer = null) :
    BaseWeakDictionary<TKey, TValue, TValue>(capacity, comparer) where TKey : class
{
    private readonly GCSentinel _gcSentinel = new();

    public WeakKeyedDictionary(IEqualityComparer<TKey>? comparer = null) : this(0, comparer)
    {
    }

    protected override TValue Store(TValue value) => value;

    protected override bool TryLoad(TValue stored, out TValue value)
    {
        value = stored;
        return true;
    }

    protected override void Purge()
    {
        if (_gcSentinel.Check()) RemoveDeadEntries();
    }
}
