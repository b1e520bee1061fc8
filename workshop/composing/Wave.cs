using System;

namespace Lyrra.Workshop.Composing;

internal enum Band
{
    Low,
    Middle,
    High,
}

/// <summary>The waves that sounds are made of. Times are in seconds, pitches in Hz.</summary>
internal static class Wave
{
    public const int Rate = 48_000;

    public static float[] Make(double seconds, Func<double, double> sample)
    {
        var sound = new float[(int)(seconds * Rate)];
        for (int i = 0; i < sound.Length; i++) sound[i] = (float)sample((double)i / Rate);
        return sound;
    }

    public static float[] Noise(double seconds, int seed)
    {
        var random = new Random(seed);
        return Make(seconds, _ => random.NextDouble() * 2 - 1);
    }

    /// <summary>A sine, whose pitch may move.</summary>
    public static float[] Sine(double seconds, Func<double, double> pitch, Func<double, double> loudness)
    {
        double phase = 0;
        return Make(seconds, t =>
        {
            phase += pitch(t) / Rate;
            return Math.Sin(phase * Math.Tau) * loudness(t);
        });
    }

    /// <summary>Tones above each other, by their place in the row: 1 is the lowest.</summary>
    public static float[] Row(double seconds, Func<double, double> pitch, Func<double, double> loudness, params double[] parts)
    {
        double phase = 0;
        return Make(seconds, t =>
        {
            double now = pitch(t), sum = 0;
            phase = (phase + now / Rate) % 1;
            for (int i = 0; i < parts.Length && now * (i + 1) < 12_000; i++) sum += parts[i] * Math.Sin(phase * (i + 1) * Math.Tau);
            return sum * loudness(t);
        });
    }

    /// <param name="width">The lower, the more it rings; 0.7 doesn't.</param>
    /// <param name="loops">The sound has no beginning: its end has been heard before.</param>
    public static float[] Filter(float[] sound, Band band, Func<double, double> frequency, double width, bool loops = false)
    {
        var filtered = new float[sound.Length];
        double low = 0, middle = 0;
        for (int pass = loops ? 0 : 1; pass < 2; pass++)
        {
            double bend = 0;
            for (int i = 0; i < sound.Length; i++)
            {
                if (i % 32 == 0) bend = Math.Tan(Math.PI * Math.Clamp(frequency((double)i / Rate), 30, Rate * 0.45) / Rate);
                double damping = 2 * width;
                double high = (sound[i] - (damping + bend) * middle - low) / (1 + damping * bend + bend * bend);
                double centre = bend * high + middle;
                middle = bend * high + centre;
                double bottom = bend * centre + low;
                low = bend * centre + bottom;
                filtered[i] = (float)(band == Band.Low ? bottom : band == Band.High ? high : centre * damping);
            }
        }

        return filtered;
    }

    public static float[] Shape(float[] sound, Func<double, double> loudness)
    {
        for (int i = 0; i < sound.Length; i++) sound[i] *= (float)loudness((double)i / Rate);
        return sound;
    }

    /// <summary>Struck, and left alone.</summary>
    /// <param name="half">After how long only half of it is left.</param>
    public static Func<double, double> Struck(double half, double attack = 0.002) => t => Math.Min(1, t / attack) * Math.Pow(0.5, t / half);

    /// <summary>Held, and let go of.</summary>
    public static Func<double, double> Held(double seconds, double attack, double release) =>
        t => Math.Sin(Math.Clamp(Math.Min(t / attack, (seconds - t) / release), 0, 1) * Math.PI / 2);

    /// <summary>Moves slowly and never quite the same between -1 and 1, and after so many seconds begins again.</summary>
    public static Func<double, double> Sway(double seconds, int turns, double start = 0) => t =>
    {
        double round = t / seconds * Math.Tau;
        return (Math.Sin(round * turns + start)
            + 0.7 * Math.Sin(round * (turns * 2 + 1) + start * 3 + 1)
            + 0.5 * Math.Sin(round * (turns * 3 + 2) + start * 5 + 2)) / 2.2;
    };
}
