namespace Stage;

/// <summary>The one random sequence that everything on the main thread shares, where no own sequence is asked for.</summary>
public static class SharedRandom
{
    public static RandomState State { get => Engine.State.Random.State; set => Engine.State.Random.State = value; }

    public static void Seed(int seed) => Engine.State.Random = new RandomSequence(seed);

    /// <inheritdoc cref="RandomSequence.Next(int, int)"/>
    public static int Next(int min, int end) => Engine.State.Random.Next(min, end);

    /// <inheritdoc cref="RandomSequence.NextIncluding"/>
    public static int NextIncluding(int min, int max) => Engine.State.Random.NextIncluding(min, max);

    /// <inheritdoc cref="RandomSequence.NextFloat()"/>
    public static float NextFloat() => Engine.State.Random.NextFloat();

    public static float NextFloat(float min, float max) => Engine.State.Random.NextFloat(min, max);
}
