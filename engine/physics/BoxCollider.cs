/*
 * Gives a collider a box with a centre and size that can be set; while it is on, a change to
 * either marks the bodies' simulation stale, so the next step rebuilds it.
 */
using System.Numerics;

namespace Stage.Physics;

public sealed class BoxCollider : Collider
{
    /// <summary>In the object's own space.</summary>
    [Authored]
    public Vector3 Centre { get => Read(field); set => Reshape(ref field, value); }

    /// <inheritdoc cref="Centre"/>
    [Authored]
    public Vector3 Size { get => Read(field); set => Reshape(ref field, value); } = Vector3.One;

    internal override Bounds LocalBounds => new(Centre, Size);

    private void Reshape(ref Vector3 field, Vector3 value)
    {
        if (Change(ref field, value) && IsOn) Engine.Current.Physics.Bodies.Invalidate();
    }
}
