using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Platform;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests.Stories;

/// <summary>The season in the hands of players who decide by chance, and who leave the program in the middle.</summary>
[Collection("Engine")]
public sealed class ReaderTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("lyrra-").FullName;

    /// <summary>LYRRA_SEEDS can name others, such as "5,7".</summary>
    public static TheoryData<int> Seeds => [.. (Environment.GetEnvironmentVariable("LYRRA_SEEDS") ?? "1,2,3").Split(',').Select(int.Parse)];

    public void Dispose() => UsedFolder.Delete(_folder);

    /// <summary>Every second one plays on a phone.</summary>
    [Theory]
    [MemberData(nameof(Seeds))]
    public void The_season_plays_to_its_end_through_any_breaks(int seed)
    {
        using var reader = new StoryReader("marrowfen", seed, () => new ProgramRun(_folder, seed % 2 == 0 ? new NullPlatform(1 / 60.0, 390, 844) : new NullPlatform()))
        {
            FindFault = static () => FindUnseenSpeaker() ?? FindStrayBeak() ?? (StoryReader.FindCoveredText() is { } text ? $"The arrow lies on \"{text}\"." : null),
        };
        reader.PlaySeason("Play");
        string all = string.Join('\n', reader.Read);
        foreach (string night in (string[])["First night", "Second night", "Third night"]) Assert.Contains(night, all);
        TestContext.Current.TestOutputHelper?.WriteLine($"{reader.Read.Count} steps, breaks: {string.Join(", ", reader.Breaks)}. Never seen: {string.Join(", ", reader.Unseen)}");
    }

    /// <summary>The camera drifts: at its farthest on either side, windows of all widths are tried.</summary>
    [Fact]
    public void No_window_shows_a_beak_alone()
    {
        using var program = new ProgramRun(_folder, new NullPlatform());
        using var reader = new StoryReader("marrowfen", 1, () => program, stepsPerBreak: 0);
        reader.Play(static () => $"{GameManager.UX!.GetUXSim("marrowfen")!.Sim.ScriptGet("beat").UnwrapGettable()}" == "night_1.mixing_room.boot", "Play");
        // All have come to their seats.
        program.Engine.Run(frames: 8 * 60);
        foreach (int side in (int[])[-1, 1])
        {
            program.Device.Resize(1280, 720);
            do program.Engine.Run(frames: 1);
            while (Camera.Main!.Transform.Position.X * side < 0.135f);
            for (int width = 400; width < 900; width += 10)
            {
                program.Device.Resize(width, 900);
                program.Engine.Run(frames: 2);
                Assert.True(FindStrayBeak() is null, $"{width}: {FindStrayBeak()}");
            }
        }
    }

    /// <summary>A speaker has to be well within the picture, except on the way in or out.</summary>
    private static string? FindUnseenSpeaker()
    {
        GameUX ux = GameManager.UX!;
        IEnumerable<SimObject> all = ux.GetUXSim("marrowfen")!.Sim!.Roots;
        string speaker = $"{all.First().ScriptGet("speaker").UnwrapGettable()}";
        if (all.FirstOrDefault(one => one.Proto?.Name == speaker) is not { } person || ScriptConvert.Convert<bool>(ux.Manager.GetUXForSim(person).ScriptGet("is_walking"))) return null;
        List<ActorControllerSpine> players = [];
        Engine.Current.Scenes.FindAll(players);
        Vector3 place = players.Find(one => one.SceneObject.Name == $"{speaker}(Clone)")!.Transform.Position;
        float part = Camera.Main!.WorldToScreen(place).X / Screen.Width;
        return part is > 0.1f and < 0.9f ? null : $"{speaker} speaks at {part:0.00} of the picture's width.";
    }

    /// <summary>Somebody's beak or snout in the picture, without the eyes.</summary>
    private static string? FindStrayBeak()
    {
        GameUX ux = GameManager.UX!;
        List<ActorControllerSpine> players = [];
        Engine.Current.Scenes.FindAll(players);
        foreach (SimObject person in ux.GetUXSim("marrowfen")!.Sim!.Roots.Skip(1).Where(static one => one.Proto!.Name != "glass"))
        {
            if (ScriptConvert.Convert<bool>(ux.Manager.GetUXForSim(person).ScriptGet("is_walking"))) continue;
            ActorControllerSpine actor = players.Find(one => one.SceneObject.Name == $"{person.Proto!.Name}(Clone)")!;
            Vector3 forward = Vector3.UnitX * (actor.skeleton!.Skeleton!.ScaleX < 0 ? -1 : 1);
            if (!IsInPicture(0.25f) && IsInPicture(0.6f)) return $"Of {person.Proto!.Name}, only the beak is in the picture.";

            bool IsInPicture(float reach) => Camera.Main!.WorldToScreen(actor.Transform.Position + forward * reach).X is var x && x > 0 && x < Screen.Width;
        }

        return null;
    }
}
