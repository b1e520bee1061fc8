using System;
using System.IO;
using System.Text.RegularExpressions;

namespace CV.Core;

/// <summary>A colour as stories define it, 1 being full intensity. Channels beyond 0 to 1 are kept and computed with.</summary>
public partial struct CVColor : ICVSerializableValue, IEquatable<CVColor>
{
    public FixedPointNumber r, g, b, a;

    public CVColor(FixedPointNumber r, FixedPointNumber g, FixedPointNumber b, FixedPointNumber a) =>
        (this.r, this.g, this.b, this.a) = (r, g, b, a);

    public CVColor(FixedPointNumber r, FixedPointNumber g, FixedPointNumber b) : this(r, g, b, FixedPointNumber.One)
    {
    }

    public CVColor(double r, double g, double b, double a)
        : this(FixedPointNumber.Create(r), FixedPointNumber.Create(g), FixedPointNumber.Create(b), FixedPointNumber.Create(a))
    {
    }

    public CVColor(Stage.Colour colour) : this(colour.R, colour.G, colour.B, colour.A)
    {
    }

    public static readonly CVColor
        white = new(1, 1, 1, 1), black = new(0, 0, 0, 1), gray = new(0.5, 0.5, 0.5, 1),
        red = new(1, 0, 0, 1), green = new(0, 1, 0, 1), blue = new(0, 0, 1, 1),
        cyan = new(0, 1, 1, 1), magenta = new(1, 0, 1, 1), yellow = new(1, 0.92, 0.16, 1);

    public readonly Stage.Colour ToEngineColor() => new(r.ToFloat(), g.ToFloat(), b.ToFloat(), a.ToFloat());

    /// <summary>
    /// Reads rrggbbaa, with or without "#" before it. Missing colour digits are zeros at the end, not doubled ones, and missing alpha is
    /// opaque.
    /// </summary>
    public static CVColor FromHex(string hex_)
    {
        ArgumentNullException.ThrowIfNull(hex_);
        string digits = hex_.TrimStart('#').PadRight(6, '0').PadRight(8, 'F');
        if (!HEX().IsMatch(digits)) throw new InvalidOperationException($"Invalid hex string ({digits}) for CVColor");

        uint value = Convert.ToUInt32("0x" + digits, 16);
        return new(Channel(24), Channel(16), Channel(8), Channel(0));

        FixedPointNumber Channel(int shift) => FixedPointNumber.Create((long)(byte)(value >> shift)) / 255;
    }

    [GeneratedRegex("[0-9a-fA-F]{8}")]
    private static partial Regex HEX();

    /// <summary>Eight lower-case digits: rrggbbaa.</summary>
    public readonly string HexString => ColorToHexString(r) + ColorToHexString(g) + ColorToHexString(b) + ColorToHexString(a);

    /// <summary>Cuts the channel to 0 to 1 and its step off, so that a colour can come back a shade darker.</summary>
    public static string ColorToHexString(FixedPointNumber c) =>
        (FixedPointNumber.Clamp(c, FixedPointNumber.Zero, FixedPointNumber.One) * 255).ToInt().ToString("x2");

    public static void RGBtoHSV(CVColor color, out FixedPointNumber h, out FixedPointNumber s, out FixedPointNumber v) =>
        RGBtoHSV(color.r, color.g, color.b, out h, out s, out v);

    /// <summary>Hue in degrees; 0 for greys, and -1 where the strongest channel of a colour is zero.</summary>
    public static void RGBtoHSV(FixedPointNumber r, FixedPointNumber g, FixedPointNumber b,
        out FixedPointNumber h, out FixedPointNumber s, out FixedPointNumber v)
    {
        v = FixedPointNumber.Max(r, FixedPointNumber.Max(g, b));
        FixedPointNumber delta = v - FixedPointNumber.Min(r, FixedPointNumber.Min(g, b));
        h = s = FixedPointNumber.Zero;
        if (delta == 0) return;
        if (v == 0)
        {
            h = FixedPointNumber.NegativeOne;
            return;
        }

        s = delta / v;
        FixedPointNumber sixth = r == v ? (g - b) / delta
            : g == v ? 2 + (b - r) / delta
            : 4 + (r - g) / delta;
        h = 60 * sixth;
        if (h < 0) h += 360;
    }

    /// <summary>Takes hues from 0 up to 360, which itself comes out as magenta.</summary>
    public static void HSVtoRGB(FixedPointNumber h, FixedPointNumber s, FixedPointNumber v,
        out FixedPointNumber r, out FixedPointNumber g, out FixedPointNumber b)
    {
        FixedPointNumber sector = h / 60;
        FixedPointNumber fraction = sector.Fraction;
        FixedPointNumber p = v * (1 - s), q = v * (1 - s * fraction), t = v * (1 - s * (1 - fraction));
        (r, g, b) = s == 0 ? (v, v, v) : sector.ToInt() switch
        {
            0 => (v, t, p),
            1 => (q, v, p),
            2 => (p, v, t),
            3 => (p, q, v),
            4 => (t, p, v),
            _ => (v, p, q),
        };
    }

    public static CVColor operator +(CVColor x, CVColor y) => new(x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a);
    public static CVColor operator -(CVColor x, CVColor y) => new(x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a);
    public static CVColor operator *(CVColor c, FixedPointNumber s) => new(c.r * s, c.g * s, c.b * s, c.a * s);

    public static bool operator ==(CVColor x, CVColor y) => x.Equals(y);
    public static bool operator !=(CVColor x, CVColor y) => !x.Equals(y);

    public readonly bool Equals(CVColor other) => r == other.r && g == other.g && b == other.b && a == other.a;

    public readonly override bool Equals(object? obj) => obj is CVColor other && Equals(other);

    public readonly override int GetHashCode() => FixedPointFields.Hash(r, g, b, a);

    public readonly void Serialize(BinaryWriter writer) => writer.WriteNumbers(r, g, b, a);

    public void Deserialize(BinaryReader reader) =>
        (r, g, b, a) = (reader.ReadNumber(), reader.ReadNumber(), reader.ReadNumber(), reader.ReadNumber());
}
