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

    public GetterSetter(Func<T> get, Action<T> set_, string? scope, bool strictSet) : base(get)
    {
        ArgumentNullException.ThrowIfNull(set_);
        _set = set_;
        IsStrict = strictSet;
        Scope = scope;
    }

    protected bool IsStrict { get; }

    public virtual string? Scope { get; set; }

    /// <summary>Made on first use: most values never get a listener.</summary>
    public WeakEvent OnChange { get => _onChange ??= new WeakEvent(); set => _onChange = value; }

    public virtual void Set(T value)
    {
        if (!IsStrict)
        {
            _set(value);
            _onChange?.Invoke();
            return;
        }
        T old = Get();
        if (EqualityComparer<T>.Default.Equals(old, value) || _mayLookEqual && ScriptFunctions.EqualTo(old, value)) return;
        _set(value);
        if (_onChange is { IsHeard: true } listeners) listeners.Invoke(Boxed.Of(old));
    }

    void ISettable.Set(object? value) => Set(ScriptConvert.Convert<T>(value));

    public virtual void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);
}
