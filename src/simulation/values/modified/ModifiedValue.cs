using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// A number that is never set: it is its base value after all modifiers, kept between its bounds. What is saved of it are the modifiers.
/// </summary>
public class ModifiedValue<T> : ComputedValue<T>, IModifiedValue, ISerializableValue where T : struct
{
    private static readonly ScriptMembers<ModifiedValue<T>> _members = new ScriptMembers<ModifiedValue<T>>(CommonMembers)
        .Value("base_value", value => value.BaseValue)
        .Value("is_dirty", value => value.IsDirty)
        .Value("max", value => value._max)
        .Value("min", value => value._min)
        .Value("modifiers", value => value.Modifiers)
        .Value("scope", value => value.Scope)
        .Value("transient", value => value.Transient);

    private readonly IBindable<T>? _min;
    private readonly IBindable<T>? _max;
    private ModifierList? _modifiers;

    public ModifiedValue(T baseValue_, string? scope_) : this(baseValue_, null, null, null, null, null, scope_)
    {
    }

    public ModifiedValue(IBindable<T>? baseBindable_, IBindable<T>? minBindable_, IBindable<T>? maxBindable_, string? scope_)
        : this(null, null, null, baseBindable_, minBindable_, maxBindable_, scope_)
    {
    }

    /// <summary>The base and each bound is either a fixed number or a bindable.</summary>
    public ModifiedValue(
        T? baseValue_, T? minValue_, T? maxValue_, IBindable<T>? baseBindable_, IBindable<T>? minBindable_, IBindable<T>? maxBindable_,
        string? scope_)
    {
        Scope = scope_;
        BaseValue = OneOf("base", baseValue_, baseBindable_) ?? throw new ArgumentNullException("baseValue_ OR baseBindable_");
        _min = OneOf("min", minValue_, minBindable_);
        _max = OneOf("max", maxValue_, maxBindable_);
        foreach (IBindable<T>? part in new[] { BaseValue, _min, _max }) AddDependency(part);
        SetMode(cached_: true, strict_: false);
    }

    public IBindable<T> BaseValue { get; }

    public string? Scope { get; set; }

    public ModifierList Modifiers
    {
        get
        {
            if (_modifiers is null) AddDependency(_modifiers = new ModifierList());
            return _modifiers;
        }
    }

    /// <summary>While set, modifiers are added with what their operands are at that moment, and stay until they are removed by id.</summary>
    public bool Transient { get => Modifiers.Transient; set => Modifiers.Transient = value; }

    public void Add(object? value_, object? instigator_, int priority_, string? id_, ICallbackToken? token_) =>
        Modify(ValueModifier.Ops.Add, value_, instigator_, priority_, id_, token_);

    public void Sub(object? value_, object? instigator_, int priority_, string? id_, ICallbackToken? token_) =>
        Modify(ValueModifier.Ops.Sub, value_, instigator_, priority_, id_, token_);

    public void Mul(object? value_, object? instigator_, int priority_, string? id_, ICallbackToken? token_) =>
        Modify(ValueModifier.Ops.Mul, value_, instigator_, priority_, id_, token_);

    public void Div(object? value_, object? instigator_, int priority_, string? id_, ICallbackToken? token_) =>
        Modify(ValueModifier.Ops.Div, value_, instigator_, priority_, id_, token_);

    public void Set(object? value_, object? instigator_, int priority_, string? id_, ICallbackToken? token_) =>
        Modify(ValueModifier.Ops.Set, value_, instigator_, priority_, id_, token_);

    public bool GetPayload(out object? payload_, bool withMeta_)
    {
        payload_ = _modifiers?.ToPayload();
        return true;
    }

    public void SetPayload(object? payload_)
    {
        if (payload_ is ModifierList modifiers)
        {
            RemoveDependency(_modifiers);
            AddDependency(_modifiers = modifiers.FromPayload());
        }
        IsDirty = true;
    }

    /// <summary>Finds the value's own members, then those of its base.</summary>
    public override bool ScriptTryGet(object? key_, out object? result_) =>
        _members.TryGet(this, key_, out result_) || BaseValue.ScriptTryGet(key_, out result_);

    protected override T Compute()
    {
        T value = BaseValue.Get();
        if (_modifiers is not null) value = ScriptConvert.Convert<T>(_modifiers.Modify(Boxed.Of(value)));
        return Bounds.Clamp(value, _min, _max);
    }

    private void Modify(ValueModifier.Ops op, object? value, object? instigator, int priority, string? id, ICallbackToken? token)
    {
        // A value that is changed by itself would never come to an end.
        if (value == this) value = Get();
        if (Transient) value = value.UnwrapGettable();
        Modifiers.Add(new ValueModifier(op, Payload.Own(value), instigator), priority, id, token);
    }

    private IBindable<T>? OneOf(string part, T? value, IBindable<T>? bindable)
    {
        if (value is null) return bindable;
        if (bindable is not null) throw new ArgumentException($"{part}Value_ and {part}Bindable_ are mutually exclusive");
        return new VarValue<T>(value.Value, Scope);
    }
}
