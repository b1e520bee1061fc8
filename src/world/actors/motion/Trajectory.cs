using System;
using System.Numerics;
using Stage;

namespace CV.Praxel;

/// <summary>How a clip moves its character over the ground. The three curves have keys at the same times, and begin at the origin.</summary>
[Authored]
public sealed class Trajectory
{
    private const float Moment = 0.05f;

    public Curve x = new();
    public Curve z = new();

    /// <summary>In degrees, from +z towards +x.</summary>
    public Curve yRotation = new();

    /// <summary>In seconds.</summary>
    public float Length => x.Count == 0 ? 0 : x[^1].Time;

    public static Vector3 FromVector2(Vector2 v) => new(v.X, 0, v.Y);

    public Vector3 GetPositionAtTime(float t) => new(x.Evaluate(t), 0, z.Evaluate(t));

    public Vector3 GetEndPosition() => new(Last(x), 0, Last(z));

    public float InitialMoveDirection() => SignedAngle(Vector3.UnitZ, GetPositionAtTime(Moment));

    public float EndMoveDirection() => SignedAngle(Vector3.UnitZ, GetPositionAtTime(Length) - GetPositionAtTime(Length - Moment));

    public float GetFacingAtTime(float t) => yRotation.Evaluate(t);

    public float EndFacing() => Last(yRotation);

    public Quaternion GetRotationAtTime(float t) => Rotation.FromEuler(0, GetFacingAtTime(t), 0);

    public Trajectory Copy() => new() { x = x.Copy(), z = z.Copy(), yRotation = yRotation.Copy() };

    /// <summary>In degrees; positive from +z towards +x. 0 where one of them has no length.</summary>
    internal static float SignedAngle(Vector3 from, Vector3 to)
    {
        float lengths = MathF.Sqrt(from.LengthSquared() * to.LengthSquared());
        if (lengths < 1e-15f) return 0;
        float angle = MathF.Acos(Math.Clamp(Vector3.Dot(from, to) / lengths, -1, 1)) * 57.29578f;
        return Vector3.Cross(from, to).Y >= 0 ? angle : -angle;
    }

    private static float Last(Curve curve) => curve.Count == 0 ? 0 : curve[^1].Value;
}
