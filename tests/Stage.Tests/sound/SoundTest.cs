using System;
using System.IO;
using System.Linq;
using System.Runtime.InteropServices;
using Stage.Sound;

namespace Stage.Tests.Sound;

/// <summary>A test whose sounds are recorded: 800 samples for each frame.</summary>
public abstract class SoundTest : ContentTest
{
    protected const int Frame = 48_000 / 60;

    private int _recordings;

    protected SoundTest()
    {
        Engine.Sound.RecordTo(Recording);
        Object = Engine.Scenes.Create("object");
    }

    protected SceneObject Object { get; }

    private string Recording => Path.Combine(Folder, $"{_recordings}.wav");

    /// <summary>Starts the engine with a bank that is its own init bank.</summary>
    protected SoundBank Start(string sounds, string events, string project = "")
    {
        Write("bank.json", $$"""
            { "data": "SoundBank", "fields": { "languages": { "SFX": {
                "id": "bank", "sounds": { {{sounds}} }, "events": { {{events}} }, "project": { {{project}} } } } } }
            """);
        SoundBank bank = Engine.Assets.Load<SoundBank>("bank").Wait()!;
        Engine.Sound.Initialize(new SoundSettings());
        Engine.Sound.InitBank = bank;
        Engine.Sound.Load(bank);
        return bank;
    }

    protected uint Post(string name, Action<uint>? ended = null) => Engine.Sound.Post(SoundEngine.EventId(name), Object, ended);

    protected void Run(double seconds) => Engine.Run((long)Math.Round(seconds * 60));

    /// <summary>The left side of what was to be heard since the last call.</summary>
    protected float[] Listen()
    {
        string file = Recording;
        _recordings++;
        Engine.Sound.RecordTo(Recording);
        ReadOnlySpan<short> samples = MemoryMarshal.Cast<byte, short>(File.ReadAllBytes(file).AsSpan(44));
        return [.. samples.ToArray().Where((_, i) => i % 2 == 0).Select(sample => sample / 32768f)];
    }

    /// <summary>The usual measure of loudness: 0.707 for a sine of full height.</summary>
    protected static float Level(ReadOnlySpan<float> samples)
    {
        double sum = 0;
        foreach (float sample in samples) sum += sample * sample;
        return (float)Math.Sqrt(sum / samples.Length);
    }
}
