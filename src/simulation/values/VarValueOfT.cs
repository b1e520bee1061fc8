/*
 * Keeps one typed value in a field and raises OnChange only when Set brings an unequal one;
 * scripts reach the value, or the members of its content, by key.
 */
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Holds what was last set, and tells of real changes.</summary>
public class VarValue<T> : BindableValue<T>, IScriptInspectable
{
    private static readonly ScriptMembers<VarValue<T>> _members = new ScriptMembers<VarValue<T>>(CommonMembers)
        .Value("value", value => value._value);

    private T _value = default!;

    public VarValue()
    {
    }

    public VarValue(T value, string? scope)
    {
        _value = value;
        Scope = scope;
    }

    public object? Value => Boxed.Of(Get());

    public override T Get() => _value;

    public override void Set(T value)
    {
        if (EqualityComparer<T>.Default.Equals(_value, value)) return;
        T previous = _value;
        // Stored before listeners run: going from 5 to 6, they read 6 and may be handed 5 as the
        // previous value.
        _value = value;
        // Numbers that move do so in each frame.
        if (OnChange.PassesArguments) OnChange.Invoke(Boxed.Of(previous));
        else OnChange.Invoke();
    }

    /// <summary>
    /// Own names are tried first, so they hide members of the content with the same name.
    /// </summary>
    public virtual bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || Value.ScriptTryGet(key, out result);
}
