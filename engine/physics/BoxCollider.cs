using System.Numerics;

namespace Stage.Physics;

public sealed class BoxCollider : Collider
{
    /// <summary>In the object's own space.</summary>
    [Authored]
    public Vector3 Centre { get => Read(field); set => Change(ref field, value); }

    /// <inheritdoc cref="Centre"/>
    [Authored]
    public Vector3 Size { get => Read(field); set => Change(ref field, value); } = Vector3.One;

    private protected override Bounds LocalBounds => new(Centre, Size);
}
