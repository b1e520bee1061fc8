using CV.Core;
using CV.Praxel;

namespace Corvane.Kelvar;

/// <inheritdoc/>
public class AnimParamBoolValue(string? name_, ScriptableUXObject? uxObject_, bool isTrigger_) : AnimParamValue<bool>(name_, uxObject_)
{
    private static readonly ScriptMembers<AnimParamBoolValue> _members = new ScriptMembers<AnimParamBoolValue>(ParamMembers)
        .Value("is_trigger", value => value.IsTrigger);

    /// <summary>A trigger is fired by true and reset by false. It always reads as false.</summary>
    public bool IsTrigger { get; } = isTrigger_;

    public override bool Get() => !IsTrigger && UXObject?.GetBool(Name) == true;

    public override void Set(bool value_)
    {
        if (IsTrigger) UXObject?.SetTrigger(Name, value_);
        else UXObject?.SetBool(Name, value_);
    }

    public override bool ScriptTryGet(object? key_, out object? result_) => _members.TryGet(this, key_, out result_);
}
