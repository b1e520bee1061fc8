/*
 * Makes the engine's Vector2 and Vector3 usable in scripts: Register adds their inspectors, their
 * conversions to and from the fixed-point vectors, and their arithmetic. The inspectors answer
 * named keys from a table of members and other keys through TrySwizzle, which both share. Register
 * writes to shared tables and has to run before scripts meet these vectors.
 */
using System.Numerics;
using CV.Core;
using Stage;
using static CV.Core.ScriptMath;

namespace CV.Praxel;

/// <summary>
/// The engine's vectors in scripts. Among themselves they keep to single precision; beside a fixed-point vector they become one.
/// </summary>
internal static class EngineVectorTypes
{
    public static void Register()
    {
        ScriptInspectors.Register<Vector2>(static vector => new Vector2Inspector(vector));
        ScriptInspectors.Register<Vector3>(static vector => new Vector3Inspector(vector));

        ScriptConvert.RegisterExact<FVector2, Vector2>(static v => v.ToVector2());
        // A flat vector gets depth 0 on its way into space.
        ScriptConvert.RegisterExact<FVector2, Vector3>(static v => new(v.ToVector2(), 0));
        ScriptConvert.RegisterExact<FVector3, Vector3>(static v => v.ToVector3());
        ScriptConvert.RegisterExact<Vector2, FVector2>(static v => new(v));
        ScriptConvert.RegisterExact<Vector2, FVector3>(static v => new(v));
        ScriptConvert.RegisterExact<Vector2, Vector3>(static v => new(v, 0));
        // Depth is dropped: (1, 2, 3) becomes (1, 2), and converting back gives (1, 2, 0).
        ScriptConvert.RegisterExact<Vector3, FVector2>(static v => new(new Vector2(v.X, v.Y)));
        ScriptConvert.RegisterExact<Vector3, FVector3>(static v => new(v));
        // Scripts' functions may ask for the interface, as PlaneInspector.GetSide does. The
        // engine's vector is handed to them as an FVector3, which implements it.
        ScriptConvert.RegisterExact<Vector3, IVector3>(static v => new FVector3(v));

        Add.Define<Vector2, Vector2>(static (a, b) => a + b);
        Add.Define<Vector3, Vector3>(static (a, b) => a + b);
        // Both sides are made fixed-point vectors in space first, so this pair gives an FVector3,
        // unlike the two sums above.
        Add.Define<Vector3, Vector2>(static (a, b) => new FVector3(a) + new FVector3(b));
        // One definition serves both orders, since a sum doesn't depend on them. The differences
        // below need one for each order.
        Add.Define<FVector2, Vector2>(static (a, b) => a + new FVector2(b), symmetric: true);
        Add.Define<FVector3, Vector3>(static (a, b) => a + new FVector3(b), symmetric: true);
        Sub.Define<Vector2, Vector2>(static (a, b) => a - b);
        Sub.Define<Vector3, Vector3>(static (a, b) => a - b);
        Sub.Define<Vector3, Vector2>(static (a, b) => new FVector3(a) - new FVector3(b));
        // The engine's vector is converted, whichever side it stands on, so the result is
        // fixed-point: FVector2 (5, 5) minus Vector2 (2, 1) is FVector2 (3, 4).
        Sub.Define<FVector2, Vector2>(static (a, b) => a - new FVector2(b));
        Sub.Define<Vector2, FVector2>(static (a, b) => new FVector2(a) - b);
        Sub.Define<FVector3, Vector3>(static (a, b) => a - new FVector3(b));
        Sub.Define<Vector3, FVector3>(static (a, b) => new FVector3(a) - b);
        // Scripts may write v * 2 or 2 * v; dividing works only with the vector in front.
        Mul.DefineByNumber<Vector2, float>(static (v, number) => v * number, symmetric: true);
        Mul.DefineByNumber<Vector3, float>(static (v, number) => v * number, symmetric: true);
        Div.DefineByNumber<Vector2, float>(static (v, number) => v / number);
        Div.DefineByNumber<Vector3, float>(static (v, number) => v / number);
    }
}

/// <summary>The components of an engine vector, also several at once and in any order: <c>v.zyx</c>.</summary>
public sealed class Vector3Inspector(Vector3 vector) : Inspector<Vector3>(vector)
{
    /// <summary>
    /// Each entry computes from the inspected vector when it is read. Comparing lengths by
    /// sqr_magnitude saves the square root: (0, 3, 4) has magnitude 5 and sqr_magnitude 25.
    /// </summary>
    private static readonly ScriptMembers<Vector3Inspector> _members = new ScriptMembers<Vector3Inspector>()
        .Value("magnitude", it => it.Value.Length())
        .Value("normalized", it => it.Value.Normalized())
        .Value("sqr_magnitude", it => it.Value.LengthSquared())
        .Value("x", it => it.Value.X)
        .Value("y", it => it.Value.Y)
        .Value("z", it => it.Value.Z);

    protected override ScriptMembers Members => _members;

    protected override bool TryGet(object? key, out object? result) => TrySwizzle(key, Value.X, Value.Y, Value.Z, out result);

    /// <summary>Two letters give a vector in the plane, three one in space.</summary>
    internal static bool TrySwizzle(object? key, float x, float y, float? depth, out object? result)
    {
        // Keys that aren't strings reach Swizzle as null. The components come in by value, so what
        // it writes to them leaves the inspected vector alone.
        result = null;
        if (!CV.Core.Vector.Swizzle(key as string, ref x, ref y, ref depth)) return false;
        // Swizzle leaves depth null for a key of two letters. From (1, 2, 3), "zyx" gives the
        // Vector3 (3, 2, 1) and "zx" the Vector2 (3, 1).
        result = depth is { } z ? new Vector3(x, y, z) : new Vector2(x, y);
        return true;
    }
}

/// <summary>A vector of two parts as scripts see it, like <see cref="Vector3Inspector"/>.</summary>
public sealed class Vector2Inspector(Vector2 vector) : Inspector<Vector2>(vector)
{
    private static readonly ScriptMembers<Vector2Inspector> _members = new ScriptMembers<Vector2Inspector>()
        .Value("magnitude", it => it.Value.Length())
        .Value("normalized", it => it.Value.Normalized())
        .Value("sqr_magnitude", it => it.Value.LengthSquared())
        .Value("x", it => it.Value.X)
        .Value("y", it => it.Value.Y);

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// The null depth tells Swizzle that this vector has no third component to offer.
    /// </summary>
    protected override bool TryGet(object? key, out object? result) =>
        Vector3Inspector.TrySwizzle(key, Value.X, Value.Y, null, out result);
}
