/*
 * Holds a colour as four floats and does its arithmetic through Vector4, so the operators treat
 * alpha just like the other channels. Results aren't clamped: two opaque colours add up to an
 * alpha of 2. Both equality operators and the object overload go through the typed Equals.
 */
using System;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>A colour of four floats, 1 being full intensity. Values outside 0 to 1 are kept.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Colour(float r, float g, float b, float a = 1) : IEquatable<Colour>
{
    /// <summary>
    /// The sequential layout puts the fields in memory in this order, so moving one changes the
    /// layout of the struct.
    /// </summary>
    public float R = r;
    public float G = g;
    public float B = b;
    public float A = a;

    public static Colour White => new(1, 1, 1);
    public static Colour Black => new(0, 0, 0);
    /// <summary>
    /// Alpha is 0 here too: the constructor's default of 1 doesn't apply to a default value.
    /// </summary>
    public static Colour Clear => default;

    public readonly Colour WithAlpha(float alpha) => new(R, G, B, alpha);

    public readonly Vector4 ToVector4() => new(R, G, B, A);

    public static Colour FromVector4(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    /// <summary>Mixes two colours; the share is limited to 0 to 1.</summary>
    public static Colour Lerp(Colour from, Colour to, float share) =>
        FromVector4(Vector4.Lerp(from.ToVector4(), to.ToVector4(), Math.Clamp(share, 0, 1)));

    public static Colour operator +(Colour a, Colour b) => FromVector4(a.ToVector4() + b.ToVector4());
    public static Colour operator -(Colour a, Colour b) => FromVector4(a.ToVector4() - b.ToVector4());
    public static Colour operator *(Colour a, Colour b) => FromVector4(a.ToVector4() * b.ToVector4());
    /// <summary>
    /// Scales alpha as well: White * 0.5f has alpha 0.5. WithAlpha can put the old alpha back.
    /// </summary>
    public static Colour operator *(Colour a, float factor) => FromVector4(a.ToVector4() * factor);
    public static Colour operator /(Colour a, float divisor) => FromVector4(a.ToVector4() / divisor);

    public static bool operator ==(Colour a, Colour b) => a.Equals(b);
    public static bool operator !=(Colour a, Colour b) => !a.Equals(b);

    /// <summary>
    /// Compares exactly, without tolerance; a NaN channel makes a colour unequal even to itself.
    /// </summary>
    public readonly bool Equals(Colour other) => R == other.R && G == other.G && B == other.B && A == other.A;

    public readonly override bool Equals(object? obj) => obj is Colour colour && Equals(colour);

    public readonly override int GetHashCode() => HashCode.Combine(R, G, B, A);

    public readonly override string ToString() => FormattableString.Invariant($"({R}, {G}, {B}, {A})");
}
