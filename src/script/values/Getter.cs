using System;

namespace CV.Core;

/// <summary>Gives what a function gives, anew at every read.</summary>
public class Getter<T> : IGettable<T>
{
    private readonly Func<T> _get;

    public Getter(Func<T> get_)
    {
        ArgumentNullException.ThrowIfNull(get_);
        _get = get_;
    }

    public virtual T Get() => _get();

    object? IGettable.Get() => Boxed.Of(Get());

    public static implicit operator T(Getter<T> getter) => getter.Get();

    public override string? ToString() => this.UnwrapGettable()?.ToString() ?? base.ToString();
}

/// <summary>Calls its function at the first read and again at the first one after <see cref="SetDirty"/>.</summary>
public class CachedGetter<T>(Func<T> get) : Getter<T>(get)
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

/// <summary>A cached getter that can be watched. Its own change event makes it read anew, wherever it is raised.</summary>
public class BindableGetter<T> : CachedGetter<T>, IBindable<T>
{
    public BindableGetter(Func<T> get) : base(get) => OnChange.Add(SetDirty);

    public virtual WeakEvent OnChange { get; set; } = new();

    public virtual void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);
}
