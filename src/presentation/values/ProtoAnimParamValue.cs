using CV.Core;
using CV.Ivra;
using CV.Praxel;

namespace Corvane.Kelvar;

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
