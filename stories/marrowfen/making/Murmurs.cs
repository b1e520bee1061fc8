using System;
using Lyrra.Workshop.Composing;
using static Lyrra.Workshop.Composing.Wave;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>How speakers sound while their words are read: syllables without a language, each speaker at a pitch of their own.</summary>
internal static class Murmurs
{
    private const double Long = 5;

    /// <summary>Where the mouth can stand: the two pitches that ring in it.</summary>
    private static readonly (double Low, double High)[] _vowels = [(730, 1150), (560, 1750), (330, 2200), (480, 880), (350, 700), (600, 1350)];

    /// <summary>Brisk, with a cluck.</summary>
    public static Recording Brack(int seed) => Speak(seed, pitch: 262, range: 0.16, syllable: 0.105, mouth: 1.1, fall: -0.12);

    /// <summary>Small, and proud of each word.</summary>
    public static Recording Pim(int seed) => Speak(seed, pitch: 392, range: 0.3, syllable: 0.085, mouth: 1.3, fall: 0.18);

    /// <summary>Low and polite.</summary>
    public static Recording Ferrant(int seed) => Speak(seed, pitch: 131, range: 0.1, syllable: 0.15, mouth: 0.85, fall: -0.05);

    /// <summary>Five words are few. It hums them.</summary>
    public static Recording Glass
    {
        get
        {
            var recording = new Recording(Long, loops: true);
            for (int i = 0; i < 10; i++) recording.Add(i * 0.5, Instruments.MusicBox(i % 2 == 0 ? 587 : 523, 0.16), 0.5);
            return recording;
        }
    }

    /// <param name="range">How far the voice goes up and down, as a share of its pitch.</param>
    /// <param name="fall">How the pitch moves within a syllable.</param>
    private static Recording Speak(int seed, double pitch, double range, double syllable, double mouth, double fall)
    {
        var recording = new Recording(Long, loops: true);
        var random = new Random(seed);
        double at = 0;
        while (at < Long - syllable * 2)
        {
            int word = random.Next(1, 5);
            for (int i = 0; i < word; i++)
            {
                double length = syllable * (0.8 + random.NextDouble() * 0.5), tone = pitch * (1 + range * (random.NextDouble() * 2 - 1));
                (double low, double high) = _vowels[random.Next(_vowels.Length)];
                recording.Add(at, Syllable(tone, length, low * mouth, high * mouth, fall), 0.8 + random.NextDouble() * 0.3);
                at += length;
            }

            at += syllable * (0.4 + random.NextDouble() * 0.5);
        }

        return recording;
    }

    private static float[] Syllable(double pitch, double length, double low, double high, double fall)
    {
        var parts = new double[24];
        for (int i = 0; i < parts.Length; i++) parts[i] = Math.Pow(i + 1, -1.2);
        float[] voice = Row(length, t => pitch * (1 + fall * t / length), Held(length, 0.018, length * 0.5), parts);
        // The mouth opens.
        float[] chest = Filter(voice, Band.Middle, t => low * (0.7 + 0.3 * Math.Min(1, t / 0.04)), 0.16), head = Filter(voice, Band.Middle, _ => high, 0.12);
        for (int i = 0; i < voice.Length; i++) voice[i] = voice[i] * 0.15f + chest[i] + head[i] * 0.6f;
        return voice;
    }
}
