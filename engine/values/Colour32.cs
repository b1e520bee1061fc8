/*
 * Packs a colour into four bytes and converts it implicitly from and to the float form. Going to
 * bytes loses whatever lies outside 0 to 1 and between the 256 steps; going to floats and back
 * returns the same bytes.
 */
using System;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>A colour of four bytes, as pictures and vertices hold it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Colour32(byte r, byte g, byte b, byte a = 255) : IEquatable<Colour32>
{
    public byte R = r;
    public byte G = g;
    public byte B = b;
    public byte A = a;

    /// <summary>Clamps each channel and rounds halves to even.</summary>
    public static implicit operator Colour32(Colour c) => new(ToByte(c.R), ToByte(c.G), ToByte(c.B), ToByte(c.A));

    public static implicit operator Colour(Colour32 c) => new(c.R / 255f, c.G / 255f, c.B / 255f, c.A / 255f);

    public static bool operator ==(Colour32 a, Colour32 b) => a.Equals(b);
    public static bool operator !=(Colour32 a, Colour32 b) => !a.Equals(b);

    public readonly bool Equals(Colour32 other) => R == other.R && G == other.G && B == other.B && A == other.A;

    public readonly override bool Equals(object? obj) => obj is Colour32 colour && Equals(colour);

    /// <summary>
    /// Each channel fills its own eight bits, so different colours never share a hash; an alpha
    /// from 128 up makes it negative.
    /// </summary>
    public readonly override int GetHashCode() => R | G << 8 | B << 16 | A << 24;

    public readonly override string ToString() => $"#{R:x2}{G:x2}{B:x2}{A:x2}";

    /// <summary>
    /// NaN is caught first because Clamp would pass it on. 0.5 gives 127.5, which rounds to 128.
    /// </summary>
    private static byte ToByte(float channel) => (byte)MathF.Round(float.IsNaN(channel) ? 0 : Math.Clamp(channel, 0, 1) * 255);
}
