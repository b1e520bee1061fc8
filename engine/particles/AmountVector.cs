using System.Numerics;

namespace Stage.Particles;

/// <summary>An amount along each axis.</summary>
[Authored]
public readonly record struct AmountVector(
    [property: Authored] Amount X, [property: Authored] Amount Y, [property: Authored] Amount Z)
{
    /// <summary>The axes take chances of their own out of the one: else all would lie on a line.</summary>
    public Vector3 At(float time, float chance) => new(X.At(time, chance), Y.At(time, Part(chance * 61)), Z.At(time, Part(chance * 3607)));

    private static float Part(float number) => number - (int)number;
}
