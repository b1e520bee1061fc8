/*
 * Fills a table of offsets once, when a punch or shake is made, and blends between neighbours for
 * a share of the way. Both factories pass the constructor a function from index to inner point.
 * Random numbers are drawn only then, so reading a share again gives the same offset.
 */
using System;
using System.Numerics;

namespace Stage.Tweens;

/// <summary>Turning points about a place of rest, where the first and the last of them lie.</summary>
internal readonly struct Swings
{
    private readonly Vector4[] _points;

    private Swings(float duration, int vibrato, bool fadeOut, Func<int, Vector4> point)
    {
        // At least three points, so one lies between the resting ends and the fade never divides
        // by zero.
        _points = new Vector4[(int)Math.Clamp(float.IsFinite(duration) ? vibrato * duration : 0, 2, 10_000) + 1];
        int last = _points.Length - 1;
        // With six points the fade gives 1, 0.75, 0.5 and 0.25.
        for (int i = 1; i < last; i++) _points[i] = point(i) * (fadeOut ? (last - i) / (last - 1f) : 1);
    }

    public static Swings Punch(Vector4 push, float duration, int vibrato, float elasticity) =>
        new(duration, vibrato, fadeOut: true, index => index % 2 != 0 ? push : push * -elasticity);

    public static Swings Shake(Vector4 strength, float duration, int vibrato, float randomness, bool fadeOut)
    {
        Vector4 line = Direction(strength);
        return new Swings(duration, vibrato, fadeOut, index =>
        {
            (float sine, float cosine) = MathF.SinCos(SharedRandom.NextFloat(0, randomness) * (MathF.PI / 180));
            // Only the part across the line remains: none if strength has one dimension.
            Vector4 other = Direction(strength), aside = other - line * Vector4.Dot(other, line);
            return strength * (line * (index % 2 != 0 ? cosine : -cosine) + aside * sine);
        });
    }

    public Vector4 At(float share)
    {
        float at = Math.Clamp(share, 0, 1) * (_points.Length - 1);
        // Share 1 must still have a point after it.
        int before = Math.Min((int)at, _points.Length - 2);
        float t = at - before;
        return Vector4.Lerp(_points[before], _points[before + 1], t * t * (3 - 2 * t));
    }

    /// <summary>Somewhere in the dimensions that have any strength.</summary>
    private static Vector4 Direction(Vector4 strength)
    {
        Vector4 direction = default;
        for (int i = 0; i < 4; i++) direction[i] = strength[i] == 0 ? 0 : SharedRandom.NextFloat(-1, 1);
        float length = direction.Length();
        return length > 0.001f ? direction / length : Vector4.Zero;
    }
}
