using System;
using System.Collections.Generic;
using System.Threading;

namespace CV.Core;

/// <summary>
/// The root scope, which every other scope imports in the end, and the functions that it offers, the operators among them. Native code
/// uses them to compute and to compare as scripts do.
/// </summary>
public static partial class ScriptFunctions
{
    private static readonly List<Action<Context>> _registered_ = [];

    private static Lazy<Context> _context_ = new(BuildContext);

    public static Context Context => _context_.Value;

    /// <summary>The next reader gets a new root scope.</summary>
    public static void ResetContext() => Volatile.Write(ref _context_, new Lazy<Context>(BuildContext));

    /// <summary>
    /// Adds a function to the root scope: an operator, or one that belongs to a type. Called by the methods that
    /// <see cref="ScriptRegistrations"/> lists.
    /// </summary>
    internal static void Register(string name, Delegate function, object?[]? defaultArgs = null, bool evaluateArgs = true) =>
        _registered_.Add(scope => scope.SetFunction(name, function, defaultArgs, evaluateArgs));

    /// <summary>Adds a scope of further functions, a new one to each root scope.</summary>
    internal static void Register(string name, Func<Context> build) => _registered_.Add(scope => scope.Set(name, build()));

    private static Context BuildContext()
    {
        ScriptRegistrations.Ensure();
        Context scope = Context.Create();
        foreach (Action<Context> register in _registered_) register(scope);
        return scope
            .Set("script_functions", scope)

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
            .SetFunction("asort", ASort, evaluateArgs: false)
            .SetFunction("dsort", DSort, evaluateArgs: false)
            .SetFunction("first", First, evaluateArgs: false)
            .SetFunction("last", Last, evaluateArgs: false)
            .SetFunction("index_of", IndexOf, evaluateArgs: false)
            .SetFunction("any", Any, evaluateArgs: false)
            .SetFunction("none", None, evaluateArgs: false)
            .SetFunction("all", All, evaluateArgs: false)
            .SetFunction("count_where", Count, evaluateArgs: false)

            // expressions and values
            .SetFunction("exp", Exp, evaluateArgs: false)
            .SetFunction("eval", Eval, evaluateArgs: false)
            .SetFunction("no_unwrap", NoUnwrap, evaluateArgs: false)
            .SetFunction("tag_test", TagTest, evaluateArgs: false)
            .SetFunction("get", Get)
            .SetFunction("print", Print)
            .SetFunction("log", Print)
            .SetFunction("hash", Hash)
            .SetFunction("typeof", TypeOf)
            .SetFunction("script_typeof", ScriptTypeOf)
            .SetFunction("to_b64", B64Encode)
            .SetFunction("from_b64", B64Decode);
    }
}
