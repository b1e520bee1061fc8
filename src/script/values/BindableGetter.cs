using System;

namespace CV.Core;

/// <summary>A cached getter that can be watched. Its own change event, raised by anybody, makes it read anew.</summary>
public class BindableGetter<T> : CachedGetter<T>, IBindable<T>
{
    public BindableGetter(Func<T> get_) : base(get_) => OnChange.Add(SetDirty);

    public virtual WeakEvent OnChange { get; set; } = new();

    public virtual void AddDependency(IBindable? value_) => value_?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value_) => value_?.OnChange?.Remove(OnChange);
}
