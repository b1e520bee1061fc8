using System;
using System.Threading;
using CV.Ivra;

namespace CV.Core;

/// <summary>
/// The root scope, which every other scope imports in the end, with the operators and the functions that it offers. Native code uses them
/// to compute and to compare as scripts do.
/// </summary>
public static partial class ScriptFunctions
{
    private static Lazy<Context> _context_ = new(BuildContext);

    public static Context Context => _context_.Value;

    /// <summary>The next reader gets a new root scope.</summary>
    public static void ResetContext() => Volatile.Write(ref _context_, new Lazy<Context>(BuildContext));

    private static Context BuildContext()
    {
        Context scope = Context.Create();
        return scope
            .Set("script_functions", scope)

            // operators
            .SetFunction("prefix -", Negate)
            .SetFunction("prefix !", Not)
            .SetFunction("infix +", Add)
            .SetFunction("infix -", Sub)
            .SetFunction("infix *", Mul)
            .SetFunction("infix /", Div)
            .SetFunction("infix ^", Pow)
            .SetFunction("infix %", Mod)
            .SetFunction("infix <", LessThan)
            .SetFunction("infix <=", LessThanOrEqualTo)
            .SetFunction("infix ==", EqualTo)
            .SetFunction("infix >=", GreaterThanOrEqualTo)
            .SetFunction("infix >", GreaterThan)
            .SetFunction("infix !=", NotEqualTo)
            .SetFunction("infix ===", StrictlyEqualTo)
            .SetFunction("infix !==", StrictlyNotEqualTo)
            .SetFunction("infix ??", Coalesce, evaluateArgs_: false)
            .SetFunction("infix &&", And, evaluateArgs_: false)
            .SetFunction("infix ||", Or, evaluateArgs_: false)
            .SetFunction("infix in", In, evaluateArgs_: false)
            .SetFunction("infix not in", NotIn, evaluateArgs_: false)
            .SetFunction("postfix !", Factorial)

            // numbers
            .Set("int", ScriptMath.Int)
            .Set("fix", ScriptMath.Fix)
            .Set("pi", FixedPointNumber.Pi)
            .Set("tau", FixedPointNumber.TwoPi)
            .SetFunction("abs", Abs)
            .SetFunction("frac", Frac)
            .SetFunction("floor", Floor)
            .SetFunction("ceil", Ceil)
            .SetFunction("round", Round)
            .SetFunction("sqrt", Sqrt)
            .SetFunction("pow", Pow)
            .SetFunction("cos", FixedPointNumber.Cos)
            .SetFunction("acos", FixedPointNumber.Acos)
            .SetFunction("sin", FixedPointNumber.Sin)
            .SetFunction("tan", FixedPointNumber.Tan)
            .SetFunction("degrees_to_radians", DegreesToRadians)
            .SetFunction("radians_to_degrees", RadiansToDegrees)
            .SetFunction("clamp", Clamp)
            .SetFunction("lerp", Lerp)
            .SetFunction("ilerp", InverseLerp)
            .SetFunction("bucket", Bucket)
            .SetFunction("cumulative_bucket", CumulativeBucket)

            // several values, or one list of them
            .SetFunction("min", Min)
            .SetFunction("max", Max)
            .SetFunction("sum", Sum)
            .SetFunction("avg", Avg)
            .SetFunction("rms", RMS)
            .SetFunction("unique", Unique)
            .SetFunction("count_unique", CountUnique)

            // lists
            .SetFunction("dict", Dict)
            .SetFunction("list", List)
            .SetFunction("seq", Sequence)
            .SetFunction("reverse", Reverse)
            .SetFunction("asort", ASort, evaluateArgs_: false)
            .SetFunction("dsort", DSort, evaluateArgs_: false)
            .SetFunction("first", First, evaluateArgs_: false)
            .SetFunction("last", Last, evaluateArgs_: false)
            .SetFunction("index_of", IndexOf, evaluateArgs_: false)
            .SetFunction("any", Any, evaluateArgs_: false)
            .SetFunction("none", None, evaluateArgs_: false)
            .SetFunction("all", All, evaluateArgs_: false)
            .SetFunction("count_where", Count, evaluateArgs_: false)

            // places and colours
            .SetFunction("v2", Vec2)
            .SetFunction("v3", Vec3)
            .SetFunction("v3_dot", (Func<FVector3, FVector3, FixedPointNumber>)FVector3.DotProduct)
            .SetFunction("v3_cross", FVector3.CrossProduct)
            .SetFunction("v3_proj", FVector3.Projection)
            .SetFunction("v3_norm", FVector3.Normalized)
            .SetFunction("v3_sqr_magnitude", (Func<FVector3, FixedPointNumber>)FVector3.SqrMagnitude)
            .SetFunction("path_length", PathLength)
            .SetFunction("tx", Tx)
            .SetFunction("vp", Rect)
            .SetFunction("rgba", RGBA)
            .SetFunction("rgbai", RGBAi, [0, 0, 0, 255])
            .SetFunction("hsva", HSVA)

            // times
            .SetFunction("from_unix_ms", TimeUtils.FromMillisecondsSinceUnixEpoch)
            .SetFunction("to_unix_ms", TimeUtils.ToMillisecondsSinceUnixEpoch)
            .SetFunction("datetime_from_ticks", DateTimeFromTicks)
            .SetFunction("timespan_from_ticks", TimeSpanFromTicks)

            // expressions and values
            .SetFunction("exp", Exp, evaluateArgs_: false)
            .SetFunction("eval", Eval, evaluateArgs_: false)
            .SetFunction("no_unwrap", NoUnwrap, evaluateArgs_: false)
            .SetFunction("tag_test", TagTest, evaluateArgs_: false)
            .SetFunction("get", Get)
            .SetFunction("print", Print)
            .SetFunction("log", Print)
            .SetFunction("hash", Hash)
            .SetFunction("typeof", TypeOf)
            .SetFunction("script_typeof", ScriptTypeOf)
            .SetFunction("sanitize", Simulation.Sanitize)
            .SetFunction("to_b64", B64Encode)
            .SetFunction("from_b64", B64Decode);
    }
}
