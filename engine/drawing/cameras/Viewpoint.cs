using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>From where and how a picture is seen, worked out once for all that is in it.</summary>
internal sealed class Viewpoint
{
    private readonly Vector4[] _edges = new Vector4[6];

    public Matrix4x4 ViewProjection { get; private set; }

    public Vector3 Position { get; private set; }

    /// <summary>The picture's own directions in the world.</summary>
    public Vector3 Right { get; private set; }

    public Vector3 Up { get; private set; }

    public Vector3 Forward { get; private set; }

    /// <summary>Seconds in the scene, then seconds in the world.</summary>
    public Vector4 Time { get; private set; }

    /// <summary>A number that is new after each change.</summary>
    public long Number { get; private set; }

    public void Set(Camera camera)
    {
        Set(camera.View * camera.Projection);
        Transform eye = camera.Transform;
        (Position, Right, Up, Forward) = (eye.Position, eye.Right, eye.Up, eye.Forward);
    }

    /// <summary>Without a camera: what is drawn lies where the matrix says.</summary>
    public void Set(in Matrix4x4 viewProjection)
    {
        Matrix4x4 m = ViewProjection = viewProjection;
        (Position, Right, Up, Forward) = (default, Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ);
        Time = new Vector4(Stage.Time.Now, Stage.Time.RealNow, 0, 0);
        Number++;
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41), y = new(m.M12, m.M22, m.M32, m.M42), z = new(m.M13, m.M23, m.M33, m.M43);
        Vector4 w = new(m.M14, m.M24, m.M34, m.M44);
        (_edges[0], _edges[1], _edges[2], _edges[3], _edges[4], _edges[5]) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    /// <summary>Whether a part of the box may be in the picture.</summary>
    public bool Sees(in Bounds bounds)
    {
        var centre = new Vector4(bounds.Centre, 1);
        Vector3 half = bounds.Extents;
        foreach (ref readonly Vector4 edge in _edges.AsSpan())
        {
            if (Vector4.Dot(edge, centre) + Vector3.Dot(Vector3.Abs(new Vector3(edge.X, edge.Y, edge.Z)), half) < 0) return false;
        }

        return true;
    }

    /// <summary>The direction in which the eye looks to see a point. In an orthographic view it is the same for all points.</summary>
    public Vector3 DirectionTo(Vector3 point) =>
        ViewProjection is { M14: 0, M24: 0, M34: 0 } ? Forward : (point - Position).Normalized();

    /// <summary>How far a point lies in front.</summary>
    public float DistanceTo(Vector3 point) => Vector3.Dot(point - Position, Forward);
}
