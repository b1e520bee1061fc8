/*
 * Presents three separately bindable numbers as one vector, read from the components at each Get
 * and written to them one by one in Set. Script lookups go to the components first and then to an
 * inspector that is made on demand and kept.
 */
using CV.Core;

namespace CV.Ivra;

/// <inheritdoc/>
public class ScriptVector3 : ScriptVector<FVector3>, IVector3
{
    private static readonly ScriptMembers<ScriptVector3> _members = new ScriptMembers<ScriptVector3>(CommonMembers)
        .Value("x", vector => vector.x)
        .Value("y", vector => vector.y)
        .Value("z", vector => vector.z);

    private IVector3Inspector? _cachedInspector;

    public ScriptVector3() : this(null, null, null)
    {
    }

    /// <summary>
    /// The three numbers are read once into new components, so later changes of the given vector do
    /// not arrive here.
    /// </summary>
    public ScriptVector3(IVector3 vector) : this(Value.Create(vector.x), Value.Create(vector.y), Value.Create(vector.z))
    {
    }

    public ScriptVector3(
        IBindableValue<FixedPointNumber>? x, IBindableValue<FixedPointNumber>? y, IBindableValue<FixedPointNumber>? z) : base(x, y, z)
    {
    }

    public IBindableValue<FixedPointNumber> z => this[2];

    /// <summary>
    /// Seen as an IVector3, a component is its current number; on the class itself, x is the
    /// bindable.
    /// </summary>
    FixedPointNumber IVector3.x => x.Get();

    FixedPointNumber IVector3.y => y.Get();

    FixedPointNumber IVector3.z => z.Get();

    public override FVector3 Get() => new(x.Get(), y.Get(), z.Get());

    public override void Set(FVector3 vector)
    {
        x.Set(vector.x);
        y.Set(vector.y);
        z.Set(vector.z);
    }

    /// <summary>
    /// The sum is a new vector; the components stay as they are.
    /// </summary>
    public IVector3 Add(IVector3 v) => Get() + v.ToFVector3();

    public IVector3 Sub(IVector3 v) => Get() - v.ToFVector3();

    public FVector3 ToFVector3() => Get();

    /// <summary>Finds the components, then the members that all vectors have.</summary>
    public override bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || (_cachedInspector ??= new IVector3Inspector(this)).ScriptTryGet(key, out result);
}
