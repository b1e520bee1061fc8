namespace CV.Core;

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
