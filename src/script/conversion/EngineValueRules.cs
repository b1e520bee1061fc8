using System;
using System.Numerics;
using Stage;
using static CV.Core.ScriptMath;
using Number = CV.Core.TypeMap.Number;

namespace CV.Core;

/// <summary>
/// How the engine's vectors, rectangles and colours turn into those of scripts and back, and how scripts compute with them. Beside a vector
/// of scripts, one of the engine becomes such a vector too.
/// </summary>
internal static class EngineValueRules
{
    public static void Register()
    {
        RegisterVectors();
        RegisterRectangles();
        RegisterColors();
    }

    private static void RegisterVectors()
    {
        Convert((FVector2 v) => v.ToVector2());
        Convert((FVector2 v) => new Vector3(v.ToVector2(), 0));
        Convert((Vector2 v) => new FVector2(v));
        Convert((Vector3 v) => new FVector2(new Vector2(v.X, v.Y)));
        Convert((FVector3 v) => v.ToVector3());
        Convert((Vector2 v) => new FVector3(v));
        Convert((Vector2 v) => new Vector3(v, 0));
        Convert((Vector3 v) => new FVector3(v));
        Convert((Vector3 v) => (IVector3)new FVector3(v));

        Compute<Vector2>((a, b) => a + b, (a, b) => a - b, (v, factor) => v * factor, (v, divisor) => v / divisor);
        Compute<Vector3>((a, b) => a + b, (a, b) => a - b, (v, factor) => v * factor, (v, divisor) => v / divisor);
        Add.Define<FVector2, Vector2>((a, b) => a + new FVector2(b), symmetric_: true);
        Sub.Define<FVector2, Vector2>((a, b) => a - new FVector2(b));
        Sub.Define<Vector2, FVector2>((a, b) => new FVector2(a) - b);
        Add.Define<FVector3, Vector3>((a, b) => a + new FVector3(b), symmetric_: true);
        Sub.Define<FVector3, Vector3>((a, b) => a - new FVector3(b));
        Sub.Define<Vector3, FVector3>((a, b) => new FVector3(a) - b);
        Add.Define<Vector3, Vector2>((a, b) => new FVector3(a) + new FVector3(b));
        Sub.Define<Vector3, Vector2>((a, b) => new FVector3(a) - new FVector3(b));
    }

    private static void RegisterRectangles()
    {
        Convert((Rect r) => new FRectangle(
            FixedPointNumber.Create(r.X), FixedPointNumber.Create(r.Y),
            FixedPointNumber.Create(r.Width), FixedPointNumber.Create(r.Height)));
        Convert((FRectangle r) => new Rect((float)r.x.ToDouble(), (float)r.y.ToDouble(), (float)r.w.ToDouble(), (float)r.h.ToDouble()));
    }

    private static void RegisterColors()
    {
        Convert((CVColor c) => c.ToEngineColor());
        Convert((Colour c) => new CVColor(c));
        Convert((Colour32 c) => new CVColor(c));
        // Without a limit: what is brighter than full starts again from black.
        Convert((CVColor c) => new Colour32(ToByte(c.r), ToByte(c.g), ToByte(c.b), ToByte(c.a)));

        Compute<Colour>((a, b) => a + b, (a, b) => a - b, (c, factor) => c * factor, (c, divisor) => c / divisor);
        Add.Define<CVColor, Colour>((a, b) => a + new CVColor(b));
        Add.Define<Colour, CVColor>((a, b) => a + b.ToEngineColor());
        Sub.Define<CVColor, Colour>((a, b) => a - new CVColor(b));
        Sub.Define<Colour, CVColor>((a, b) => a - b.ToEngineColor());
    }

    private static byte ToByte(FixedPointNumber channel) => (byte)(channel * 255).ToLong();

    private static void Convert<T1, T2>(Func<T1, T2> convert) => ScriptConvert.Register(convert, TypeMatch.Exact, TypeMatch.Exact);

    private static void Compute<T>(Func<T, T, T> add, Func<T, T, T> subtract, Func<T, float, T> multiply, Func<T, float, T> divide)
    {
        Add.Define<T, T>((a, b) => add(a, b));
        Sub.Define<T, T>((a, b) => subtract(a, b));
        Mul.Register<T, Number>((a, number) => multiply((T)a!, ScriptConvert.Convert<float>(number)), symmetric_: true);
        Div.Register<T, Number>((a, number) => divide((T)a!, ScriptConvert.Convert<float>(number)));
    }
}
