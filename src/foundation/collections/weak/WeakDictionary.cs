using System.Collections.Generic;

namespace CV.Core;

/// <summary>Holds keys and values weakly. Dead entries are counted until they are removed on request.</summary>
public class WeakDictionary<TKey, TValue>(int capacity, IEqualityComparer<TKey>? comparer = null) :
    BaseWeakDictionary<TKey, TValue?, WeakRef<TValue>>(capacity, comparer) where TKey : class where TValue : class
{
    public WeakDictionary(IEqualityComparer<TKey>? comparer = null) : this(0, comparer)
    {
    }

    public void RemoveCollectedEntries() => RemoveDeadEntries();

    protected override WeakRef<TValue> Store(TValue? value) => WeakRef.Create(value);

    protected override bool TryLoad(WeakRef<TValue> stored, out TValue? value)
    {
        value = stored.Target;
        return value is not null || stored.IsAlive;
    }
}
