/*
 * Builds the office's sound effects in code and hands them out as pairs of name and Recording
 * through All. Each property starts an empty Recording of fixed length in seconds, lays short
 * sounds into it at chosen start times, and returns it after a closing chain that ends in Cut.
 * Thud, Tread, Flick and Metal hold the sounds that several properties share; the first three
 * write straight into the recording they are given, while Metal returns samples for the caller to
 * place. No state is kept between sounds, and the fixed seeds for noise and chance make a rebuild
 * repeat the same choices.
 */
using System;
using System.Collections.Generic;
using Lyrra.Workshop.Composing;
using static Lyrra.Workshop.Composing.Instruments;
using static Lyrra.Workshop.Composing.Wave;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>The noises of things that happen in the office.</summary>
internal static class Noises
{
    /// <summary>
    /// Reading this builds all seventeen recordings again, because nothing is stored. Keep the
    /// result if it is needed twice.
    /// </summary>
    public static IEnumerable<(string Name, Recording Sound)> All =>
    [
        ("gurgle", Gurgle), ("crash", Crash), ("steps", Steps), ("squelch", Squelch), ("door", Door), ("boiler", Boiler),
        ("steam", Steam), ("card", Card), ("shuffle", Shuffle), ("needle", Needle), ("stamp", Stamp), ("paper", Paper),
        ("jar", Jar), ("valve", Valve), ("thunder", Thunder), ("umbrella", Umbrella), ("hop", Hop),
    ];

    /// <summary>Through the pipe, from west to east. It never comes back.</summary>
    private static Recording Gurgle
    {
        get
        {
            var sound = new Recording(2.6, loops: false);
            var random = new Random(1);
            // Bubbles start 0.05 to 0.15 seconds apart and stop before 2, which leaves room for
            // the last one within 2.6 seconds.
            for (double at = 0.02; at < 2; at += 0.05 + random.NextDouble() * 0.1)
            {
                // Pitch is drawn before length, and the gap to the next bubble after both. Another
                // order would give another gurgle from the same seed.
                double pitch = 150 + random.NextDouble() * 260, length = 0.07 + random.NextDouble() * 0.1;
                // Each bubble doubles its pitch over its length. The half sine swells the gain
                // from about 0.15 at the start to 0.5 at 0.95 seconds and back to almost nothing,
                // while the last argument carries the bubble from -0.88 towards 0.9.
                sound.Add(at, Sine(length, t => pitch * (1 + t / length), Held(length, 0.012, length * 0.6)), 0.5 * Math.Sin((at + 0.2) / 2.3 * Math.PI), at * 0.9 - 0.9);
            }

            // The bed of water makes the same journey as the bubbles, from -0.9 to 0.86 over its
            // 2.2 seconds.
            sound.Add(0, Shape(Filter(Noise(2.2, 2), Band.Middle, t => 300 + 200 * Math.Sin(t * 9), 0.15), Held(2.2, 0.5, 0.8)), 0.5, static t => t * 0.8 - 0.9);
            return sound.InRoom(0.6).Cut(0.2);
        }
    }

    /// <summary>A broom, twice; then no skylight.</summary>
    private static Recording Crash
    {
        get
        {
            var sound = new Recording(2.6, loops: false);
            Thud(sound, 0, 120, 0.7);
            Thud(sound, 0.32, 130, 0.9);
            Thud(sound, 0.68, 110, 1);
            sound.Add(0.69, Shape(Filter(Noise(0.6, 3), Band.High, _ => 2200, 0.7), Struck(0.05)), 0.9);
            var random = new Random(4);
            // The power of 2.2 crowds the shards towards the break: a draw of 0.5 becomes about
            // 0.22, so around half of them sound within 0.31 seconds of it, and the latest near
            // 2.09.
            for (int i = 0; i < 70; i++)
            {
                // Most of it at once, the rest when it gets to the floor.
                double at = 0.69 + Math.Pow(random.NextDouble(), 2.2) * 1.4;
                sound.Add(at, MusicBox(1700 + random.NextDouble() * 4200, 0.02 + random.NextDouble() * 0.05), 0.1 + random.NextDouble() * 0.22, random.NextDouble() * 1.4 - 0.7);
            }

            return sound.InRoom(0.4).Cut(0.2);
        }
    }

