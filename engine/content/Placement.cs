using System.Numerics;

namespace Stage.Content;

/// <summary>Where a file puts an object, within the one above.</summary>
[Authored]
internal sealed class Placement
{
    public Vector3? Position;
    public Quaternion? Rotation;
    public Vector3? Scale;

    public void Apply(Transform transform)
    {
        if (Position is { } position) transform.LocalPosition = position;
        if (Rotation is { } rotation) transform.LocalRotation = rotation;
        if (Scale is { } scale) transform.LocalScale = scale;
    }
}
