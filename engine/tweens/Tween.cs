using System;

namespace Stage.Tweens;

/// <summary>
/// Something that moves by itself: a value on its way, or a sequence of tweens and calls. A tween begins in the frame in which it is
/// made and ends with its last pass. It can be kept for longer than that: it reads as inactive then, and calls do nothing.
/// </summary>
public readonly partial record struct Tween
{
    /// <summary>For <see cref="Repeat"/>.</summary>
    public const int Endlessly = -1;

    private readonly Motion? _motion;
    private readonly long _number;

    internal Tween(Motion motion) => (_motion, _number) = (motion, motion.Number);

    /// <summary>All tweens that move an object or component.</summary>
    public static TweensOf Of(EngineObject? target) => new(target);

    public static TweenLog Log { get => Engine.Current.Tweens.Log; set => Engine.Current.Tweens.Log = value; }

    /// <summary>Until it has ended, was killed or became a part of a sequence.</summary>
    public bool IsActive => Live is not null;

    /// <summary>Whether the tween stands at its end: while its end is being told, or since it was sent there.</summary>
    public bool IsComplete => Live is { IsOver: true };

    /// <summary>The action that runs at the tween's end.</summary>
    public Action? Completed => Live?.Completed;

    private Motion? Live => _motion is { } motion && motion.Number == _number ? motion : null;

    /// <summary>Without an ease a value goes by OutQuad, but evenly in a sequence that has one: that ease shapes it already.</summary>
    public Tween With(Ease ease, float amplitude = 1, float period = (float)Easing.DefaultPeriod)
    {
        if (Live is { } motion) (motion.Ease, motion.Amplitude, motion.Period) = (ease, amplitude, period);
        return this;
    }

    public Tween After(float delay)
    {
        if (Live is { } motion) motion.Delay = Seconds(delay);
        return this;
    }

    /// <summary>Plays so many passes, each from the same start.</summary>
    public Tween Repeat(int passes = Endlessly)
    {
        if (Live is { } motion) motion.Passes = passes < 0 ? double.PositiveInfinity : Math.Max(passes, 1);
        return this;
    }

    /// <summary>Whether it goes on while scaled time stands. In a sequence, the sequence decides.</summary>
    public Tween InRealTime(bool isReal = true)
    {
        if (Live is { } motion) motion.IsReal = isReal;
        return this;
    }

    /// <summary>Runs once, after the delay and before the value is read from which it starts.</summary>
    public Tween WhenStarted(Action? action)
    {
        if (Live is { } motion) motion.Started = action;
        return this;
    }

    /// <summary>Replaces what runs at the end.</summary>
    public Tween WhenCompleted(Action? action)
    {
        if (Live is { } motion) motion.Completed = action;
        return this;
    }

    /// <summary>Goes on from where it stands.</summary>
    public void Play() => SetPaused(false);

    public void Pause() => SetPaused(true);

    public void TogglePause() => SetPaused(Live is { IsPaused: false });

    public void PlayForwards() => PlayOn(isBackwards: false);

    /// <summary>Back to its beginning, where it pauses.</summary>
    public void PlayBackwards() => PlayOn(isBackwards: true);

    /// <summary>Turns round.</summary>
    public void Flip()
    {
        if (Live is { } motion) motion.IsBackwards = !motion.IsBackwards;
    }

    /// <summary>Shows it at a time after its delay, and pauses there or plays on.</summary>
    public void GoTo(float time, bool play = false)
    {
        if (Live is not { } motion) return;
        motion.Time = motion.Delay + Seconds(time);
        motion.IsPaused = !play;
        motion.GoTo(motion.Time, calls: false);
    }

    /// <summary>Puts back what it has changed, and pauses at the beginning.</summary>
    public void Rewind(bool includeDelay = true)
    {
        if (Live is not { } motion) return;
        motion.Rewind();
        (motion.Time, motion.IsPaused) = (includeDelay ? 0 : motion.Delay, true);
    }

    /// <summary>Plays the pass that is under way back to the beginning.</summary>
    public void RewindSmoothly()
    {
        if (Live is not { } motion) return;
        double played = Math.Max(motion.Time - motion.Delay, 0);
        if (motion.Passes > 1 && motion.Length > 0) motion.Time = motion.Delay + played % motion.Length;
        PlayBackwards();
    }

    public void Restart(bool includeDelay = true)
    {
        Rewind(includeDelay);
        PlayForwards();
    }

    /// <summary>Goes to its end and is over, without any calls unless they are asked for. What is endless plays on.</summary>
    public void Complete(bool withCalls = false)
    {
        if (Live is not { IsOver: false, IsEndless: false } motion) return;
        motion.GoTo(motion.Total, withCalls);
        if (!IsActive) return;
        if (withCalls && motion.IsOver) motion.Finish();
        else motion.Leave();
    }

    /// <summary>Ends it where it stands, or at its end, without any calls.</summary>
    public void Kill(bool complete = false)
    {
        if (complete) Complete();
        Live?.Leave();
    }

    /// <summary>A way divided by no speed takes no sensible time, and nothing could ever end that.</summary>
    private static double Seconds(double given)
    {
        if (double.IsFinite(given)) return Math.Max(given, 0);
        Warn($"A tween can't take or wait {given} seconds: that counts as 0.");
        return 0;
    }

    private void SetPaused(bool paused)
    {
        if (Live is { } motion) motion.IsPaused = paused;
    }

    private void PlayOn(bool isBackwards)
    {
        if (Live is { } motion) (motion.IsBackwards, motion.IsPaused) = (isBackwards, false);
    }
}

/// <summary>The amount that tweens write to the log.</summary>
public enum TweenLog
{
    /// <summary>Warnings and errors.</summary>
    Default,
    /// <summary>Harmless things as well, such as a target that has gone.</summary>
    Verbose,
    ErrorsOnly,
}
