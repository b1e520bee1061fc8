/*
 * Gives scripts the components, length and direction of a plane vector, and leaves combined keys
 * such as "yx" to the swizzling of Vector3Inspector.
 */
using System.Numerics;
using CV.Core;
using Stage;

namespace CV.Praxel;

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
    /// The null stands for the missing third component, so that Swizzle knows the vector has only
    /// two.
    /// </summary>
    protected override bool TryGet(object? key_, out object? result_) =>
        Vector3Inspector.TrySwizzle(key_, Value.X, Value.Y, null, out result_);
}
