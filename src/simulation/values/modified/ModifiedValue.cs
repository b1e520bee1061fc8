/*
 * Derives a number from a base value, a list of modifiers and optional bounds, and caches it until
 * one of these announces a change. The five operations all go through Modify, which appends to the
 * list; the next Get then runs Compute. The constructor registers base and bounds as dependencies,
 * while the list is created and registered when Modifiers is first read, or replaced by
 * SetPayload.
 */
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
    /// <summary>
    /// Null until someone asks for Modifiers. Compute and GetPayload read the field directly, so
    /// that they do not create an empty list.
    /// </summary>
    private ModifierList? _modifiers;

    public ModifiedValue(T baseValue, string? scope) : this(baseValue, null, null, null, null, null, scope)
    {
    }

    public ModifiedValue(IBindable<T>? baseBindable, IBindable<T>? minBindable, IBindable<T>? maxBindable, string? scope)
        : this(null, null, null, baseBindable, minBindable, maxBindable, scope)
    {
    }

    /// <summary>The base and each bound is either a fixed number or a bindable.</summary>
    public ModifiedValue(
        T? baseValue_, T? minValue, T? maxValue, IBindable<T>? baseBindable_, IBindable<T>? minBindable, IBindable<T>? maxBindable,
        string? scope)
    {
        // Set first, because OneOf gives this scope to the values it makes for fixed numbers.
        Scope = scope;
        BaseValue = OneOf("base", baseValue_, baseBindable_) ?? throw new ArgumentNullException("baseValue_ OR baseBindable_");
        _min = OneOf("min", minValue, minBindable);
        _max = OneOf("max", maxValue, maxBindable);
        foreach (IBindable<T>? part in new[] { BaseValue, _min, _max }) AddDependency(part);
        // A change marks the result dirty and is announced without a previous value; the
        // computation waits for the next read.
        SetMode(cached: true, strict: false);
    }

    public IBindable<T> BaseValue { get; }

    public string? Scope { get; set; }

    public ModifierList Modifiers
    {
        get
        {
            // The list is followed from the start, so that its changes make the cached result
            // dirty.
            if (_modifiers is null) AddDependency(_modifiers = new ModifierList());
            return _modifiers;
        }
    }

    /// <summary>While set, modifiers are added with what their operands are at that moment, and stay until they are removed by id.</summary>
    public bool Transient { get => Modifiers.Transient; set => Modifiers.Transient = value; }

    public void Add(object? value, object? instigator, int priority, string? id, ICallbackToken? token) =>
        Modify(ValueModifier.Ops.Add, value, instigator, priority, id, token);

    public void Sub(object? value, object? instigator, int priority, string? id, ICallbackToken? token) =>
        Modify(ValueModifier.Ops.Sub, value, instigator, priority, id, token);

    public void Mul(object? value, object? instigator, int priority, string? id, ICallbackToken? token) =>
        Modify(ValueModifier.Ops.Mul, value, instigator, priority, id, token);

    public void Div(object? value, object? instigator, int priority, string? id, ICallbackToken? token) =>
        Modify(ValueModifier.Ops.Div, value, instigator, priority, id, token);

    public void Set(object? value, object? instigator, int priority, string? id, ICallbackToken? token) =>
        Modify(ValueModifier.Ops.Set, value, instigator, priority, id, token);

    public bool GetPayload(out object? payload, bool withMeta)
    {
        // Null when no list was ever created, yet the method still returns true.
        payload = _modifiers?.ToPayload();
        return true;
    }

    public void SetPayload(object? payload)
    {
        if (payload is ModifierList modifiers)
        {
            // The old list has to be let go first, or its changes would go on making this value
            // dirty.
            RemoveDependency(_modifiers);
            AddDependency(_modifiers = modifiers.FromPayload());
        }
        // Set for other payloads too, which leave the modifiers alone. It discards the cached
        // result but raises no OnChange.
        IsDirty = true;
    }

    /// <summary>Finds the value's own members, then those of its base.</summary>
    public override bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || BaseValue.ScriptTryGet(key, out result);

    protected override T Compute()
    {
        T value = BaseValue.Get();
        if (_modifiers is not null) value = ScriptConvert.Convert<T>(_modifiers.Modify(Boxed.Of(value)));
        // Only the end result is clamped: with base 10, modifiers that make it 25 and a maximum of
        // 20, the result is 20, while the modifiers are kept in full.
        return Bounds.Clamp(value, _min, _max);
    }

    private void Modify(ValueModifier.Ops op, object? value, object? instigator, int priority, string? id, ICallbackToken? token)
    {
        // A value that is changed by itself would never come to an end.
        if (value == this) value = Get();
        // A bindable operand is replaced by its present content, so its later changes no longer
        // count.
        if (Transient) value = value.UnwrapGettable();
        Modifiers.Add(new ValueModifier(op, Payload.Own(value), instigator), priority, id, token);
    }

    private IBindable<T>? OneOf(string part, T? value, IBindable<T>? bindable)
    {
        // A fixed zero counts as given, since only null means missing. With neither, the result is
        // null, which the constructor accepts for a bound but not for the base.
        if (value is null) return bindable;
        if (bindable is not null) throw new ArgumentException($"{part}Value_ and {part}Bindable_ are mutually exclusive");
        return new VarValue<T>(value.Value, Scope);
    }
}
