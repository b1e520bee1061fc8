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

    public VarValue(T value_, string? scope_)
    {
        _value = value_;
        Scope = scope_;
    }

    public object? Value => Boxed.Of(Get());

    public override T Get() => _value;

    public override void Set(T value_)
    {
        if (EqualityComparer<T>.Default.Equals(_value, value_)) return;
        T previous = _value;
        _value = value_;
        // Numbers that move do so in each frame.
        if (OnChange.PassesArguments) OnChange.Invoke(Boxed.Of(previous));
        else OnChange.Invoke();
    }

    public virtual bool ScriptTryGet(object? key_, out object? result_) =>
        _members.TryGet(this, key_, out result_) || Value.ScriptTryGet(key_, out result_);
}
