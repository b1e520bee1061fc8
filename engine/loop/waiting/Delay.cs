namespace Stage;

/// <summary>
/// Some time from a moment on. It is over when the times that <see cref="Time"/> shows say so, added as well as subtracted: rounded as they
/// are, the two can differ by a frame.
/// </summary>
internal readonly record struct Delay(float Start, float Seconds, bool IsReal, float Tolerance = 0)
{
    public static Delay Scaled(float seconds) => new(Time.Now, seconds, false);

    public static Delay Real(float seconds) => new(Time.RealNow, seconds, true);

    public bool IsOver => Now - Start >= Seconds - Tolerance && Now >= Start + Seconds - Tolerance;

    private float Now => IsReal ? Time.RealNow : Time.Now;

    /// <summary>
    /// The next time of something that repeats: an even beat matters more here than the last digit. What was missed isn't made up for
    /// more than once.
    /// </summary>
    public Delay Next(float seconds)
    {
        float due = Start + Seconds;
        return new Delay(Now - due > seconds ? Now - seconds : due, seconds, IsReal, 1e-5f);
    }
}
