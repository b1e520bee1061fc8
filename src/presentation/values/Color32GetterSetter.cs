using System;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>A colour of bytes. Its parts are fractions all the same, and land on the nearest byte below.</summary>
public class Color32GetterSetter(Func<Colour32> get_, Action<Colour32> set_, string? scope_ = null, bool strictSet_ = true)
    : ColorGetterSetter(() => get_().ToColor(), color => set_(color.ToColor32()), scope_, strictSet_), IValue<Colour32>, IValue
{
    public new Colour32 Get() => base.Get().ToColor32();

    public void Set(Colour32 value_) => base.Set(value_.ToColor());

    object? IGettable.Get() => Get();

    void ISettable.Set(object? value_) => Set(ScriptConvert.Convert<Colour32>(value_));
}
