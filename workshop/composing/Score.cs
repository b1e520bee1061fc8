using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;

namespace Lyrra.Workshop.Composing;

/// <summary>Music in bars, which a band plays in a loop.</summary>
internal static class Score
{
    /// <param name="tempo">In beats a minute.</param>
    /// <param name="play">Gets the band at the beginning of a bar, the number of the part, and the bar.</param>
    public static Recording Play(double tempo, Bar[][] parts, Action<Musicians, int, Bar> play)
    {
        double beat = 60 / tempo;
        var recording = new Recording(parts.Sum(static part => part.Sum(static bar => bar.Beats)) * beat, loops: true);
        var band = new Musicians(recording, beat);
        for (int part = 0; part < parts.Length; part++)
        {
            foreach (Bar bar in parts[part])
            {
                play(band, part, bar);
                band.Start += bar.Beats * beat;
            }
        }

        return recording;
    }
}

/// <summary>None of them is quite on time.</summary>
internal sealed class Musicians(Recording recording, double beat)
{
    private readonly Random _random = new(31);

    public double Start { get; set; }

    public double Lasting(double beats) => beats * beat;

    public void Add(double at, float[] sound, double gain, double pan) =>
        recording.Add(Start + at * beat + (_random.NextDouble() - 0.4) * 0.016, sound, gain * (0.88 + _random.NextDouble() * 0.24), pan);

    public void Bass(float[] sound, double gain, double pan) => Add(0, sound, gain, pan);
}

/// <param name="chord">The bass, and three tones above it: "D2 A3 D4 F#4".</param>
/// <param name="melody">Notes, each with its beats: "F#4 1.5 G4 .5".</param>
internal sealed class Bar(int beats, string chord, string melody)
{
    public int Beats => beats;

    public double Bass { get; } = Pitch(chord.Split(' ')[0]);

    public double[] Chord { get; } = [.. chord.Split(' ')[1..].Select(Pitch)];

    public (double At, double Pitch, double Beats)[] Melody { get; } = [.. Notes(melody.Split(' '))];

    /// <summary>What a second voice takes: the next tone of the chord below.</summary>
    public double Below(double pitch) => Chord.SelectMany(static tone => (double[])[tone, tone * 2]).Where(tone => tone < pitch * 0.85).Max();

    private static IEnumerable<(double At, double Pitch, double Beats)> Notes(string[] words)
    {
        double at = 0;
        foreach (string[] note in words.Chunk(2))
        {
            double length = double.Parse(note[1], CultureInfo.InvariantCulture);
            yield return (at, Pitch(note[0]), length);
            at += length;
        }
    }

    /// <summary>In Hz.</summary>
    private static double Pitch(string note)
    {
        int step = "C D EF G A B".IndexOf(note[0]) + (note[1] == '#' ? 1 : 0);
        return 440 * Math.Pow(2, (step - 9) / 12.0 + (note[^1] - '4'));
    }
}
