namespace CV.Core;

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
