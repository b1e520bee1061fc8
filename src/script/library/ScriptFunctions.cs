using System;
using System.Collections;
using System.Linq;

namespace CV.Core;

/// <summary>
/// The root scope, which every other scope imports in the end, and the operators that it offers. Native code uses them to compute and
/// to compare as scripts do.
/// </summary>
public static class ScriptFunctions
{
    private static readonly Lazy<Context> _context_ = new(BuildContext);

    public static Context Context => _context_.Value;

    public static object? Add(object? a_, object? b_) => ScriptMath.Add.Invoke(a_.UnwrapGettable(), b_.UnwrapGettable());

    public static object? Sub(object? a_, object? b_) => ScriptMath.Sub.Invoke(a_.UnwrapGettable(), b_.UnwrapGettable());

    public static object? Mul(object? a_, object? b_) => ScriptMath.Mul.Invoke(a_.UnwrapGettable(), b_.UnwrapGettable());

    public static object? Div(object? a_, object? b_) => ScriptMath.Div.Invoke(a_.UnwrapGettable(), b_.UnwrapGettable());

    /// <summary>Whether scripts take two values for equal: numbers of any kind by value, lists by their elements.</summary>
    public static bool EqualTo(object? a_, object? b_)
    {
        object? a = a_.UnwrapGettable(), b = b_.UnwrapGettable();
        return a is null || b is null ? a is null && b is null : a.Equals(b) || ScriptMath.EqualTo.Invoke(a, b);
    }

    /// <summary>A missing value is neither less nor greater than any other.</summary>
    public static bool LessThan(object? a_, object? b_) =>
        a_.UnwrapGettable() is { } a && b_.UnwrapGettable() is { } b && ScriptMath.Compare.Invoke(a, b) < 0;

    public static bool GreaterThan(object? a_, object? b_) =>
        a_.UnwrapGettable() is { } a && b_.UnwrapGettable() is { } b && ScriptMath.Compare.Invoke(a, b) > 0;

    /// <summary>A value as people read it in logs.</summary>
    public static string Print(object? value_) => value_.UnwrapGettable() switch
    {
        null => "<null>",
        bool flag => flag ? "true" : "false",
        string text => $"\"{text.Replace("\n", "\\n")}\"",
        IList list => $"[{string.Join(", ", list.Cast<object?>().Select(Print))}]",
        { } value => value.ToString() ?? "",
    };

    private static Context BuildContext() => Context.Create()
        .SetFunction("infix +", Add)
        .SetFunction("infix -", Sub)
        .SetFunction("infix *", Mul)
        .SetFunction("infix /", Div)
        .SetFunction("infix ==", EqualTo)
        .SetFunction("infix <", LessThan)
        .SetFunction("infix >", GreaterThan);
}
