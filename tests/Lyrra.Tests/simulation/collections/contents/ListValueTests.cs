using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Tests.Script;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class ListValueTests
{
    private static string Text(ListValue list) => ScriptFunctions.Print(list).Replace("\"", "");

    [Fact]
    public void Each_change_is_told_once_and_in_order()
    {
        (object?[] Items, Action<ListValue> Change, string Result, string Told)[] rows =
        [
            ([], list => list.Add(7), "[7]", "+7 changed"),
            ([], list => list.Add(new[] { 1, 2 }), "[1, 2]", "+1 +2 changed"),
            ([1, 2], list => list.Add(list.Get()), "[1, 2, 1, 2]", "+1 +2 changed"),
            (["a", "b"], list => list.Insert(0, "x"), "[x, a, b]", "+x [0] [1]"),
            (["a", "b"], list => list.Insert(-1, "x"), "[a, x, b]", "+x [1]"),
            (["a", "b", "c"], list => list.RemoveAt(-1), "[a, b]", "-c [2] changed"),
            ([1, 2, 2], list => Assert.True(list.Remove(2L)), "[1, 2]", "-2 [1] [2] changed"),
            ([1], list => Assert.False(list.Remove(5)), "[1]", ""),
            ([1, 2], list => list.Clear(), "[]", "changed"),
            ([1, 2], list => list.Set(1, 3), "[1, 3]", "[1] changed"),
            ([1, 2], list => list.Set(-1, 2L), "[1, 2]", ""),
            ([1, 2], list => list.Set(new[] { 1L, 2L }), "[1, 2]", ""),
            (["a", "b"], list => list.Set(null), "[]", "-b [1] -a [0] changed"),
            ([1, 9], list => list.Set(new[] { 1, 2, 3 }), "[1, 2, 3]", "[1] +3 changed"),
            ([], list => list.Set(new object[] { new[] { 1, 2, 3 }, 4 }), "[1, 2, 3]", "+1 +2 +3 changed"),
            (["a", "b", "c"], list => list.Set(ScriptFunctions.Reverse(list.Get())), "[c, b, a]", "[0] [2] changed"),
            (["a"], list => list.ScriptSet("count", 3), "[a, <null>, <null>]", ""),
            (["a", "b"], list => list.ScriptSet("count", -1), "[]", "-b [1] -a [0] changed"),
        ];
        for (int row = 0; row < rows.Length; row++)
        {
            var list = new ListValue(rows[row].Items, "SIM");
            Notes notes = new Notes().Take(list.OnAdd, "+", true).Take(list.OnRemove, "-", true).Take(list.OnChange, "changed");
            for (int i = 0; i < list.Count; i++) notes.Take(((IBindable)list[i]).OnChange, $"[{i}]");
            rows[row].Change(list);
            Assert.Equal((row, rows[row].Result, rows[row].Told), (row, Text(list), notes.Read()));
        }
    }

    [Fact]
    public void Who_hears_of_a_change_may_change_the_list_again()
    {
        (Action<ListValue> Change, string Result)[] refilled =
        [
            (list => list.Set(null), "[x, x, x]"),
            (list => list.Set(new[] { "d" }), "[d, x, x]"),
            (list => list.ScriptSet("count", 2), "[a, b, x]"),
        ];
        foreach ((Action<ListValue> change, string result) in refilled)
        {
            var list = new ListValue(new[] { "a", "b", "c" }, "SIM");
            list.OnRemove.Add(list, static it => it.Add("x"));
            change(list);
            Assert.Equal(result, Text(list));
        }

        var cut = new ListValue(new[] { "a", "b", "c" }, "SIM");
        ((IBindable)cut[0]).OnChange!.Add(cut, static it => it.RemoveAt(-1));
        cut.Set(new[] { "d", "e", "f" });
        Assert.Equal("[d, e]", Text(cut));

        // Two that go together.
        var paired = new ListValue(new[] { "a", "b", "c", "d" }, "SIM");
        ((IBindable)paired[3]).OnChange!.Add(paired, static it => it.Remove("a"));
        paired.Set(new[] { "x", "y", "z" });
        Assert.Equal("[x, y, z]", Text(paired));

        (Action<ListValue, int> Answer, string Longer, string Emptied)[] once =
        [
            ((list, _) => list.Add("x"), "[d, e, x, f]", "[x]"),
            ((list, at) => list.Insert(at, "x"), "[d, x, e, f]", "[x]"),
            ((list, at) => list.Set(at, "x"), "[d, x, f]", "[]"),
            ((list, _) => list.Clear(), "[]", "[]"),
            ((list, _) => { list.Clear(); list.Add("x"); }, "[x]", "[x]"),
            ((list, _) => list.Set(new[] { "d", "a" }), "[d, a, f]", "[d]"),
        ];
        foreach ((Action<ListValue, int> answer, string longer, string emptied) in once)
        {
            Assert.Equal(longer, Answered(list => ((IBindable)list[0]).OnChange!, 1, "d", "e", "f"));
            Assert.Equal(emptied, Answered(list => list.OnRemove, 0));

            string Answered(Func<ListValue, WeakEvent> source, int at, params string[] items)
            {
                var list = new ListValue(new[] { "a", "b" }, "SIM");
                bool isDone = false;
                Action listener = () =>
                {
                    if (isDone) return;
                    isDone = true;
                    answer(list, at);
                };
                source(list).Add(listener);
                list.Set(items);
                GC.KeepAlive(listener);
                return Text(list);
            }
        }
    }

    [Fact]
    public void A_rule_that_puts_a_list_in_order_loses_nothing_of_what_is_set()
    {
        Term hand = Name("hand");
        (string Before, string Set, Term OnAdd, Term OnRemove, string Result)[] rows =
        [
            ("", "c a b", Call("asort", hand), hand, "[a, b, c]"),
            ("", "c a b", hand["take"].Call(2), hand, "[c, a]"),
            ("c b a", "d", hand, Call("asort", hand), "[d]"),
            ("c a a b", "d e", hand, Call("asort", hand), "[d, e]"),
            ("c b a", "d", hand, hand.Map(card => card + "x"), "[d]"),
            ("c b a", "d", hand, hand + "x", "[d, x, x]"),
            ("c b a", "c", hand, hand + "c", "[c, c, c]"),
            ("c b a", "d", hand, Value(Items("x")) + hand, "[x, x, d]"),
            ("c b a", "", hand, hand + "x" + "b", "[x, b, x, b, x, b]"),
            ("c a b", "", hand, If(hand["count"] < 2, Call("asort", hand) + "x", Call("asort", hand)), "[x, x]"),
            ("c b a", "", hand, hand, "[]"),
        ];
        foreach ((string before, string set, Term onAdd, Term onRemove, string result) in rows)
        {
            var list = new ListValue(Items(before), "SIM");
            Context scope = Context.Create(ScriptFunctions.Context).Set("hand", list).Set("value_scope", "SIM");
            var rule = new FilterValue(scope, new ProtoFilterValue
            {
                Collection = hand, Filter = Value(true), OnAddEffect = Arrange(onAdd), OnRemoveEffect = Arrange(onRemove),
            });
            Lyrra.Workshop.Effects.Set(hand, Value(Items(set))).Execute(scope);
            Assert.Equal(result, Text(list));
            GC.KeepAlive(rule);
        }

        // What is cut off is the end as it is then.
        var turning = new ListValue(Items("c b a"), "SIM");
        turning.OnRemove.Add(turning, static it => it.Set(ScriptFunctions.Reverse(it.Get())));
        turning.ScriptSet("count", 1);
        Assert.Equal("[b]", Text(turning));

        // Only put back.
        var kept = new ListValue(Items("c b a"), "SIM");
        kept.OnRemove.Add(kept, static it =>
        {
            object?[] items = [.. it.Get().Cast<object?>().Order()];
            it.Clear();
            it.Add(items);
        });
        kept.ScriptSet("count", 1);
        Assert.Equal("[b]", Text(kept));

        // Equal cards are as good as each other.
        var cards = new ListValue(new[] { Card(2), Card(2), Card(2) }, "SIM");
        cards.OnRemove.Add(cards, static it => it.Set(new[] { Card(1) }.Concat(it.Get().Cast<object>()).ToList()));
        cards.Set(null);
        Assert.Equal("[{cost: 1}, {cost: 1}, {cost: 1}]", Text(cards));

        static object Card(int cost) => new Dictionary<string, object?> { ["cost"] = cost };
        ProtoEffect Arrange(Term content) => new() { Name = "arrange", Effects = [Lyrra.Workshop.Effects.Set(hand, content)] };
        string[] Items(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    }

    [Fact]
    public void A_position_stays_while_items_move()
    {
        var hero = new VarValue<long>(1, null);
        var list = new ListValue(new object[] { "a", "b", hero }, "SIM");
        IValue second = list[1], last = list[-1];
        Notes notes = new Notes().Take(((IBindable)second).OnChange, "second");
        list.RemoveAt(0);
        Assert.Same(hero, second.Get());
        hero.Set(2);
        Assert.Equal("second second", notes.Read());
        list.Add("c");
        Assert.Equal("c", last.Get());
        last.Set(ScriptFunctions.Reverse(list.Get()));
        Assert.IsType<object[]>(last.Get());

        ((IDelayedRemovable)last).Remove(null, null, null);
        ((IDelayedRemovable)last).Remove(null, null, null);
        Assert.Equal("[b]", Text(list));
        Rows.Fail(
            ("InvalidOperationException", () => list.RemoveAt(1)),
            ("ArgumentOutOfRangeException index", () => second.Get()),
            ("ArgumentOutOfRangeException index", () => list.Get(-2)),
            ("ArgumentOutOfRangeException index", () => list.Insert(2, "x")),
            ("InvalidOperationException", () => ((IDelayedRemovable)last).Remove(null, null, TimeSpan.FromSeconds(1))),
            ("NotSupportedException", () => ((IScoped)last).Scope = "UX"));
        Assert.Equal("[b]", Text(list));
    }

    [Fact]
    public void Scripts_read_a_list_by_position_and_by_name()
    {
        var list = new ListValue(new object[] { 3L, 1L, 2L }, "SIM");
        Scripts.Give(
            Context.Create(ScriptFunctions.Context).Set("bag", list),
            (Name("bag")[0], "3"),
            (Name("bag")[-1], "2"),
            (Name("bag")["count"], "3"),
            (Name("bag")["count"].Call(Name("_") > 1), "2"),
            (Name("bag")["first"], "3"),
            (Name("bag")[1] + 1, "2"),
            (Name("bag") + 5, "[3, 1, 2, 5]"));
        Assert.Equal("SIM", ((IScoped)list.ScriptGet("count")!).Scope);
        Assert.Same(list[0], list.ScriptGet(0L));
        list.ScriptInvoke("clear");
        Assert.Empty(list.Get());
    }

    [Fact]
    public void A_definition_gives_the_items_as_they_are()
    {
        (Expression? Value, string Result)[] rows =
        [
            (List(List(1, 2), List(3, 4)), "[[1, 2], [3, 4]]"),
            (Name("other"), "[1, 2]"),
            (Name("missing"), "[]"),
            (Value("text"), "[]"),
            (null, "[]"),
        ];
        Context context = Context.Create(ScriptFunctions.Context).Set("other", new ListValue(new List<object?> { 1, 2 }, null));
        Assert.Equal(
            rows.Select(row => row.Result),
            rows.Select(row => ScriptFunctions.Print(new ProtoListValue { Value = row.Value }.CreateValueInstance(context, "SIM", new()))));
    }
}
