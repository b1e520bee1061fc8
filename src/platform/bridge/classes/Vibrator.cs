namespace Stage.Bridge;

/// <summary>A computer on a desk has nothing that shakes: whoever asks it to gets no error, and no vibration.</summary>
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
