/*
 * Presents two separately bindable numbers as one vector. Get assembles the vector from the
 * components at each call, and Set writes through to them, so change events come from the
 * components, which the base class follows.
 */
using CV.Core;

namespace CV.Ivra;

/// <inheritdoc/>
public class ScriptVector2 : ScriptVector<FVector2>, IVector2
{
    private static readonly ScriptMembers<ScriptVector2> _members = new ScriptMembers<ScriptVector2>(CommonMembers)
        .Value("x", vector => vector.x)
        .Value("y", vector => vector.y);

    public ScriptVector2() : this(null, null)
    {
    }

    public ScriptVector2(IVector2 vector) : this(Value.Create(vector.x), Value.Create(vector.y))
    {
    }

    /// <summary>
    /// Components that are passed in are used themselves, so the caller's later changes to them
    /// change this vector.
    /// </summary>
    public ScriptVector2(IBindableValue<FixedPointNumber>? x, IBindableValue<FixedPointNumber>? y) : base(x, y)
    {
    }

    FixedPointNumber IVector2.x => x.Get();

    FixedPointNumber IVector2.y => y.Get();

    public override FVector2 Get() => new(x.Get(), y.Get());

    public override void Set(FVector2 vector)
    {
        // Listeners of x may run before y is written: going from (1, 2) to (3, 4), they can read
        // (3, 2).
        x.Set(vector.x);
        y.Set(vector.y);
    }

    public IVector2 Add(IVector2 v) => Get() + v.ToFVector2();

    public IVector2 Sub(IVector2 v) => Get() - v.ToFVector2();

    public FVector2 ToFVector2() => Get();

    public override bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);
}
