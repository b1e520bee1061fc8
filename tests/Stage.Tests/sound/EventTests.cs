using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using Stage.Sound;
using Xunit;

namespace Stage.Tests.Sound;

public class EventTests : SoundTest
{
    private const string Beep = """ "beep": { "tone": { "notes": [480], "length": 0.5, "attack": 0, "release": 0 } } """;
    private const string Hum = """ "hum": { "tone": { "notes": [480], "length": 0.5, "attack": 0, "release": 0 }, "loop": true } """;

    /// <summary>Tones are half as high as can be.</summary>
    private const float ToneLevel = 0.3536f;

    private readonly List<uint> _ended = [];

    [Fact]
    public void A_posted_sound_is_heard_for_its_time_and_its_end_is_told_once()
    {
        Start(Beep, """ "beep": [ { "play": "beep" } ], "nothing": [ { "stop": "beep" } ] """);
        Engine.Run(frames: 3);
        uint id = Post("beep", _ended.Add);
        Assert.NotEqual(0u, id);
        Engine.Run(frames: 30);
        Assert.Empty(_ended);
        Engine.Run(frames: 30);
        Assert.Equal([id], _ended);

        float[] heard = Listen();
        Assert.Equal(63 * Frame, heard.Length);
        int start = Array.FindIndex(heard, sample => sample != 0), end = Array.FindLastIndex(heard, sample => sample != 0) + 1;
        Assert.Equal(4 * Frame, start, 1f);
        Assert.Equal(24_000, end - start, 2f);
        Assert.Equal(ToneLevel, Level(heard.AsSpan(start..end)), 0.001f);

        uint[] silent = [Post("nothing", _ended.Add), Post("unknown", _ended.Add), Post("", _ended.Add)];
        Engine.Run(frames: 3);
        Assert.Equal([0, 0, 0], silent);
        Assert.Single(_ended);
    }

    [Fact]
    public void The_end_is_told_however_it_comes()
    {
        SoundBank bank = Start(Hum, """ "hum": [ { "play": "hum" } ], "shut": [ { "stop": "hum", "fade": 0.1 } ] """);
        (string Name, double Seconds, Action<uint> End)[] ways =
        [
            ("stopped at once", 0.05, id => Engine.Sound.Stop(id)),
            ("stopped slowly", 0.3, id => Engine.Sound.Stop(id, 250)),
            ("stopped by an event", 0.15, _ => Post("shut")),
            ("all stopped", 0.05, _ => Engine.Sound.StopAll()),
            ("bank unloaded", 0.6, _ => Engine.Sound.Unload(bank)),
            ("engine restarted", 0.6, _ =>
            {
                Engine.Sound.Terminate();
                Engine.Sound.Initialize(new SoundSettings());
            }),
            ("object destroyed", 0.6, _ => Object.DestroyNow()),
        ];
        foreach ((string name, double seconds, Action<uint> end) in ways)
        {
            if (Post("hum") == 0) Assert.True(Engine.Sound.Load(bank));
            _ended.Clear();
            uint id = Post("hum", _ended.Add);
            Run(1);
            Assert.Empty(_ended);
            end(id);
            Assert.Empty(_ended);
            Run(seconds);
            Assert.True(_ended.SequenceEqual([id]), name);
            Engine.Sound.StopAll();
            Run(0.1);
        }
    }

    [Fact]
    public void A_callback_comes_in_a_later_frame_and_may_post_the_next_event()
    {
        Start(Beep, """ "beep": [ { "play": "beep" } ] """);
        var frames = new List<long>();
        Object.Add<EachFrameCall>().Action = () =>
        {
            if (frames.Count > 0) return;
            frames.Add(Time.Frame);
            Engine.Sound.Stop(Post("beep", _ =>
            {
                frames.Add(Time.Frame);
                Post("beep", _ => frames.Add(Time.Frame));
            }));
        };
        Engine.Run(frames: 40);
        Assert.Equal([1, 2, 32], frames);
    }

    [Fact]
    public void A_destroyed_object_plays_out()
    {
        Start(Beep, """ "beep": [ { "play": "beep" } ] """);
        Post("beep", _ended.Add);
        Object.DestroyNow();
        Engine.Run(frames: 40);
        Assert.Single(_ended);
        Assert.Equal(ToneLevel, Level(Listen().AsSpan(Frame, 24_000)), 0.001f);
    }

