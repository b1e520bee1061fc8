namespace CV.Core;

/// <summary>The components of a vector, as they are at each read, also several at once and in any order: <c>v.zyx</c>.</summary>
public sealed class IVector3Inspector(IVector3 vector) : Inspector<IVector3>(vector)
{
    private static readonly ScriptMembers<IVector3Inspector> _members = new ScriptMembers<IVector3Inspector>()
        .Value("x", it => it.Value.x)
        .Value("y", it => it.Value.y)
        .Value("z", it => it.Value.z)
        .Value("magnitude", it => it.Vector.Magnitude())
        .Value("sqr_magnitude", it => it.Vector.SqrMagnitude())
        .Value("normalized", it => it.Vector.Normalize())
        .Function("with_x", it => it.WithX)
        .Function("with_y", it => it.WithY)
        .Function("with_z", it => it.WithZ)
        .Function("rotate_around_y", it => it.RotateAroundY);

    protected override ScriptMembers Members => _members;

    private FVector3 Vector => Value.ToFVector3();

    public FVector3 WithX(FixedPointNumber x) => Vector with { x = x };

    public FVector3 WithY(FixedPointNumber y) => Vector with { y = y };

    public FVector3 WithZ(FixedPointNumber z) => Vector with { z = z };

    public FVector3 RotateAroundY(FixedPointNumber radians)
    {
        FVector3 vector = Vector;
        FixedPointNumber sin = FixedPointNumber.Sin(radians), cos = FixedPointNumber.Cos(radians);
        return vector with { x = vector.x * cos + vector.z * sin, z = -vector.x * sin + vector.z * cos };
    }

    protected override bool TryGet(object? key_, out object? result_) =>
        FVector2Inspector.TrySwizzle(key_, Value.x, Value.y, Value.z, out result_);
}
