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

/// <inheritdoc/>
public class AnimParamFloatValue(string? name_, ScriptableUXObject? uxObject_) : AnimParamValue<float>(name_, uxObject_)
{
    public override float Get() => UXObject?.GetFloat(Name) ?? 0;

    public override void Set(float value_) => UXObject?.SetFloat(Name, value_);
}

/// <inheritdoc/>
public class AnimParamIntValue(string? name_, ScriptableUXObject? uxObject_) : AnimParamValue<int>(name_, uxObject_)
{
    public override int Get() => UXObject?.GetInteger(Name) ?? 0;

    public override void Set(int value_) => UXObject?.SetInteger(Name, value_);
}

/// <summary>The definition of a value that stands for a parameter of an animator.</summary>
public class ProtoAnimParamValue : ProtoValue
{
    /// <summary>"bool", "trigger", "float" or "int".</summary>
    public string? Type;

    public static new readonly StoredMembers<ProtoAnimParamValue> Stored = new(ProtoValue.Stored)
    {
        { "Type", proto => ref proto.Type },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>The value belongs to the layer of the object whose animator it is, and isn't tied to its definition.</summary>
    public override IGettable? CreateValueInstance(IScriptInspectable? context_, string? scope_, CallbackToken dependencyToken_)
    {
        var uxObject = context_.ScriptGetOrDefault<ScriptableUXObject>("this");
        IBindableValue? value = Type switch
        {
            "bool" => new AnimParamBoolValue(Name, uxObject, false),
            "trigger" => new AnimParamBoolValue(Name, uxObject, true),
            "float" => new AnimParamFloatValue(Name, uxObject),
            "int" => new AnimParamIntValue(Name, uxObject),
            _ => null,
        };
        if (value is not null) value.Scope = context_.ScriptGetOrDefault<string>("value_scope");
        return value;
    }
}
