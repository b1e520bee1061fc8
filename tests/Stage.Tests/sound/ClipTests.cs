using System;
using System.IO;
using System.Linq;
using NVorbis;
using Stage.Sound;
using Xunit;

namespace Stage.Tests.Sound;

public class ClipTests : SoundTest
{
    private static readonly byte[] _music = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "content/sounds/journey.ogg"));

    [Theory]
    [InlineData(1, 1, 8, 8000)]
    [InlineData(1, 2, 16, 44_100)]
    [InlineData(1, 1, 24, 48_000)]
    [InlineData(1, 6, 32, 96_000)]
    [InlineData(3, 2, 32, 22_050)]
    public void Samples_of_any_kind_are_played_at_their_speed(int kind, int channels, int bits, int rate)
    {
        Write("wave.wav", SquareWave(kind, channels, bits, rate));
        Play("wave");
        Run(0.5);
        float[] heard = Listen();
        int first = Array.FindIndex(heard, sample => sample != 0), last = Array.FindLastIndex(heard, sample => sample != 0);
        Assert.Equal(12_000, last - first, 20f);
        Assert.Equal(0.5f, Level(heard.AsSpan(first..last)), 0.02f);
        Assert.Equal(25, Enumerable.Range(1, heard.Length - 1).Count(i => heard[i - 1] < 0.25f && heard[i] >= 0.25f));
    }

    [Fact]
    public void Long_music_ends_in_time_or_begins_anew_without_a_gap()
    {
        Write("music.ogg", _music);
        SoundSource source = Play("music");
        double length = source.Clip!.Length;
        Assert.Equal(51.43, length, 0.01);
        Run(length - 0.1);
        Assert.True(source.IsPlaying);
        Run(0.2);
        Assert.False(source.IsPlaying);
        float[] once = Listen()[Frame..];

        source.Loop = true;
        source.Play();
        Run(length + 1);
        float[] twice = Listen()[Frame..];
        int samples = (int)source.Clip.Frames;
        Assert.Equal(once[..samples], twice[..samples]);
        Assert.Equal(once[..24_000], twice[samples..(samples + 24_000)]);
        source.Stop();
        Run(0.1);
        Assert.Equal(0, Level(Listen().AsSpan(2 * Frame)));
    }

    /// <summary>Short ones are unpacked after they were loaded. They begin as soon as they are played all the same.</summary>
    [Fact]
    public void Short_sounds_are_heard_at_once_and_are_silent_where_they_are_broken()
    {
        byte[] hop = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "content/sounds/hop.ogg")), broken = [.. hop];
        broken.AsSpan(broken.AsSpan(1).IndexOf("OggS"u8) + 100, 100).Clear();
        Write("hop.ogg", hop);
        Write("broken.ogg", broken);
        using VorbisReader reader = OggFile.Open(hop);
        var samples = new float[2 * reader.TotalSamples];
        Assert.Equal(samples.Length, reader.ReadSamples(samples));

        SoundClip clip = Play("hop").Clip!;
        Run(2);
        float[] heard = Listen()[Frame..];
        Assert.Equal(reader.TotalSamples, clip.Frames);
        Assert.Equal(samples.Where((_, i) => i % 2 == 0), heard[..(int)clip.Frames], (a, b) => Math.Abs(a - b) < 0.0001f);
        Assert.Equal(0, Level(heard.AsSpan((int)clip.Frames)));

        Play("broken");
        Run(1);
        Assert.Equal(0, Level(Listen()));
        Assert.StartsWith("broken.ogg: ", Assert.Single(TakeLog()));
    }

    [Fact]
    public void What_cant_be_played_is_said_and_the_rest_is_heard()
    {
        Write("half.ogg", _music[..(_music.Length / 2)]);
        Write("page.ogg", _music[.._music.AsSpan().LastIndexOf("OggS"u8)]);
        Write("half.wav.wav", SquareWave(1, 1, 16, 8000)[..1000]);
        Write("text.wav", "Hello."u8.ToArray());
        Start("""
            "a": { "clip": "half" }, "b": { "clip": "page" }, "c": { "clip": "half.wav" }, "d": { "clip": "text" }, "e": { "clip": "none" },
            "f": { "random": ["x"] }, "g": { "bus": "x" }, "h": { "by": "x" }, "beep": { "tone": {} }
            """, """
            "a": [ { "play": "a" } ], "all": [ { "play": "a" }, { "play": "x" }, { "setSwitch": "x" }, { "play": "beep" } ]
            """);
        Assert.Equal(
            [
                "bank: languages.SFX.sounds.e.clip: There is no asset 'none'.",
                "bank: sounds.f.random: there is no sound 'x'.",
                "bank: sounds.g.bus: there is no bus 'x'.",
                "bank: sounds.h.by: there is no switch or state 'x'.",
                "half.ogg: it is cut off. It is needed by bank: languages.SFX.sounds.a.clip.",
                "half.wav.wav: it is cut off. It is needed by bank: languages.SFX.sounds.c.clip.",
                "page.ogg: it is cut off. It is needed by bank: languages.SFX.sounds.b.clip.",
                "text.wav: it is no sound file. It is needed by bank: languages.SFX.sounds.d.clip.",
                "bank: events.all[1]: there is no sound 'x'.",
                "bank: events.all[2]: there is no switch 'x'.",
            ], TakeLog().Order(StringComparer.Ordinal).OrderBy(line => line.Contains("events")));
        Assert.Equal(0u, Post("a"));
        Assert.NotEqual(0u, Post("all"));
    }

    private SoundSource Play(string clip)
    {
        SoundSource source = Object.Add<SoundSource>();
        source.Clip = Engine.Assets.Load<SoundClip>(clip).Wait();
        source.Play();
        return source;
    }

    private void Write(string file, byte[] bytes)
    {
        Directory.CreateDirectory(Path.Combine(Folder, "content"));
        File.WriteAllBytes(Path.Combine(Folder, "content", file), bytes);
    }

    /// <summary>A quarter of a second of 100 Hz at half the height, after a chunk that says nothing.</summary>
    private static byte[] SquareWave(int kind, int channels, int bits, int rate)
    {
        int frame = channels * bits / 8, count = rate / 4;
        var memory = new MemoryStream();
        using var file = new BinaryWriter(memory);
        file.Write("RIFF    WAVELIST"u8);
        file.Write(3);
        file.Write("abc fmt "u8);
        file.Write(16);
        file.Write((short)kind);
        file.Write((short)channels);
        file.Write(rate);
        file.Write(rate * frame);
        file.Write((short)frame);
        file.Write((short)bits);
        file.Write("data"u8);
        file.Write(count * frame);
        for (int i = 0; i < count * channels; i++)
        {
            int sign = i / channels * 200 / rate % 2 == 0 ? 1 : -1;
            if (kind == 3) file.Write(sign * 0.5f);
            else if (bits == 8) file.Write((byte)(128 + sign * 64));
            else file.Write(BitConverter.GetBytes(sign << 30)[^(bits / 8)..]);
        }

        return memory.ToArray();
    }
}
