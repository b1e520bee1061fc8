using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>The colours that widgets know by name.</summary>
public static class UIColors
{
    public static readonly Colour
        blue = FromRGBA(0x4E8896FF),
        darkblue = FromRGBA(0x387184FF),
        lightGreen = FromRGBA(0x23E386FF),
        green = FromRGBA(0x14B939FF),
        darkGreen = FromRGBA(0x388138FF),
        grey = FromRGBA(0x6D695CFF),
        beige = FromRGBA(0xDBD2B8FF),
        brown = FromRGBA(0x664725FF),
        lightbrown = FromRGBA(0xA86F32FF),
        darkBrown = FromRGBA(0x362513FF),
        commongray = FromRGBA(0x667780FF),
        rareblue = FromRGBA(0x29A1E3FF),
        epicpurple = FromRGBA(0xAE4BC1FF),
        legendorange = FromRGBA(0xFF7A14FF);

    /// <param name="value_">As 0xRRGGBB.</param>
    public static Colour FromRGB(uint value_) => FromRGBA(value_ << 8 | 0xFF);

    /// <param name="value_">As 0xRRGGBBAA.</param>
    public static Colour FromRGBA(uint value_) =>
        new Colour32(ToByte(value_ >> 24), ToByte(value_ >> 16), ToByte(value_ >> 8), ToByte(value_));

    public static byte ToByte(uint value_) => unchecked((byte)value_);
}

/// <summary>Copies of the colours in the corners of letters, some of them replaced.</summary>
public static class VertexGradientExtensions
{
    public static CornerGradient WithTopLeft(this CornerGradient gradient_, Colour color_) => gradient_ with { TopLeft = color_ };

    public static CornerGradient WithTopRight(this CornerGradient gradient_, Colour color_) => gradient_ with { TopRight = color_ };

    public static CornerGradient WithBottomLeft(this CornerGradient gradient_, Colour color_) => gradient_ with { BottomLeft = color_ };

    public static CornerGradient WithBottomRight(this CornerGradient gradient_, Colour color_) => gradient_ with { BottomRight = color_ };

    public static CornerGradient WithTop(this CornerGradient gradient_, Colour color_) => gradient_.WithTopLeft(color_).WithTopRight(color_);

    public static CornerGradient WithBottom(this CornerGradient gradient_, Colour color_) => gradient_.WithBottomLeft(color_).WithBottomRight(color_);

    public static CornerGradient WithLeft(this CornerGradient gradient_, Colour color_) => gradient_.WithTopLeft(color_).WithBottomLeft(color_);

    public static CornerGradient WithRight(this CornerGradient gradient_, Colour color_) => gradient_.WithTopRight(color_).WithBottomRight(color_);
}
