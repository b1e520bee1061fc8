using System.Numerics;

namespace Stage.Particles;

/// <summary>
/// A number that is asked for again and again: always the same, or anything between two, and where there is a curve, as many times that
/// as the curve says.
/// </summary>
[Authored]
public readonly record struct Amount(
    [property: Authored] float Min, [property: Authored] float Max, [property: Authored] Curve? Curve = null)
{
    /// <summary>The factor 1, for files that write only the curve: it then gives the number itself.</summary>
    public Amount() : this(1, 1)
    {
    }

    public Amount(float value) : this(value, value)
    {
    }

    public static implicit operator Amount(float value) => new(value);

    /// <param name="time">Where on the curve.</param>
    /// <param name="chance">0 for the smallest number, 1 for the largest.</param>
    public float At(float time, float chance)
    {
        float value = Min == Max ? Min : Min + (Max - Min) * chance;
        return Curve is null ? value : value * Curve.Evaluate(time);
    }
}

/// <summary>An amount along each axis.</summary>
[Authored]
public readonly record struct AmountVector(
    [property: Authored] Amount X, [property: Authored] Amount Y, [property: Authored] Amount Z)
{
    /// <summary>The axes take chances of their own out of the one: else all would lie on a line.</summary>
    public Vector3 At(float time, float chance) => new(X.At(time, chance), Y.At(time, Part(chance * 61)), Z.At(time, Part(chance * 3607)));

    private static float Part(float number) => number - (int)number;
}
