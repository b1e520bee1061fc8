using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using CV.Core;
using CV.Ivra;
using Lyrra.Tests.Script;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;
using Random = CV.Core.Random;

namespace Lyrra.Tests.Simulation;

public class RandomTableTests
{
    private readonly Context _scope = Context.Create(ScriptFunctions.Context);

    [Fact]
    public void Items_come_up_by_weight_by_band_or_each_for_itself()
    {
        ProtoRandomItem[] weighted = [Item("first", 1), Item("second", 2), Item("third", 3)];
        ProtoRandomItem[] bands = [Band("low", 0, 40), Band("high", 60, 100), Band("most", 10, null)];
        Rows.AreEqual(
            ("second second third second second", Roll(Table(5, weighted))),
            ("high most|high most|low most|low most", Rolls(4, new() { Range = (Term)100, Items = [.. bands] })),
            ("high most|low high most|high most|", Rolls(4, new() { Range = (Term)100, Independent = (Term)true, Items = [.. bands] })),
            ("", Roll(Table(0, weighted))), ("", Roll(new ProtoRandomTable())), ("", Roll(Table(3, Item("never", 0)))),
            ("", Roll(Table(1, new ProtoRandomItem()))));
    }

    /// <summary>Saved plays are replayed by these draws.</summary>
    [Fact]
    public void All_draws_of_an_item_come_before_the_next_pick()
    {
        ProtoRandomTable inner = Table(2, Item("a"), Item("b"));
        var outer = new ProtoRandomTable { Range = (Term)10, Independent = (Term)true, Items = [inner, Band("x", 0, 10), inner] };
        Rows.AreEqual((7, Draws(outer)), (1, Draws(Table(1, Item("a")))), (0, Draws(Table(1, Item("a", 0)))),
            (1, Draws(new ProtoRandomTable { Range = (Term)0, Items = [Band("x", 0, 0)] })));

        var random = new Random(7);
        var expected = new List<string>();
        for (int i = 0; i < 3; i++)
        {
            random.Range(FixedPointNumber.Zero, (FixedPointNumber)10);
            if (i == 1) expected.Add("x");
            else for (int n = 0; n < 2; n++) expected.Add(random.Weights(FixedPointNumber.One, FixedPointNumber.One) == 0 ? "a" : "b");
        }
        Assert.Equal(string.Join(' ', expected), Roll(outer));
    }

    [Fact]
    public void The_potential_tells_how_likely_everything_is_without_a_draw()
    {
        ProtoRandomTable nested = Table(9, Item("b"), Item("c"));
        nested.Weight = (Term)3;
        Rows.AreEqual(
            ("a 0.25, b 0.375, c 0.375", Potential(Table(1, Item("a", 1), nested))),
            ("a 1, b 0", Potential(Table(1, Item("a", 1), Item("b", 0)))),
            ("a NaN", Potential(Table(1, Item("a", 0)))),
            ("low 0.4, most 1.5", Potential(new ProtoRandomTable { Range = (Term)10, Items = [Band("low", 0, 4), Band("most", -5, 10)] })));
        Scripts.Give(
            _scope.Set("drawer", Table(1, Item("a", 1), nested)).Set("chances", new RandContext(new Random(7))), (Name("drawer")["potential"].Call()["count"], "3"),
            (Name("drawer")["roll"].Call()[0]["chance"], "0.25"),
            (Name("chances")["potential"].Call(Name("drawer"))["count"], "3"), (Name("chances")["roll"].Call(Name("drawer"))["count"] > 0, "true"),
            (Name("drawer")["roll"].Call(Name("rand"))["count"],
                "! Unable to evaluate expression: \"rand\" CV.Core.Context does not contain property rand (rand)"));
    }

