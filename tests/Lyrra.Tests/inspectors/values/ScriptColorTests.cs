using System.Collections.Generic;
using CV.Core;
using CV.Praxel;
using Xunit;
using static Lyrra.Tests.Script.Members;

namespace Lyrra.Tests.Presentation;

public class ScriptColorTests
{
    private readonly List<string> _heard = [];

    [Fact]
    public void Parts_follow_each_other_in_one_change()
    {
        ScriptColor color = new(CVColor.red with { a = FixedPointNumber.OneHalf }, "UX");
        color.OnChange.Add<object?>(old => _heard.Add($"{old}"));
        Assert.Equal(("0.0", "1.0", "1.0", "UX"), (Read(color, "h"), Read(color, "s"), Read(color, "v"), color.h.Scope));
        Assert.True(color.ScriptSet("h", 120));
        Assert.Equal([""], _heard);
        Assert.Equal(CVColor.green with { a = FixedPointNumber.OneHalf }, color.Get());
        Assert.True(color.ScriptSet("a", 1));
        Assert.Equal(("120.0", "0.0", false), (Read(color, "h"), Read(color, "r"), color.ScriptTryGet("x", out _)));
    }

    /// <summary>As where a story fades what changes its hue.</summary>
    [Fact]
    public void Alpha_can_be_set_while_other_parts_follow()
    {
        ScriptColor color = new(CVColor.red);
        color.OnChange.Add(() => _heard.Add(color.Get().HexString));
        color.h.OnChange.Add(() => color.a.Set(FixedPointNumber.Zero));
        color.g.Set(FixedPointNumber.One);
        Assert.Equal(["ffff0000"], _heard);
    }

    [Fact]
    public void A_new_colour_comes_channel_by_channel()
    {
        ScriptColor color = new();
        color.OnChange.Add(() => _heard.Add(color.Get().HexString));
        color.Set(new CVColor(0, 1, 0, 0));
        Assert.Equal(["00ffffff", "00ff00ff", "00ff0000"], _heard);
        color.Scope = "SHARED";
        Assert.Equal("SHARED", color.r.Scope);
    }
}
