/*
 * Holds a placement as three bindable vectors, so that scripts can read, write and watch position,
 * rotation and scale apart or together. The parts are the only store: Get builds an FTransform
 * from them, Set spreads one over them, and the directions are taken from a freshly built one.
 * Keys missing from the member table go to an ITransformInspector made for that lookup.
 */
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>A placement whose parts are vectors of their own. The rotation is in degrees.</summary>
public class ScriptTransform : BindableValue<FTransform>, ITransform, IScriptInspectable
{
    private static readonly ScriptMembers<ScriptTransform> _members = new ScriptMembers<ScriptTransform>(CommonMembers)
        .Value("position", it => it.Position)
        .Value("rotation", it => it.Rotation)
        .Value("scale", it => it.Scale)
        .Value("right", it => it.Right)
        .Value("up", it => it.Up)
        .Value("forward", it => it.Forward);

    /// <summary>
    /// Scale starts at one, as zero would shrink everything placed by it to a point.
    /// </summary>
    public ScriptTransform() : this(FVector3.Zero, FVector3.Zero, FVector3.One)
    {
    }

    public ScriptTransform(IVector3 position, IVector3 rotation, IVector3 scale)
    {
        (Position, Rotation, Scale) = (new ScriptVector3(position), new ScriptVector3(rotation), new ScriptVector3(scale));
        // The parts have to exist by now, so this follows their assignment.
        AddDependency(Position);
        AddDependency(Rotation);
        AddDependency(Scale);
    }

    public ScriptVector3 Position { get; }

    public ScriptVector3 Rotation { get; }

    public ScriptVector3 Scale { get; }

    /// <summary>
    /// Worked out at each read, so it follows the latest rotation.
    /// </summary>
    public FVector3 Right => Get().Right;

    public FVector3 Up => Get().Up;

    public FVector3 Forward => Get().Forward;

    /// <summary>
    /// Assignment runs from right to left: Position first, the transform itself last. Reading asks
    /// only the transform's own scope.
    /// </summary>
    public override string? Scope { get => base.Scope; set => base.Scope = Scale.Scope = Rotation.Scope = Position.Scope = value; }

    IVector3 ITransform.Position => Position;

    IVector3 ITransform.Rotation => Rotation;

    IVector3 ITransform.Scale => Scale;

    public override FTransform Get() => new(Position, Rotation, Scale);

    public override void Set(FTransform transform)
    {
        // The parts change one after the other; whoever reads the transform in between gets the
        // new position with the old rotation and scale.
        Position.Set(transform.Position);
        Rotation.Set(transform.Rotation);
        Scale.Set(transform.Scale);
    }

    public FTransform ToFTransform() => Get();

    /// <inheritdoc cref="ScriptRectangle.ScriptTryGet"/>
    public virtual bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || new ITransformInspector(this).ScriptTryGet(key, out result);
}
