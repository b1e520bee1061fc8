namespace CV.Core;

/// <summary>The operator tables of the script language, and what it computes with lists.</summary>
public static partial class ScriptMath
{
    /// <summary>The number type that scripts call "fix".</summary>
    public static readonly NumberKind<FixedPointNumber>
        Fix = new(("min", FixedPointNumber.MinValue), ("max", FixedPointNumber.MaxValue), ("epsilon", FixedPointNumber.Epsilon));

    public static readonly NumberKind<long> Int = new(("min", long.MinValue), ("max", long.MaxValue));

    /// <summary>Of equal values the first, as with <see cref="Max"/>.</summary>
    public static object? Min(object? a_, object? b_) => Compare.Invoke(b_, a_) < 0 ? b_ : a_;

    public static object? Max(object? a_, object? b_) => Compare.Invoke(b_, a_) > 0 ? b_ : a_;

    /// <summary>The lower bound counts when the bounds are crossed.</summary>
    public static object? Clamp(object? value_, object? min_, object? max_) => Max(Min(value_, max_), min_);
}
