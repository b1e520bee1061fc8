/*
 * Makes the engine's boxes usable in scripts. Register ties the type to its inspector and defines
 * the sum; after that BoundsInspector answers the keys. Numbers are turned at the border: the
 * engine's vectors leave as fixed-point ones, and points from scripts are turned back before they
 * reach the box.
 */
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>Boxes in scripts. The sum of two is the box around both.</summary>
internal static class BoundsType
{
    /// <summary>
    /// Has to run before scripts meet a box, since the inspector and the sum are made known here.
    /// </summary>
    public static void Register()
    {
        ScriptInspectors.Register<Bounds>(static bounds => new BoundsInspector(bounds));
        // The gap between the two is taken in: a box from 0 to 1 plus one from 2 to 3 reaches from
        // 0 to 3.
        ScriptMath.Add.Define<Bounds, Bounds>(static (a, b) => a.Including(b));
    }
}

/// <summary>A box in the world. What scripts read of it are fixed-point numbers; its functions give new boxes.</summary>
public sealed class BoundsInspector(Bounds bounds) : Inspector<Bounds>(bounds)
{
    private static readonly ScriptMembers<BoundsInspector> _members = new ScriptMembers<BoundsInspector>()
        .Value("center", it => new FVector3(it.Value.Centre))
        .Value("extents", it => new FVector3(it.Value.Extents))
        .Value("min", it => new FVector3(it.Value.Min))
        .Value("max", it => new FVector3(it.Value.Max))
        .Value("size", it => new FVector3(it.Value.Size))
        .Function("encapsulate", it => it.Encapsulate)
        .Function("encapsulate_point", it => it.EncapsulatePoint)
        .Function("intersects", it => it.Intersects)
        .Function("sqr_dist", it => it.SqrDistance);

    protected override ScriptMembers Members => _members;

    public Bounds Encapsulate(Bounds bounds) => Value.Including(bounds);

    public Bounds EncapsulatePoint(IVector3 point) => Value.Including(point.ToFVector3().ToVector3());

    public bool Intersects(Bounds bounds) => Value.Touches(bounds);

    /// <summary>
    /// Squared, so compare it with a squared radius: for a reach of 3, test against 9.
    /// </summary>
    public FixedPointNumber SqrDistance(IVector3 point) =>
        FixedPointNumber.Create(Value.SquaredDistance(point.ToFVector3().ToVector3()));
}
