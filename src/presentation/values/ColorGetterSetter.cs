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
