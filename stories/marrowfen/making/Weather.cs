/*
 * Builds a looping recording of 24 seconds for each kind of weather. Each property starts with
 * Air, a bed of filtered noise on both sides, and adds single sounds at their times: birds, drops,
 * creaks, chimes or crickets. Most then go through InRoom for an echo, while wind and rain stay
 * dry. Random choices come from fixed seeds, so a recording is the same each time it is made,
 * which happens on every read of a property.
 */
using System;
using Lyrra.Workshop.Composing;
using static Lyrra.Workshop.Composing.Wave;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>What each kind of weather sounds like outside, in loops.</summary>
internal static class Weather
{
    /// <summary>
    /// Length of a loop in seconds. Whatever sounds all the way through is made exactly this long,
    /// so that its end meets its start.
    /// </summary>
    private const double Long = 24;

    /// <summary>Reeds, and birds who have heard that it will be nice.</summary>
    public static Recording Sun
    {
        get
        {
            Recording sky = Air(1, 900, 300, 0.05);
            var random = new Random(5);
            // Birds begin 1.2 to 3.4 seconds apart. Bird draws from the same random numbers, so a
            // change in there also moves the birds that follow.
            for (double at = 0.4; at < Long; at += 1.2 + random.NextDouble() * 2.2) Bird(sky, at, random);
            return sky.InRoom(0.5, 2.5);
        }
    }

    /// <summary>Everything drips, and something out there has a bell.</summary>
    public static Recording Fog
    {
        get
        {
            Recording sky = Air(2, 260, 90, 0.3);
            var random = new Random(6);
            for (double at = 0.3; at < Long; at += 0.7 + random.NextDouble() * 1.9)
                sky.Add(at, Drop(700 + random.NextDouble() * 700), 0.05 + random.NextDouble() * 0.05, random.NextDouble() * 1.6 - 0.8);
            // The second stroke comes 1.3 seconds after the first and is softer, like a bell that
            // swings back.
            foreach ((double at, double gain) in (ReadOnlySpan<(double, double)>)[(5, 0.09), (6.3, 0.05), (17, 0.07)]) sky.Add(at, Instruments.MusicBox(311, 0.9), gain, 0.6);
            return sky.InRoom(0.9, 3);
        }
    }

    /// <summary>Gusts, and a rope that would rather be elsewhere.</summary>
    public static Recording Wind
    {
        get
        {
            Recording sky = Air(3, 520, 330, 0.3);
            Func<double, double> gust = Sway(Long, 3, 2);
            // One curve drives both pitch and loudness, so a gust gets higher as it gets louder.
            // Where it is 0 the filter sits at 760 and the gain is 0.25; at 1 they are 1020 and 1,
            // and at -1 the gust is silent.
            sky.Add(0, Shape(Filter(Noise(Long, 8), Band.Middle, t => 760 + 260 * gust(t), 0.07, loops: true), t => Math.Pow((1 + gust(t)) / 2, 2)), 0.9, 0.3);
            foreach (double at in (double[])[3.1, 4.4, 11.7, 18.2, 19.3]) sky.Add(at, Creak(at), 0.035, -0.5);
            return sky;
        }
    }

    /// <summary>Thin air, in which the ice talks to itself.</summary>
    public static Recording Frost
    {
        get
        {
            Recording sky = Air(4, 2600, 700, 0.02);
            var random = new Random(9);
            for (double at = 0.5; at < Long; at += 0.3 + random.NextDouble() * 1.6)
                sky.Add(at, Instruments.MusicBox(2100 + random.NextDouble() * 2600, 0.09), 0.012 + random.NextDouble() * 0.02, random.NextDouble() * 1.8 - 0.9);
            // Cracks in the ice: the pitch starts at 1880 and falls towards 380, with about 546
            // left after a tenth of a second.
            foreach (double at in (double[])[4.2, 13.6, 14.1, 20.9])
                sky.Add(at, Sine(0.5, t => 380 + 1500 * Math.Exp(-t * 22), Struck(0.05, 0.001)), 0.05, Math.Sin(at) * 0.7);
            return sky.InRoom(0.9, 3);
        }
    }

    /// <summary>On planks, on reeds and, for the first time, on lanterns.</summary>
    public static Recording Rain
    {
        get
        {
            Recording sky = Air(5, 3400, 300, 0.2);
            sky.Add(0, Filter(Noise(Long, 21), Band.Middle, _ => 900, 0.5, loops: true), 0.07);
            var random = new Random(10);
            // Drops are 0.025 seconds apart on average, which makes nearly a thousand in a loop.
            // The powers favour low and soft ones: a random 0.5 gives a pitch of 1400 and a gain
            // of only 0.0375.
            for (double at = 0; at < Long; at += random.NextDouble() * 0.05)
                sky.Add(at, Drop(600 + Math.Pow(random.NextDouble(), 2) * 3200), Math.Pow(random.NextDouble(), 3) * 0.3, random.NextDouble() * 1.9 - 0.95);
            return sky;
        }
    }

