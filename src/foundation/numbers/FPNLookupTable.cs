using System.Collections.Immutable;
using System.Linq;

namespace CV.Core;

/// <summary>Raw values of a quarter of the sine wave and of the arcsine of 0 to 1, evenly spaced.</summary>
public static class FPNLookupTable
{
    public const int Length = 2_048;

    // The sine of a right angle is one, even where a platform's last digit says otherwise.
    public static readonly ImmutableArray<long> Sine =
        [.. FixedPointNumber.BuildSineTable(Length).SkipLast(1).Select(ToRaw), FixedPointNumber.OneL];

    public static readonly ImmutableArray<long> ArcSine = [.. FixedPointNumber.BuildArcSineTable(Length).Select(ToRaw)];

    private static long ToRaw(ulong value) => (long)(value >> (FixedPointNumber.MaxBitPrecision - FixedPointNumber.FractionalBits));
}
