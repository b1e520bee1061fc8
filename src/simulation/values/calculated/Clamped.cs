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

    public Clamped(IGettable<T>? min_, IGettable<T>? max_) : this(default!, min_, max_)
    {
    }

    public Clamped(T value_, IGettable<T>? min_, IGettable<T>? max_)
    {
        Follow(ref _min, min_);
        Follow(ref _max, max_);
        SetValue(value_, true);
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

    public override void Set(T value_) => SetValue(value_, true);

    /// <summary>The value alone, or together with the payloads of its bounds.</summary>
    public override bool GetPayload(out object? payload_, bool withMeta_)
    {
        var parts = new Dictionary<string, object?>();
        if (withMeta_ || SkipIf?.Invoke() != true) parts["value"] = Boxed.Of(_value);
        if (Min is ISerializableValue min && min.GetPayload(out object? minPayload, withMeta_)) parts["min"] = minPayload;
        if (Max is ISerializableValue max && max.GetPayload(out object? maxPayload, withMeta_)) parts["max"] = maxPayload;
        payload_ = parts.Count == 1 && parts.TryGetValue("value", out object? value) ? value : parts;
        return parts.Count > 0;
    }

    public override void SetPayload(object? payload_)
    {
        if (payload_ is Dictionary<string, object?> parts)
        {
            if (parts.TryGetValue("min", out object? min)) (Min as ISerializableValue)?.SetPayload(min);
            if (parts.TryGetValue("max", out object? max)) (Max as ISerializableValue)?.SetPayload(max);
            payload_ = parts.GetValueOrDefault("value", _value);
        }
        SetValue(ScriptConvert.ConvertOrDefault(payload_, _value)!, true);
    }

    public virtual bool ScriptTryGet(object? key_, out object? result_) => _members.TryGet(this, ref _kept, key_, out result_);

    protected virtual void OnBoundsChange() => SetValue(Value, true);

    /// <param name="onChange_">False when the caller announces the change.</param>
    protected virtual void SetValue(T value_, bool onChange_)
    {
        value_ = Bounds.Clamp(value_, Min, Max);
        if (EqualityComparer<T>.Default.Equals(_value, value_)) return;
        T previous = _value;
        _value = value_;
        if (onChange_) OnChange.Invoke(Boxed.Of(previous));
    }

    protected static bool HasPayload(object? part_) =>
        part_ is ISerializableValue saved && saved.GetPayload(out object? payload, false) && payload is not null;

    protected void Follow(ref IGettable<T>? bound, IGettable<T>? newBound)
    {
        (bound as IBindable)?.OnChange?.Remove(OnBoundsChange);
        bound = newBound;
        (bound as IBindable)?.OnChange?.Add(OnBoundsChange);
    }
}
