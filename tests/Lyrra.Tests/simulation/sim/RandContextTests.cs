using System;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Tests.Script;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;
using Random = CV.Core.Random;

namespace Lyrra.Tests.Simulation;

public class RandContextTests
{
    private readonly Random _rand = new(new DateTime(2030, 1, 1).Ticks);
    private readonly Context _scope;

    public RandContextTests() => _scope = Context.Create(new RandContext(_rand), ScriptFunctions.Context).Set("rand", _rand);

    [Fact]
    public void Scripts_draw_what_the_generator_draws()
    {
        Assert.Equal("2 5 4 3 4 1", string.Join(' ', Enumerable.Range(0, 6).Select(_ => Scripts.Outcome(Call("irange", 1, 6), _scope))));
        Scripts.Give(
            Context.Create(_scope).Set("rand", new Random(0)), (Name("rand")["int"], "0"), (Name("rand")["int"], "3404820"),
            (Name("rand")["seed"] == Name("rand")["seed"], "true"), (Name("rand")["advance_seed"].Call(0) == Name("rand")["seed"], "true"),
            (Name("rand")["int"], "2091078959"), (Name("rand")["irange"].Call(3, 3), "3"));
        Assert.Same(_rand, ScriptConvert.Convert<Random>(new RandContext(_rand)));
        Rows.Fail(("ArgumentNullException rand_", () => _ = new RandContext(null!)));
    }

    [Fact]
    public void What_leaves_no_choice_takes_no_draw()
    {
        Scripts.Give(
            _scope, (Call("chance", 1), "true"), (Call("chance", 0), "false"), (Call("choose", List("a")), "\"a\""), (Call("weights", List(0, 0)), "-1"),
            (Call("weights", 0, 0), "-1"), (Call("choose", List()), "! values_.Length < 1"),
            (Call("weights", 1, -1), "! Negative weights are not supported"));
        Assert.Equal(new DateTime(2030, 1, 1).Ticks, _rand.CurrentSeed);
    }

    [Fact]
    public void Lists_are_chosen_from_by_weight_and_never_twice()
    {
        for (int i = 0; i < 50; i++)
        {
            Scripts.Give(
                _scope, (Call("choose", List("a", "b"), List(0, 2.5)), "\"b\""), (Call("weights", 0, 0, 3), "2"),
                (Call("asort", Call("choose_n", List(1, 2, 3), 9)), "[1, 2, 3]"), (Call("asort", Call("shuffle", List(2, 1))), "[1, 2]"),
                (Call("asort", Call("choose_n", List(1, 2, 3), 2, List(1, 0, 1))), "[1, 3]"),
                (Call("count_unique", Call("some", List(1, 2, 3)))["count"] > 0, "true"), (Call("some", List()), "[]"));
        }
    }
}
