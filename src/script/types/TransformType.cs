/*
 * Gives scripts transforms to build with tx, add, subtract and take apart. ITransform operands are
 * turned into FTransform values at the moment of each operation, so the operators work on what a
 * transform is just then. The inspector instead converts once, in its constructor, and its members
 * and with_ functions all answer from that one value.
 */
namespace CV.Core;

/// <summary>Transforms in scripts: a position, a rotation and a scale in one value.</summary>
internal static class TransformType
{
    public static void Register()
    {
        ScriptInspectors.Register<ITransform>(static transform => new ITransformInspector(transform));
        ScriptMath.Add.Define<ITransform, ITransform>(static (a, b) => a.ToFTransform() + b.ToFTransform());
        ScriptMath.Sub.Define<ITransform, ITransform>(static (a, b) => a.ToFTransform() - b.ToFTransform());
        ScriptFunctions.Register("tx", ScriptFunctions.Tx);
    }
}

/// <summary>The parts of a transform, as they were when the view was made.</summary>
public sealed class ITransformInspector(ITransform transform) : Inspector<FTransform>(transform.ToFTransform())
{
    private static readonly ScriptMembers<ITransformInspector> _members = new ScriptMembers<ITransformInspector>()
        .Value("position", it => it.Value.Position)
        .Value("rotation", it => it.Value.Rotation)
        .Value("scale", it => it.Value.Scale)
        .Function("with_position", it => it.WithPosition)
        .Function("with_origin", it => it.WithOrigin);

    protected override ScriptMembers Members => _members;

    public FTransform WithPosition(IVector3 position) => Value.WithPosition(position);

    public FTransform WithOrigin(IVector3 origin) => Value.WithOrigin(origin);
}

public static partial class ScriptFunctions
{
    /// <summary>
    /// An omitted scale goes on as null, not as a zero vector, so the constructor can tell it from
    /// a scale of 0.
    /// </summary>
    public static FTransform Tx(FVector3 position = default, FVector3 rotation = default, FVector3? scale = null) =>
        new(position, rotation, scale);
}