    [Fact]
    public void Items_see_the_roll_and_the_tables_around_them()
    {
        ProtoRandomItem seen = new()
        {
            Params = new()
            {
                ["n"] = Name("roll_count") + 1, ["of"] = Name("total_rolls"), ["end"] = Name("last_roll"), ["size"] = Name("table")["params"]["size"],
                ["up"] = Name("table")["parent"]["params"]["size"], ["twice"] = Name("n") * 2, ["found"] = Optional(Name("roll_results")["count"] + 0),
            },
        };
        ProtoRandomTable inner = Table(2, seen), outer = Table(1, inner);
        (inner.Params, outer.Params) = (new() { ["size"] = (Term)"small" }, new() { ["size"] = (Term)"big", ["more"] = (Term)1 });
        inner.DefaultItem = new ProtoRandomItem { Proto = (Term)"thing", Params = new() { ["n"] = (Term)0, ["own"] = Name("n") } };
        List<Dictionary<string, object?>> results = outer.Roll(new Random(7), _scope)!;
        Assert.Equal(
            [
                "n=1 of=2 end=False size=small up=big twice=2 found= own=1 proto=thing always_included=True",
                "n=2 of=2 end=True size=small up=big twice=4 found=1 own=2 proto=thing always_included=True",
            ],
            results.Select(result => string.Join(' ', result.Select(entry => $"{entry.Key}={entry.Value}"))));
    }

    [Fact]
    public void Conditions_and_references_say_what_takes_part()
    {
        ProtoRandomItem a = Item("a"), b = Item("b", 3), self = Item("self");
        ProtoRandomTable pair = Table(1, a, b);
        _scope.Set("a", a).Set("pair", pair).Set("list", new List<ProtoRandomItem> { a, b }).Set("self", self).Set("seven", 7);
        self.Ref = List(Name("self"), Name("a"));
        ProtoRandomItem Test(Term? include, Term? exclude) => new()
        {
            Params = new() { ["name"] = (Term)"t" },
            IncludeIf = include is { } i ? (Expression)i : null, ExcludeIf = exclude is { } e ? (Expression)e : null,
        };
        Rows.AreEqual(
            ("t 1", Potential(Test(true, null))), ("", Potential(Test(false, null))), ("", Potential(Test(Name("lost"), null))),
            ("", Potential(Test(null, true))), ("t 1", Potential(Test(null, false))), ("", Potential(Test(null, Name("lost")))),
            ("a 1", Potential(new() { Ref = Name("a") })),
            ("b 0.5, b 0.5", Potential(Table(1, new ProtoRandomItem { Ref = Name("list"), Params = b.Params, Weight = (Term)1 }))),
            ("a 0.25, b 0.75", Potential(new ProtoRandomItem { Ref = Name("pair"), Weight = (Term)9 })),
            ("self 1", Potential(self)), ("", Potential(new() { Ref = Optional(Name("lost")) })));
        Assert.False((bool)Table(1, Test(true, null)).Roll(new Random(7), _scope)![0]["always_included"]!);
        Rows.Fail(
            ("InvalidOperationException", () => Potential(new() { Ref = Name("lost") })),
            ("InvalidOperationException", () => Potential(new() { Ref = Name("seven") })));
        Assert.Null(((ProtoRandomTable)ProtoRandomItem.Merge(a, new ProtoRandomTable { KarmaKey = "k", Name = "n" })!).KarmaKey);
    }

    [Fact]
    public void Bad_tables_fail_clearly_and_lose_nothing()
    {
        using var log = new LogLines();
        var random = new Random(7);
        Exception? error = Record.Exception(() => Table(1, Item("a", 3), Item("b", -1)).Roll(random, _scope));
        Assert.Equal(("Negative weights are not supported", 7), (error?.Message, random.CurrentSeed));

        var lost = new ProtoRandomItem { Proto = Name("lost") };
        Assert.Equal("a, b", string.Join(", ", NamesOf(new ProtoRandomTable { Range = (Term)1, Items = [Item("a"), lost, Item("b")] }.Roll(random, _scope))));
        Assert.StartsWith("Random Table Failed To Evaluate.  Most likely a designer deleted a protodata they should not have.\n", Assert.Single(log));
    }

