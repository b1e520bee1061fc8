/*
 * Gives a definition a name that scripts read as "name". The table refers to the private field,
 * since a property can't be passed by ref, so an override of Name isn't consulted there.
 */
using CV.Core;

namespace CV.Ivra;

public class ProtoNamed : ProtoBase, IScriptInspectable
{
    private string? _name;

    public static new readonly StoredMembers<ProtoNamed> Stored = new(ProtoBase.Stored)
    {
        { "Name", "name", proto => ref proto._name },
    };

    public virtual string? Name { get => _name; set => _name = value; }

    protected override StoredMembers Members => Stored;

    public override string ToString() => $"({GetType()}){Name}";
}
