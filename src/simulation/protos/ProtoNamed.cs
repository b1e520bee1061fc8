using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A definition with a name. Scripts read its members.</summary>
public class ProtoNamed : ProtoBase, IScriptInspectable
{
    private string? _name;

    public static new readonly StoredMembers<ProtoNamed> Stored = new(ProtoBase.Stored)
    {
        { "Name", "name", proto => ref proto._name },
    };

    public virtual string? Name
    {
        get => _name;
        set => _name = value;
    }

    protected override StoredMembers Members => Stored;

    public virtual bool ScriptTryGet(object? key, out object? result) => Members.Script.TryGet(this, key, out result);

    public override string ToString() => $"({GetType()}){Name}";
}

public interface IScriptNameProvider
{
    /// <summary>The names under which scripts know the object.</summary>
    IReadOnlyList<string> ScriptNames { get; }
}