    [Fact]
    public void What_rolls_itself_ends_with_an_error_that_names_it()
    {
        ProtoRandomTable direct = Table(1), byScript = Table(1);
        direct.Name = byScript.Name = "loop";
        direct.Items = [Item("a"), new ProtoRandomItem { Name = "loop", Ref = Name("direct") }];
        byScript.Items = [.. Enumerable.Repeat(new ProtoRandomItem { Params = new() { ["more"] = Name("by_script")["potential"].Call() } }, 3)];
        ProtoRandomItem circle = new() { Name = "loop" }, back = new() { Name = "loop", Ref = Name("circle") };
        circle.Ref = Name("back");
        _scope.Set("direct", direct).Set("by_script", byScript).Set("circle", circle).Set("back", back);
        string[] messages = [];
        using var log = new LogLines();
        var thread = new Thread(() => messages = new ProtoRandomItem[] { direct, byScript, circle }
            .Select(item => Record.Exception(() => item.Potential(_scope))?.Message ?? "none").ToArray(), 1 << 20);
        thread.Start();
        thread.Join();
        Assert.All(messages, message => Assert.Contains("'loop'", message));
        Assert.NotEmpty(direct.Roll(new Random(7), _scope)!);
    }

    [Fact]
    public void Items_have_the_hashes_that_saved_weights_hold() => Rows.AreEqual(
        (1070925405, new ProtoRandomItem { KarmaId = "sword" }.KarmaIdHash), (371857150, new ProtoRandomItem().KarmaIdHash),
        (new ProtoRandomItem { KarmaId = "ab" }.KarmaIdHash, new ProtoRandomItem { KarmaId = "ab\0c" }.KarmaIdHash));

    internal static ProtoRandomItem Item(string name, double? weight = null) => new()
    {
        Name = name, KarmaId = name, Params = new() { ["name"] = (Term)name }, Weight = weight is null ? null : Value(weight).AsExpression(),
    };

    internal static ProtoRandomTable Table(int count, params ProtoRandomItem[] items) => new() { Count = (Term)count, Items = [.. items] };

    internal static IEnumerable<object?> NamesOf(List<Dictionary<string, object?>>? results) => (results ?? []).Select(result => result["name"]);

    [Fact]
    public void Tables_name_their_items()
    {
        _scope.Set("drawer", Table(1, Item("a"), Item("b"), Item("a")));
        Scripts.Give(_scope, (Name("drawer")["item_map"]["a"]["count"], "2"), (Name("drawer")["item_map"]["b"][0]["name"], "\"b\""));
        Rows.Fail(("ArgumentNullException Name", () => _ = Table(1, new ProtoRandomItem()).ItemMap));
    }

    private static ProtoRandomItem Band(string name, double min, double? max)
    {
        ProtoRandomItem item = Item(name);
        (item.Min, item.Max) = ((Term)min, max is null ? null : Value(max).AsExpression());
        return item;
    }

    private string Roll(ProtoRandomItem item) => string.Join(' ', NamesOf(item.Roll(new Random(7), _scope)));

    private string Rolls(int count, ProtoRandomTable table)
    {
        var random = new Random(7);
        return string.Join('|', Enumerable.Range(0, count).Select(_ => string.Join(' ', NamesOf(table.Roll(random, _scope)))));
    }

    private string Potential(ProtoRandomItem item) =>
        string.Join(", ", (item.Potential(_scope) ?? []).Select(result => FormattableString.Invariant($"{result["name"]} {result["chance"]}")));

    private int Draws(ProtoRandomTable table)
    {
        Random random = new(7), counter = new(7);
        table.Roll(random, _scope);
        int draws = 0;
        for (; counter.CurrentSeed != random.CurrentSeed; draws++) counter.Int();
        return draws;
    }
}
