using System;
using static Lyrra.Workshop.Composing.Wave;

namespace Lyrra.Workshop.Composing;

/// <summary>The band of the village. All play a note of some pitch for some seconds, and ring on as long as they do.</summary>
internal static class Instruments
{
    /// <summary>A string that is plucked.</summary>
    /// <param name="dullness">0 for a bright one, up to 1.</param>
    public static float[] Pluck(double pitch, double half, double dullness)
    {
        double period = Rate / pitch - 0.5;
        int whole = (int)period;
        var line = new double[whole + 2];
        // Plucked at a quarter, or a little less: there are its tones, the higher the softer.
        for (int i = 0; i < line.Length; i++)
        {
            for (int tone = 1; tone <= 24 && tone * pitch < 12_000; tone++)
                line[i] += Math.Sin(tone * i / period * Math.Tau) * Math.Sin(tone * 0.23 * Math.PI) / Math.Pow(tone, 1 + dullness);
        }

        int at = 0;
        double before = 0, keep = Math.Pow(0.5, 1 / (pitch * half)), part = period - whole;
        return Shape(Make(half * 5, _ =>
        {
            double now = line[(at + 1) % line.Length] * part + line[(at + 2) % line.Length] * (1 - part);
            double next = (now + before) / 2 * keep;
            before = now;
            line[at] = next;
            at = (at + 1) % line.Length;
            return next;
        }), Held(half * 5, 0.001, half));
    }

    /// <summary>Warm, hollow, and a little late with its vibrato.</summary>
    public static float[] Clarinet(double pitch, double seconds) => Row(
        seconds + 0.06, t => pitch * (1 + 0.004 * Math.Min(1, t * 2) * Math.Sin(t * 5.2 * Math.Tau) - 0.012 * Math.Exp(-t * 40)),
        t => Held(seconds + 0.06, 0.035, 0.08)(t) * (0.85 + 0.15 * Math.Sin(Math.Min(1, t / seconds) * Math.PI)),
        1, 0.04, 0.42, 0.05, 0.2, 0.04, 0.1, 0.02, 0.04);

    /// <summary>Two reeds that don't quite agree.</summary>
    public static float[] Accordion(double pitch, double seconds)
    {
        double[] parts = [1, 0.62, 0.5, 0.3, 0.26, 0.14, 0.12, 0.07, 0.05, 0.03];
        Func<double, double> loudness = Held(seconds + 0.05, 0.03, 0.06);
        float[] reed = Row(seconds + 0.05, _ => pitch * 0.9978, loudness, parts);
        float[] other = Row(seconds + 0.05, _ => pitch * 1.0026, loudness, parts);
        for (int i = 0; i < reed.Length; i++) reed[i] = (reed[i] + other[i]) / 2;
        return reed;
    }

    /// <summary>Mostly breath.</summary>
    public static float[] Whistle(double pitch, double seconds)
    {
        Func<double, double> loudness = Held(seconds + 0.12, 0.07, 0.16);
        float[] tone = Row(seconds + 0.12, t => pitch * (1 + 0.006 * Math.Min(1, t) * Math.Sin(t * 4.6 * Math.Tau)), loudness, 1, 0.1, 0.05);
        float[] breath = Shape(Filter(Noise(seconds + 0.12, (int)pitch), Band.Middle, _ => pitch, 0.06), loudness);
        for (int i = 0; i < tone.Length; i++) tone[i] += breath[i] * 0.35f;
        return tone;
    }

    public static float[] MusicBox(double pitch, double half = 0.22)
    {
        Func<double, double> ring = Struck(half), knock = Struck(half / 5);
        return Make(half * 7, t => ring(t) * Math.Sin(pitch * t * Math.Tau)
            + knock(t) * (0.3 * Math.Sin(pitch * 3.01 * t * Math.Tau) + 0.12 * Math.Sin(pitch * 5.4 * t * Math.Tau)));
    }

    public static float[] Tuba(double pitch, double seconds) => Row(
        seconds + 0.05, t => pitch * (1 - 0.03 * Math.Exp(-t * 30)),
        t => Held(seconds + 0.05, 0.025, 0.09)(t) * Math.Pow(0.5, t / 0.5),
        1, 0.75, 0.5, 0.25, 0.12, 0.05);

    public static float[] Woodblock(double pitch) => Sine(0.12, _ => pitch, Struck(0.012, 0.0005));

    /// <summary>A handful of small cymbals, or a brush, the lower the duller.</summary>
    public static float[] Rattle(double pitch, double half, int seed) =>
        Shape(Filter(Noise(half * 8, seed), Band.Middle, _ => pitch, 0.4), Struck(half, 0.003));
}
