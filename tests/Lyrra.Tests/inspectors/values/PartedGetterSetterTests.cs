using System.Collections.Generic;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class PartedGetterSetterTests
{
    private readonly List<string> _heard = [];
    private Colour _colour = new(1, 0, 0, 0.5f);
    private Vector3 _place = new(1, 2, 3);

    [Fact]
    public void Parts_write_the_whole_and_both_tell_what_they_were()
    {
        var place = new Vector3GetterSetter(() => _place, value => _place = value, "UX");
        var x = (GetterSetter<float>)place.ScriptGet("x")!;
        place.OnChange.Add<Vector3>(Hear);
        x.OnChange.Add<float>(Hear);
        x.Set(1);
        x.Set(5);
        place.Set(Vector3.Zero);
        Assert.Equal(["<1, 2, 3>", "1", "<5, 2, 3>"], _heard);
        Assert.Same(x, place.ScriptGet("x"));
        Rows.AreEqual(
            ("UX", place.ScriptGet("scope")), (place.OnChange, place.ScriptGet("on_change")),
            (false, place.ScriptTryGet("w", out _)));

        place.Scope = "SHARED";
        Assert.Equal("SHARED", x.Scope);
    }

    [Theory]
    [InlineData("r", 0.25f, "(0.25, 0, 0, 0.5)")]
    [InlineData("a", 1.5f, "(1, 0, 0, 1.5)")]
    [InlineData("h", 120, "(0, 1, 0, 0.5)")]
    [InlineData("h", 360, "(1, 0, 1, 0.5)")]
    [InlineData("s", 0.5f, "(1, 0.5, 0.5, 0.5)")]
    [InlineData("v", 0, "(0, 0, 0, 0.5)")]
    public void Colours_are_set_part_by_part(string part, float value, string result)
    {
        var colour = new ColorGetterSetter(() => _colour, set => _colour = set, "UX");
        Assert.True(colour.ScriptSet(part, value));
        Assert.Equal(result, _colour.ToString());
        Assert.False(colour.ScriptTryGet("red", out _));
    }

    [Fact]
    public void Bytes_are_cut_off_and_wrap_around()
    {
        Colour32 bytes = new(10, 20, 30);
        var colour = new Color32GetterSetter(() => bytes, set => bytes = set, "UX");
        colour.ScriptSet("r", 0.5f);
        colour.ScriptSet("g", 1.01f);
        Assert.Equal(new Colour32(127, 1, 30), bytes);
        Assert.Equal(bytes, ((IGettable)colour).Get());
        colour.Set(new Colour32(1, 2, 3, 4));
        Assert.Equal(new Colour32(1, 2, 3, 4), bytes);
    }

    [Fact]
    public void Copies_of_colours_with_another_part()
    {
        Colour32 red = new(255, 0, 0, 10);
        Rows.AreEqual(
            (new Colour32(255, 127, 0, 10), red.WithG(0.5f)), (new Colour32(255, 0, 0, 0), red.WithA(1.004f)),
            (new Colour32(0, 255, 0, 10), red.WithH(120)), (new Colour32(0, 0, 0, 10), red.WithV(0)),
            (new HSVA(300, 1, 1, 1), new HSVA(0, 1, 1, 1).WithB(1)), (new HSVA(0, 1, 1, 2), new HSVA(0, 1, 1, 1).WithA(2)));
    }

    [Fact]
    public void A_trace_of_blue_in_red_does_not_turn_it_into_magenta()
    {
        Colour red = new(1, 0, 1e-7f);
        Rows.AreEqual((0f, red.ToHSVA().h), (new Colour(1, 0.5f, 0.5f), red.WithS(0.5f)), (330f, new Colour(1, 0, 0.5f).ToHSVA().h));
    }

    [Fact]
    public void A_value_that_is_not_strict_announces_every_write()
    {
        var colour = new ColorGetterSetter(() => _colour, set => _colour = set, "UX", false);
        colour.OnChange.Add(() => _heard.Add("whole"));
        colour.ScriptSet("r", 1);
        Assert.Equal(["whole"], _heard);
    }

    private void Hear<T>(T old) => _heard.Add($"{old}");
}
