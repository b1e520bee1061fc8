using Stage;

namespace CV.Praxel;

/// <summary>Colours with one part replaced. Hues are in degrees, all other parts full at 1; above that, bytes wrap around.</summary>
public static class ColorExtensions
{
    public static Colour WithR(this Colour color_, float f_) => color_ with { R = f_ };
    public static Colour WithG(this Colour color_, float f_) => color_ with { G = f_ };
    public static Colour WithB(this Colour color_, float f_) => color_ with { B = f_ };
    public static Colour WithA(this Colour color_, float f_) => color_ with { A = f_ };
    public static Colour WithH(this Colour color_, float f_) => color_.ToHSVA().WithH(f_).ToColor();
    public static Colour WithS(this Colour color_, float f_) => color_.ToHSVA().WithS(f_).ToColor();
    public static Colour WithV(this Colour color_, float f_) => color_.ToHSVA().WithV(f_).ToColor();

    public static Colour32 WithR(this Colour32 color_, float f_) => color_ with { R = ColorUtils.ToByte(f_) };
    public static Colour32 WithG(this Colour32 color_, float f_) => color_ with { G = ColorUtils.ToByte(f_) };
    public static Colour32 WithB(this Colour32 color_, float f_) => color_ with { B = ColorUtils.ToByte(f_) };
    public static Colour32 WithA(this Colour32 color_, float f_) => color_ with { A = ColorUtils.ToByte(f_) };
    public static Colour32 WithH(this Colour32 color_, float f_) => color_.ToHSVA().WithH(f_).ToColor32();
    public static Colour32 WithS(this Colour32 color_, float f_) => color_.ToHSVA().WithS(f_).ToColor32();
    public static Colour32 WithV(this Colour32 color_, float f_) => color_.ToHSVA().WithV(f_).ToColor32();

    public static HSVA WithR(this HSVA color_, float f_) => color_.ToColor32().WithR(f_).ToHSVA();
    public static HSVA WithG(this HSVA color_, float f_) => color_.ToColor32().WithG(f_).ToHSVA();
    public static HSVA WithB(this HSVA color_, float f_) => color_.ToColor32().WithB(f_).ToHSVA();
    public static HSVA WithA(this HSVA color_, float f_) => color_ with { a = f_ };
    public static HSVA WithH(this HSVA color_, float f_) => color_ with { h = f_ };
    public static HSVA WithS(this HSVA color_, float f_) => color_ with { s = f_ };
    public static HSVA WithV(this HSVA color_, float f_) => color_ with { v = f_ };
}
