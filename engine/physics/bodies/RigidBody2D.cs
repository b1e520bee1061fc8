using System;
using System.Numerics;

namespace Stage.Physics;

/// <summary>Makes an object a body that moves in the plane of x and y.</summary>
public sealed class RigidBody2D : Component
{
    private float _rotation;

    /// <summary>In the world.</summary>
    public Vector2 Position
    {
        get => new(Transform.Position.X, Transform.Position.Y);
        set => Transform.Position = new Vector3(value, Transform.Position.Z);
    }

    /// <summary>In degrees. Whole turns are kept: what is set to -2 reads -2, not 358.</summary>
    public float Rotation
    {
        get => IsAlive ? _rotation + MathF.IEEERemainder(Transform.EulerAngles.Z - _rotation, 360) : 0;
        set
        {
            _rotation = value;
            Transform.EulerAngles = Transform.EulerAngles with { Z = value };
        }
    }
}