    /// <summary>On wooden stairs, coming up. One of the feet is wet.</summary>
    private static Recording Steps
    {
        get
        {
            var sound = new Recording(3, loops: false);
            for (int i = 0; i < 6; i++)
            {
                // Odd steps come 0.05 late, so the gaps alternate between 0.48 and 0.38 seconds
                // and the walk limps. The gain climbs from 0.45 to 1 as the feet get closer.
                double at = i * 0.43 + (i % 2) * 0.05, near = 0.45 + i * 0.11;
                Thud(sound, at, 88 + i % 3 * 9, near);
                sound.Add(at + 0.01, Woodblock(310 + i * 23), near * 0.35);
                if (i % 2 == 1) Tread(sound, at + 0.03, near * 0.3);
            }

            return sound.InRoom(0.7, 1.4).Cut(0.2);
        }
    }

    private static Recording Squelch
    {
        get
        {
            var sound = new Recording(0.6, loops: false);
            Tread(sound, 0, 1);
            return sound.InRoom(0.3).Cut(0.05);
        }
    }

    private static Recording Door
    {
        get
        {
            var sound = new Recording(1.5, loops: false);
            // The creak climbs from 70 towards 112 with a wobble on top. Its fourth part is the
            // strongest, not the first, which makes it nasal. It ends at 0.7, just before the door
            // shuts.
            sound.Add(0, Row(0.7, t => 70 + 60 * t + 14 * Math.Sin(t * 21), Held(0.7, 0.2, 0.2), 0.1, 0.3, 0.6, 1, 0.8, 0.9, 0.5, 0.6, 0.3, 0.2), 0.16, -0.2);
            Thud(sound, 0.78, 95, 1);
            sound.Add(0.86, Woodblock(1250), 0.3);
            return sound.InRoom(0.6).Cut(0.1);
        }
    }

    /// <summary>The boiler rumbles, and somebody has hung its lid on a spring.</summary>
    private static Recording Boiler
    {
        get
        {
            var sound = new Recording(2.4, loops: false);
            sound.Add(0, Shape(Filter(Noise(2.2, 5), Band.Low, t => 170 + 70 * Math.Sin(t * 13), 0.3), Held(2.2, 0.5, 1)), 1.1);
            // The gaps shrink from 0.47 to 0.1 seconds and the gains with them, as when something
            // bounces to rest.
            foreach ((double at, double gain) in (ReadOnlySpan<(double, double)>)[(0.15, 0.5), (0.62, 0.3), (0.8, 0.22), (0.93, 0.15), (1.03, 0.1)])
            {
                sound.Add(at, Metal(233), gain, 0.2);
                Thud(sound, at, 140, gain);
            }

            return sound.InRoom(0.5).Cut(0.3);
        }
    }

    private static Recording Steam
    {
        get
        {
            var sound = new Recording(1.5, loops: false);
            // The hiss starts at 5400 and sinks towards 3200. The sine takes radians, so the
            // flutter runs about 14 times a second, between 0.7 and 1 of the envelope.
            sound.Add(0, Shape(Filter(Noise(1.4, 6), Band.Middle, t => 3200 + 2200 * Math.Exp(-t * 3), 0.6), t => Held(1.4, 0.05, 1.1)(t) * (0.85 + 0.15 * Math.Sin(t * 90))), 0.6);
            sound.Add(0.04, Whistle(1245, 0.25), 0.12, 0.2);
            return sound.InRoom(0.3).Cut(0.1);
        }
    }

    private static Recording Card
    {
        get
        {
            var sound = new Recording(0.25, loops: false);
            Flick(sound, 0, 1, 1);
            sound.Add(0.07, Woodblock(420), 0.35);
            return sound.Cut(0.05);
        }
    }

    private static Recording Shuffle
    {
        get
        {
            var sound = new Recording(0.9, loops: false);
            // The square term slows the cards down: the gap grows from about 0.037 to 0.053
            // seconds. The last flick is over by 0.735, before the pack is knocked square at 0.78.
            for (int i = 0; i < 16; i++) Flick(sound, i * 0.036 + i * i * 0.0006, 0.4 + i % 3 * 0.2, i);
            sound.Add(0.78, Woodblock(380), 0.4);
            return sound.Cut(0.05);
        }
    }

