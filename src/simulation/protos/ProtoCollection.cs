using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Definitions that authors attach to others in any form. Scripts see what it holds as if it were that itself.</summary>
public abstract class ProtoCollection : ProtoNamed, IGettable
{
    public abstract object? Get();

    protected override object? ScriptFallback => Get();
}

[ProtoName("proto_map")]
public class ProtoMap : ProtoCollection
{
    public Dictionary<string, ProtoBase>? ProtoObjects;

    public static new readonly StoredMembers<ProtoMap> Stored = new(ProtoNamed.Stored)
    {
        { "ProtoObjects", "proto_objects", map => ref map.ProtoObjects },
    };

    protected override StoredMembers Members => Stored;

    public override object? Get() => ProtoObjects;

    public override string ToString() => ProtoObjects is null ? "{}" : ScriptFunctions.Print(ProtoObjects);
}

[ProtoName("proto_list")]
public class ProtoList : ProtoCollection
{
    /// <summary>How story tools combine the list with the one that it inherits.</summary>
    public ListMerge Merge = ListMerge.Prepend;

    public List<ProtoBase>? ProtoObjects;

    public static new readonly StoredMembers<ProtoList> Stored = new(ProtoNamed.Stored)
    {
        { "Merge", "merge", list => ref list.Merge, ListMerge.Prepend },
        { "ProtoObjects", "proto_objects", list => ref list.ProtoObjects },
    };

    protected override StoredMembers Members => Stored;

    public override object? Get() => ProtoObjects;

    public override string ToString() => ProtoObjects is null ? "[]" : ScriptFunctions.Print(ProtoObjects);
}
