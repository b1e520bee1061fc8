using System;
using System.Numerics;

namespace Stage;

/// <summary>Random numbers that are the same for the same seed.</summary>
public struct RandomSequence
{
    public RandomSequence(long seed)
    {
        // Spreads the seed's bits, so that neighbouring seeds begin differently and no seed gives two zeros.
        ulong mixed = (ulong)seed;
        State = new RandomState(Mix(ref mixed), Mix(ref mixed));

        static ulong Mix(ref ulong seed)
        {
            ulong z = seed += 0x9E3779B97F4A7C15;
            z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
            z = (z ^ z >> 27) * 0x94D049BB133111EB;
            return z ^ z >> 31;
        }
    }

    /// <summary>Two words of xoroshiro128+: small enough to save, and never all zero.</summary>
    public RandomState State { get; set; }

    /// <summary>The end doesn't belong to the range. Where nothing does, it is the first number.</summary>
    public int Next(int min, int end) => end <= min ? min : (int)(min + Below((ulong)((long)end - min)));

    /// <summary>Both ends belong to the range.</summary>
    public int NextIncluding(int min, int max) => max <= min ? min : (int)(min + Below((ulong)((long)max - min + 1)));

    /// <summary>0 to 1, both included.</summary>
    public float NextFloat() => (Next() >> 40) / (float)((1 << 24) - 1);

    public float NextFloat(float min, float max) => min + (max - min) * NextFloat();

    private long Below(ulong count) => (long)Math.BigMul(Next(), count, out _);

    private ulong Next()
    {
        (ulong a, ulong b) = State;
        ulong result = a + b;
        b ^= a;
        State = new RandomState(BitOperations.RotateLeft(a, 24) ^ b ^ b << 16, BitOperations.RotateLeft(b, 37));
        return result;
    }
}

/// <summary>The state of a sequence of random numbers; once it is put back, the same numbers come again.</summary>
public readonly record struct RandomState(ulong A, ulong B);
