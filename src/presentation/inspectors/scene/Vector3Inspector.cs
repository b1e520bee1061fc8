/*
 * Gives scripts the components and lengths of engine vectors by name. Keys outside the member
 * tables reach TryGet, and both inspectors pass them to TrySwizzle, which builds a new vector from
 * the letters.
 */
using System.Numerics;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>The components of an engine vector, also several at once and in any order: <c>v.zyx</c>.</summary>
public sealed class Vector3Inspector(Vector3 vector) : Inspector<Vector3>(vector)
{
    private static readonly ScriptMembers<Vector3Inspector> _members = new ScriptMembers<Vector3Inspector>()
        .Value("magnitude", it => it.Value.Length())
        .Value("normalized", it => it.Value.Normalized())
        .Value("sqr_magnitude", it => it.Value.LengthSquared())
        .Value("x", it => it.Value.X)
        .Value("y", it => it.Value.Y)
        .Value("z", it => it.Value.Z);

    protected override ScriptMembers Members => _members;

    protected override bool TryGet(object? key_, out object? result_) => TrySwizzle(key_, Value.X, Value.Y, Value.Z, out result_);

    /// <summary>Two letters give a vector in the plane, three one in space.</summary>
    internal static bool TrySwizzle(object? key_, float x_, float y_, float? z_, out object? result_)
    {
        // Set first, so that a failed lookup also leaves a defined result.
        result_ = null;
        // A key that isn't a string is passed as null. Swizzle overwrites the three parameters,
        // which are this method's own copies.
        if (!CV.Core.Vector.Swizzle(key_ as string, ref x_, ref y_, ref z_)) return false;
        // Whether z is still set after the swizzle picks the type: "zyx" of (1, 2, 3) gives the
        // Vector3 (3, 2, 1), "yx" the Vector2 (2, 1).
        result_ = z_ is { } z ? new Vector3(x_, y_, z) : new Vector2(x_, y_);
        return true;
    }
}

/// <summary>As <see cref="Vector3Inspector"/>.</summary>
public sealed class Vector2Inspector(Vector2 vector) : Inspector<Vector2>(vector)
{
    private static readonly ScriptMembers<Vector2Inspector> _members = new ScriptMembers<Vector2Inspector>()
        .Value("magnitude", it => it.Value.Length())
        .Value("normalized", it => it.Value.Normalized())
        .Value("sqr_magnitude", it => it.Value.LengthSquared())
        .Value("x", it => it.Value.X)
        .Value("y", it => it.Value.Y);

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// Passes null for z, as a plane vector has none to offer.
    /// </summary>
    protected override bool TryGet(object? key_, out object? result_) =>
        Vector3Inspector.TrySwizzle(key_, Value.X, Value.Y, null, out result_);
}
