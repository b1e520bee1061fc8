using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Keeps values between a lower and an upper bound, of which either may be missing.</summary>
internal static class Bounds
{
    /// <summary>Brings a value between its bounds. If they are crossed, the upper one counts.</summary>
    public static T Clamp<T>(T value, IGettable<T>? min, IGettable<T>? max)
    {
        if (min is not null && min.Get() is var low && Compare(value, low) <= 0) value = low;
        if (max is not null && max.Get() is var high && Compare(value, high) >= 0) value = high;
        return value;
    }

    /// <summary>How far the value is from the lower to the upper bound, as a fraction. Null when one of them is missing.</summary>
    public static FixedPointNumber? PercentOf<T>(T value, IGettable<T>? min, IGettable<T>? max)
    {
        if (min is null || max is null) return null;
        object? low = Boxed.Of(min.Get()), high = Boxed.Of(max.Get());
        return ScriptFunctions.EqualTo(low, high)
            ? FixedPointNumber.One
            : ScriptConvert.Convert<FixedPointNumber?>(ScriptFunctions.InverseLerp(low, high, value));
    }

    /// <summary>Scripts have the same order. For types without one, they raise the error.</summary>
    private static int Compare<T>(T a, T b) =>
        a is IComparable<T> ? Comparer<T>.Default.Compare(a, b) : ScriptMath.Compare.Invoke(a, b);
}
