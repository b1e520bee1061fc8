using CV.Praxel;

namespace Corvane.Kelvar;

/// <inheritdoc/>
public class AnimParamIntValue(string? name_, ScriptableUXObject? uxObject_) : AnimParamValue<int>(name_, uxObject_)
{
    public override int Get() => UXObject?.GetInteger(Name) ?? 0;

    public override void Set(int value_) => UXObject?.SetInteger(Name, value_);
}
