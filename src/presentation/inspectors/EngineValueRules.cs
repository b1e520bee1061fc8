/*
 * Fills the shared conversion table of ScriptConvert and the shared operator tables Add, Sub, Mul
 * and Div with entries for engine types. Register is the entry point and hands vectors and colours
 * to a method each, while rectangles only get conversions. None of these entries exist until it
 * has run. The lambdas keep no state, so a result depends on the operands alone.
 */
using System;
using System.Numerics;
using Stage;
using Number = CV.Core.TypeMap.Number;
using static CV.Core.ScriptMath;

namespace CV.Core;

/// <summary>
/// How the engine's own vectors, rectangles and colours convert and compute in scripts. Among themselves they keep to single precision;
/// beside a fixed-point vector they become one.
/// </summary>
internal static class EngineValueRules
{
    public static void Register()
    {
        RegisterVectors();
        RegisterColours();
        // Rectangles go over component by component, as position and size, and not as two corners.
        Convert<Rect, FRectangle>(static area => new(Fixed(area.X), Fixed(area.Y), Fixed(area.Width), Fixed(area.Height)));
        Convert<FRectangle, Rect>(static area => new(area.x.ToFloat(), area.y.ToFloat(), area.w.ToFloat(), area.h.ToFloat()));
    }

    private static void RegisterVectors()
    {
        Convert<FVector2, Vector2>(static v => v.ToVector2());
        // A vector from the plane gets z = 0, so (1, 2) becomes (1, 2, 0).
        Convert<FVector2, Vector3>(static v => new(v.ToVector2(), 0));
        Convert<FVector3, Vector3>(static v => v.ToVector3());
        Convert<Vector2, FVector2>(static v => new(v));
        Convert<Vector2, FVector3>(static v => new(v));
        Convert<Vector2, Vector3>(static v => new(v, 0));
        // The third component is dropped: (1, 2, 3) becomes (1, 2).
        Convert<Vector3, FVector2>(static v => new(new Vector2(v.X, v.Y)));
        Convert<Vector3, FVector3>(static v => new(v));
        // Goes through FVector3, whose own conversion to IVector3 decides what happens to
        // fractions.
        Convert<Vector3, IVector3>(static v => new FVector3(v));

        Add.Define<Vector2, Vector2>(static (a, b) => a + b);
        Add.Define<Vector3, Vector3>(static (a, b) => a + b);
        // Though both operands are engine vectors, this mixed pair is computed in fixed point and
        // yields an FVector3.
        Add.Define<Vector3, Vector2>(static (a, b) => new FVector3(a) + new FVector3(b));
        // The flag also covers the swapped operands, which is sound because the order doesn't
        // matter in a sum. Differences depend on it, so each order has its own entry below.
        Add.Define<FVector2, Vector2>(static (a, b) => a + new FVector2(b), symmetric_: true);
        Add.Define<FVector3, Vector3>(static (a, b) => a + new FVector3(b), symmetric_: true);
        Sub.Define<Vector2, Vector2>(static (a, b) => a - b);
        Sub.Define<Vector3, Vector3>(static (a, b) => a - b);
        Sub.Define<Vector3, Vector2>(static (a, b) => new FVector3(a) - new FVector3(b));
        Sub.Define<FVector2, Vector2>(static (a, b) => a - new FVector2(b));
        Sub.Define<Vector2, FVector2>(static (a, b) => new FVector2(a) - b);
        Sub.Define<FVector3, Vector3>(static (a, b) => a - new FVector3(b));
        Sub.Define<Vector3, FVector3>(static (a, b) => new FVector3(a) - b);
        // Operands arrive here as plain objects: the vector is unboxed by a cast, and the number
        // goes through Single.
        Mul.Register<Vector2, Number>(static (v, number) => (Vector2)v! * Single(number), symmetric_: true);
        Mul.Register<Vector3, Number>(static (v, number) => (Vector3)v! * Single(number), symmetric_: true);
        // No symmetric flag, as a number divided by a vector is not the same operation. A zero
        // divisor gives infinite or NaN components instead of an exception.
        Div.Register<Vector2, Number>(static (v, number) => (Vector2)v! / Single(number));
        Div.Register<Vector3, Number>(static (v, number) => (Vector3)v! / Single(number));
    }

    /// <summary>Of two kinds of colours, the first decides what the result is.</summary>
    private static void RegisterColours()
    {
        Convert<CVColor, Colour>(static color => color.ToEngineColor());
        Convert<Colour, CVColor>(static colour => new(colour));
        // Each channel is scaled by 255 and cut to its lowest eight bits: 1 gives 255, but 2 gives
        // 510, which is stored as 254.
        Convert<CVColor, Colour32>(static color => new(Channel(color.r), Channel(color.g), Channel(color.b), Channel(color.a)));
        Convert<Colour32, CVColor>(static colour => new((Colour)colour));
        Convert<Colour, Colour32>(static colour => colour);
        Convert<Colour32, Colour>(static colour => colour);

        Add.Define<Colour, Colour>(static (a, b) => a + b);
        Add.Define<Colour, CVColor>(static (a, b) => a + b.ToEngineColor());
        Add.Define<CVColor, Colour>(static (a, b) => a + new CVColor(b));
        Sub.Define<Colour, Colour>(static (a, b) => a - b);
        Sub.Define<Colour, CVColor>(static (a, b) => a - b.ToEngineColor());
        Sub.Define<CVColor, Colour>(static (a, b) => a - new CVColor(b));
        Mul.Register<Colour, Number>(static (colour, number) => (Colour)colour! * Single(number), symmetric_: true);
        Div.Register<Colour, Number>(static (colour, number) => (Colour)colour! / Single(number));
    }

    /// <summary>
    /// Both sides match exactly, which is why each pair of types has its own line above.
    /// </summary>
    internal static void Convert<T1, T2>(Func<T1, T2> convert) => ScriptConvert.Register(convert, TypeMatch.Exact, TypeMatch.Exact);

    private static FixedPointNumber Fixed(float number) => FixedPointNumber.Create(number);

    /// <summary>
    /// A direct cast to float would throw for a boxed integer, so the conversion rules do it.
    /// </summary>
    private static float Single(object? number) => ScriptConvert.Convert<float>(number);

    /// <summary>Channels beyond 0 to 1 wrap around.</summary>
    private static byte Channel(FixedPointNumber channel) => unchecked((byte)(channel * 255).ToLong());
}
