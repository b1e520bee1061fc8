namespace CV.Core;

/// <summary>Rectangles in scripts.</summary>
internal static class RectangleType
{
    public static void Register()
    {
        ScriptInspectors.Register<IRectangle>(static rectangle => new IRectangleInspector(rectangle));
        ScriptConvert.RegisterNumberTo(static number => new FRectangle(number, number, number, number));
        ScriptFunctions.Register("vp", ScriptFunctions.Rect);
    }
}

/// <summary>The position and size of a rectangle, as they were when the view was made.</summary>
public sealed class IRectangleInspector(IRectangle rectangle) : Inspector<FRectangle>(rectangle.ToFRectangle())
{
    private static readonly ScriptMembers<IRectangleInspector> _members = new ScriptMembers<IRectangleInspector>()
        .Value("x", it => it.Value.x)
        .Value("y", it => it.Value.y)
        .Value("w", it => it.Value.w)
        .Value("h", it => it.Value.h)
        .Function("with_x", it => it.WithX)
        .Function("with_y", it => it.WithY)
        .Function("with_w", it => it.WithW)
        .Function("with_h", it => it.WithH);

    protected override ScriptMembers Members => _members;

    public FRectangle WithX(FixedPointNumber x) => Value with { x = x };

    public FRectangle WithY(FixedPointNumber y) => Value with { y = y };

    public FRectangle WithW(FixedPointNumber w) => Value with { w = w };

    public FRectangle WithH(FixedPointNumber h) => Value with { h = h };
}

public static partial class ScriptFunctions
{
    public static FRectangle Rect(
        FixedPointNumber x = default, FixedPointNumber y = default, FixedPointNumber w = default, FixedPointNumber h = default) =>
        new(x, y, w, h);
}
