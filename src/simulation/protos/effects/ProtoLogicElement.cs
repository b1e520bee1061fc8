using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A part of a logic graph. Scripts read its parameters as members.</summary>
[ProtoName("logic_element")]
public class ProtoLogicElement : ProtoNamed
{
    /// <summary>Names the element within its graph. Connections lead to it.</summary>
    public int? ElementId;

    public Dictionary<string, Expression>? Params;

    public static new readonly StoredMembers<ProtoLogicElement> Stored = new(ProtoNamed.Stored)
    {
        { "ElementId", "element_id", element => ref element.ElementId },
        { "Params", "params", element => ref element.Params },
    };

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Params;
}
