using System;

namespace CV.Core;

/// <summary>Calls its function at the first read and again at the first one after <see cref="SetDirty"/>.</summary>
public class CachedGetter<T>(Func<T> get_) : Getter<T>(get_)
{
    private bool _dirty = true;
    private T _cache = default!;

    public void SetDirty() => _dirty = true;

    public override T Get()
    {
        if (!_dirty) return _cache;
        _cache = base.Get();
        _dirty = false;
        return _cache;
    }
}
