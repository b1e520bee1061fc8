using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Notation;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public class HeldValueTests : EffectTest
{
    /// <summary>Each row has a content, and what a story does with it when it is given as "x".</summary>
    [Fact]
    public void A_value_is_taken_for_what_it_holds()
    {
        Term x = Name("x"), map = Name("map");
        (string Expected, object Content, Func<object?> Act)[] rows =
        [
            ("{\"b\": 2}", "a", () => Change(map, "Sub", x)),
            ("{\"a\": 7}", new Dictionary<object, object?> { ["a"] = 7L }, () => Change(map, "Set", x)),
            ("2", "b", () => ((Expression)map[x]).Evaluate(Scope)),
            ("4", "hp", () => ((Expression)Name("values")[x]).Evaluate(Scope)),
            ("[1, 2]", new object[] { Context.Create().Set("a", 1L), Context.Create().Set("b", 2L) }, () => Import(x)),
            ("[\"a\", \"b\"]", new[] { "a", "b" }, () => new BitfieldSet(new ProtoBitfieldSet { Protos = x }, Scope).PossibleProtos),
        ];
        for (int row = 0; row < rows.Length; row++)
        {
            (string expected, object content, Func<object?> act) = rows[row];
            foreach (object given in new[] { content, new VarValue(content), new ListValue(new[] { new VarValue(content) }, "UX")[0] })
            {
                var values = new ValueCollection();
                values.Add("hp", new VarValue(4L));
                Scope.Set("x", given).Set("values", values)
                    .Set("map", new DictionaryValue(new Dictionary<object, object?> { ["a"] = 1L, ["b"] = 2L }, "UX"));
                Assert.Equal((row, given.GetType(), expected), (row, given.GetType(), ScriptFunctions.Print(act())));
            }
        }
    }

    [Fact]
    public void What_is_removed_may_have_a_value_itself()
    {
        Dictionary<string, IProtoValue> values = new() { ["hp"] = new ProtoVarValue { Name = "hp", Value = Value(5) } };
        var family = new ValueCollectionsByID(new ProtoValueCollectionsByID { Value = Name("hp"), Values = values }, Scope);
        Scope.Set("chosen", new VarValue(family["rat"]));
        Run(new RemoveEffect { Target = Name("chosen") });
        Assert.Equal(0, family.Count);
    }

    private object? Import(Term scopes)
    {
        object? seen = null;
        Run(new WithEffect { Import = scopes, Effects = [new CallEffect(scope => seen = ((Expression)List(Name("a"), Name("b"))).Evaluate(scope))] });
        return seen;
    }

    [Fact]
    public void A_place_can_go_before_scripts_are_done_with_it()
    {
        var order = new ListValue(new[] { "soup", "tea" }, "UX");
        Scope.Set("place", order[1]);
        order.RemoveAt(1);
        Run(new RemoveEffect { Target = Name("place") }, Fill<ModifyEffect>(("Value", Name("place")), ("Set", (Term)"cake")));
        Assert.Equal("[\"soup\"]", ScriptFunctions.Print(order));

        // Nor does one place that is emptied lead to the wrong item in the next.
        order.Set(new[] { "soup", "tea", "cake" });
        Scope.Set("order", order);
        Run(new RemoveEffect { Target = List(Name("order")[0], Name("order")[1]) });
        Assert.Equal("[\"cake\"]", ScriptFunctions.Print(order));
    }

    private object? Change(Term value, string operation, Term operand)
    {
        Run(Fill<ModifyEffect>(("Value", value), (operation, operand)));
        return ((Expression)value).Evaluate(Scope);
    }
}
