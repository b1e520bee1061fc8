namespace Stage;

/// <summary>
/// Some time from a moment on. It is over when the times that <see cref="Time"/> shows say so to whoever adds or subtracts them:
/// rounded as they are, the two can differ by a frame.
/// </summary>
internal readonly record struct Delay(float Start, float Seconds, bool IsReal)
{
    public static Delay Scaled(float seconds) => new(Time.Now, seconds, false);

    public static Delay Real(float seconds) => new(Time.RealNow, seconds, true);

    public bool IsOver
    {
        get
        {
            float now = IsReal ? Time.RealNow : Time.Now;
            return now - Start >= Seconds && now >= Start + Seconds;
        }
    }

    /// <summary>The same time again, without a debt of more than one.</summary>
    public Delay Next(float seconds)
    {
        float due = Start + Seconds, now = IsReal ? Time.RealNow : Time.Now;
        return new Delay(now - due > seconds ? now - seconds : due, seconds, IsReal);
    }
}
