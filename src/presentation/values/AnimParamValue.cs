using CV.Core;
using CV.Ivra;
using CV.Praxel;

namespace Corvane.Kelvar;

/// <summary>A parameter of an object's animator as a value. It doesn't tell of changes. Without an object it reads as zero.</summary>
public abstract class AnimParamValue<T>(string? name_, ScriptableUXObject? uxObject_) : BindableValue<T>, IScriptInspectable
{
    protected static readonly ScriptMembers<AnimParamValue<T>> ParamMembers = new ScriptMembers<AnimParamValue<T>>(CommonMembers)
        .Value("name", value => value.Name);

    public string Name { get; } = name_ ?? "";

    protected ScriptableUXObject? UXObject { get; } = uxObject_;

    public virtual bool ScriptTryGet(object? key_, out object? result_) => ParamMembers.TryGet(this, key_, out result_);
}
