using System;
using System.Collections.Generic;

namespace Stage.Tweens;

/// <summary>Plays others, each from its own start on. Without any it is a delay with an end.</summary>
internal sealed class SequenceMotion : Motion
{
    private const double BeforeAll = -1;

    /// <summary>How many passes of a long frame are played one by one, so that each makes its calls.</summary>
    private const double MostPasses = 100;

    private static readonly Stack<SequenceMotion> _spare = [];

    /// <summary>By their starts; those that start together in the order in which they came.</summary>
    private readonly List<Motion> _steps = [];

    private double _pass;
    private double _at = BeforeAll;

    /// <summary>Counts the walks through the steps: a call on one may begin another, which ends this one.</summary>
    private int _walk;

    /// <summary>When the part begins that was put in last.</summary>
    public double LastStart { get; private set; }

    public static SequenceMotion Get() => _spare.TryPop(out SequenceMotion? spare) ? spare : new SequenceMotion();

    public void Insert(double start, Motion step)
    {
        step.Start = LastStart = Math.Max(start, 0);
        Length = Math.Max(Length, step.End);
        int index = _steps.Count;
        while (index > 0 && _steps[index - 1].Start > step.Start) index--;
        _steps.Insert(index, step);
    }

    public override void CountTargets(ref int living, ref int dead)
    {
        foreach (Motion step in _steps) step.CountTargets(ref living, ref dead);
    }

    public override bool Moves(EngineObject target) => false;

    public override void Leave()
    {
        _walk++;
        base.Leave();
        foreach (Motion step in _steps) step.Leave();
    }

    public override void Recycle()
    {
        base.Recycle();
        foreach (Motion step in _steps) step.Recycle();
        _steps.Clear();
        (LastStart, _pass, _at) = (0, 0, BeforeAll);
        _spare.Push(this);
    }

    protected override void ReadStart()
    {
        foreach (Motion step in _steps) step.IsShaped = IsShaped || Ease is not null;
    }

    protected override void Show(double pass, double time, bool calls)
    {
        if (pass != _pass && !TurnTo(pass, calls)) return;
        if (Ease is { } ease && time < Length && Length < double.PositiveInfinity)
        {
            // However far an ease swings, the end comes at the end.
            time = Math.Clamp(ease.At(time / Length, Amplitude, Period) * Length, 0, Math.Max(Length - 2 * Tolerance, 0));
        }

        Walk(time, calls);
    }

    protected override void GoBack()
    {
        _walk++;
        _at = BeforeAll;
        _pass = 0;
        for (int i = _steps.Count - 1; i >= 0; i--) _steps[i].Rewind();
    }

    /// <summary>Ends the pass that was under way and begins another. Whole passes between them aren't seen, but make their calls.</summary>
    private bool TurnTo(double pass, bool calls)
    {
        if (pass < _pass)
        {
            GoBack();
            _pass = pass;
            return Walk(Length, calls: false);
        }

        for (double ending = calls ? Math.Max(_pass, pass - MostPasses) : pass - 1; ending < pass; ending++)
        {
            if (!Walk(Length, calls)) return false;
            GoBack();
            _pass = ending + 1;
        }

        return true;
    }

    /// <summary>False where a call has sent it elsewhere.</summary>
    private bool Walk(double time, bool calls)
    {
        int walk = ++_walk;
        bool isBack = time < _at;
        _at = time;
        if (isBack)
        {
            for (int i = _steps.Count - 1; i >= 0; i--)
            {
                if (_steps[i].End > time) _steps[i].GoTo(time - _steps[i].Start, calls: false);
            }

            return true;
        }

        for (int i = 0; i < _steps.Count && _steps[i].Start <= time + Tolerance; i++)
        {
            Motion step = _steps[i];
            if (step.IsOver) continue;
            step.GoTo(time - step.Start, calls);
            if (_walk != walk) return false;
            if (step.IsOver && calls) step.TellEnd();
            if (_walk != walk) return false;
        }

        return true;
    }
}
