using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>A value that a function computes.</summary>
public class CalculatedValue<T> : ComputedValue<T>, IScoped
{
    private Func<T> _calculate = null!;

    /// <summary>For subclasses, which call <see cref="Init"/> when they are ready to compute.</summary>
    protected CalculatedValue()
    {
    }

    public CalculatedValue(Func<T> calculate, bool cached, bool strictOnChange, string? scope) =>
        Init(calculate, cached, strictOnChange, scope);

    public virtual string? Scope { get => Dirty.Scope; set => Dirty.Scope = value; }

    protected virtual void Init(Func<T> calculate_, bool cached, bool strictOnChange, string? scope)
    {
        ArgumentNullException.ThrowIfNull(calculate_);
        _calculate = calculate_;
        Dirty.Scope = scope;
        SetMode(cached, strictOnChange);
    }

    protected override T Compute() => _calculate();
}
