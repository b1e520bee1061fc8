using System.Numerics;

namespace Stage.Particles;

/// <summary>One of many. Positions and directions are in the space where its system lets it live.</summary>
public struct Particle
{
    public Vector3 Position;

    /// <summary>In units a second; what the system adds over lifetime isn't in it.</summary>
    public Vector3 Velocity;

    /// <summary>Colour, size and rotation as it began; what changes over lifetime comes on top when it is drawn.</summary>
    public Colour Colour;

    /// <inheritdoc cref="Colour"/>
    public float Size;

    /// <summary>In degrees, to the left.</summary>
    public float Rotation;

    /// <summary>In seconds, as is its lifetime.</summary>
    public float Age;

    public float Lifetime;

    /// <summary>0 to 1: its own share of everything that lies between two amounts.</summary>
    public float Chance;
}
