/*
 * Lets scripts read the engine's Rect and turns it into the fixed-point FRectangle and back.
 * Register has to run before scripts meet a Rect; from then on RectInspector answers their keys
 * from its table, which has no entry for writing.
 */
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>The engine's rectangles in scripts.</summary>
internal static class RectType
{
    public static void Register()
    {
        ScriptInspectors.Register<Rect>(static rect => new RectInspector(rect));
        // Both kinds are made from a corner and a size, not from two corners: x 1 with width 3
        // reaches to 4.
        ScriptConvert.RegisterExact<Rect, FRectangle>(
            static area => new(Fixed(area.X), Fixed(area.Y), Fixed(area.Width), Fixed(area.Height)));
        ScriptConvert.RegisterExact<FRectangle, Rect>(
            static area => new(area.x.ToFloat(), area.y.ToFloat(), area.w.ToFloat(), area.h.ToFloat()));
    }

    private static FixedPointNumber Fixed(float number) => FixedPointNumber.Create(number);
}

public sealed class RectInspector(Rect rect) : Inspector<Rect>(rect)
{
    /// <summary>
    /// The keys "position" and "min" are two names for the same corner.
    /// </summary>
    private static readonly ScriptMembers<RectInspector> _members = new ScriptMembers<RectInspector>()
        .Value("x", it => it.Value.X)
        .Value("y", it => it.Value.Y)
        .Value("width", it => it.Value.Width)
        .Value("height", it => it.Value.Height)
        .Value("x_min", it => it.Value.Min.X)
        .Value("x_max", it => it.Value.Max.X)
        .Value("y_min", it => it.Value.Min.Y)
        .Value("y_max", it => it.Value.Max.Y)
        .Value("position", it => it.Value.Min)
        .Value("size", it => it.Value.Size)
        .Value("min", it => it.Value.Min)
        .Value("max", it => it.Value.Max)
        .Value("center", it => it.Value.Centre);

    protected override ScriptMembers Members => _members;
}
