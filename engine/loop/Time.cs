namespace Stage;

/// <summary>
/// The frame's time in seconds since the start. Everything but <see cref="Live"/> stands still from one frame to the next.
/// </summary>
public static class Time
{
    /// <summary>Scaled time.</summary>
    public static float Now => (float)ExactNow;

    /// <summary>Scaled seconds between the last frame and this one; within a fixed step, its length.</summary>
    public static float Delta { get; internal set; }

    public static float RealNow => (float)ExactRealNow;

    public static float RealDelta { get; internal set; }

    /// <summary>For sums over hours, where a float moves in steps.</summary>
    public static double ExactNow { get; internal set; }

    /// <inheritdoc cref="ExactNow"/>
    public static double ExactRealNow { get; internal set; }

    /// <summary>Real time that never stands still, readable from any thread.</summary>
    public static double Live => Engine.Running?.Platform.Now ?? 0;

    /// <summary>The number of the frame under way; the first is 1.</summary>
    public static long Frame { get; internal set; }

    /// <summary>A new scale counts from the next frame on; never below 0.</summary>
    public static float Scale
    {
        get;
        set => field = value > 0 ? value : 0;
    } = 1;

    /// <summary>Length of a fixed step in scaled seconds.</summary>
    public static float FixedStep
    {
        get;
        set => field = value > 0.0001f ? value : 0.0001f;
    } = 0.02f;

    internal static void Reset()
    {
        (Delta, RealDelta, ExactNow, ExactRealNow, Frame) = (0, 0, 0, 0, 0);
        (Scale, FixedStep) = (1, 0.02f);
    }
}
