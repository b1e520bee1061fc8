namespace CV.Core;

/// <summary>Colours in scripts.</summary>
internal static class ColorType
{
    public static void Register()
    {
        ScriptInspectors.Register<CVColor>(static color => new CVColorInspector(color));
        ScriptMath.Add.Define<CVColor, CVColor>(static (a, b) => a + b);
        ScriptMath.Sub.Define<CVColor, CVColor>(static (a, b) => a - b);
        ScriptMath.Mul.DefineByNumber<CVColor, FixedPointNumber>(static (color, number) => color * number, symmetric: true);
        ScriptFunctions.Register("rgba", ScriptFunctions.RGBA);
        ScriptFunctions.Register("rgbai", ScriptFunctions.RGBAi, [0, 0, 0, 255]);
        ScriptFunctions.Register("hsva", ScriptFunctions.HSVA);
    }
}

/// <summary>The channels of a colour, and its hue in degrees, saturation and value.</summary>
public sealed class CVColorInspector(CVColor color) : Inspector<CVColor>(color)
{
    private static readonly ScriptMembers<CVColorInspector> _members = new ScriptMembers<CVColorInspector>()
        .Value("r", it => it.Value.r)
        .Value("g", it => it.Value.g)
        .Value("b", it => it.Value.b)
        .Value("a", it => it.Value.a)
        .Value("h", it => it.HSV.x)
        .Value("s", it => it.HSV.y)
        .Value("v", it => it.HSV.z)
        .Value("hex_string", it => it.Value.HexString);

    protected override ScriptMembers Members => _members;

    private FVector3 HSV
    {
        get
        {
            CVColor.RGBtoHSV(Value, out FixedPointNumber h, out FixedPointNumber s, out FixedPointNumber v);
            return new FVector3(h, s, v);
        }
    }
}

public static partial class ScriptFunctions
{
    /// <summary>1 is full, as with <see cref="HSVA"/>. Without alpha, the colour is opaque.</summary>
    public static CVColor RGBA(
        FixedPointNumber r = default, FixedPointNumber g = default, FixedPointNumber b = default, FixedPointNumber? a = null) =>
        new(r, g, b, a ?? FixedPointNumber.One);

    /// <summary>255 is full.</summary>
    public static CVColor RGBAi(int r = 0, int g = 0, int b = 0, int a = 255)
    {
        return new(Channel(r), Channel(g), Channel(b), Channel(a));

        static FixedPointNumber Channel(int value) => value.ToFixedPointNumber() / 255;
    }

    /// <summary>The hue counts degrees.</summary>
    public static CVColor HSVA(
        FixedPointNumber h = default, FixedPointNumber s = default, FixedPointNumber v = default, FixedPointNumber? a = null)
    {
        CVColor.HSVtoRGB(h, s, v, out FixedPointNumber r, out FixedPointNumber g, out FixedPointNumber b);
        return RGBA(r, g, b, a);
    }
}
