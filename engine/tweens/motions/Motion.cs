using System;

namespace Stage.Tweens;

/// <summary>
/// The motion behind a tween: a delay, then one pass or more. After its end it serves other tweens; handles tell by its number whether it
/// is still theirs.
/// </summary>
internal abstract partial class Motion
{
    /// <summary>Frame times and lengths are rounded numbers: what is due within this time is due now.</summary>
    protected const double Tolerance = 1e-6;

    /// <summary>An end that is years away is none.</summary>
    private const double LongestWait = 1e8;

    private bool _hasBegun;
    private bool _isShown;
    private bool _hasToldEnd;

    protected Motion() => Reset();

    public long Number { get; private set; } = 1;

    public double Delay { get; set; }

    /// <summary>Of one pass.</summary>
    public double Length { get; set; }

    public double Passes { get; set; }

    public Ease? Ease { get; set; }

    public float Amplitude { get; set; }

    public float Period { get; set; }

    /// <summary>The ease of a sequence shapes the time in which this plays.</summary>
    public bool IsShaped { get; set; }

    public Action? Started { get; set; }

    public Action? Completed { get; set; }

    /// <summary>When it starts in the sequence that it belongs to.</summary>
    public double Start { get; set; }

    /// <summary>When it is over in the sequence that it belongs to.</summary>
    public double End => Start + Total;

    public double Total => Delay + Length * Passes;

    public bool IsEndless => !(Total < LongestWait);

    public bool IsOver { get; private set; }

    /// <summary>Shows everything as it is at a time since the start. The first time, the values that it starts from are read.</summary>
    public void GoTo(double time, bool calls)
    {
        double played = time - Delay;
        if (played < -Tolerance)
        {
            Rewind();
            return;
        }

        if (!_hasBegun && !TryBegin(calls)) return;
        _isShown = true;
        IsOver = played >= Length * Passes - Tolerance;
        double pass = IsOver ? Passes - 1
            : Passes == 1 ? 0
            : Math.Floor((played + Tolerance) / Length);
        Show(pass, IsOver ? Length : Math.Max(played - pass * Length, 0), calls);
    }

    /// <summary>Puts back what it has changed, and plays as if for the first time, but from the same values.</summary>
    public void Rewind()
    {
        if (!_isShown) return;
        (_isShown, IsOver, _hasToldEnd) = (false, false, false);
        GoBack();
    }

    /// <summary>Called once for each time that it plays, by the player or the sequence that plays it.</summary>
    public void TellEnd()
    {
        if (_hasToldEnd) return;
        _hasToldEnd = true;
        if (Completed is { } completed) Guarded.Run(completed);
    }

    /// <summary>Adds what it moves to the living and the dead.</summary>
    public abstract void CountTargets(ref int living, ref int dead);

    public abstract bool Moves(EngineObject target);

    /// <summary>Clears the motion, to which nothing refers any more, so that it can serve another tween.</summary>
    public virtual void Recycle() => Reset();

    /// <summary>Reads the values that it starts from.</summary>
    protected abstract void ReadStart();

    protected abstract void Show(double pass, double time, bool calls);

    protected abstract void GoBack();

    private bool TryBegin(bool calls)
    {
        _hasBegun = true;
        if (Length < Tolerance && IsEndless)
        {
            Passes = 1;
            Tween.Warn("An endless tween without a length ends at once.");
        }

        long number = Number;
        if (calls && Started is { } started) Guarded.Run(started);
        if (Number != number) return false;
        ReadStart();
        return true;
    }

    private void Reset()
    {
        (_hasBegun, _isShown, _hasToldEnd, IsOver, IsShaped) = (false, false, false, false, false);
        (Delay, Length, Passes, Start) = (0, 0, 1, 0);
        (Ease, Amplitude, Period, Started, Completed) = (null, 1, (float)Easing.DefaultPeriod, null, null);
        (Time, IsPaused, IsBackwards, IsReal) = (0, false, false, false);
    }
}
