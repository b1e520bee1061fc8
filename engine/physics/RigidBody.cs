using System.Numerics;

namespace Stage.Physics;

/// <summary>Makes an object a body that is moved as a whole.</summary>
public sealed class RigidBody : Component
{
    /// <summary>In the world.</summary>
    public Vector3 Position { get => Transform.Position; set => Transform.Position = value; }

    /// <inheritdoc cref="Position"/>
    public Quaternion Rotation { get => Transform.Rotation; set => Transform.Rotation = value; }
}
