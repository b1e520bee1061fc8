using System.Numerics;

namespace Stage.Physics;

public sealed class BoxCollider : Collider
{
    private Vector3 _centre;
    private Vector3 _size = Vector3.One;

    /// <summary>In the object's own space.</summary>
    [Authored]
    public Vector3 Centre
    {
        get => IsAlive ? _centre : default;
        set => _centre = value;
    }

    /// <inheritdoc cref="Centre"/>
    [Authored]
    public Vector3 Size
    {
        get => IsAlive ? _size : default;
        set => _size = value;
    }

    private protected override Bounds LocalBounds => new(_centre, _size);
}
