using System.Collections.Generic;
using System.IO;
using System.Linq;
using Lyrra.Content.Stories;
using Xunit;

namespace Lyrra.Tests.Stories;

[Collection("Loaded data")]
public class StoryRunTests
{
    [Fact]
    public void A_story_plays_in_text_and_saves_change_nothing()
    {
        string text = Run(false);
        Assert.Equal(text, Run(true));
        foreach (string line in new[] { "evening_sim.is_lit = true", "wanderer:2 is there, below keeper:1", "keeper:1.trust = 3", "wanderer:2 is gone" })
            Assert.Contains($"  {line}\n", text);
        Assert.Equal("There is no command 'sing'. There are: fill, greet, light, part, search, take_key, wait", Assert.Throws<InvalidDataException>(() => Run(false, "sing")).Message);
    }

    [Fact]
    public void Choices_need_things_cost_energy_and_give_finds_also_after_a_load()
    {
        string[] commands = ["search", "take_key", "search", "search", "light", "1799", "search", "1", "search", "90000", "search", "search", "search", "search"];
        string text = Run(false, commands);
        Assert.Equal(text, Run(true, commands));
        string[] lines = [.. text.Split('\n').Where(line => line.Contains("refused") || line.Contains("energy") || line.Contains("oil"))];
        Assert.Equal(
            [
                "energy = 3.0", "oil = 2", "refused: lantern_locked", "energy = 1.0", "refused: lantern_tired", "oil = 1", "refused: lantern_tired",
                "energy = 2.0", "energy = 0.0", "energy = 10.0", "oil = 0", "energy = 8.0", "energy = 6.0", "energy = 4.0", "energy = 2.0",
            ],
            lines.Select(line => line.Trim().Replace("evening_sim.", "")));
        Assert.True(text.Split("last_find").Length > 4);
    }

    private static string Run(bool isReloading, params string[] commands)
    {
        var writer = new StringWriter { NewLine = "\n" };
        StoryRun.Run(new Lantern(), 1, isReloading, commands.Length > 0 ? commands : ["light", "wait", "6", "greet", "fill:amount=2", "30", "part"], writer);
        return writer.ToString();
    }
}
