using System;
using System.Numerics;

namespace Stage;

/// <summary>
/// Rotations in degrees. Euler angles turn about z first, then x, then y, everywhere: in transforms, in files and in scripts.
/// </summary>
public static class Rotation
{
    /// <summary>Angles this close below zero stay as they are, so that an unturned object never reads 359.99….</summary>
    private const double TinyAngle = 0.0001 * 180 / Math.PI;

    public static Quaternion FromEuler(Vector3 degrees)
    {
        Vector3 radians = degrees * (MathF.PI / 180);
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

    /// <summary>Euler angles of 0 to 360 degrees. Looking straight up or down, the whole turn is about y.</summary>
    public static Vector3 ToEuler(Quaternion rotation)
    {
        double length = Math.Sqrt((double)rotation.X * rotation.X + (double)rotation.Y * rotation.Y
            + (double)rotation.Z * rotation.Z + (double)rotation.W * rotation.W);
        if (!(length > 0)) return Vector3.Zero;
        double x = rotation.X / length, y = rotation.Y / length, z = rotation.Z / length, w = rotation.W / length;

        double down = 2 * (x * w - y * z);
        double sideways = 2 * (x * y + z * w), upright = 1 - 2 * (x * x + z * z);
        double level = Math.Sqrt(sideways * sideways + upright * upright);
        return level < 1e-6
            ? new Vector3(Degrees(Math.Atan2(down, level)), Degrees(Math.Atan2(2 * (y * w - x * z), 1 - 2 * (y * y + z * z))), 0)
            : new Vector3(
                Degrees(Math.Atan2(down, level)),
                Degrees(Math.Atan2(2 * (x * z + y * w), 1 - 2 * (x * x + y * y))),
                Degrees(Math.Atan2(sideways, upright)));
    }

    /// <summary>Turns by an angle about an axis of any length.</summary>
    public static Quaternion AboutAxis(Vector3 axis, float degrees) => axis.Normalized() is var unit && unit == Vector3.Zero
        ? Quaternion.Identity
        : Quaternion.CreateFromAxisAngle(unit, degrees * (MathF.PI / 180));

    /// <summary>The angle is 0 to 360 degrees; without a turn the axis is x.</summary>
    public static (Vector3 Axis, float Degrees) ToAxis(Quaternion rotation)
    {
        rotation = Quaternion.Normalize(rotation);
        Vector3 axis = new Vector3(rotation.X, rotation.Y, rotation.Z).Normalized();
        return axis == Vector3.Zero
            ? (Vector3.UnitX, 0)
            : (axis, 2 * MathF.Acos(Math.Clamp(rotation.W, -1, 1)) * (180 / MathF.PI));
    }

    /// <summary>Points +z along a direction and +y as near to <paramref name="up"/> as that allows; no turn for no direction.</summary>
    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        Vector3 z = forward.Normalized();
        if (z == Vector3.Zero) return Quaternion.Identity;
        Vector3 x = Vector3.Cross(up, z).Normalized();
        if (x == Vector3.Zero) return Between(Vector3.UnitZ, z);
        Vector3 y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            x.X, x.Y, x.Z, 0,
            y.X, y.Y, y.Z, 0,
            z.X, z.Y, z.Z, 0,
            0, 0, 0, 1));
    }

    /// <inheritdoc cref="Look(Vector3, Vector3)"/>
    public static Quaternion Look(Vector3 forward) => Look(forward, Vector3.UnitY);

    /// <summary>The shortest turn that brings one direction to another.</summary>
    public static Quaternion Between(Vector3 from, Vector3 to)
    {
        (from, to) = (from.Normalized(), to.Normalized());
        if (from == Vector3.Zero || to == Vector3.Zero) return Quaternion.Identity;
        float cosine = Vector3.Dot(from, to);
        if (cosine > -0.999999f) return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + cosine));
        Vector3 aside = Vector3.Cross(from, MathF.Abs(from.X) < 0.9f ? Vector3.UnitX : Vector3.UnitY);
        return new Quaternion(Vector3.Normalize(aside), 0);
    }

    /// <summary>The smallest angle between two rotations, 0 to 180 degrees.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        float cosine = MathF.Min(MathF.Abs(Quaternion.Dot(a, b)), 1);
        return cosine > 0.999999f ? 0 : 2 * MathF.Acos(cosine) * (180 / MathF.PI);
    }

    /// <summary>Goes the short way; the share is limited to 0 to 1.</summary>
    public static Quaternion Slerp(Quaternion from, Quaternion to, float share) => SlerpUnclamped(from, to, Math.Clamp(share, 0, 1));

    /// <summary>A half turn, where both ways are equally short, goes the way that its numbers say. At 1 it is exactly the end.</summary>
    public static Quaternion SlerpUnclamped(Quaternion from, Quaternion to, float share)
    {
        float cosine = Quaternion.Dot(from, to);
        if (cosine < -1e-5f) (from, cosine) = (-from, -cosine);
        if (cosine > 0.999999f) return Quaternion.Normalize(from * (1 - share) + to * share);
        float angle = MathF.Acos(cosine), sine = MathF.Sin(angle);
        return from * (MathF.Sin((1 - share) * angle) / sine) + to * (MathF.Sin(share * angle) / sine);
    }

    private static float Degrees(double radians)
    {
        double degrees = radians * 180 / Math.PI;
        if (degrees < -TinyAngle) degrees += 360;
        else if (degrees > 360 - TinyAngle) degrees -= 360;
        return (float)degrees;
    }
}
