namespace Stage.Bridge;

/// <summary>A computer on a desk has nothing that shakes: its calls do nothing, without an error.</summary>
internal sealed class Vibrator
{
    public bool HasVibrator() => false;

    public void Vibrate(long milliseconds)
    {
    }

    public void Vibrate(long[] timings, int repeat)
    {
    }

    public void Vibrate(VibrationEffect effect)
    {
    }

    public void Cancel()
    {
    }
}

/// <summary>Milliseconds of rest and of shaking by turns, how strong each is, and where to begin again (-1: nowhere).</summary>
internal sealed record VibrationEffect(long[] Timings, int[] Amplitudes, int Repeat)
{
    public static VibrationEffect CreateOneShot(long milliseconds, int amplitude) => new([milliseconds], [amplitude], -1);

    public static VibrationEffect CreateWaveform(long[] timings, int repeat) => new(timings, [], repeat);

    public static VibrationEffect CreateWaveform(long[] timings, int[] amplitudes, int repeat) => new(timings, amplitudes, repeat);
}
