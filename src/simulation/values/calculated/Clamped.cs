using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// Holds what was last set, kept between its bounds. The bounds are read at each change of the value, and at their own changes where they
/// tell of them.
/// </summary>
/// <remarks>
/// Everything that stores goes through <see cref="SetValue"/>, also the constructor: an override then runs before the constructor of its
/// own class.
/// </remarks>
public class Clamped<T> : BindableValue<T>, IScriptInspectable
{
    private static readonly ScriptMembers<Clamped<T>> _members = new ScriptMembers<Clamped<T>>(CommonMembers)
        .Value("max", value => value.Max)
        .Value("min", value => value.Min)
        .Settable("percent", value => value.Percent, (value, percent) => value.Percent = percent, value => value.Scope)
        .Value("value", value => value.Value);

    private T _value = default!;
    private IGettable<T>? _min;
    private IGettable<T>? _max;
    private object?[]? _kept;

    public Clamped(IGettable<T>? min, IGettable<T>? max) : this(default!, min, max)
    {
    }

    public Clamped(T value, IGettable<T>? min, IGettable<T>? max)
    {
        Follow(ref _min, min);
        Follow(ref _max, max);
        SetValue(value, true);
    }

    public IGettable<T>? Min
    {
        get => _min;
        set
        {
            Follow(ref _min, value);
            OnBoundsChange();
        }
    }

    public IGettable<T>? Max
    {
        get => _max;
        set
        {
            Follow(ref _max, value);
            OnBoundsChange();
        }
    }

    public virtual T Value { get => _value; set => SetValue(value, true); }

    /// <summary>The value as a fraction of the way from the lower to the upper bound. Null, and not to be set, without both.</summary>
    public virtual FixedPointNumber? Percent
    {
        get => Bounds.PercentOf(_value, Min, Max);
        set
        {
            if (Min is null || Max is null || value is null) return;
            SetValue(ScriptConvert.Convert<T>(ScriptFunctions.Lerp(Min.Get(), Max.Get(), value)), true);
        }
    }

    /// <summary>The bounds belong to the same layer.</summary>
    public override string? Scope
    {
        get => base.Scope;
        set
        {
            base.Scope = value;
            if (Min is IScoped min) min.Scope = value;
            if (Max is IScoped max) max.Scope = value;
        }
    }

    /// <summary>Whether a save would lose something if it left out the value for being what it was at first.</summary>
    protected internal virtual bool HasMoreToSave => HasPayload(Min) || HasPayload(Max);

    public override T Get() => Value;

    public override void Set(T value) => SetValue(value, true);

    /// <summary>The value alone, or together with the payloads of its bounds.</summary>
    public override bool GetPayload(out object? payload, bool withMeta)
    {
        var parts = new Dictionary<string, object?>();
        if (withMeta || SkipIf?.Invoke() != true) parts["value"] = Boxed.Of(_value);
        if (Min is ISerializableValue min && min.GetPayload(out object? minPayload, withMeta)) parts["min"] = minPayload;
        if (Max is ISerializableValue max && max.GetPayload(out object? maxPayload, withMeta)) parts["max"] = maxPayload;
        payload = parts.Count == 1 && parts.TryGetValue("value", out object? value) ? value : parts;
        return parts.Count > 0;
    }

    public override void SetPayload(object? payload)
    {
        if (payload is Dictionary<string, object?> parts)
        {
            if (parts.TryGetValue("min", out object? min)) (Min as ISerializableValue)?.SetPayload(min);
            if (parts.TryGetValue("max", out object? max)) (Max as ISerializableValue)?.SetPayload(max);
            payload = parts.GetValueOrDefault("value", _value);
        }
        SetValue(ScriptConvert.ConvertOrDefault(payload, _value)!, true);
    }

    public virtual bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, ref _kept, key, out result);

    protected virtual void OnBoundsChange() => SetValue(Value, true);

    /// <param name="onChange">False when the caller announces the change.</param>
    protected virtual void SetValue(T value, bool onChange)
    {
        value = Bounds.Clamp(value, Min, Max);
        if (EqualityComparer<T>.Default.Equals(_value, value)) return;
        T previous = _value;
        _value = value;
        if (onChange) OnChange.Invoke(Boxed.Of(previous));
    }

    protected static bool HasPayload(object? part) =>
        part is ISerializableValue saved && saved.GetPayload(out object? payload, false) && payload is not null;

    protected void Follow(ref IGettable<T>? bound, IGettable<T>? newBound)
    {
        (bound as IBindable)?.OnChange?.Remove(OnBoundsChange);
        bound = newBound;
        (bound as IBindable)?.OnChange?.Add(OnBoundsChange);
    }
}
