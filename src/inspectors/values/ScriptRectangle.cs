using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>A rectangle whose place and size are values of their own. Offered to programs that build on this one.</summary>
public class ScriptRectangle : ScriptVector<FRectangle>, IRectangle
{
    private static readonly ScriptMembers<ScriptRectangle> _members = new ScriptMembers<ScriptRectangle>(CommonMembers)
        .Value("x", it => it.x)
        .Value("y", it => it.y)
        .Value("w", it => it.w)
        .Value("h", it => it.h);

    public ScriptRectangle() : this(FRectangle.Zero)
    {
    }

    public ScriptRectangle(FRectangle rect_)
        : this(Value.Create(rect_.x), Value.Create(rect_.y), Value.Create(rect_.w), Value.Create(rect_.h))
    {
    }

    public ScriptRectangle(
        IBindableValue<FixedPointNumber>? x_, IBindableValue<FixedPointNumber>? y_,
        IBindableValue<FixedPointNumber>? w_, IBindableValue<FixedPointNumber>? h_) : base(x_, y_, w_, h_)
    {
    }

    public IBindableValue<FixedPointNumber> w => this[2];

    public IBindableValue<FixedPointNumber> h => this[3];

    FixedPointNumber IRectangle.x => x.Get();

    FixedPointNumber IRectangle.y => y.Get();

    FixedPointNumber IRectangle.w => w.Get();

    FixedPointNumber IRectangle.h => h.Get();

    public override FRectangle Get() => new(x.Get(), y.Get(), w.Get(), h.Get());

    public override void Set(FRectangle rect_)
    {
        x.Set(rect_.x);
        y.Set(rect_.y);
        w.Set(rect_.w);
        h.Set(rect_.h);
    }

    public FRectangle ToFRectangle() => Get();

    /// <summary>Beside the parts, all that scripts read of other rectangles. Those views hold what they saw, so each lookup has its own.</summary>
    public override bool ScriptTryGet(object? key_, out object? result_) =>
        _members.TryGet(this, key_, out result_) || new IRectangleInspector(this).ScriptTryGet(key_, out result_);
}
