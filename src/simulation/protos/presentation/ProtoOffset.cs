using CV.Core;

namespace CV.Ivra;

/// <summary>A named place on a presented object.</summary>
public class ProtoOffset : StoredObject, IScriptInspectable
{
    /// <summary>For cameras. A transform carries it in place of its scale.</summary>
    public Expression? FOV;

    public Expression? Origin;

    /// <summary>Counts from <see cref="Origin"/>.</summary>
    public Expression? Position;

    public Expression? Rotation;
    public Expression? Scale;

    public static readonly StoredMembers<ProtoOffset> Stored = new()
    {
        { "FOV", "fov", offset => ref offset.FOV },
        { "Origin", "origin", offset => ref offset.Origin },
        { "Position", "position", offset => ref offset.Position },
        { "Rotation", "rotation", offset => ref offset.Rotation },
        { "Scale", "scale", offset => ref offset.Scale },
    };

    protected override StoredMembers Members => Stored;

    public bool ScriptTryGet(object? key, out object? result) => Members.Script.TryGet(this, key, out result);
}