    [Fact]
    public void Thirty_two_sounds_are_heard_and_the_others_end_in_time()
    {
        Start("""
            "quiet": { "tone": { "notes": [480], "length": 0.5, "attack": 0 }, "gain": 0.04 },
            "loud": { "tone": { "notes": [480], "length": 0.25, "attack": 0 }, "gain": 0.04, "priority": 1 }
            """, """ "quiet": [ { "play": "quiet" } ], "loud": [ { "play": "loud" } ] """);
        for (int i = 0; i < 32; i++) Post("quiet", _ended.Add);
        for (int i = 0; i < 8; i++) Post("loud", _ended.Add);
        Engine.Run(frames: 35);
        Assert.Equal(40, _ended.Distinct().Count());
        Assert.Equal(40, _ended.Count);

        float[] heard = Listen();
        Assert.Equal(32 * 0.04f * ToneLevel, Level(heard.AsSpan(5 * Frame, 5 * Frame)), 0.002f);
        // The loud ones are over, and those that had made room are back.
        Assert.Equal(32 * 0.04f * ToneLevel, Level(heard.AsSpan(20 * Frame, 5 * Frame)), 0.002f);
    }

    [Fact]
    public void Music_follows_its_switch_and_fades_over()
    {
        Start("""
            "music": { "by": "music", "follows": true, "fade": 0.5, "choices": { "low": "low", "high": "high", "same": "high" } },
            "low": { "tone": { "notes": [300], "length": 1, "attack": 0, "release": 0 }, "loop": true },
            "high": { "tone": { "notes": [480], "length": 1, "attack": 0, "release": 0 }, "loop": true }
            """, """
            "game_start": [ { "play": "music" } ],
            "stop_music": [ { "setSwitch": "music", "to": "music_silent", "fade": 0.1 } ]
            """, """ "switches": { "music": "music_silent" } """);
        Assert.NotEqual(0u, Post("game_start", _ended.Add));
        Run(1);
        Assert.All(Listen(), sample => Assert.Equal(0, sample));

        Engine.Sound.SetSwitch("music", "low", Object);
        Run(1);
        Listen();
        Engine.Sound.SetSwitch("music", "high", Object);
        Run(1);
        float[] change = Listen();
        for (int i = 0; i + 3200 < change.Length; i += 1600) Assert.Equal(ToneLevel, Level(change.AsSpan(i, 3200)), 0.1f * ToneLevel);
        for (int i = 1; i < change.Length; i++) Assert.InRange(Math.Abs(change[i] - change[i - 1]), 0, 0.06f);

        Engine.Sound.SetSwitch("music", "same", Object);
        Run(0.5);
        Assert.Equal(ToneLevel, Level(Listen()), 0.001f);

        foreach (Action silence in (Action[])[() => Post("stop_music"), Engine.Sound.StopAll])
        {
            silence();
            Run(0.5);
            Assert.Equal(0, Level(Listen().AsSpan(10 * Frame)));
            Engine.Sound.SetSwitch("music", "same", Object);
            Run(1);
            Assert.Equal(ToneLevel, Level(Listen().AsSpan(35 * Frame)), 0.001f);
        }

        Assert.Empty(_ended);
    }

    [Fact]
    public void Parameters_and_buses_change_how_things_sound()
    {
        Start("""
            "hum": { "tone": { "notes": [480], "length": 1, "attack": 0, "release": 0 }, "loop": true, "bus": "Rain",
                     "drives": [ { "parameter": "Speed", "drives": "Speed" } ] }
            """, """ "hum": [ { "play": "hum" } ], "hush": [ { "setParameter": "Volume", "value": 0, "fade": 0.2 } ] """, """
            "parameters": { "Volume": 1, "Speed": 1 },
            "buses": {
                "All": { "gain": 0.5, "drives": [ { "parameter": "Volume", "curve": { "keys": [[0, 0, 1, 1], [1, 1, 1, 1]] } } ] },
                "Rain": { "into": "All" } }
            """);
        Post("hum");
        (string What, Action Change, float Level, int Pitch)[] steps =
        [
            ("as it begins", () => { }, 0.5f, 480),
            ("for all", () => Engine.Sound.SetParameter("Volume", 0.5f), 0.25f, 480),
            ("for the object", () => Engine.Sound.SetParameter("Volume", 0.8f, Object), 0.4f, 480),
            ("the object's own goes first", () => Engine.Sound.SetParameter("Volume", 0), 0.4f, 480),
            ("twice as fast", () => Engine.Sound.SetParameter("Speed", 2), 0.4f, 960),
            ("no number", () => Engine.Sound.SetParameter("Speed", float.NaN), 0, 0),
            ("and back", () => Engine.Sound.SetParameter("Speed", 1), 0.4f, 480),
        ];
        foreach ((string what, Action change, float level, int pitch) in steps)
        {
            change();
            Run(0.1);
            Listen();
            Run(1);
            float[] heard = Listen();
            int rising = Enumerable.Range(1, heard.Length - 1).Count(i => heard[i - 1] < 0 && heard[i] >= 0);
            if (pitch > 0) Assert.Equal(level * ToneLevel, Level(heard), 0.002f);
            Assert.True(Math.Abs(rising - pitch) <= 1, $"{what}: {rising} Hz");
        }
    }

