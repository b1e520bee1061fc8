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

    public ScriptVector3(IVector3 vector_) : this(Value.Create(vector_.x), Value.Create(vector_.y), Value.Create(vector_.z))
    {
    }

    public ScriptVector3(
        IBindableValue<FixedPointNumber>? x_, IBindableValue<FixedPointNumber>? y_, IBindableValue<FixedPointNumber>? z_) : base(x_, y_, z_)
    {
    }

    public IBindableValue<FixedPointNumber> z => this[2];

    FixedPointNumber IVector3.x => x.Get();

    FixedPointNumber IVector3.y => y.Get();

    FixedPointNumber IVector3.z => z.Get();

    public override FVector3 Get() => new(x.Get(), y.Get(), z.Get());

    public override void Set(FVector3 vector_)
    {
        x.Set(vector_.x);
        y.Set(vector_.y);
        z.Set(vector_.z);
    }

    public IVector3 Add(IVector3 v_) => Get() + v_.ToFVector3();

    public IVector3 Sub(IVector3 v_) => Get() - v_.ToFVector3();

    public FVector3 ToFVector3() => Get();

    /// <summary>Finds the components, then the members that all vectors have.</summary>
    public override bool ScriptTryGet(object? key_, out object? result_) =>
        _members.TryGet(this, key_, out result_) || (_cachedInspector ??= new IVector3Inspector(this)).ScriptTryGet(key_, out result_);
}
