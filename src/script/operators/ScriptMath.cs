namespace CV.Core;

/// <summary>The operator tables of the script language, and what it computes with lists.</summary>
public static partial class ScriptMath
{
    /// <summary>The number type that scripts call "fix".</summary>
    public static readonly NumberKind<FixedPointNumber>
        Fix = new(("min", FixedPointNumber.MinValue), ("max", FixedPointNumber.MaxValue), ("epsilon", FixedPointNumber.Epsilon));

    public static readonly NumberKind<long> Int = new(("min", long.MinValue), ("max", long.MaxValue));

    /// <summary>Of equal values the first, as with <see cref="Max"/>.</summary>
    public static object? Min(object? a, object? b) => Compare.Invoke(b, a) < 0 ? b : a;

    public static object? Max(object? a, object? b) => Compare.Invoke(b, a) > 0 ? b : a;

    /// <summary>The lower bound counts when the bounds are crossed.</summary>
    public static object? Clamp(object? value, object? min, object? max) => Max(Min(value, max), min);
}