    /// <summary>Behind glass, on a spring that is too soft.</summary>
    private static Recording Needle
    {
        get
        {
            var sound = new Recording(0.9, loops: false);
            // The ticks spread out, drop in pitch and lose a fifth of their gain each time, so the
            // seventh has about 0.1 left of 0.4.
            for (int i = 0; i < 7; i++) sound.Add(i * 0.06 + i * i * 0.005, Woodblock(1900 - i * 60), 0.4 * Math.Pow(0.8, i));
            sound.Add(0.02, Sine(0.8, t => 620 + 50 * Math.Sin(t * 11 * Math.Tau) * Math.Exp(-t * 4), Struck(0.13)), 0.22);
            return sound.InRoom(0.3).Cut(0.1);
        }
    }

    private static Recording Stamp
    {
        get
        {
            var sound = new Recording(0.6, loops: false);
            sound.Add(0, Woodblock(520), 0.25);
            Thud(sound, 0.13, 105, 1.2);
            Flick(sound, 0.14, 0.6, 3);
            return sound.InRoom(0.3).Cut(0.05);
        }
    }

    private static Recording Paper
    {
        get
        {
            var sound = new Recording(0.8, loops: false);
            var random = new Random(7);
            // Each flick gets a noise seed of its own from the same generator, otherwise the
            // rustle would be one grain repeated.
            for (double at = 0; at < 0.6; at += 0.012 + random.NextDouble() * 0.04) Flick(sound, at, 0.2 + random.NextDouble() * 0.6, random.Next());
            return sound.Cut(0.05);
        }
    }

    /// <summary>A lid, and then a whole afternoon.</summary>
    private static Recording Jar
    {
        get
        {
            var sound = new Recording(3.2, loops: false);
            sound.Add(0, Shape(Filter(Noise(0.3, 8), Band.Middle, t => 900 + 4000 * t, 0.2), Held(0.3, 0.2, 0.08)), 0.4);
            sound.Add(0.3, Sine(0.12, t => 330 + 3200 * t, Struck(0.025, 0.001)), 1);
            double[] tones = [392, 494, 587, 740, 988, 1175, 1480, 1976];
            // The notes overlap as they climb, each a little softer than the last, and cross from
            // -0.7 to 0.7.
            for (int i = 0; i < tones.Length; i++) sound.Add(0.42 + i * 0.085, MusicBox(tones[i], 0.35), 0.26 - i * 0.015, i * 0.2 - 0.7);
            return sound.InRoom(0.9, 2).Cut(0.6);
        }
    }

    /// <summary>The valve hasn't been turned for thirty-one years.</summary>
    private static Recording Valve
    {
        get
        {
            var sound = new Recording(3.4, loops: false);
            // Each turn is longer and lower than the one before. The third ends at 2.05, just
            // ahead of the clang at 2.1.
            foreach ((double at, double length, double pitch) in (ReadOnlySpan<(double, double, double)>)[(0, 0.5, 330), (0.65, 0.55, 294), (1.35, 0.7, 262)])
            {
                float[] squeak = Row(length, t => pitch * (1 + 0.35 * t + 0.02 * Math.Sin(t * 47 * Math.Tau)), Held(length, 0.08, 0.12), 0.3, 0.2, 1, 0.3, 0.7, 0.2, 0.3);
                sound.Add(at, squeak, 0.15, 0.1);
            }

            sound.Add(2.1, Metal(147), 0.9);
            Thud(sound, 2.1, 75, 1.3);
            // Time in the last argument counts from the start of this sound, not of the recording:
            // it moves from -0.7 to 0.84.
            sound.Add(2.2, Shape(Filter(Noise(1.1, 9), Band.Middle, t => 250 + 500 * t, 0.3), Held(1.1, 0.3, 0.7)), 0.7, static t => t * 1.4 - 0.7);
            return sound.InRoom(0.8, 1.8).Cut(0.4);
        }
    }

    private static Recording Thunder
    {
        get
        {
            var sound = new Recording(5, loops: false);
            sound.Add(0, Shape(Filter(Noise(0.5, 10), Band.Middle, t => 900 - 1200 * t, 0.6), Struck(0.06)), 0.5, -0.3);
            // Five rolls overlap, starting at 0, 0.75, 1.1, 1.85 and 2.2, so the spacing is
            // uneven. Each has its own seed, and the last ends at 4.8, inside the 5 seconds.
            for (int i = 0; i < 5; i++)
                sound.Add(i * 0.55 + i % 2 * 0.2, Shape(Filter(Noise(2.6, 11 + i), Band.Low, t => 330 - 60 * i - 60 * t, 0.5), Held(2.6, 0.08, 2.2)), 1.1 - i * 0.17, i * 0.35 - 0.6);
            return sound.InRoom(0.8, 3).Cut(1);
        }
    }

