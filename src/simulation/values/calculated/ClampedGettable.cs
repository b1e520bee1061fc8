/*
 * Computes a source value held between two optional bounds, reading all of them afresh at each
 * computation. Changes of the source or a bound go through MarkDirty to the inherited Dirty
 * setter, which decides whether to announce or recompute.
 */
using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>Shows another value, kept between its bounds.</summary>
public class ClampedGettable<T> : CalculatedValue<T>
{
    private static readonly ScriptMembers<ClampedGettable<T>> _members = new ScriptMembers<ClampedGettable<T>>(ComputedMembers)
        .Value("max", value => value.Max)
        .Value("min", value => value.Min)
        .Value("percent", value => value.Percent)
        .Value("scope", value => value.Scope);

    private readonly IGettable<T> _source;

    public ClampedGettable(
        IGettable<T> value_, IGettable<T>? min, IGettable<T>? max, bool cached, bool strictOnChange, string? scope)
    {
        ArgumentNullException.ThrowIfNull(value_);
        (_source, Min, Max) = (value_, min, max);
        // Parts that are not bindable are read but not followed. The fields must be set before
        // Init, because a strict value is computed there at once.
        foreach (IGettable<T>? part in new[] { value_, min, max }) (part as IBindable)?.OnChange?.Add(MarkDirty);
        Init(Clamp, cached, strictOnChange, scope);
    }

    public IGettable<T>? Min { get; }

    public IGettable<T>? Max { get; }

    /// <inheritdoc cref="Clamped{T}.Percent"/>
    public FixedPointNumber? Percent => Bounds.PercentOf(Get(), Min, Max);

    protected override ScriptMembers Members => _members;

    private T Clamp() => Bounds.Clamp(_source.Get(), Min, Max);

    /// <summary>
    /// The setter acts only on a cached value that is not dirty yet.
    /// </summary>
    private void MarkDirty() => Dirty.Set(true);
}
