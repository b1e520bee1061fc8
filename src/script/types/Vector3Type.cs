/*
 * Makes vectors of three components usable in scripts: operators, a conversion from numbers,
 * vector functions and an inspector. Where a rule takes IVector3, its lambda calls ToFVector3 when
 * the operation runs, and so calculates with the components of that moment. The inspector keeps
 * the IVector3 itself and reads it again for each member, while its with_ functions and
 * RotateAroundY return separate FVector3 values.
 */
using System;

namespace CV.Core;

/// <summary>Vectors in space, in scripts. Those that aren't plain values take part as what they are at the time.</summary>
internal static class Vector3Type
{
    public static void Register()
    {
        ScriptInspectors.Register<IVector3>(static vector => new IVector3Inspector(vector));
        // A lone number fills all three components: 2 becomes (2, 2, 2).
        ScriptConvert.RegisterNumberTo(static number => new FVector3(number, number, number));
        ScriptMath.Add.Define<FVector3, FVector3>(static (a, b) => a + b);
        ScriptMath.Sub.Define<FVector3, FVector3>(static (a, b) => a - b);
        ScriptMath.Mul.DefineByNumber<IVector3, FixedPointNumber>(static (vector, number) => vector.ToFVector3() * number, symmetric: true);
        ScriptMath.Mul.Define<IVector3, IVector3>(static (a, b) => a.ToFVector3() * b.ToFVector3());
        ScriptMath.Div.DefineByNumber<IVector3, FixedPointNumber>(static (vector, number) => vector.ToFVector3() / number);
        ScriptFunctions.Register("v3", ScriptFunctions.Vec3);
        // The cast settles the signature, which a method group with several overloads can't do by
        // itself.
        ScriptFunctions.Register("v3_dot", (Func<FVector3, FVector3, FixedPointNumber>)FVector3.DotProduct);
        ScriptFunctions.Register("v3_cross", FVector3.CrossProduct);
        ScriptFunctions.Register("v3_proj", FVector3.Projection);
        ScriptFunctions.Register("v3_norm", FVector3.Normalized);
        ScriptFunctions.Register("v3_sqr_magnitude", (Func<FVector3, FixedPointNumber>)FVector3.SqrMagnitude);
        ScriptFunctions.Register("path_length", ScriptFunctions.PathLength);
    }
}

/// <summary>The components of a vector, as they are at each read, also several at once and in any order: <c>v.zyx</c>.</summary>
public sealed class IVector3Inspector(IVector3 vector) : Inspector<IVector3>(vector)
{
    private static readonly ScriptMembers<IVector3Inspector> _members = new ScriptMembers<IVector3Inspector>()
        .Value("x", it => it.Value.x)
        .Value("y", it => it.Value.y)
        .Value("z", it => it.Value.z)
        .Value("magnitude", it => it.Vector.Magnitude())
        .Value("sqr_magnitude", it => it.Vector.SqrMagnitude())
        .Value("normalized", it => it.Vector.Normalize())
        .Function("with_x", it => it.WithX)
        .Function("with_y", it => it.WithY)
        .Function("with_z", it => it.WithZ)
        .Function("rotate_around_y", it => it.RotateAroundY);

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// Each use converts anew, so code that needs components which belong together should read this
    /// once and keep the result.
    /// </summary>
    private FVector3 Vector => Value.ToFVector3();

    public FVector3 WithX(FixedPointNumber x) => Vector with { x = x };

    public FVector3 WithY(FixedPointNumber y) => Vector with { y = y };

    public FVector3 WithZ(FixedPointNumber z) => Vector with { z = z };

    public FVector3 RotateAroundY(FixedPointNumber radians)
    {
        // One copy serves both formulas, so that x and z come from the same state even if the
        // vector behind Value changes meanwhile.
        FVector3 vector = Vector;
        FixedPointNumber sin = FixedPointNumber.Sin(radians), cos = FixedPointNumber.Cos(radians);
        // Both formulas read the old x and z from the local copy, and y stays. At a quarter turn
        // sin is 1 and cos is 0, up to rounding, so (1, 0, 0) goes to (0, 0, -1) and (0, 0, 1)
        // goes to (1, 0, 0).
        return vector with { x = vector.x * cos + vector.z * sin, z = -vector.x * sin + vector.z * cos };
    }

    protected override bool TryGet(object? key, out object? result) =>
        FVector2Inspector.TrySwizzle(key, Value.x, Value.y, Value.z, out result);
}

public static partial class ScriptFunctions
{
    public static FVector3 Vec3(FixedPointNumber x = default, FixedPointNumber y = default, FixedPointNumber z = default) =>
        new(x, y, z);

    /// <summary>The length of the way from point to point.</summary>
    public static FixedPointNumber PathLength(FVector3[] points_)
    {
        // A single point or none makes no way at all, which counts as an error and not as a length
        // of 0.
        if (points_.Length < 2) throw new InvalidOperationException("points_.Length < 2");
        FixedPointNumber length = FixedPointNumber.Zero;
        // Starts at 1 because each step looks back at the point before. The points (0, 0, 0), (3,
        // 0, 0) and (3, 4, 0) give 3 + 4 = 7.
        for (int i = 1; i < points_.Length; i++) length += FVector3.Distance(points_[i - 1], points_[i]);
        return length;
    }
}
