/*
 * Tests a number made from a base, a list of modifiers and optional bounds. Adding or removing a
 * modifier, or changing the base, an operand or a bound, marks the value dirty and is announced;
 * the number is worked out at the next read. Ear therefore records null, because no new result is
 * known at that moment. Other tests cover the transient mode, modifiers that refer to the value
 * itself, failing computations and saving.
 */
using System;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class ModifiedValueTests
{
    private static ModifiedValue<long> Number(long value) => new(value, "SIM");

    [Fact]
    public void The_value_is_computed_when_it_is_read_after_a_change()
    {
        VarValue<long> basis = new(10, null), max = new(100, null), operand = new(5, null);
        var value = new ModifiedValue<long>(basis, null, max, "SIM");
        Assert.Equal(10L, value.Get());
        var heard = new Ear(value);
        value.Add(operand, null, 0, "plus", null);
        // The tuple is evaluated from left to right: dirty after Add, then 10 + 5 = 15, then clean
        // because of that read.
        Assert.Equal((true, 15L, false), (value.IsDirty, value.Get(), value.IsDirty));
        // Three changes without a read between them are all announced. The read then gives 20 + 6
        // = 26, cut to 22. Together with Add and Remove that makes five; the operand is no longer
        // followed after its modifier is removed.
        operand.Set(6);
        basis.Set(20);
        max.Set(22);
        Assert.Equal(22L, value.Get());
        value.Modifiers.Remove("plus");
        operand.Set(7);
        Assert.Equal(20L, value.Get());
        Assert.Equal([null, null, null, null, null], heard);
    }

    /// <summary>
    /// 7 / 2 is cut to 3, and 100 - 150 is raised to the minimum 0. With a minimum of 50 above a
    /// maximum of 20, the maximum wins.
    /// </summary>
    [Fact]
    public void Integers_and_bounds()
    {
        ModifiedValue<long> half = Number(7), low = new(100, 0, 100, null, null, null, null), crossed = new(0, 50, 20, null, null, null, null);
        half.Div(2L, null, 0, null, null);
        low.Sub(150L, null, 0, null, null);
        Assert.Equal((3L, 0L, 20L), (half.Get(), low.Get(), crossed.Get()));
        var bindable = new VarValue<long>();
        // A constant and a bindable for the same part exclude each other, and a base has to come
        // from one of the two.
        Rows.Fail(
            ("ArgumentException", () => new ModifiedValue<long>(1, null, null, bindable, null, null, null)),
            ("ArgumentException", () => new ModifiedValue<long>(1, 1, null, null, bindable, null, null)),
            ("ArgumentNullException baseValue_ OR baseBindable_", () => new ModifiedValue<long>(null!, null, null, null)));
    }

    [Fact]
    public void While_transient_a_value_takes_its_operands_as_they_are()
    {
        var operand = new VarValue<long>(3, null);
        ModifiedValue<long> value = Number(0);
        // Must be set before Add: the operand is then taken as 3, and its later change to 4 does
        // not reach the result.
        value.Transient = true;
        value.Add(operand, null, 0, null, null);
        operand.Set(4);
        Assert.Equal(3L, value.Get());
    }

    [Fact]
    public void A_value_can_be_changed_by_itself()
    {
        ModifiedValue<long> power = Number(4);
        // The value as its own operand stands for the result so far, not for the base: 4 + 4 = 8,
        // then 8 + 8 = 16. Reading the base both times would give 12.
        power.Add(power, null, 0, null, null);
        power.Add(power, null, 0, null, null);
        Assert.Equal(16L, power.Get());
    }

    [Fact]
    public void A_division_by_zero_fails_until_its_modifier_is_gone()
    {
        var fraction = new ModifiedValue<FixedPointNumber>((FixedPointNumber)6, null);
        ModifiedValue<long> whole = Number(6);
        foreach (IModifiedValue value in new IModifiedValue[] { fraction, whole })
        {
            value.Div(0L, null, 0, "div", null);
            Assert.StartsWith("Operator Error", Assert.ThrowsAny<InvalidOperationException>(value.Get).Message);
            // Reading again must fail again; a failed computation may not pass for a finished one.
            // Removing the modifier brings back the 6.
            Assert.ThrowsAny<InvalidOperationException>(value.Get);
            value.Modifiers.Remove("div");
            Assert.Equal("6", value.Get()!.ToString());
        }
    }

    [Fact]
    public void Modifiers_are_what_is_saved()
    {
        ModifiedValue<long> saved = Number(10), read = Number(1);
        // Without modifiers there is still success, with null as the payload.
        Assert.True(saved.GetPayload(out object? payload, false));
        Assert.Null(payload);
        saved.Add(5L, null, 0, null, null);
        saved.GetPayload(out payload, false);

        read.Set(0L, null, 0, null, null);
        ModifierList old = read.Modifiers;
        Assert.Equal(0L, read.Get());
        // The loaded modifier replaces the Set and is applied to the reader's own base: 1 + 5 = 6.
        // The base 10 of the saved value is not carried over. Loading null afterwards leaves this
        // as it is.
        read.SetPayload(payload);
        read.SetPayload(null);
        Assert.Equal(6L, read.Get());
        var heard = new Ear(read);
        // Removing with null empties a list. The two removals, on the list held before loading and
        // on the current one, give one announcement in all, and the base 1 remains.
        old.Remove(null);
        read.Modifiers.Remove(null);
        Assert.Equal((1L, 1), (read.Get(), heard.Count));
        Rows.AreEqual(
            (1L, read.ScriptGet("value")), (false, read.ScriptGet("is_dirty")), ("SIM", read.ScriptGet("scope")),
            (read.Modifiers, read.ScriptGet("modifiers")));
    }
}
