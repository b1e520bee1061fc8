using System;
using System.IO;
using System.Linq;
using System.Runtime.InteropServices;
using CV.Core;
using CV.Engine;
using Stage;
using Stage.Device;
using Stage.Platform;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The hub's sounds, a story's and the hub's again, as they are heard.</summary>
[Collection("Engine")]
public sealed class SoundJourneyTests
{
    private const int Rate = 48000, Channels = 2;

    [Fact]
    public void Each_place_has_its_theme_and_changes_are_smooth()
    {
        double full = Loudness(Record(volume: 1), second: 6.5), half = Loudness(Record(volume: 0.5f), second: 6.5);
        Assert.InRange(half / full, 0.2, 0.8);
    }

    private static short[] Record(float volume)
    {
        string file = Path.GetTempFileName();
        Log.Output = null;
        using (var engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(),
            Components = [typeof(StringTableManager).Assembly, typeof(Options).Assembly],
        }))
        {
            Preferences.SetFloat("MusicVolume", volume);
            AddressablesManager.Start(engine);
            engine.Sound.RecordTo(file);
            engine.Scenes.Load("demo/sound");
            engine.Run(frames: 12 * 60);
        }

        byte[] bytes = File.ReadAllBytes(file);
        File.Delete(file);
        short[] sound = MemoryMarshal.Cast<byte, short>(bytes.AsSpan(44)).ToArray();
        foreach (double second in new[] { 2.5, 6.5, 10.5 }) Assert.True(Loudness(sound, second) > 100, $"There is silence at {second} s.");
        // A crack is a step that music doesn't make.
        Assert.True(LargestStep(sound, 4, 5) <= LargestStep(sound, 0, 4));
        Assert.True(LargestStep(sound, 8, 9) <= LargestStep(sound, 9, 12));
        return sound;
    }

    private static double Loudness(short[] sound, double second) =>
        Math.Sqrt(Part(sound, second, second + 1).Average(sample => (double)sample * sample));

    private static int LargestStep(short[] sound, double from, double to)
    {
        int[] left = [.. Part(sound, from, to).Where((_, i) => i % Channels == 0).Select(sample => (int)sample)];
        return left.Skip(1).Zip(left, (next, last) => Math.Abs(next - last)).Max();
    }

    private static ArraySegment<short> Part(short[] sound, double from, double to)
    {
        int start = (int)(from * Rate) * Channels;
        return new(sound, start, Math.Min(sound.Length, (int)(to * Rate) * Channels) - start);
    }
}
