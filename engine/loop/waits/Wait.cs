using System;

namespace Stage;

/// <summary>
/// What a routine yields to pause. Yielding null waits for the next frame; an <see cref="Operation"/> or another
/// <see cref="Routine"/> can be yielded too. No wait ends in the frame in which it began.
/// </summary>
public abstract class Wait
{
    /// <summary>Until everything else of the frame is done, its picture included.</summary>
    public static Wait EndOfFrame { get; } = new FrameEnd();

    /// <summary>Asked once a frame, from the next frame on.</summary>
    public abstract bool IsOver { get; }

    /// <summary>Scaled time.</summary>
    public static Wait Seconds(float seconds) => new Until(AfterScaled(Time.Now, seconds));

    public static Wait RealSeconds(float seconds) => new Until(AfterReal(Time.RealNow, seconds));

    public static Wait For(Func<bool> condition) => new Until(condition);

    private static Func<bool> AfterScaled(float start, float seconds) => () => Time.Now - start >= seconds;

    private static Func<bool> AfterReal(float start, float seconds) => () => Time.RealNow - start >= seconds;

    private sealed class Until(Func<bool> condition) : Wait
    {
        public override bool IsOver => condition();
    }

    private sealed class FrameEnd : Wait
    {
        public override bool IsOver => true;
    }
}
