using System;

namespace Stage;

/// <summary>
/// A pause that a routine yields. Yielding null waits for the next frame; an <see cref="Operation"/>, another <see cref="Routine"/> and
/// further steps can be yielded too. A wait ends in a later frame.
/// </summary>
public abstract class Wait
{
    /// <summary>
    /// Waits until everything else of the frame is done, its picture included: the one wait that can end in the same frame.
    /// </summary>
    public static Wait EndOfFrame { get; } = new Condition(static () => true);

    /// <summary>Asked once a frame, from the next frame on.</summary>
    public abstract bool IsOver { get; }

    /// <summary>Scaled time.</summary>
    public static Wait Seconds(float seconds) => new Pause(Delay.Scaled(seconds));

    public static Wait RealSeconds(float seconds) => new Pause(Delay.Real(seconds));

    public static Wait Until(Func<bool> condition) => new Condition(condition);

    private sealed class Pause(Delay delay) : Wait
    {
        public override bool IsOver => delay.IsOver;
    }

    private sealed class Condition(Func<bool> condition) : Wait
    {
        public override bool IsOver => condition();
    }
}
