using System;
using System.Numerics;

namespace Stage.Particles;

/// <summary>The places of a system and of its particles' space, worked out once for all particles.</summary>
internal readonly struct Surroundings
{
    private readonly Matrix4x4 _toWorld;
    private readonly Matrix4x4 _fromWorld;

    /// <summary>From the system to its particles.</summary>
    private readonly Matrix4x4 _own;
    private readonly Quaternion _turn;

    /// <param name="system">The system's own position.</param>
    /// <param name="space">The object that the particles move with. Null if they stay in the world.</param>
    /// <param name="gravity">Downwards in the world.</param>
    public Surroundings(Transform system, Transform? space, float gravity)
    {
        (_toWorld, _fromWorld) = space is null ? (Matrix4x4.Identity, Matrix4x4.Identity) : (space.LocalToWorld, space.WorldToLocal);
        Vector3 down = space is null ? -Vector3.UnitY : space.ToLocalDirection(-Vector3.UnitY);
        if (ReferenceEquals(system, space))
        {
            (_own, _turn, Scale) = (Matrix4x4.Identity, Quaternion.Identity, 1);
        }
        else
        {
            _own = system.LocalToWorld * _fromWorld;
            _turn = space is null ? system.Rotation : Quaternion.Inverse(space.Rotation) * system.Rotation;
            Scale = ScaleOf(system) / (space is null ? 1 : ScaleOf(space));
        }

        Pull = down * (gravity * Scale);
    }

    /// <summary>The system's position among its particles.</summary>
    public Vector3 Position => _own.Translation;

    /// <summary>A system that is scaled looks the same, only larger: speeds and sizes grow with it.</summary>
    public float Scale { get; }

    public Vector3 Pull { get; }

    public static float ScaleOf(Transform transform) => MathF.Abs(transform.WorldScale.X);

    public Vector3 ToWorld(Vector3 position) => Vector3.Transform(position, _toWorld);

    public Vector3 FromWorld(Vector3 position) => Vector3.Transform(position, _fromWorld);

    /// <summary>The way from the system's position to a point in its own space.</summary>
    public Vector3 Way(Vector3 own) => Vector3.TransformNormal(own, _own);

    /// <summary>A speed or force along the system's own axes.</summary>
    public Vector3 Push(Vector3 own) => Vector3.Transform(own, _turn) * Scale;
}
