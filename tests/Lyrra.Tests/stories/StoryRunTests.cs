using System.IO;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Lyrra.Workshop.Stories;
using Xunit;

namespace Lyrra.Tests.Stories;

[Collection("Loaded data")]
public class StoryRunTests
{
    [Fact]
    public void A_story_plays_in_text_and_saves_change_nothing()
    {
        string[] commands = ["lantern_begin", "lantern_begin.square.title", "lantern_begin.square.greet", "pack:thing=bread", "30", "give_key", "lantern_begin.square.give.key"];
        string text = Run(false, commands);
        Assert.Equal(text, Run(true, commands));
        foreach (string line in new[] { "wanderer:3 is there", "wanderer:3.seat = 4", "village.packed = [\"bread\"]", "village.soup = 0", "stage:1.key = false", "village.beat = \"lantern_begin.square.opens\"" })
            Assert.Contains($"  {line}\n", text);
        Assert.StartsWith("There is no command 'sing'. There are: give_key, give_lantern, ", Assert.Throws<InvalidDataException>(static () => Run(false, "sing")).Message);
    }

    [Fact]
    public void Choices_need_things_cost_strength_and_give_finds_also_after_a_load()
    {
        string[] commands = ["search", "unlock", "search", "search", "1799", "1", "search", "search", "search", "give_lantern", "give_lantern"];
        string text = Run(false, commands);
        Assert.Equal(text, Run(true, commands));
        string[] lines = [.. text.Split('\n').Where(static line => line.Contains("refused") || line.Contains("strength") || line.Contains("oil"))];
        Assert.Equal(
            [
                "oil = 2", "strength = 4.0", "refused: drawer.locked", "strength = 3.0", "strength = 2.0", "strength = 3.0", "strength = 2.0", "strength = 1.0",
                "refused: drawer.tired", "oil = 0", "refused:",
            ],
            lines.Select(static line => line.Trim().Replace("village.", "")));
        // Each thing is found once, and the wick never first.
        string finds = text.Split('\n').Last(static line => line.Contains("finds"));
        Assert.Equal(["button", "letter", "spoon", "wick"], finds.Split('"').Where(static (_, i) => i % 2 == 1).Order());
        Assert.DoesNotContain("[\"wick\"", finds);
    }

    /// <summary>An error is told from the outside in, and the rest is played.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_value_that_cannot_be_made_does_not_end_the_story(bool isReloading)
    {
        var sim = new ProtoSimulation
        {
            Name = "house",
            Values = new()
            {
                Values = new()
                {
                    ["a"] = new ProtoIntValue { MaxAttrib = (Term)"many" }, ["b"] = new ProtoIntValue { Exp = Sim["c"] + 1 },
                    ["c"] = new ProtoIntValue { Exp = Sim["b"] + 1 }, ["d"] = new ProtoIntValue(),
                },
            },
            Commands = new() { ["loop"] = new() { ActionRequirement = new() { Ref = Sim["proto"]["commands"]["loop"]["action_requirement"] } }, ["wait"] = new() { Effects = [Effects.Set(Sim["d"], 1)] }, ["ask"] = new() { Effects = [Effects.Set(Sim["d"], Sim["a"] + 1)] } },
        };
        var writer = new StringWriter { NewLine = "\n" };
        StoryRun.Run(new House(sim), 1, isReloading, ["ask", "loop", "wait"], writer);
        string[] lines = writer.ToString().Split('\n');
        Assert.Equal(
            ["  house.a failed: Unable to create value: a(context: house, scope: house)", "  house.b failed: Unable to evaluate expression: \"sim.c + 1\"",
                "  house.c failed: Unable to evaluate expression: \"sim.b + 1\"", "  failed: Failed to execute SimAction: ask",
                "  failed: Failed to evaluate Requirement Ref: sim.proto.commands.loop.action_requirement"],
            lines.Where(static line => line.Contains("failed: ")));
        Assert.Equal(2, lines.Count(static line => line == "    Conversion Error string -> long"));
        Assert.Equal("  house.d = 1", lines[^2]);
    }

    private static Term Sim => Terms.Name("sim");

    private sealed class House(ProtoSimulation sim) : Story
    {
        public override string Project => "test";

        public override GameProtoData Write() => new()
        {
            Extensions = new() { ["test"] = new ProtoMap { ProtoObjects = new() { ["ux_sim"] = new ProtoUXSimulation { Sim = sim } } } },
        };
    }

    private static string Run(bool isReloading, params string[] commands)
    {
        var writer = new StringWriter { NewLine = "\n" };
        StoryRun.Run(new Lantern(), 1, isReloading, commands, writer);
        return writer.ToString();
    }
}
