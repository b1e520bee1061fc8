using CV.Core;
using CV.Ivra;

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
}
