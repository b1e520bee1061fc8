using System.Collections.Generic;
using System.Diagnostics;
using System.IO;
using System.Threading;
using Stage.Sound;
using Xunit;

namespace Stage.Tests.Sound;

public class SoundEngineTests : EngineTest
{
    [Fact]
    public void The_sounds_that_ship_play()
    {
        var missing = new List<string>();
        SoundBank common = Engine.Assets.Load<SoundBank>("sounds/common").Wait()!;
        SceneObject settings = Engine.Scenes.Create("settings");
        settings.Add<InitBankHolder>().Bank = Engine.Assets.Load<SoundBank>("sounds/init").Wait();
        SoundEngine sound = Engine.Sound;
        Assert.False(sound.IsInitialized);
        settings.Add<SoundInitializer>();
        Assert.True(sound.IsInitialized);
        Assert.True(sound.Load(common));
        foreach (string name in common.For("any")!.Events.Keys)
        {
            if (sound.Post(SoundEngine.EventId(name), settings) == 0) missing.Add(name);
        }

        Assert.Equal(["stop_music", "stop_ambience"], missing);
        sound.SetSwitch("music", "ambient_loop", settings);
        sound.SetSwitch("ambience", "wind", settings);
        Engine.Run(frames: 60);
    }

    [Fact]
    public void The_init_bank_comes_with_the_scene_also_after_a_clean_up()
    {
        SoundBank init = new(), other = new();
        for (int i = 0; i < 2; i++)
        {
            SceneObject settings = Engine.Scenes.Create("settings");
            settings.Add<InitBankHolder>().Bank = init;
            settings.Add<SoundInitializer>();
            Assert.Equal(init, Engine.Sound.InitBank);
            settings.DestroyNow();
            Engine.Sound.InitBank = null;
        }

        Engine.Sound.InitBank = other;
        Engine.Scenes.Create("late").Add<InitBankHolder>().Bank = init;
        Engine.Scenes.Create("late").Add<SoundInitializer>();
        Assert.Equal(other, Engine.Sound.InitBank);
    }

    [Fact]
    public void A_bank_stays_until_it_is_unloaded_as_often_as_it_was_loaded()
    {
        SoundBank bank = Engine.Assets.Load<SoundBank>("sounds/common").Wait()!, spoken = new();
        SceneObject on = Engine.Scenes.Create("object");
        Engine.Sound.Initialize(new SoundSettings { Language = "German" });
        Engine.Sound.InitBank = Engine.Assets.Load<SoundBank>("sounds/init").Wait();
        Engine.Sound.Load(bank);
        Engine.Sound.Load(bank);
        Engine.Sound.Unload(bank);
        Assert.NotEqual(0u, Post());
        Engine.Sound.Unload(bank);
        Assert.Equal(0u, Post());

        spoken.Languages["English"] = bank.For("")!;
        Assert.False(Engine.Sound.Load(spoken));
        spoken.Languages["German"] = bank.For("")!;
        Assert.True(Engine.Sound.Load(spoken));
        Assert.NotEqual(0u, Post());

        uint Post() => Engine.Sound.Post(SoundEngine.EventId("Play_ui_error"), on);
    }

    /// <summary>With a sound card or without one: then it plays into nothing.</summary>
    [Fact]
    public void A_device_plays_sounds_to_their_end()
    {
        var mixer = new Mixer();
        var voices = new Voices(mixer);
        var owner = new SilentOwner();
        using var device = new DeviceOutput(mixer);
        for (int i = 0; i < 3; i++) voices.Start(owner, null, new SoundClip(48_000, 1, new short[4800]), loops: false);
        voices.HandOver();
        for (var clock = Stopwatch.StartNew(); owner.Ended < 3 && clock.Elapsed.TotalSeconds < 10; Thread.Sleep(5)) voices.CollectEnded();
        device.EachFrame();
        Assert.Equal(3, owner.Ended);
    }

    [Fact]
    public void A_recording_that_is_cut_off_says_so()
    {
        const string full = "/dev/full";
        Assert.SkipUnless(File.Exists(full), "There is no disk that is always full.");
        Engine.Sound.RecordTo(full);
        Engine.Run(frames: 10);
        Assert.StartsWith($"The sound can't be written to {full}. ", Assert.Throws<IOException>(Engine.Sound.EndRecording).Message);
        Engine.Run(frames: 1);
        Engine.Sound.EndRecording();
    }

    private sealed class SilentOwner : IVoiceOwner
    {
        public int Ended { get; private set; }

        public Tuning Tune(Voice voice) => new(1);

        public void WhenOver(Voice voice) => Ended++;
    }
}
