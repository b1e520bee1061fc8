using System;
using System.Globalization;

namespace CV.Core;

/// <summary>The operators of the script language.</summary>
public static class ScriptFunctions
{
    public static bool LessThan(object? a_, object? b_) => a_ != null && b_ != null && Order(a_, b_) < 0;

    public static bool GreaterThan(object? a_, object? b_) => a_ != null && b_ != null && Order(a_, b_) > 0;

    public static object? Add(object? a_, object? b_) =>
        a_ is string || b_ is string ? string.Concat(a_, b_) : Number(a_) + Number(b_);

    public static object? Div(object? a_, object? b_) => Number(a_) / Number(b_);

    private static int Order(object a, object b) =>
        a.GetType() == b.GetType() && a is IComparable comparable ? comparable.CompareTo(b) : Number(a).CompareTo(Number(b));

    private static decimal Number(object? value) => Convert.ToDecimal(value, CultureInfo.InvariantCulture);
}
