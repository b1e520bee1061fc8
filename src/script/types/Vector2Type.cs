/*
 * Makes FVector2 usable in scripts through operators, a conversion from numbers, the function v2
 * and an inspector for its members. Besides the named members, the inspector answers keys made of
 * component letters through TrySwizzle, which the inspector of three-dimensional vectors shares.
 */
namespace CV.Core;

/// <summary>Vectors in the plane, in scripts.</summary>
internal static class Vector2Type
{
    public static void Register()
    {
        ScriptInspectors.Register<FVector2>(static vector => new FVector2Inspector(vector));
        // A lone number fills both components: 3 becomes (3, 3).
        ScriptConvert.RegisterNumberTo(static number => new FVector2(number, number));
        ScriptMath.Add.Define<FVector2, FVector2>(static (a, b) => a + b);
        ScriptMath.Sub.Define<FVector2, FVector2>(static (a, b) => a - b);
        ScriptMath.Mul.DefineByNumber<FVector2, FixedPointNumber>(static (vector, number) => vector * number, symmetric: true);
        ScriptFunctions.Register("v2", ScriptFunctions.Vec2);
    }
}

/// <summary>The components of a vector, also several at once and in any order: <c>v.yx</c>.</summary>
public sealed class FVector2Inspector(FVector2 vector) : Inspector<FVector2>(vector)
{
    private static readonly ScriptMembers<FVector2Inspector> _members = new ScriptMembers<FVector2Inspector>()
        .Value("x", it => it.Value.x)
        .Value("y", it => it.Value.y)
        .Value("magnitude", it => it.Value.Magnitude())
        .Value("sqr_magnitude", it => it.Value.SqrMagnitude())
        .Value("normalized", it => FVector2.Normalized(it.Value))
        .Function("with_x", it => it.WithX)
        .Function("with_y", it => it.WithY);

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// The with expression changes a copy, so the inspected vector keeps its own x.
    /// </summary>
    public FVector2 WithX(FixedPointNumber x) => Value with { x = x };

    public FVector2 WithY(FixedPointNumber y) => Value with { y = y };

    /// <summary>
    /// The null stands for the missing third component.
    /// </summary>
    protected override bool TryGet(object? key, out object? result) => TrySwizzle(key, Value.x, Value.y, null, out result);

    /// <summary>Makes a vector of two or three of the components that the letters of the key name.</summary>
    internal static bool TrySwizzle(object? key, FixedPointNumber x, FixedPointNumber y, FixedPointNumber? z, out object? result)
    {
        // Swizzle gets the components by reference and leaves the picked ones in their place, so
        // x, y and z mean something else after this line. With (1, 2) and the key "yx", x is 2 and
        // y is 1. Whether z then holds a value decides between a vector of three and one of two. A
        // key that isn't a text arrives as null.
        bool fits = Vector.Swizzle(key as string, ref x, ref y, ref z);
        result = !fits ? null : z is { } third ? new FVector3(x, y, third) : new FVector2(x, y);
        return fits;
    }
}

public static partial class ScriptFunctions
{
    public static FVector2 Vec2(FixedPointNumber x = default, FixedPointNumber y = default) => new(x, y);
}
