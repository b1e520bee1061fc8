using System;
using Stage;

namespace CV.Praxel;

/// <summary>Colours of the engine as hue, saturation and value, and as bytes. Nothing is clamped: bytes wrap around.</summary>
public static partial class ColorUtils
{
    /// <summary>Hue in degrees from 0 up to 360; 0 for greys, and -1 where the strongest channel of a colour is zero.</summary>
    public static void RGBtoHSV(float r, float g, float b, out float h, out float s, out float v)
    {
        v = Math.Max(r, Math.Max(g, b));
        float delta = v - Math.Min(r, Math.Min(g, b));
        h = s = 0;
        if (delta == 0) return;
        if (v == 0)
        {
            h = -1;
            return;
        }

        s = delta / v;
        h = 60 * (r == v ? (g - b) / delta : g == v ? 2 + (b - r) / delta : 4 + (r - g) / delta);
        if (h < 0) h += 360;
        // A red with a trace of blue: 360 would turn into magenta on the way back.
        if (h == 360) h = 0;
    }

    /// <summary>Takes hues from 0 up to 360, which itself comes out as magenta.</summary>
    public static void HSVtoRGB(float h, float s, float v, out float r, out float g, out float b)
    {
        float sector = h / 60, fraction = sector - (int)sector;
        float p = v * (1 - s), q = v * (1 - s * fraction), t = v * (1 - s * (1 - fraction));
        (r, g, b) = s == 0 ? (v, v, v) : (int)sector switch
        {
            0 => (v, t, p),
            1 => (q, v, p),
            2 => (p, v, t),
            3 => (p, q, v),
            4 => (t, p, v),
            _ => (v, p, q),
        };
    }

    public static HSVA ToHSVA(this Colour color) => new(color);

    public static HSVA ToHSVA(this Colour32 color) => new(color);

    public static Colour ToColor(this HSVA color)
    {
        HSVtoRGB(color.h, color.s, color.v, out float r, out float g, out float b);
        return new Colour(r, g, b, color.a);
    }

    public static Colour ToColor(this Colour32 color) => color;

    public static Colour32 ToColor32(this HSVA color) => color.ToColor().ToColor32();

    public static Colour32 ToColor32(this Colour color) =>
        new(ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A));

    internal static byte ToByte(float channel) => unchecked((byte)(int)(channel * 255));
}
