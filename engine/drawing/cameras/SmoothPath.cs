using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Stage.Animation;

/// <summary>A smooth line through the world, measured along itself.</summary>
public sealed class SmoothPath : Behaviour
{
    /// <summary>In the object's own space.</summary>
    [Authored]
    private List<Vector3> _waypoints = [];

    private Route? _route;
    private Matrix4x4 _builtAt;

    /// <summary>Whether it leads back to its first point.</summary>
    [Authored]
    public bool IsLooped { get; private set; }

    public float Length => Route.Length;

    private Route Route
    {
        get
        {
            Matrix4x4 toWorld = Transform.LocalToWorld;
            if (_route is null || toWorld != _builtAt)
                (_route, _builtAt) = (new Route([.. _waypoints.Select(Transform.ToWorldPoint)], smooth: true, IsLooped), toWorld);
            return _route;
        }
    }

    /// <summary>Replaces the line.</summary>
    public void Set(IEnumerable<Vector3> waypoints, bool looped = false) => (_waypoints, IsLooped, _route) = ([.. waypoints], looped, null);

    /// <summary>In the world.</summary>
    public Vector3 PositionAt(float distance) => Route.At(distance);

    /// <summary>The direction of the line there, of length 1.</summary>
    public Vector3 TangentAt(float distance) => Route.DirectionAt(distance);
}
