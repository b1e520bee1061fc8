namespace Stage.Tweens;

/// <summary>How a tween plays that isn't part of a sequence.</summary>
internal abstract partial class Motion
{
    private bool _isNew;

    /// <summary>False once it is over or belongs to a sequence.</summary>
    public bool IsPlaying { get; private set; }

    public bool IsPaused { get; set; }

    public bool IsBackwards { get; set; }

    /// <summary>Doesn't care how fast scaled time goes.</summary>
    public bool IsReal { get; set; }

    /// <summary>How long it has played, its delay included.</summary>
    public double Time { get; set; }

    public void Begin() => (IsPlaying, _isNew) = (true, true);

    /// <summary>
    /// Plays on. A motion that was started in this frame stands at its beginning in the frame's picture, and ends in a later one.
    /// </summary>
    public void Advance(double scaled, double real)
    {
        if (!IsPlaying) return;
        if (IsEndless && HasLostTargets()) Leave();
        else if (_isNew && !IsPaused) GoToBeginning();
        else if (!IsPaused) GoOn(IsReal ? real : scaled);
    }

    /// <summary>From now on it belongs to no handle and doesn't play on its own.</summary>
    public virtual void Leave()
    {
        Number++;
        IsPlaying = false;
    }

    /// <summary>Calls what runs at its end, which may play it again.</summary>
    public void Finish()
    {
        long number = Number;
        TellEnd();
        if (IsOver && Number == number) Leave();
    }

    private void GoToBeginning()
    {
        _isNew = false;
        GoTo(Time, calls: true);
    }

    private void GoOn(double step)
    {
        Time += IsBackwards ? -step : step;
        if (IsBackwards && Time <= Delay)
        {
            (Time, IsPaused) = (Delay, true);
            Rewind();
            return;
        }

        GoTo(Time, calls: true);
        if (IsOver && IsPlaying && !IsBackwards) Finish();
    }

    /// <summary>
    /// Whether all targets are dead. A motion that has an end goes on to it, for code that waits for that; an endless one would go on for
    /// nothing.
    /// </summary>
    private bool HasLostTargets()
    {
        int living = 0, dead = 0;
        CountTargets(ref living, ref dead);
        return dead > 0 && living == 0;
    }
}
