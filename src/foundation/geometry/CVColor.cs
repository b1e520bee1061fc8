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
    public static string ColorToHexString(FixedPointNumber c_) =>
        (FixedPointNumber.Clamp(c_, FixedPointNumber.Zero, FixedPointNumber.One) * 255).ToInt().ToString("x2");

    public static void RGBtoHSV(CVColor color_, out FixedPointNumber h_, out FixedPointNumber s_, out FixedPointNumber v_) =>
        RGBtoHSV(color_.r, color_.g, color_.b, out h_, out s_, out v_);

    /// <summary>Hue in degrees; 0 for greys, and -1 where the strongest channel of a colour is zero.</summary>
    public static void RGBtoHSV(FixedPointNumber r_, FixedPointNumber g_, FixedPointNumber b_,
        out FixedPointNumber h_, out FixedPointNumber s_, out FixedPointNumber v_)
    {
        v_ = FixedPointNumber.Max(r_, FixedPointNumber.Max(g_, b_));
        FixedPointNumber delta = v_ - FixedPointNumber.Min(r_, FixedPointNumber.Min(g_, b_));
        h_ = s_ = FixedPointNumber.Zero;
        if (delta == 0) return;
        if (v_ == 0)
        {
            h_ = FixedPointNumber.NegativeOne;
            return;
        }

        s_ = delta / v_;
        FixedPointNumber sixth = r_ == v_ ? (g_ - b_) / delta
            : g_ == v_ ? 2 + (b_ - r_) / delta
            : 4 + (r_ - g_) / delta;
        h_ = 60 * sixth;
        if (h_ < 0) h_ += 360;
    }

    /// <summary>Takes hues from 0 up to 360, which itself comes out as magenta.</summary>
    public static void HSVtoRGB(FixedPointNumber h_, FixedPointNumber s_, FixedPointNumber v_,
        out FixedPointNumber r_, out FixedPointNumber g_, out FixedPointNumber b_)
    {
        FixedPointNumber sector = h_ / 60;
        FixedPointNumber fraction = sector.Fraction;
        FixedPointNumber p = v_ * (1 - s_), q = v_ * (1 - s_ * fraction), t = v_ * (1 - s_ * (1 - fraction));
        (r_, g_, b_) = s_ == 0 ? (v_, v_, v_) : sector.ToInt() switch
        {
            0 => (v_, t, p),
            1 => (q, v_, p),
            2 => (p, v_, t),
            3 => (p, q, v_),
            4 => (t, p, v_),
            _ => (v_, p, q),
        };
    }

    public static CVColor operator +(CVColor x, CVColor y) => new(x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a);
    public static CVColor operator -(CVColor x, CVColor y) => new(x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a);
    public static CVColor operator *(CVColor c, FixedPointNumber s_) => new(c.r * s_, c.g * s_, c.b * s_, c.a * s_);

    public static bool operator ==(CVColor x, CVColor y) => x.Equals(y);
    public static bool operator !=(CVColor x, CVColor y) => !x.Equals(y);

    public readonly bool Equals(CVColor other) => r == other.r && g == other.g && b == other.b && a == other.a;

    public readonly override bool Equals(object? obj) => obj is CVColor other && Equals(other);

    public readonly override int GetHashCode() => FixedPointFields.Hash(r, g, b, a);

    public readonly void Serialize(BinaryWriter writer_) => writer_.WriteNumbers(r, g, b, a);

    public void Deserialize(BinaryReader reader_) =>
        (r, g, b, a) = (reader_.ReadNumber(), reader_.ReadNumber(), reader_.ReadNumber(), reader_.ReadNumber());
}
