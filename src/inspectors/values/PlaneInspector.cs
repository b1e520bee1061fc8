using System.Numerics;
using CV.Core;

namespace CV.Praxel;

/// <summary>A plane in the world.</summary>
public sealed class PlaneInspector(Plane plane) : Inspector<Plane>(plane)
{
    private static readonly ScriptMembers<PlaneInspector> _members = new ScriptMembers<PlaneInspector>()
        .Value("normal", it => it.Value.Normal.ToFVector3())
        .Value("distance", it => FixedPointNumber.Create(it.Value.D))
        .Function("get_side", it => it.GetSide);

    protected override ScriptMembers Members => _members;

    /// <summary>Whether a point lies on the side that the normal points to.</summary>
    public bool GetSide(IVector3 inPoint) => Plane.DotCoordinate(Value, inPoint.ToFVector3().ToVector3()) > 0;
}
