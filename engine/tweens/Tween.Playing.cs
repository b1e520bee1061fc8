using System;

namespace Stage.Tweens;

/// <summary>How a tween is played.</summary>
public readonly partial record struct Tween
{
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
        motion.Time = motion.Delay + Math.Max(time, 0);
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

    /// <summary>Ends it where it stands, or at its end. Nobody is called.</summary>
    public void Kill(bool complete = false)
    {
        if (complete) Complete();
        Live?.Leave();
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
