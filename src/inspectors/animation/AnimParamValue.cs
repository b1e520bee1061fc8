using CV.Core;
using CV.Ivra;
using CV.Praxel;

namespace Corvane.Kelvar;

/// <summary>A parameter of an object's animator as a value. It doesn't tell of changes. Without an object it reads as zero.</summary>
public abstract class AnimParamValue<T>(string? name, ScriptableUXObject? uxObject) : BindableValue<T>, IScriptInspectable
{
    protected static readonly ScriptMembers<AnimParamValue<T>> ParamMembers = new ScriptMembers<AnimParamValue<T>>(CommonMembers)
        .Value("name", value => value.Name);

    public string Name { get; } = name ?? "";

    protected ScriptableUXObject? UXObject { get; } = uxObject;

    public virtual bool ScriptTryGet(object? key, out object? result) => ParamMembers.TryGet(this, key, out result);
}

/// <inheritdoc/>
public class AnimParamBoolValue(string? name, ScriptableUXObject? uxObject, bool isTrigger) : AnimParamValue<bool>(name, uxObject)
{
    private static readonly ScriptMembers<AnimParamBoolValue> _members = new ScriptMembers<AnimParamBoolValue>(ParamMembers)
        .Value("is_trigger", value => value.IsTrigger);

    /// <summary>A trigger is fired by true and reset by false. It always reads as false.</summary>
    public bool IsTrigger { get; } = isTrigger;

    public override bool Get() => !IsTrigger && UXObject?.GetBool(Name) == true;

    public override void Set(bool value)
    {
        if (IsTrigger) UXObject?.SetTrigger(Name, value);
        else UXObject?.SetBool(Name, value);
    }

    public override bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);
}

/// <inheritdoc/>
public class AnimParamFloatValue(string? name, ScriptableUXObject? uxObject) : AnimParamValue<float>(name, uxObject)
{
    public override float Get() => UXObject?.GetFloat(Name) ?? 0;

    public override void Set(float value) => UXObject?.SetFloat(Name, value);
}

/// <inheritdoc/>
public class AnimParamIntValue(string? name, ScriptableUXObject? uxObject) : AnimParamValue<int>(name, uxObject)
{
    public override int Get() => UXObject?.GetInteger(Name) ?? 0;

    public override void Set(int value) => UXObject?.SetInteger(Name, value);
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
    public override IGettable? CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        var uxObject = context.ScriptGetOrDefault<ScriptableUXObject>("this");
        IBindableValue? value = Type switch
        {
            "bool" => new AnimParamBoolValue(Name, uxObject, false),
            "trigger" => new AnimParamBoolValue(Name, uxObject, true),
            "float" => new AnimParamFloatValue(Name, uxObject),
            "int" => new AnimParamIntValue(Name, uxObject),
            _ => null,
        };
        if (value is not null) value.Scope = context.ScriptGetOrDefault<string>("value_scope");
        return value;
    }
}
