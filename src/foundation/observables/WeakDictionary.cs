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

/// <summary>A weakly held key with the hash of the key, so that its entry can still be found and removed when the key is gone.</summary>
public class WeakKeyReference<T>(T key, WeakKeyComparer<T> comparer) : WeakRef<T>(key) where T : class
{
    public int HashCode { get; } = comparer.GetHashCode(key);
}

/// <summary>Compares weakly held keys and plain ones with each other. A key that is gone equals only itself.</summary>
public class WeakKeyComparer<T>(IEqualityComparer<T>? comparer = null) : IEqualityComparer<object> where T : class
{
    private readonly IEqualityComparer<T> _comparer = comparer ?? EqualityComparer<T>.Default;

    public new bool Equals(object? x, object? y)
    {
        T? left = Resolve(x, out bool leftGone);
        T? right = Resolve(y, out bool rightGone);
        return leftGone || rightGone ? ReferenceEquals(x, y) : _comparer.Equals(left, right);
    }

    public int GetHashCode(object obj) => obj is WeakKeyReference<T> key ? key.HashCode : _comparer.GetHashCode((T)obj);

    private static T? Resolve(object? key, out bool gone)
    {
        T? target = key is WeakKeyReference<T> reference ? reference.Target : (T?)key;
        gone = target is null && key is not null;
        return target;
    }
}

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
