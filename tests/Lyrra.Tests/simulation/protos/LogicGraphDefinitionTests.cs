/*
 * Checks how a logic node picks the block for its input, and how nodes and graphs fail when
 * something they need is absent. Blocks made by Note add their text to _runs, which shows what ran
 * and in which order. The scope holds the script functions but no graphs and no task manager.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class LogicGraphDefinitionTests
{
    private readonly List<string> _runs = [];
    private readonly Context _scope = Context.Create(ScriptFunctions.Context);

    private ProtoEffect Note(string text) => CallEffect.Block(_ => _runs.Add(text));

    [Fact]
    public void A_node_runs_the_block_of_its_input()
    {
        var node = new ProtoLogicNode { Name = "door", Inputs = new() { ["open"] = Note("open") } };
        void Run(string? input) => node.Execute(_scope, input is null ? null : new() { ["input"] = input });
        // A lone input needs no name, so null runs "open". Once "close" is added below, null is
        // ambiguous and fails like the unknown "burn".
        Run(null);
        node.Inputs.Add("close", Note("close"));
        Run("close");
        Assert.Equal(["open", "close"], _runs);
        foreach (string? input in new[] { null, "burn" })
            Assert.Equal($"Unexpected input to logic_node door: {input}", Assert.Throws<InvalidOperationException>(() => Run(input)).Message);
    }

    [Fact]
    public void A_graph_needs_a_task_manager_and_a_nested_one_must_be_known()
    {
        var node = new ProtoLogicNode { NestedGraphID = 5, Inputs = new() { ["in"] = Note("never") } };
        // The nested graph is looked up before an input block runs, so "never" does not reach
        // _runs.
        Assert.Equal("Unable to find nested_graph_id: 5", Assert.Throws<InvalidOperationException>(() => node.Execute(_scope, null)).Message);
        Assert.Equal("Unable to find task manager", Assert.Throws<InvalidOperationException>(() => new ProtoLogicGraph().Execute(_scope, null)).Message);
        Assert.Empty(_runs);
    }
}
