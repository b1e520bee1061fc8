namespace Stage.Bridge;

/// <summary>Milliseconds of rest and of shaking by turns, how strong each is, and where to begin again (-1: nowhere).</summary>
internal sealed record VibrationEffect(long[] Timings, int[] Amplitudes, int Repeat)
{
    public static VibrationEffect CreateOneShot(long milliseconds, int amplitude) => new([milliseconds], [amplitude], -1);

    public static VibrationEffect CreateWaveform(long[] timings, int repeat) => new(timings, [], repeat);

    public static VibrationEffect CreateWaveform(long[] timings, int[] amplitudes, int repeat) => new(timings, amplitudes, repeat);
}
