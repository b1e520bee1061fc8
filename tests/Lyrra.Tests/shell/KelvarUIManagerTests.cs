using System.IO;
using Corvane.Kelvar.UI;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Shell;

/// <summary>The user interface of a story without the hub.</summary>
public sealed class KelvarUIManagerTests : ContentTest
{
    /// <summary>Of two files the first that says it tells whether the story is played upright.</summary>
    [Theory]
    [InlineData(null, null, true)]
    [InlineData("""{ "entry": { "play_in_portrait": false } }""", """{ "play_in_portrait": true }""", false)]
    [InlineData("""{ "entry": {} }""", """{ "play_in_portrait": false }""", false)]
    [InlineData("""{ "entry": 3 }""", """[]""", true)]
    [InlineData("{", """{ "play_in_portrait": false }""", false)]
    public void A_story_says_how_it_is_held(string? series, string? config, bool expected)
    {
        foreach ((string file, string? text) in new[] { ("GameConfigs/series.json", series), ("GameData/DownloadableContent/GameConfig.json", config) })
        {
            if (text is null) continue;
            string path = Path.Combine(Folder, file);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
        }

        Assert.Equal(expected, KelvarUIManager.ReadPlayInPortrait(Folder));
        Assert.Equal(series == "{" ? 1 : 0, TakeLog().Count);
    }
}
