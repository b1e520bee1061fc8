/*
 * Keeps the named interface colours, turns packed numbers into colours, and makes changed copies
 * of the gradient over a letter's corners. The named colours and FromRGB go through FromRGBA,
 * which cuts its number into four bytes with ToByte. The gradient methods for a whole side are
 * each built from two of those for a corner. None of them changes the gradient that it is given,
 * so a caller must use what is returned.
 */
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

    /// <param name="value">As 0xRRGGBB.</param>
    public static Colour FromRGB(uint value) => FromRGBA(value << 8 | 0xFF);

    /// <param name="value">As 0xRRGGBBAA.</param>
    public static Colour FromRGBA(uint value) =>
        new Colour32(ToByte(value >> 24), ToByte(value >> 16), ToByte(value >> 8), ToByte(value));

    /// <summary>
    /// Keeps the lowest eight bits, so FromRGBA only has to shift: 0x4E8896FF &gt;&gt; 16 is
    /// 0x4E88, of which 0x88 remains. In a checked context the cast would throw on such a number
    /// without unchecked.
    /// </summary>
    public static byte ToByte(uint value) => unchecked((byte)value);
}

/// <summary>Copies of the colours in the corners of letters, some of them replaced.</summary>
public static class VertexGradientExtensions
{
    public static CornerGradient WithTopLeft(this CornerGradient gradient, Colour color) => gradient with { TopLeft = color };

    public static CornerGradient WithTopRight(this CornerGradient gradient, Colour color) => gradient with { TopRight = color };

    public static CornerGradient WithBottomLeft(this CornerGradient gradient, Colour color) => gradient with { BottomLeft = color };

    public static CornerGradient WithBottomRight(this CornerGradient gradient, Colour color) => gradient with { BottomRight = color };

    /// <summary>
    /// The second call works on the copy made by the first, so both changes last and the lower
    /// corners keep their colours.
    /// </summary>
    public static CornerGradient WithTop(this CornerGradient gradient, Colour color) => gradient.WithTopLeft(color).WithTopRight(color);

    public static CornerGradient WithBottom(this CornerGradient gradient, Colour color) => gradient.WithBottomLeft(color).WithBottomRight(color);

    public static CornerGradient WithLeft(this CornerGradient gradient, Colour color) => gradient.WithTopLeft(color).WithBottomLeft(color);

    public static CornerGradient WithRight(this CornerGradient gradient, Colour color) => gradient.WithTopRight(color).WithBottomRight(color);
}
