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

    public ScriptRectangle(FRectangle rect)
        : this(Value.Create(rect.x), Value.Create(rect.y), Value.Create(rect.w), Value.Create(rect.h))
    {
    }

    public ScriptRectangle(
        IBindableValue<FixedPointNumber>? x, IBindableValue<FixedPointNumber>? y,
        IBindableValue<FixedPointNumber>? w, IBindableValue<FixedPointNumber>? h) : base(x, y, w, h)
    {
    }

    public IBindableValue<FixedPointNumber> w => this[2];

    public IBindableValue<FixedPointNumber> h => this[3];

    FixedPointNumber IRectangle.x => x.Get();

    FixedPointNumber IRectangle.y => y.Get();

    FixedPointNumber IRectangle.w => w.Get();

    FixedPointNumber IRectangle.h => h.Get();

    public override FRectangle Get() => new(x.Get(), y.Get(), w.Get(), h.Get());

    public override void Set(FRectangle rect)
    {
        x.Set(rect.x);
        y.Set(rect.y);
        w.Set(rect.w);
        h.Set(rect.h);
    }

    public FRectangle ToFRectangle() => Get();

    /// <summary>Beside the parts, all that scripts read of other rectangles. Those views hold what they saw, so each lookup has its own.</summary>
    public override bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || new IRectangleInspector(this).ScriptTryGet(key, out result);
}
