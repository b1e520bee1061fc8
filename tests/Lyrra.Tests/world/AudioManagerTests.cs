using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using Stage;
using Stage.Device;
using Xunit;

namespace Lyrra.Tests.Presentation;

public sealed class AudioManagerTests : SoundTest
{
    [Fact]
    public void What_is_set_before_there_are_banks_counts_from_the_start()
    {
        Preferences.SetFloat("SFXVolume", 0.25f);
        uint? told = null;
        Assert.Equal(0u, CVAudioManager.PostEvent("play", null, id => told = id));
        Assert.Equal(0u, told);
        Assert.Equal(0u, CVAudioManager.PostEvent("", null, _ => told = 9));
        Assert.Equal(0u, told);
        CVAudioManager.SetMusic("other");
        CVAudioManager.SetMusic("theme");
        CVAudioManager.SetState("ground", "sand");
        LoadBanks();
        Assert.Equal((true, 0.25f, 1f), (CVAudioManager.IsInitialized, CVAudioManager.GetEffectsVolume(), CVAudioManager.GetMusicVolume()));
        Assert.NotEqual(0u, CVAudioManager.PostEvent("music"));
        Assert.NotEqual(0u, CVAudioManager.PostEvent("step"));

        List<uint> ended = [];
        uint playing = CVAudioManager.PostEvent("play", null, ended.Add);
        RunUntil(() => ended.Count > 0);
        Engine.Run(frames: 30);
        Assert.Equal([playing], ended);

        CVAudioManager.ToggleAllAudio(false);
        Assert.Equal((0f, 0f), (Preferences.GetFloat("MusicVolume", 1), Preferences.GetFloat("SFXVolume", 1)));
    }

    /// <summary>Projects change while their banks load, loads are given up, and everything is cleaned up in between.</summary>
    [Fact]
    public void The_last_call_decides_which_sounds_there_are()
    {
        var random = new System.Random(5);
        for (int run = 0; run < 60; run++)
        {
            string project = "hub.sound";
            int calls = 0, ended = 0;
            for (int step = 0; step < 12; step++)
            {
                switch (random.Next(6))
                {
                    case 0: Project = project = random.Next(2) == 0 ? "Story" : "hub.sound"; break;
                    case 1 or 2:
                        calls++;
                        CVAudioManager.TryLoadDefaultSoundBanks(() => ended++);
                        break;
                    case 3 when random.Next(3) == 0: CVAudioManager.Cleanup(); break;
                    case 4 when random.Next(3) == 0: AddressablesManager.Cleanup(); break;
                    default: Engine.Run(frames: random.Next(1, 3)); break;
                }
            }

            calls++;
            CVAudioManager.TryLoadDefaultSoundBanks(() => ended++);
            RunUntil(() => ended == calls);
            string name = project.ToLowerInvariant(), other = name == "story" ? "hub.sound" : "story";
            Assert.Equal((run, $"{name}/init"), (run, CVAudioManager.GetWwiseBankData(Engine.Sound.InitBank!)!.Id));
            Assert.NotEqual(0u, CVAudioManager.PostEvent(name));
            Assert.Equal(0u, CVAudioManager.PostEvent(other));
            Project = null;
        }
    }

    [Fact]
    public void A_project_without_banks_leaves_everything_as_it_is()
    {
        LoadBanks();
        Project = "nowhere";
        LoadBanks();
        Assert.NotEqual(0u, CVAudioManager.PostEvent("hub.sound"));
        Assert.Equal(2, TakeLog().Count);
    }

    [Fact]
    public void The_first_binding_of_a_name_counts_as_long_as_its_target_lives()
    {
        LoadBanks();
        SceneObject first = new("first"), second = new("second");
        var music = new VarValue<string>("none", null);
        _ = new CVAudioManager.BindableAudioGameSync("music", music, first);
        _ = new CVAudioManager.BindableAudioGameSync("music", music, second);
        music.Set("theme");
        Assert.Equal((true, false), (Plays(first), Plays(second)));
        Assert.Equal((true, false), (IsRegistered(null), IsRegistered(first)));

        first.Destroy();
        Engine.Run(frames: 1);
        Assert.False(IsRegistered(null));
        _ = new CVAudioManager.BindableAudioGameSync("music", music, second);
        Assert.True(Plays(second));

        static bool Plays(SceneObject target) => CVAudioManager.PostEvent("music", target) != 0;
        static bool IsRegistered(SceneObject? target) => CVAudioManager.BindableAudioGameSync.IsRegistered("music", target);
    }

    [Fact]
    public void A_sound_is_repeated_as_often_as_it_should_be()
    {
        LoadBanks();
        SceneObject owner = new("clock");
        RepeatingSoundEvent repeating = owner.Add<RepeatingSoundEvent>();
        (repeating.SoundEvent, repeating.InitialDelay, repeating.Period, repeating.Times) = ("play", 0.1f, 0.2f, 3);
        owner.SetActive(false);
        owner.SetActive(true);
        Engine.Run(frames: 60);
        // Events are numbered as they are posted.
        uint next = CVAudioManager.PostEvent("play");
        owner.SetActive(false);
        owner.SetActive(true);
        Engine.Run(frames: 60);
        Assert.Equal(next + 4, CVAudioManager.PostEvent("play"));
    }
}
