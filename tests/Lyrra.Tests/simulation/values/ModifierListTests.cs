/*
 * Tests the list that turns an input into a result by applying modifiers one after another. Modify
 * walks them from low to high priority, while Add, Remove and Set change the list and announce it.
 * The list also follows operands that can change and tokens that take a modifier out when they
 * fire. The tests compare the result of Modify with the number of announcements, so that a
 * modifier that is gone but still followed would show up.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static CV.Ivra.ValueModifier;

namespace Lyrra.Tests.Simulation;

public class ModifierListTests
{
    [Fact]
    public void Modifiers_apply_by_priority_and_then_in_the_order_of_their_coming()
    {
        (long Input, object Expected, (Ops Op, object Operand, int Priority)[] Modifiers)[] rows =
        [
            (3, 15L, [(Ops.Set, 10L, 0), (Ops.Add, 5L, 1)]),
            (3, 10L, [(Ops.Set, 10L, 0), (Ops.Add, 5L, -1)]),
            (10, 30L, [(Ops.Mul, 2L, 1), (Ops.Add, 5L, 0)]),
            (10, 25L, [(Ops.Mul, 2L, 0), (Ops.Add, 5L, 0)]),
            (5, (FixedPointNumber)5, [(Ops.Div, 2L, 0), (Ops.Mul, 2L, 0)]),
            (5, 2L, [(Ops.Sub, new VarValue<long>(3, null), 0)]),
            (5, 5L, []),
        ];
        foreach ((long input, object expected, var modifiers) in rows)
        {
            var list = new ModifierList();
            foreach ((Ops op, object operand, int priority) in modifiers) list.Add(new ValueModifier(op, operand), priority);
            // Fractions survive between modifiers: 5 / 2 * 2 is 5 as a fixed point number, not 4.
            // An empty list returns its input.
            Assert.Equal(expected, list.Modify(input));
        }
    }

    [Fact]
    public void A_change_of_the_list_or_of_an_operand_is_announced()
    {
        var operand = new VarValue<long>(1, null);
        var list = new ModifierList();
        var heard = new Ear(list);
        // Ids need not be unique or present. The five additions are announced without a previous
        // value, the operand's change with its 1.
        foreach (string? id in new[] { "a", "b", "a", null }) list.Add(new ValueModifier(Ops.Add, 1L), 0, id);
        list.Add(new ValueModifier(Ops.Add, operand), 0, "operand");
        operand.Set(2);
        Assert.Equal([null, null, null, null, null, 1L], heard);

        // An unknown id is silent, while "a" takes out two modifiers with a single announcement.
        // What remains is 1 + 1 + 2 = 4.
        list.Remove("none");
        list.Remove("a");
        Assert.Equal((7, 4L), (heard.Count, list.Modify(0L)));
        // Null is not matched against missing ids but clears the whole list, including "b" and
        // "operand". The operand is released too, so its change to 3 is not heard.
        list.Remove(null);
        operand.Set(3);
        Assert.Equal((8, 0L), (heard.Count, list.Modify(0L)));
        Rows.Fail(("ArgumentNullException modifier_", () => list.Add(null!)));
    }

    [Fact]
    public void A_modifier_leaves_when_its_token_fires()
    {
        foreach (ICallbackToken token in new ICallbackToken[] { new CallbackToken(), new SerializableCallbackToken() })
        {
            var operand = new VarValue<long>(2, null);
            // The transient list subscribes to neither token nor operand: its modifier stays when
            // the token fires and nothing is announced. Modify still reads the operand directly
            // and gives 3. The ordinary list loses the modifier with one announcement and is deaf
            // to the operand afterwards.
            ModifierList list = new(), transient = new() { Transient = true };
            foreach (ModifierList target in new[] { list, transient }) target.Add(new ValueModifier(Ops.Add, operand), 0, "id", token);
            Ear heard = new(list), heardTransient = new(transient);
            token.Invoke();
            operand.Set(3);
            Assert.Equal((0L, 3L, 1, 0), (list.Modify(0L), transient.Modify(0L), heard.Count, heardTransient.Count));
        }
    }

    [Fact]
    public void A_list_takes_the_modifiers_of_another()
    {
        var token = new SerializableCallbackToken();
        ModifierList source = new(), list = new();
        source.Add(new ValueModifier(Ops.Add, 1L), 1, "one", token);
        source.Add(new ValueModifier(Ops.Set, 5L));
        list.Add(new ValueModifier(Ops.Add, 100L));
        var heard = new Ear(list);
        // Set replaces the 100 instead of adding to it, and the copied priorities still count: Set
        // to 5, then Add 1, gives 6.
        list.Set(source);
        // Taking over itself must not empty the list before it has been copied.
        list.Set(list);
        Assert.Equal((6L, 2), (list.Modify(0L), heard.Count));
        // The token is copied along with its modifier, so firing it takes the Add out of both
        // lists.
        token.Invoke();
        Assert.Equal((5L, 5L), (list.Modify(0L), source.Modify(0L)));
    }

    [Fact]
    public void A_saved_list_still_loses_its_modifiers_when_their_tokens_fire()
    {
        var token = new SerializableCallbackToken();
        var hp = new VarValue<long>(7, null);
        var list = new ModifierList();
        // The Version serves as an instigator that cannot be saved; it comes back as null without
        // spoiling the rest of the modifier.
        list.Add(new ValueModifier(Ops.Add, hp, new Version()), 0, "hp");
        list.Add(new ValueModifier(Ops.Mul, 2L), -3, null, token);
        // List and token go into one graph, so that the loaded list refers to the very token that
        // is loaded beside it.
        byte[]? saved = CVSerializer.Serialize(new List<object?> { list, token }, SerializableTypes.Instance);
        var read = CVDeserializer.Deserialize<List<object?>>(saved, SerializableTypes.Instance)!;

        var loaded = (ModifierList)read[0]!;
        var heard = new Ear(loaded);
        object? entry = loaded.ScriptGet("modifiers").ScriptGet("last");
        // The multiplication comes first because of its priority -3: 3 * 2 + 7 = 13. The loaded
        // operand is the plain number 7, whereas the list that was saved still holds hp itself.
        Rows.AreEqual(
            (13L, loaded.Modify(3L)),
            ("hp", entry.ScriptGet("id")),
            (7L, entry.ScriptGet("modifier").ScriptGet("value")),
            (Ops.Add, entry.ScriptGet("modifier").ScriptGet("op")),
            (null, entry.ScriptGet("modifier").ScriptGet("instigator")),
            (-3, loaded.ScriptGet("first").ScriptGet("priority")),
            (hp, list.GetModifiers().Last().ScriptGet("value")));
        ((ICallbackToken)read[1]!).Invoke();
        // The fired token removes the multiplication, which leaves 3 + 7 = 10.
        Assert.Equal((10L, 1), (loaded.Modify(3L), heard.Count));
    }
}
