using CV.Core;

namespace CV.Ivra;

/// <summary>
/// The position and the view of a camera. As a transform it carries the field of view in its scale. Scripts see that transform.
/// </summary>
public class ProtoCameraTransform : ProtoBase, ITransform, IScriptInspectable
{
    private IScriptInspectable? _view;

    public FixedPointNumber FOV;
    public FVector3 Position;
    public FVector3 Rotation;
    public FRectangle Viewport;

    public static new readonly StoredMembers<ProtoCameraTransform> Stored = new(ProtoBase.Stored)
    {
        { "FOV", camera => ref camera.FOV },
        { "Position", camera => ref camera.Position },
        { "Rotation", camera => ref camera.Rotation },
        { "Viewport", camera => ref camera.Viewport },
    };

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => _view ??= ((object)ToFTransform()).AsScriptInspectable();

    IVector3 ITransform.Position => Position;
    IVector3 ITransform.Rotation => Rotation;
    IVector3 ITransform.Scale => ToFTransform().Scale;

    public FTransform ToFTransform() =>
        new() { Position = Position, Rotation = Rotation, Scale = new(FOV, FixedPointNumber.One, FixedPointNumber.One) };
}
