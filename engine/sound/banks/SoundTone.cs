using System;

namespace Stage.Sound;

public enum ToneWave
{
    Sine,
    Triangle,
    Square,
    Noise,
}

/// <summary>A short sound that needs no file.</summary>
[Authored]
public sealed class SoundTone
{
    private const float Loudness = 0.5f;

    /// <summary>In seconds.</summary>
    private const float Longest = 60;

    public ToneWave Wave;

    /// <summary>In Hz, one after the other; 0 is a rest.</summary>
    public float[] Notes = [440];

    /// <summary>From the beginning of one note to that of the next. They may ring on.</summary>
    public float Interval = 0.1f;

    /// <summary>Of each note, its attack and release included.</summary>
    public float Length = 0.1f;

    public float Attack = 0.002f;

    public float Release = 0.005f;

    private SoundClip? _clip;

    /// <summary>Made when it is first played: that takes a fraction of a millisecond.</summary>
    internal SoundClip Clip => _clip ??= Make();

    private SoundClip Make()
    {
        int length = Frames(Length);
        long interval = Frames(Interval);
        var sum = new float[Math.Min(Frames(Longest), length + interval * Math.Max(0, Notes.Length - 1))];
        var random = new Random(0);
        for (int note = 0; note < Notes.Length; note++)
        {
            if (Notes[note] <= 0) continue;
            double phase = 0, step = Notes[note] / Mixer.Rate;
            Span<float> samples = sum.AsSpan((int)Math.Min(note * interval, sum.Length));
            for (int i = 0; i < length && i < samples.Length; i++)
            {
                float up = Share(i, Frames(Attack)), down = Share(length - i, Frames(Release));
                samples[i] += Value(phase, random) * Loudness * up * down * down;
                phase = (phase + step) % 1;
            }
        }

        float highest = 1;
        foreach (float sample in sum) highest = Math.Max(highest, Math.Abs(sample));
        return new SoundClip(Mixer.Rate, 1, Array.ConvertAll(sum, sample => WavFile.Round(sample / highest)));
    }

    private float Value(double phase, Random random) => Wave switch
    {
        ToneWave.Sine => MathF.Sin((float)phase * MathF.Tau),
        ToneWave.Triangle => 1 - 4 * MathF.Abs((float)((phase + 0.25) % 1) - 0.5f),
        ToneWave.Square => phase < 0.5 ? 1 : -1,
        _ => random.NextSingle() * 2 - 1,
    };

    private static float Share(int part, int whole) => part < whole ? (float)part / whole : 1;

    private static int Frames(float seconds) => (int)(Math.Clamp(seconds, 0, Longest) * Mixer.Rate);
}
