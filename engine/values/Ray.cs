using System;
using System.Numerics;

namespace Stage;

/// <summary>A half line. The direction has length 1 where the engine makes it.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;

    public override string ToString() => FormattableString.Invariant($"{Origin} -> {Direction}");
}