    [Fact]
    public void Choices_are_made_by_chance_and_by_states()
    {
        Start("""
            "any": { "random": ["a", "b", "c"] },
            "a": { "tone": { "length": 0.1 } }, "b": { "tone": { "length": 0.2 } }, "c": { "tone": { "length": 0.3 } },
            "ground": { "by": "ground", "choices": { "wood": "a", "stone": "any" } }
            """, """
            "any": [ { "play": "any" } ], "ground": [ { "play": "ground" } ], "inside": [ { "setState": "ground", "to": "wood" } ]
            """, """ "states": { "ground": "grass" } """);
        var lengths = new List<int>();
        for (int i = 0; i < 12; i++)
        {
            long start = Time.Frame;
            Post("any", _ => lengths.Add((int)(Time.Frame - start - 1)));
            Run(0.4);
        }

        Assert.Equal([6, 12, 18], lengths.Distinct().Order());
        Assert.DoesNotContain(Enumerable.Range(1, 11), i => lengths[i] == lengths[i - 1]);

        Assert.Equal(0u, Post("ground"));
        Post("inside");
        Assert.NotEqual(0u, Post("ground"));
        Engine.Sound.SetState("ground", "stone");
        Assert.NotEqual(0u, Post("ground"));
    }

    [Fact]
    public void Sounds_with_a_reach_come_from_where_they_are()
    {
        Start("""
            "hum": { "tone": { "notes": [480], "length": 1, "attack": 0, "release": 0 }, "loop": true, "reach": 10 }
            """, """ "hum": [ { "play": "hum" } ] """);
        SoundListener near = Engine.Scenes.Create("near").Add<SoundListener>(), far = Engine.Scenes.Create("far").Add<SoundListener>();
        Assert.Equal(near, Engine.Sound.DefaultListener);
        far.Transform.Position = new(100, 0, 0);
        Object.Transform.Position = new(0, 0, 5);
        Post("hum");
        Run(1);
        Assert.Equal(ToneLevel / 4, Level(Listen().AsSpan(Frame)), 0.001f);
        Object.Transform.Position = new(5, 0, 0);
        Run(1);
        Assert.Equal(0, Level(Listen().AsSpan(2 * Frame)), 0.0001f);
        Object.Transform.Position = new(99, 0, 0);
        Object.Add<SoundEmitter>().Listeners.Add(far);
        Run(1);
        Assert.Equal(ToneLevel * 0.81f, Level(Listen().AsSpan(2 * Frame)), 0.001f);
    }

    [Fact]
    public void A_bank_that_has_played_leaves_the_memory()
    {
        WeakReference bank = Play();
        Operation<int> unload = Engine.Assets.UnloadUnused();
        RunUntil(() => unload.IsDone);
        Assert.False(bank.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Play()
        {
            SoundBank bank = Start($"{Beep}, {Hum}", """ "both": [ { "play": "beep" }, { "play": "hum" } ] """);
            Post("both", _ended.Add);
            Run(0.5);
            Engine.Sound.Unload(bank);
            Engine.Sound.InitBank = null;
            Run(2);
            Assert.Single(_ended);
            return new WeakReference(bank.For(Engine.Sound.Language));
        }
    }

    [Fact]
    public void A_steady_mix_and_new_sounds_allocate_nothing()
    {
        Start($"{Beep}, {Hum}", """ "both": [ { "play": "beep" }, { "play": "hum" } ], "shut": [ { "stop": "hum" } ] """);
        Action<uint> ended = _ended.Add;
        uint both = SoundEngine.EventId("both"), shut = SoundEngine.EventId("shut");
        Object.Add<EachFrameCall>().Action = () =>
        {
            Engine.Sound.Post(shut, Object);
            Engine.Sound.Post(both, Object, ended);
        };
        Engine.Run(frames: 120);
        _ended.Capacity = 1000;
        long before = GC.GetAllocatedBytesForCurrentThread();
        Engine.Run(frames: 60);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private sealed class EachFrameCall : ScriptBehaviour
    {
        public Action? Action { get; set; }

        protected override void EachFrame() => Action?.Invoke();
    }
}
