using System;
using System.Collections.Generic;
using System.IO;
using System.Numerics;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Desktop.Demo;
using Stage;
using Stage.Drawing;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>Plays the first story. With STAGE_PICTURES, a picture of each second is written to that folder.</summary>
[Collection("Engine")]
public sealed class StoryTests : IDisposable
{
    private readonly List<string> _said = [];

    public void Dispose()
    {
        StringTableManager.Instance.Tables = null;
        Assert.Null(GameProtoData.LoadedData);
    }

    /// <summary>The player taps on in each second, and always on the same thing: what can't be chosen yet doesn't mind.</summary>
    [Theory]
    [InlineData("post", "is_lit", "For a long time they saw a light on the hill.")]
    [InlineData("chest", "has_key", "That night one more chimney was smoking.")]
    public void The_player_leads_the_story_to_one_of_its_ends(string choice, string chosen, string last)
    {
        if (Environment.GetEnvironmentVariable("STAGE_PICTURES") is { } folder)
        {
            WindowHost.Draw(640, 360, (engine, display) =>
            {
                Play(engine, choice, second => display.Capture().SavePng(Path.Combine(folder, $"{choice}-{second:00}.png")));
            }, components: [typeof(CVLight).Assembly, typeof(Options).Assembly]);
            return;
        }
        string sound = Path.Combine(Directory.CreateTempSubdirectory().FullName, "story.wav");
        using (var engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(), Components = [typeof(CVLight).Assembly, typeof(Options).Assembly],
        }))
        {
            engine.Sound.RecordTo(sound);
            DemoEpisode episode = Play(engine, choice, null);
            Assert.Equal(true, episode.Simulation.ScriptGet(chosen).UnwrapGettable());
            Assert.Equal(last, _said[^1]);
        }
        Assert.True(File.ReadAllBytes(sound).AsSpan(44).ContainsAnyExcept((byte)0), "There is no music.");
        File.Delete(sound);
    }

    private DemoEpisode Play(Engine engine, string choice, Action<int>? eachSecond)
    {
        AddressablesManager.Start(engine);
        StringTableManager.Instance.Tables = new EngineStringTables(engine.Localizer);
        engine.Assets.WaitsForLoads = true;
        engine.Scenes.Load("demo/effects");
        engine.Run(frames: 2);
        DemoEpisode episode = engine.Scenes.Find("Play")!.Get<DemoEpisode>()!;
        if (eachSecond is not null) Time.Scale = 6;
        for (int second = 1; !episode.IsOver; second++)
        {
            Assert.True(second < 120, $"The story stands still after: {string.Join(" | ", _said)}");
            while (Time.Now < second) engine.Run(frames: 1);
            eachSecond?.Invoke(second);
            string? text = engine.Scenes.Find("text")?.Get<MeshText>()?.Text;
            if (text is not null && text != _said.LastOrDefault()) _said.Add(text);
            if (engine.Scenes.Find("speech(Clone)") is not null) Tap(new Vector2(engine.Platform.Width, engine.Platform.Height) / 2);
            else if (engine.Scenes.Find($"{choice}(Clone)") is { } thing) Tap(Seen(thing));
        }
        return episode;

        void Tap(Vector2 place) => engine.Platform.Click(place, () => engine.Run(frames: 1));
    }

    private static Vector2 Seen(SceneObject thing)
    {
        Vector3 place = Camera.Main!.WorldToScreen(thing.Transform.Position + Vector3.UnitY);
        return new(place.X, place.Y);
    }
}
