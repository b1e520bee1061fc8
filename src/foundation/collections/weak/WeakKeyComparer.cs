using System.Collections.Generic;

namespace CV.Core;

/// <summary>A weakly held key with the hash of the key, so that its entry can still be found and removed when the key is gone.</summary>
public class WeakKeyReference<T>(T key_, WeakKeyComparer<T> comparer_) : WeakRef<T>(key_) where T : class
{
    public int HashCode { get; } = comparer_.GetHashCode(key_);
}

/// <summary>Compares weakly held keys and plain ones with each other. A key that is gone equals only itself.</summary>
public class WeakKeyComparer<T>(IEqualityComparer<T>? comparer_ = null) : IEqualityComparer<object> where T : class
{
    private readonly IEqualityComparer<T> _comparer = comparer_ ?? EqualityComparer<T>.Default;

    public new bool Equals(object? x, object? y)
    {
        T? left = Resolve(x, out bool leftGone);
        T? right = Resolve(y, out bool rightGone);
        return leftGone || rightGone ? ReferenceEquals(x, y) : _comparer.Equals(left, right);
    }

    public int GetHashCode(object obj) => obj is WeakKeyReference<T> key ? key.HashCode : _comparer.GetHashCode((T)obj);

    private static T? Resolve(object? key_, out bool gone_)
    {
        T? target = key_ is WeakKeyReference<T> reference ? reference.Target : (T?)key_;
        gone_ = target is null && key_ is not null;
        return target;
    }
}
