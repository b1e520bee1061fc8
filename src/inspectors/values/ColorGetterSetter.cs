using System;
using CV.Core;
using Stage;

namespace CV.Praxel;

public class ColorGetterSetter(Func<Colour> get_, Action<Colour> set_, string? scope_ = null, bool strictSet_ = true)
    : PartedGetterSetter<Colour>(get_, set_, scope_, strictSet_)
{
    private static readonly ScriptMembers<ColorGetterSetter> _members = new ScriptMembers<ColorGetterSetter>(CommonMembers)
        .Kept("r", it => it.Part(c => c.R, ColorExtensions.WithR))
        .Kept("g", it => it.Part(c => c.G, ColorExtensions.WithG))
        .Kept("b", it => it.Part(c => c.B, ColorExtensions.WithB))
        .Kept("a", it => it.Part(c => c.A, ColorExtensions.WithA))
        .Kept("h", it => it.Part(c => c.ToHSVA().h, ColorExtensions.WithH))
        .Kept("s", it => it.Part(c => c.ToHSVA().s, ColorExtensions.WithS))
        .Kept("v", it => it.Part(c => c.ToHSVA().v, ColorExtensions.WithV));

    protected override ScriptMembers Members => _members;
}

/// <summary>A colour of bytes. Its parts are fractions all the same, and land on the nearest byte below.</summary>
public class Color32GetterSetter(Func<Colour32> get_, Action<Colour32> set_, string? scope_ = null, bool strictSet_ = true)
    : ColorGetterSetter(() => get_().ToColor(), color => set_(color.ToColor32()), scope_, strictSet_), IValue<Colour32>, IValue
{
    public new Colour32 Get() => base.Get().ToColor32();

    public void Set(Colour32 value_) => base.Set(value_.ToColor());

    object? IGettable.Get() => Get();

    void ISettable.Set(object? value_) => Set(ScriptConvert.Convert<Colour32>(value_));
}
