using System;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <summary>
/// A colour whose channels, hue, saturation and value are values of their own. Setting one of them brings the others in line and is one
/// change of the colour.
/// </summary>
public class ScriptColor : BindableValue<CVColor>, IScriptInspectable
{
    private static readonly ScriptMembers<ScriptColor> _members = new ScriptMembers<ScriptColor>(CommonMembers)
        .Value("r", it => it.r)
        .Value("g", it => it.g)
        .Value("b", it => it.b)
        .Value("h", it => it.h)
        .Value("s", it => it.s)
        .Value("v", it => it.v)
        .Value("a", it => it.a);

    private CVColor _color;
    private bool _updating;

    public ScriptColor() : this(CVColor.white)
    {
    }

    public ScriptColor(CVColor color, string? scope = null)
    {
        _color = color;
        CVColor.RGBtoHSV(color, out FixedPointNumber hue, out FixedPointNumber saturation, out FixedPointNumber value);
        (r, g, b, a) = (new(color.r, scope), new(color.g, scope), new(color.b, scope), new(color.a, scope));
        (h, s, v) = (new(hue, scope), new(saturation, scope), new(value, scope));
        foreach (VarValue<FixedPointNumber> channel in (VarValue<FixedPointNumber>[])[r, g, b]) channel.OnChange.Add(UpdateHSV);
        foreach (VarValue<FixedPointNumber> part in (VarValue<FixedPointNumber>[])[h, s, v]) part.OnChange.Add(UpdateRGB);
        a.OnChange.Add(UpdateAlpha);
        base.Scope = scope;
    }

    public VarValue<FixedPointNumber> r { get; }
    public VarValue<FixedPointNumber> g { get; }
    public VarValue<FixedPointNumber> b { get; }

    /// <summary>In degrees.</summary>
    public VarValue<FixedPointNumber> h { get; }

    public VarValue<FixedPointNumber> s { get; }
    public VarValue<FixedPointNumber> v { get; }
    public VarValue<FixedPointNumber> a { get; }

    public override string? Scope
    {
        get => base.Scope;
        set => base.Scope = r.Scope = g.Scope = b.Scope = h.Scope = s.Scope = v.Scope = a.Scope = value;
    }

    public override CVColor Get() => _color;

    /// <summary>Tells of each channel that changes, with the colour as it is by then.</summary>
    public override void Set(CVColor color)
    {
        r.Set(color.r);
        g.Set(color.g);
        b.Set(color.b);
        a.Set(color.a);
    }

    public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);

    private void UpdateHSV()
    {
        if (_updating) return;
        CVColor.RGBtoHSV(r.Get(), g.Get(), b.Get(), out FixedPointNumber hue, out FixedPointNumber saturation, out FixedPointNumber value);
        Follow((h, hue), (s, saturation), (v, value));
    }

    private void UpdateRGB()
    {
        if (_updating) return;
        CVColor.HSVtoRGB(h.Get(), s.Get(), v.Get(), out FixedPointNumber red, out FixedPointNumber green, out FixedPointNumber blue);
        Follow((r, red), (g, green), (b, blue));
    }

    private void UpdateAlpha()
    {
        if (!_updating) Follow();
    }

    /// <summary>Brings other parts in line with the one that changed. An error of their listeners mustn't leave the colour deaf.</summary>
    private void Follow(params ReadOnlySpan<(VarValue<FixedPointNumber> Part, FixedPointNumber Value)> parts)
    {
        _updating = true;
        try
        {
            foreach ((VarValue<FixedPointNumber> part, FixedPointNumber value) in parts) part.Set(value);
        }
        finally
        {
            _color = new CVColor(r.Get(), g.Get(), b.Get(), a.Get());
            _updating = false;
        }
        OnChange.Invoke();
    }
}

/// <summary>A colour by its hue in degrees, saturation, value and alpha.</summary>
public record struct HSVA
{
    public float h, s, v, a;

    public HSVA(float h, float s, float v, float a) => (this.h, this.s, this.v, this.a) = (h, s, v, a);

    public HSVA(Colour color)
    {
        ColorUtils.RGBtoHSV(color.R, color.G, color.B, out h, out s, out v);
        a = color.A;
    }

    public HSVA(Colour32 color) : this((Colour)color)
    {
    }
}
