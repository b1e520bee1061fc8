using Stage;

namespace CV.Praxel;

/// <summary>A colour by its hue in degrees, saturation, value and alpha.</summary>
public record struct HSVA
{
    public float h, s, v, a;

    public HSVA(float h, float s, float v, float a) => (this.h, this.s, this.v, this.a) = (h, s, v, a);

    public HSVA(Colour color_)
    {
        ColorUtils.RGBtoHSV(color_.R, color_.G, color_.B, out h, out s, out v);
        a = color_.A;
    }

    public HSVA(Colour32 color_) : this((Colour)color_)
    {
    }
}
