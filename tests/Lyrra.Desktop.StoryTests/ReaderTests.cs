using System;
using System.IO;
using System.Linq;
using Stage.Platform;
using Xunit;

namespace Lyrra.Desktop.Tests.Stories;

/// <summary>The season in the hands of players who decide by chance, and who leave the program in the middle.</summary>
[Collection("Engine")]
public sealed class ReaderTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("lyrra-").FullName;

    /// <summary>LYRRA_SEEDS can name others, such as "5,7".</summary>
    public static TheoryData<int> Seeds => [.. (Environment.GetEnvironmentVariable("LYRRA_SEEDS") ?? "1,2,3").Split(',').Select(int.Parse)];

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [MemberData(nameof(Seeds))]
    public void The_season_plays_to_its_end_through_any_breaks(int seed)
    {
        using var reader = new StoryReader("marrowfen", seed, () => new ProgramRun(_folder, new NullPlatform()));
        reader.PlaySeason("Play");
        string all = string.Join('\n', reader.Read);
        foreach (string night in (string[])["First night", "Second night", "Third night"]) Assert.Contains(night, all);
        TestContext.Current.TestOutputHelper?.WriteLine($"{reader.Read.Count} steps, breaks: {string.Join(", ", reader.Breaks)}. Never seen: {string.Join(", ", reader.Unseen)}");
    }
}
