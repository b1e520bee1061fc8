using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// A value that comes from others. As long as nothing more is said, it is computed at each read and announces each change of what it
/// depends on. A cached one is only computed at the first read after such a change. One that is also strict is computed at the change and
/// announces it, with the previous value, if the result is another.
/// </summary>
public abstract class ComputedValue<T> : Bindable<T>, IScriptInspectable
{
    protected static readonly ScriptMembers<ComputedValue<T>> ComputedMembers = new ScriptMembers<ComputedValue<T>>(CommonMembers)
        .Value("dirty", value => value.Dirty)
        .Value("value", value => value.Value);

    private T _value = default!;
    private bool _cached;
    private bool _strict;
    private bool _computing;

    protected ComputedValue() => Dirty = new GetterSetter<bool>(() => IsDirty, SetDirty, null, true);

    public object? Value => Boxed.Of(Get());

    /// <summary>Whether the next read computes the value.</summary>
    public bool IsDirty { get; protected set; } = true;

    /// <summary><see cref="IsDirty"/> for scripts, which set it to have a cached value computed anew.</summary>
    public GetterSetter<bool> Dirty { get; }

    protected virtual ScriptMembers Members => ComputedMembers;

    public override T Get()
    {
        if (!_cached) return ComputeOnce();
        if (!IsDirty) return _value;
        _value = ComputeOnce();
        OnRefresh();
        IsDirty = false;
        return _value;
    }

    public override void AddDependency(IBindable? value) => value?.OnChange?.Add(HandleChange);

    public override void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(HandleChange);

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        Members.TryGet(this, key, out result) || Value.ScriptTryGet(key, out result);

    protected abstract T Compute();

    /// <summary>Called when a cached value was computed for a read.</summary>
    protected virtual void OnRefresh()
    {
    }

    /// <summary>Subclasses call it when they are ready to compute.</summary>
    protected void SetMode(bool cached, bool strict)
    {
        (_cached, _strict) = (cached, cached && strict);
        if (_strict) Get();
    }

    private T ComputeOnce()
    {
        if (_computing) throw new InvalidOperationException($"The value '{ProtoValue?.Name}' is needed to compute itself");
        RuntimeHelpers.EnsureSufficientExecutionStack();
        _computing = true;
        try
        {
            return Compute();
        }
        finally
        {
            _computing = false;
        }
    }

    private void HandleChange()
    {
        // What a computation itself brings about is in its result.
        if (_computing) return;
        if (!_strict)
        {
            IsDirty = true;
            OnChange.Invoke();
            return;
        }
        T value = ComputeOnce(), previous = _value;
        if (EqualityComparer<T>.Default.Equals(value, previous)) return;
        _value = value;
        OnChange.Invoke(Boxed.Of(previous));
    }

    private void SetDirty(bool dirty)
    {
        if (dirty && _cached && !IsDirty) HandleChange();
    }
}
