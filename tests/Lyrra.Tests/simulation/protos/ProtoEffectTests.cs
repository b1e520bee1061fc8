/*
 * Checks what a block of effects sees while it runs, how its parameters are validated, and how it
 * ends when it contains itself. Read puts a probe into a block, executes it and returns the
 * printed values of the given terms. The caller's scope has x = 2 and y = 3, so a printed number
 * tells whether it came from the block or from its caller.
 */
using System;
using System.Collections.Generic;
using System.Threading;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class ProtoEffectTests
{
    private readonly Context _scope = Context.Create(ScriptFunctions.Context).Set("x", 2L).Set("y", 3L);

    /// <summary>The values that the terms have inside a block.</summary>
    private string Read(ProtoEffect block, Dictionary<string, object?>? parameters, params Term[] terms)
    {
        string result = "";
        // Replaces the effects of the block by one that evaluates the terms inside its scope. The
        // result is captured while Execute runs.
        block.Effects = [new CallEffect(scope => result = string.Join(' ', Array.ConvertAll(terms, term => ScriptFunctions.Print(((Expression)term).Evaluate(scope)))))];
        block.Execute(_scope, parameters);
        return result;
    }

    [Fact]
    public void A_block_sees_its_parameters_first_and_its_caller_behind_them()
    {
        Term x = Name("x"), y = Name("y"), effect = Name("effect"), name = Name("name");
        ProtoEffect Block(params (string Name, Term Default)[] defaults)
        {
            var block = new ProtoEffect { Name = "hello", Params = [] };
            foreach ((string parameter, Term value) in defaults) block.Params.Add(parameter, value);
            return block;
        }
        // In the third row z is 3: the default x + 1 is worked out with the caller's x = 2, not
        // with the block's x = 1. In the fourth, effect.name is the block's own name, and the
        // parameter that it covers is still found under effect.params.
        Rows.AreEqual(
            ("1 3", Read(Block(), new() { ["x"] = 1L }, x, y)),
            ("5 5 5", Read(Block(("x", 1)), new() { ["x"] = 5L }, x, effect["x"], Name("hello")["x"])),
            ("1 3", Read(Block(("x", 1), ("z", x + 1)), null, x, Name("z"))),
            ("\"Ann\" \"hello\" \"Ann\"", Read(Block(), new() { ["name"] = "Ann" }, name, effect["name"], effect["params"]["name"])),
            ("[]", Read(Block(), null, Name("named_effects")["base_effects"])));
    }

    [Fact]
    public void Parameters_must_pass_the_schema_and_a_block_needs_a_name()
    {
        var schema = new ProtoParams { Params = new() { ["who"] = new ProtoParameterInfo { Name = "who", Required = true } } };
        var block = new ProtoEffect { Name = "hello", BlockParams = schema };
        // The cast selects the overload that takes a dictionary. The call without one, two lines
        // down, does not fail on the missing "who".
        var error = Assert.Throws<InvalidOperationException>(() => block.Execute(_scope, (Dictionary<string, object?>?)null));
        Assert.Equal("ProtoEffect('CV.Ivra.ProtoEffect') parameter validation failed.", error.Message);
        block.Execute(_scope);
        // The schema does not declare x, so the 7 is not passed on and the caller's 2 shows.
        // Without a schema, undeclared parameters do reach the block.
        Assert.Equal("\"Ann\" 2", Read(block, new() { ["who"] = "Ann", ["x"] = 7L }, Name("who"), Name("x")));

        Rows.Fail(
            ("ArgumentNullException name_", () => new ProtoEffect { Effects = [] }.Execute(_scope)),
            ("ArgumentException", () => new ProtoEffect { Name = "context", Effects = [] }.Execute(_scope)));
    }

    [Fact]
    public void A_block_that_runs_itself_ends_with_its_name()
    {
        var block = new ProtoEffect { Name = "echo", Effects = [], BaseEffects = [[]] };
        // The block becomes its own effect, which makes the recursion endless.
        block.Effects.Add(block);
        Exception? error = null;
        // A fixed stack of 1 MiB keeps the depth independent of the runner. The exception is
        // caught on the thread itself and read after Join.
        var thread = new Thread(() => error = Record.Exception(() => block.Execute(_scope)), 1 << 20);
        thread.Start();
        thread.Join();
        Assert.Equal("ProtoEffect 'echo' runs itself, or is nested too deep", error?.Message);
    }
}