    private static Recording Umbrella
    {
        get
        {
            var sound = new Recording(0.8, loops: false);
            sound.Add(0, Shape(Filter(Noise(0.2, 17), Band.Middle, t => 500 + 7000 * t, 0.5), Held(0.2, 0.15, 0.04)), 0.7);
            Thud(sound, 0.17, 150, 1.1);
            sound.Add(0.18, Shape(Filter(Noise(0.3, 18), Band.Middle, _ => 800, 0.4), Struck(0.035)), 1);
            sound.Add(0.21, Woodblock(1500), 0.25);
            return sound.InRoom(0.3).Cut(0.1);
        }
    }

    /// <summary>On one leg.</summary>
    private static Recording Hop
    {
        get
        {
            var sound = new Recording(1.5, loops: false);
            // A tread rings on for 0.37 seconds, so its last pop falls under the spring of the
            // next hop.
            for (int i = 0; i < 3; i++)
            {
                sound.Add(i * 0.42, Sine(0.16, t => 240 + 900 * t, Held(0.16, 0.02, 0.1)), 0.25);
                Tread(sound, i * 0.42 + 0.2, 0.8);
            }

            return sound.InRoom(0.3).Cut(0.1);
        }
    }

    /// <summary>
    /// A falling tone gives the weight and a burst of noise the contact. The tone starts at 1.8
    /// times its pitch and is within about 4 percent of it after 0.05 seconds. The noise seed comes
    /// from pitch and time, so 130 at 0.32 gives 162, and blows in one sound differ in grain.
    /// </summary>
    private static void Thud(Recording sound, double at, double pitch, double gain)
    {
        sound.Add(at, Sine(0.3, t => pitch * (1 + 0.8 * Math.Exp(-t * 60)), Struck(0.045, 0.001)), gain * 0.8);
        sound.Add(at, Shape(Filter(Noise(0.15, (int)(pitch + at * 100)), Band.Low, _ => 900, 0.7), Struck(0.012, 0.001)), gain * 0.5);
    }

    /// <summary>Down into the wet, and out again.</summary>
    private static void Tread(Recording sound, double at, double gain)
    {
        // The first sweep falls from 1500 to 380 and the second climbs from 380 back to about
        // 1520, so they join into one suck. They overlap by 0.03 seconds; change one end and the
        // other has to follow. The whole takes 0.37 seconds, which callers must leave free.
        sound.Add(at, Shape(Filter(Noise(0.16, 19), Band.Middle, t => 1500 - 7000 * t, 0.16), Held(0.16, 0.02, 0.1)), gain);
        sound.Add(at + 0.13, Shape(Filter(Noise(0.22, 20), Band.Middle, t => 380 + 5200 * t, 0.12), Held(0.22, 0.05, 0.06)), gain * 1.1);
        sound.Add(at + 0.31, Sine(0.06, t => 420 + 6000 * t, Struck(0.015, 0.001)), gain * 0.35);
    }

    /// <summary>
    /// A very short burst whose band rises from 2600 to 4400. The seed picks the grain, so a caller
    /// that repeats flicks should vary it.
    /// </summary>
    private static void Flick(Recording sound, double at, double gain, int seed) =>
        sound.Add(at, Shape(Filter(Noise(0.06, seed), Band.Middle, t => 2600 + 30_000 * t, 0.5), Struck(0.008, 0.003)), gain);

    /// <summary>
    /// The overtones at 2.76 and 5.18 times the pitch are not whole multiples, which is what makes
    /// it clang and not sing. For 233 they lie near 643 and 1207.
    /// </summary>
    private static float[] Metal(double pitch)
    {
        // Made once here, because the function below runs for every sample.
        Func<double, double> ring = Struck(0.12, 0.001);
        return Make(0.9, t => ring(t) * (Math.Sin(pitch * t * Math.Tau) + 0.7 * Math.Sin(pitch * 2.76 * t * Math.Tau) + 0.5 * Math.Sin(pitch * 5.18 * t * Math.Tau)) / 2);
    }
}
