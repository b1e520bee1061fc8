/*
 * Tests a wrapper that forwards to an inner value as long as a check holds and otherwise falls
 * back to a default. The check is a delegate over a local variable, which the first test flips to
 * see the wrapper go dead and come back. Plain serves as an inner value with neither changes nor
 * scope.
 */
using System;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class CheckedValueTests
{
    [Fact]
    public void A_value_that_lost_its_ground_reads_its_default_and_drops_what_is_written()
    {
        bool alive = true;
        var inner = new VarValue<long>(1, "UX");
        var value = new CheckedValue<long>(() => alive, inner, -1);
        value.Set(2);
        Assert.Equal((2L, "UX", inner.OnChange), (value.Get(), value.Scope, value.OnChange));
        Assert.True(value.ScriptTryGet("value", out _));

        alive = false;
        var heard = new Ear(inner);
        // The write, the scope and the dependency are dropped while the check fails. Once it holds
        // again, the inner value still reads 2 and has announced nothing.
        value.Set(3);
        value.Scope = "SHARED";
        value.AddDependency(inner);
        Assert.Equal((-1L, "UX", null), (value.Get(), value.Scope, value.OnChange));
        Assert.False(value.ScriptTryGet("value", out _));
        // The conversion to long happens even when the result would be dropped, so a text that is
        // no number is still an error.
        Assert.Throws<InvalidOperationException>(() => ((ISettable)value).Set("many"));

        alive = true;
        Assert.Equal((2L, "UX"), (value.Get(), value.Scope));
        Assert.Empty(heard);
        // This constructor accepts null as its first argument and then reads the default of the
        // type: 0, although inner holds 2.
        Assert.Equal(0, new CheckedValue<long>(null, inner).Get());
    }

    [Fact]
    public void A_text_of_the_engine_names_a_value()
    {
        var values = new ValueCollection();
        values.Add("lamp", new VarValue<long>(4, "SIM"));
        // The key is a wrapper around "lamp" and has to be unwrapped to its text before the lookup
        // can find the entry.
        Assert.True(values.ScriptTryGet(new CheckedValue<string>(() => true, new VarValue<string>("lamp", "UX"), ""), out object? price));
        Assert.Equal(4L, price.UnwrapGettable());
    }

    [Fact]
    public void The_check_is_only_asked_about_what_the_value_can_do()
    {
        // The check throws when asked, which exposes needless calls. Plain has no OnChange and no
        // Scope, so these members must answer without it, while Get has to ask.
        var value = new CheckedValue<int>(() => throw new NotSupportedException(), new Plain(), 0);
        value.AddDependency(value);
        value.Scope = "UX";
        Assert.Equal((null, null), (value.OnChange, value.Scope));
        Assert.Throws<NotSupportedException>(() => value.Get());
        Rows.Fail(
            ("ArgumentNullException check_", () => new CheckedValue<int>(null!, null!, 0)),
            ("ArgumentNullException value_", () => new CheckedValue<int>(() => true, null!, 0)));
    }

    private sealed class Plain : IValue<int>
    {
        public int Get() => 1;

        object IGettable.Get() => Get();

        public void Set(int value)
        {
        }
    }
}
