using System;
using Stage;

namespace CV.Praxel;

/// <summary>Colours of the engine as hue, saturation and value, and as bytes. Nothing is clamped: bytes wrap around.</summary>
public static partial class ColorUtils
{
    /// <summary>Hue in degrees from 0 up to 360; 0 for greys, and -1 where the strongest channel of a colour is zero.</summary>
    public static void RGBtoHSV(float r_, float g_, float b_, out float h_, out float s_, out float v_)
    {
        v_ = Math.Max(r_, Math.Max(g_, b_));
        float delta = v_ - Math.Min(r_, Math.Min(g_, b_));
        h_ = s_ = 0;
        if (delta == 0) return;
        if (v_ == 0)
        {
            h_ = -1;
            return;
        }

        s_ = delta / v_;
        h_ = 60 * (r_ == v_ ? (g_ - b_) / delta : g_ == v_ ? 2 + (b_ - r_) / delta : 4 + (r_ - g_) / delta);
        if (h_ < 0) h_ += 360;
        // A red with a trace of blue: 360 would turn into magenta on the way back.
        if (h_ == 360) h_ = 0;
    }

    /// <summary>Takes hues from 0 up to 360, which itself comes out as magenta.</summary>
    public static void HSVtoRGB(float h_, float s_, float v_, out float r_, out float g_, out float b_)
    {
        float sector = h_ / 60, fraction = sector - (int)sector;
        float p = v_ * (1 - s_), q = v_ * (1 - s_ * fraction), t = v_ * (1 - s_ * (1 - fraction));
        (r_, g_, b_) = s_ == 0 ? (v_, v_, v_) : (int)sector switch
        {
            0 => (v_, t, p),
            1 => (q, v_, p),
            2 => (p, v_, t),
            3 => (p, q, v_),
            4 => (t, p, v_),
            _ => (v_, p, q),
        };
    }

    public static HSVA ToHSVA(this Colour color_) => new(color_);

    public static HSVA ToHSVA(this Colour32 color_) => new(color_);

    public static Colour ToColor(this HSVA color_)
    {
        HSVtoRGB(color_.h, color_.s, color_.v, out float r, out float g, out float b);
        return new Colour(r, g, b, color_.a);
    }

    public static Colour ToColor(this Colour32 color_) => color_;

    public static Colour32 ToColor32(this HSVA color_) => color_.ToColor().ToColor32();

    public static Colour32 ToColor32(this Colour color_) =>
        new(ToByte(color_.R), ToByte(color_.G), ToByte(color_.B), ToByte(color_.A));

    internal static byte ToByte(float channel_) => unchecked((byte)(int)(channel_ * 255));
}
