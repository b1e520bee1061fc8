using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// A native member as a value that scripts read, write and watch. A strict one drops writes that don't change the value, as scripts
/// compare, and tells its listeners the previous value; any other announces every write, without arguments.
/// </summary>
public class GetterSetter<T> : Getter<T>, IScoped, IValue<T>, IValue, IBindable
{
    /// <summary>Plain values without an order, such as vectors, are equal for scripts only where they really are.</summary>
    private static readonly bool _mayLookEqual = !typeof(T).IsValueType || typeof(IComparable).IsAssignableFrom(typeof(T));

    private readonly Action<T> _set;
    private WeakEvent? _onChange;

    public GetterSetter(Func<T> get_, Action<T> set_, string? scope_, bool strictSet_) : base(get_)
    {
        ArgumentNullException.ThrowIfNull(set_);
        _set = set_;
        IsStrict = strictSet_;
        Scope = scope_;
    }

    protected bool IsStrict { get; }

    public virtual string? Scope { get; set; }

    /// <summary>Made on first use: most values never get a listener.</summary>
    public WeakEvent OnChange { get => _onChange ??= new WeakEvent(); set => _onChange = value; }

    public virtual void Set(T value_)
    {
        if (!IsStrict)
        {
            _set(value_);
            _onChange?.Invoke();
            return;
        }
        T old = Get();
        if (EqualityComparer<T>.Default.Equals(old, value_) || _mayLookEqual && ScriptFunctions.EqualTo(old, value_)) return;
        _set(value_);
        if (_onChange is { IsHeard: true } listeners) listeners.Invoke(Boxed.Of(old));
    }

    void ISettable.Set(object? value_) => Set(ScriptConvert.Convert<T>(value_));

    public virtual void AddDependency(IBindable? value_) => value_?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value_) => value_?.OnChange?.Remove(OnChange);
}
