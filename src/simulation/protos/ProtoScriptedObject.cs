using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of an object that scripts act on.</summary>
public class ProtoScriptedObject : ProtoIdentifiable
{
    public string? ScriptName;

    public static new readonly StoredMembers<ProtoScriptedObject> Stored = new(ProtoIdentifiable.Stored)
    {
        { "ScriptName", "script_name", proto => ref proto.ScriptName },
    };

    protected override StoredMembers Members => Stored;
}
