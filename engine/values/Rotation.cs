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

    private static float Degrees(double radians)
    {
        double degrees = radians * 180 / Math.PI;
        return (float)(degrees < -TinyAngle ? degrees + 360 : degrees > 360 - TinyAngle ? degrees - 360 : degrees);
    }
}
