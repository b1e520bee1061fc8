using System;

namespace Stage;

/// <summary>The one random sequence that everything on the main thread shares, where no own sequence is asked for.</summary>
public static class SharedRandom
{
    private static RandomSequence s_sequence = new(Environment.TickCount64);

    public static RandomState State
    {
        get => s_sequence.State;
        set => s_sequence.State = value;
    }

    public static void Seed(int seed) => s_sequence = new RandomSequence(seed);

    /// <inheritdoc cref="RandomSequence.Next(int, int)"/>
    public static int Next(int min, int end) => s_sequence.Next(min, end);

    /// <inheritdoc cref="RandomSequence.NextIncluding"/>
    public static int NextIncluding(int min, int max) => s_sequence.NextIncluding(min, max);

    /// <inheritdoc cref="RandomSequence.NextFloat()"/>
    public static float NextFloat() => s_sequence.NextFloat();

    public static float NextFloat(float min, float max) => s_sequence.NextFloat(min, max);

    internal static void Reset() => s_sequence = new RandomSequence(Environment.TickCount64);
}