    /// <summary>Crickets, and a frog with one opinion.</summary>
    public static Recording Night
    {
        get
        {
            Recording sky = Air(6, 420, 120, 0.16);
            // A cricket calls every 0.75 seconds, except late in each span of eight. In the first
            // span the calls at 6, 6.75 and 7.5 are left out.
            for (double at = 0; at < Long; at += 0.75)
            {
                // Now and then it listens.
                if (at % 8 > 5.5) continue;
                for (int chirp = 0; chirp < 3; chirp++) sky.Add(at + chirp * 0.055, Sine(0.045, _ => 4300, Held(0.045, 0.01, 0.02)), 0.014, 0.6);
            }

            // The frog's croak is a tone from 150 upwards whose loudness flutters 34 times a
            // second between 0.2 and 1 of its envelope.
            foreach (double at in (double[])[2.6, 3.2, 12.4, 19, 19.6, 20.2])
                sky.Add(at, Row(0.24, t => 150 + 60 * t, t => Held(0.24, 0.03, 0.1)(t) * (0.6 + 0.4 * Math.Sin(t * 34 * Math.Tau)), 0.4, 0.7, 1, 0.8, 0.4, 0.2), 0.05, -0.6);
            return sky.InRoom(0.6, 2.5);
        }
    }

    /// <summary>A Tuesday, out of a jar: so warm that it hums.</summary>
    public static Recording Gold
    {
        get
        {
            Recording sky = Air(7, 700, 200, 0.05);
            (double pitch, int turns)[] tones = [(196, 1), (294, 2), (370, 3), (494, 2), (587, 4)];
            // Rounding to whole waves changes nothing for the pitches in the list, as a whole
            // pitch times 24 is whole. A pitch of 196.3 would make 4711.2 waves and be lowered to
            // 4711 / 24. The number of turns has to be whole for the same reason.
            foreach ((double pitch, int turns) in tones)
            {
                // Whole waves, so that the loop has no seam.
                double whole = Math.Round(pitch * Long) / Long;
                Func<double, double> swell = Sway(Long, turns, pitch);
                sky.Add(0, Sine(Long, _ => whole, t => 0.6 + 0.4 * swell(t)), 0.035, Math.Sin(pitch));
            }

            // The chimes take their pitch from the humming tones, two octaves up, so they fit the
            // chord. The birds use the same random numbers after them, and so depend on how many
            // chimes there were.
            var random = new Random(12);
            for (double at = 1; at < Long; at += 0.9 + random.NextDouble() * 2)
                sky.Add(at, Instruments.MusicBox(tones[random.Next(tones.Length)].pitch * 4, 0.4), 0.02, random.NextDouble() * 1.6 - 0.8);
            for (double at = 2; at < Long; at += 6) Bird(sky, at, random);
            return sky.InRoom(0.9, 3);
        }
    }

    /// <summary>A breeze, whose pitch moves around the middle.</summary>
    private static Recording Air(int seed, double middle, double range, double loudness)
    {
        var sky = new Recording(Long, loops: true);
        // Left and right get noise and sway of their own, or the breeze would sound from one spot.
        // For seed 1 the noises are 1 and 3, and the sways start from 0.6 and 1.4.
        for (int side = -1; side <= 1; side += 2)
        {
            Func<double, double> sway = Sway(Long, 2, seed + side * 0.4);
            float[] air = Filter(Noise(Long, seed * 2 + side), Band.Middle, t => middle + range * sway(t), 0.45, loops: true);
            sky.Add(0, Shape(air, t => 0.75 + 0.25 * sway(t)), loudness, side * 0.8);
        }

        return sky;
    }

    /// <summary>
    /// Sings two to five equal notes, as the upper bound of Next is left out. Each starts 1.6
    /// lengths after the last, which leaves a pause of 0.6. Pitch, place, loudness and slide are
    /// drawn once for the whole call. Moving the time on here doesn't change the caller's.
    /// </summary>
    private static void Bird(Recording sky, double at, Random random)
    {
        double pitch = 2300 + random.NextDouble() * 1900, pan = random.NextDouble() * 1.6 - 0.8, gain = 0.03 + random.NextDouble() * 0.06;
        double slide = random.NextDouble() * 9000 - 3500, length = 0.05 + random.NextDouble() * 0.07;
        for (int i = random.Next(2, 6); i > 0; i--, at += length * 1.6)
            sky.Add(at, Sine(length, t => pitch + slide * t + 180 * Math.Sin(t * 60 * Math.Tau), Held(length, 0.015, 0.03)), gain, pan);
    }

    /// <summary>A drop that falls into water, or onto something.</summary>
    public static float[] Drop(double pitch) => Sine(0.09, t => pitch * (1 + t * 5), Struck(0.011, 0.001));

    /// <summary>
    /// The time at which it is heard also shifts the curve of its pitch, between 45 and 145, so no
    /// two creaks in the wind are alike.
    /// </summary>
    private static float[] Creak(double at) =>
        Row(0.5, t => 95 + 50 * Math.Sin(t * 5 + at), Held(0.5, 0.12, 0.2), 0.2, 0.4, 0.7, 1, 0.9, 0.6, 0.7, 0.4, 0.3, 0.2);
}
