/*
 * Copies a colour with one part replaced, for each of the three colour kinds. A part that a kind
 * stores itself is swapped directly by a with expression, which leaves the given colour untouched.
 * Any other part takes a round trip: convert to a kind that has it, replace it there, convert
 * back. ColorGetterSetter passes the Colour versions on as the write half of its parts.
 */
using Stage;

namespace CV.Praxel;

/// <summary>Colours with one part replaced. Hues are in degrees, all other parts full at 1; above that, bytes wrap around.</summary>
public static class ColorExtensions
{
    public static Colour WithR(this Colour color, float f) => color with { R = f };
    public static Colour WithG(this Colour color, float f) => color with { G = f };
    public static Colour WithB(this Colour color, float f) => color with { B = f };
    public static Colour WithA(this Colour color, float f) => color with { A = f };
    /// <summary>
    /// A grey has saturation 0, so a new hue doesn't show: (0.5, 0.5, 0.5) with hue 120 stays the
    /// same grey.
    /// </summary>
    public static Colour WithH(this Colour color, float f) => color.ToHSVA().WithH(f).ToColor();
    public static Colour WithS(this Colour color, float f) => color.ToHSVA().WithS(f).ToColor();
    public static Colour WithV(this Colour color, float f) => color.ToHSVA().WithV(f).ToColor();

    public static Colour32 WithR(this Colour32 color, float f) => color with { R = ColorUtils.ToByte(f) };
    public static Colour32 WithG(this Colour32 color, float f) => color with { G = ColorUtils.ToByte(f) };
    public static Colour32 WithB(this Colour32 color, float f) => color with { B = ColorUtils.ToByte(f) };
    public static Colour32 WithA(this Colour32 color, float f) => color with { A = ColorUtils.ToByte(f) };
    public static Colour32 WithH(this Colour32 color, float f) => color.ToHSVA().WithH(f).ToColor32();
    public static Colour32 WithS(this Colour32 color, float f) => color.ToHSVA().WithS(f).ToColor32();
    public static Colour32 WithV(this Colour32 color, float f) => color.ToHSVA().WithV(f).ToColor32();

    /// <summary>
    /// Red, green and blue are replaced in bytes, so the result has at most 256 steps a channel,
    /// and hue, saturation and value are worked out anew from them.
    /// </summary>
    public static HSVA WithR(this HSVA color, float f) => color.ToColor32().WithR(f).ToHSVA();
    public static HSVA WithG(this HSVA color, float f) => color.ToColor32().WithG(f).ToHSVA();
    public static HSVA WithB(this HSVA color, float f) => color.ToColor32().WithB(f).ToHSVA();
    public static HSVA WithA(this HSVA color, float f) => color with { a = f };
    public static HSVA WithH(this HSVA color, float f) => color with { h = f };
    public static HSVA WithS(this HSVA color, float f) => color with { s = f };
    public static HSVA WithV(this HSVA color, float f) => color with { v = f };
}
