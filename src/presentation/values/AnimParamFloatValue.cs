using CV.Praxel;

namespace Corvane.Kelvar;

/// <inheritdoc/>
public class AnimParamFloatValue(string? name_, ScriptableUXObject? uxObject_) : AnimParamValue<float>(name_, uxObject_)
{
    public override float Get() => UXObject?.GetFloat(Name) ?? 0;

    public override void Set(float value_) => UXObject?.SetFloat(Name, value_);
}
