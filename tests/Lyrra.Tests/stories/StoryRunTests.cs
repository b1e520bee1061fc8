using System.IO;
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
        Assert.Equal("There is no command 'sing'. There are: fill, greet, light, wait", Assert.Throws<InvalidDataException>(() => Run(false, "sing")).Message);
    }

    private static string Run(bool isReloading, params string[] commands)
    {
        var writer = new StringWriter { NewLine = "\n" };
        StoryRun.Run(new Lantern(), 1, isReloading, commands.Length > 0 ? commands : ["light", "wait", "6", "greet", "fill:amount=2", "30"], writer);
        return writer.ToString();
    }
}
