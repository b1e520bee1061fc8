using System.Collections.Generic;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Stage.Device;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public sealed class SoundEffectTests : SoundTest
{
    private readonly List<string> _log = [];
    private readonly UXManager _manager = new(null);

    public SoundEffectTests()
    {
        Write("people.json", """{ "data": "People", "fields": { "baseEntries": [{ "pseudoEventName": "pain", "wWiseEventName": "ouch" }] } }""");
        _manager.Context.Set("play_sound_handler", new SoundEffectHandler());
        Engine.Steps.Add(Stage.FrameSlot.Input, 0, _manager.Update);
        LoadBanks();
    }

    private CallEffect Note(string text) => new(_ => _log.Add(text));

    private void Play(params IExecutable[] effects) => effects.QueueAll(_manager.Context);

    private string Read()
    {
        string text = string.Join(' ', _log);
        _log.Clear();
        return text;
    }

    [Fact]
    public void A_caller_can_wait_for_the_end_of_a_sound()
    {
        Play(new PlaySoundEffect { Name = Value("play"), Wait = true, InnerEffects = [Note("over")] }, Note("on"));
        Assert.Equal("", Read());
        RunUntil(() => _manager.Count == 0);
        Assert.Equal("on over", Read());
        Play(
            new PlaySoundEffect { Name = Value("unknown"), Wait = true, InnerEffects = [Note("silent")] },
            new PlaySoundEffect { Name = Name("unknown"), Wait = true, InnerEffects = [Note("unnamed")] },
            new PlaySoundEffect { Name = Value("unknown"), Handler = Optional(Name("nobody")), InnerEffects = [Note("unowned")] },
            new PlaySoundEffect { Name = Value(""), Wait = true, InnerEffects = [Note("never")] },
            new PlaySoundEffect { Name = Optional(Name("unknown")), Wait = true, InnerEffects = [Note("never")] });
        Engine.Run(frames: 2);
        Assert.Equal("silent unnamed unowned", Read());
    }

    /// <summary>A sound that never ends would keep them back for good.</summary>
    [Theory]
    [InlineData("long", false)]
    [InlineData("hum", true)]
    public void Commands_arrive_while_a_script_waits_for_an_endless_sound(string name, bool isEndless)
    {
        Play(new PlaySoundEffect { Name = Value(name), ID = Value("it"), Wait = true }, Note("on"));
        Engine.Run(frames: 2);
        Assert.Equal((2, isEndless), (_manager.Count, _manager.TakesCommands));
        Play(new ImmediateEffect { Effects = [new StopSoundEffect()] });
        RunUntil(() => _manager.Count == 0);
        Assert.Equal("on", Read());
    }

    /// <summary>The block is over before the sound is.</summary>
    [Fact]
    public void What_follows_a_sound_needs_nobody_to_wait_for_it()
    {
        Play(new SerialEffect { Effects = [new PlaySoundEffect { Name = Value("play"), InnerEffects = [Note("over"), new WaitEffect()] }] }, Note("on"));
        Assert.Equal("on", Read());
        RunUntil(() => _log.Count > 0);
        Assert.Equal("over", Read());
    }

    [Fact]
    public void Sounds_are_stopped_by_their_id()
    {
        PlaySoundEffect Sound(string id) => new() { Name = Value("long"), ID = Value(id), InnerEffects = [Note(id)] };
        Play(Sound("a"), Sound("a"), Sound("b"), Sound(""));
        Engine.Run(frames: 5);
        Play(new StopSoundEffect { ID = Value("a"), FadeDuration = Value(50) });
        RunUntil(() => _log.Count == 2);
        Assert.Equal("a a", Read());
        Play(new StopSoundEffect { Handler = Name("nobody") });
        RunUntil(() => _log.Count > 0);
        Engine.Run(frames: 30);
        Assert.Equal("b", Read());
    }

    [Fact]
    public void Music_and_other_sounds_follow_what_the_story_sets()
    {
        var ground = new VarValue<string>("mud", null);
        _manager.Context.Set("ground", ground);
        Assert.Equal((0u, 0u), (CVAudioManager.PostEvent("music"), CVAudioManager.PostEvent("step")));
        var binding = new SetAudioGameSyncEffect { GameSyncKey = Value("ground"), GameSyncValue = Name("ground") };
        Play(new PlayMusicEffect { Name = Value("theme"), Volume = Value(0.5) }, new PlayMusicEffect { Name = Value("") }, binding, binding);
        Assert.NotEqual(0u, CVAudioManager.PostEvent("music"));
        Play(new PlayMusicEffect { Volume = Null }, new PlayMusicEffect { Volume = Optional(Name("unknown")) });
        Assert.Equal(0.5f, Preferences.GetFloat("MusicVolume", 1));
        Play(new PlayMusicEffect { Volume = Value(0.25) }, new PlayMusicEffect { Name = Optional(Name("unknown")), Volume = Value(1) });
        Assert.Equal((0.25f, true), (Preferences.GetFloat("MusicVolume", 1), CVAudioManager.PostEvent("music") != 0));
        ground.Set("sand");
        Assert.NotEqual(0u, CVAudioManager.PostEvent("step"));
        Play(new SetAudioSwitchEffect { Name = Value("music"), Value = Value("none") }, new StopMusicEffect(), new StopAmbientEffect());
        Assert.Equal(0u, CVAudioManager.PostEvent("music"));
        Play(new SetAudioSwitchEffect { Name = Value("music"), Value = Optional(Name("unknown")) });
        Assert.Equal(0u, CVAudioManager.PostEvent("music"));
    }

    /// <summary>Bound by somebody who soon leaves, or in the simulation itself. The second play has a value of its own.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Sounds_follow_a_value_in_each_play(bool fromSimulation)
    {
        GameUX ux = GameManager.UX = new GameUX();
        ux.BindToSession(new GameSession());
        var binding = new SetAudioGameSyncEffect { GameSyncKey = Value("ground"), GameSyncValue = Name("sim")["ground"] };
        var story = new ProtoUXSimulation { Name = "story", Sim = new() { Name = "sim", Values = new() { Values = new() { ["ground"] = new ProtoVarValue { Value = Value("mud") } } } } };
        for (int play = 0; play < 2; play++)
        {
            GameUX.UXSim simulation = ux.SpawnUXSim("story", story);
            simulation.InstantiateSim("");
            UXObject drummer = UXObject.Create(ux.Manager, simulation, null, null, null);
            binding.Execute(fromSimulation ? simulation.Sim!.Context : drummer.Context);
            drummer.Destroy();
            Assert.Equal(0u, CVAudioManager.PostEvent("step"));
            simulation.Sim!.Process(() => ((ISettable)simulation.Sim.ScriptGet("ground")!).Set("sand"));
            Assert.NotEqual(0u, CVAudioManager.PostEvent("step"));
            ux.RemoveUXSim("story");
        }
        GameManager.UX = null;
    }

    [Fact]
    public void The_library_is_the_one_that_was_named_last()
    {
        var handler = new SoundEffectHandler(null, null, "people");
        RunUntil(() => handler.EventLibrary is not null);
        Assert.Equal(("people", "ouch"), (handler.EventLibrary!.AssetName, handler.EventLibrary.GetEventName("pain")));
        handler.AELPath = "people";
        handler.AELPath = "";
        Engine.Run(frames: 10);
        Assert.Null(handler.EventLibrary);
        handler.AELPath = "nobody";
        Assert.Equal("Unable to load addressable - nobody", Assert.Single(TakeLog()));
    }

    /// <summary>The tests' own types are those that content can name here.</summary>
    public sealed class People : AudioEventLibrary;
}
