/*
 * Gives scripts a native colour, read and written through two delegates, whose channels, hue,
 * saturation and value can also be bound singly. A key is looked up in the member table, which
 * makes a float value by Part. Reading that value takes one number out of the current colour, and
 * writing it puts a changed copy of the whole colour through Set. The byte version only wraps the
 * delegates in conversions and inherits the rest.
 */
using System;
using CV.Core;
using Stage;

namespace CV.Praxel;

public class ColorGetterSetter(Func<Colour> get, Action<Colour> set, string? scope = null, bool strictSet = true)
    : PartedGetterSetter<Colour>(get, set, scope, strictSet)
{
    /// <summary>
    /// A write starts from the colour as it is at that moment, so setting r keeps a g that was
    /// changed elsewhere since r was handed out.
    /// </summary>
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
public class Color32GetterSetter(Func<Colour32> get, Action<Colour32> set, string? scope = null, bool strictSet = true)
    : ColorGetterSetter(() => get().ToColor(), color => set(color.ToColor32()), scope, strictSet), IValue<Colour32>, IValue
{
    /// <summary>
    /// Hides the inherited Get: through a ColorGetterSetter reference the same object still answers
    /// with a Colour.
    /// </summary>
    public new Colour32 Get() => base.Get().ToColor32();

    public void Set(Colour32 value) => base.Set(value.ToColor());

    /// <summary>
    /// Untyped callers get bytes too, not the Colour of the base class.
    /// </summary>
    object? IGettable.Get() => Get();

    void ISettable.Set(object? value) => Set(ScriptConvert.Convert<Colour32>(value));
}
