using System;

namespace Stage.Animation;

/// <summary>Goes through a clip, and calls its events.</summary>
internal sealed class Playhead(AnimationClip clip)
{
    /// <summary>Times are rounded: what is so near to a moment is there.</summary>
    private const double Tolerance = 1e-5;

    /// <summary>The time up to which events have been called.</summary>
    private double _toldTime;

    /// <summary>Counts jumps, so that a call of events notices when one of them has sent it elsewhere.</summary>
    private int _jumps;

    public AnimationClip Clip => clip;

    /// <summary>Goes on beyond the end where the clip does.</summary>
    public double Time { get; private set; }

    public WrapMode WrapMode { get; set; } = clip.WrapMode;

    /// <summary>Whether a jump has just put it here: the next picture shows exactly this moment.</summary>
    public bool Stands { get; private set; } = true;

    public bool EndsItself => WrapMode is WrapMode.Default or WrapMode.Once;

    /// <summary>The moment of the clip that shows.</summary>
    public float Moment
    {
        get
        {
            if (!Repeats) return (float)Math.Clamp(Time, 0, clip.Length);
            double passes = Math.Floor(Time / clip.Length), rest = Time - passes * clip.Length;
            return (float)(WrapMode == WrapMode.PingPong && passes % 2 != 0 ? clip.Length - rest : rest);
        }
    }

    private bool Repeats => WrapMode is WrapMode.Loop or WrapMode.PingPong && clip.Length > 0;

    /// <summary>
    /// Whether a step reaches the moment. One that ends just before it does, and the next step doesn't: the last moment of a clip or
    /// timeline may be the last that is played. Without a step it is the moment where that stands.
    /// </summary>
    public static bool Passes(double from, double to, double moment) =>
        to > from ? moment > from + Tolerance && moment <= to + Tolerance
        : to < from ? moment < from - Tolerance && moment >= to - Tolerance
        : Math.Abs(moment - to) <= Tolerance;

    public void Jump(double time)
    {
        (Time, _toldTime, Stands) = (time, time, true);
        _jumps++;
    }

    /// <summary>Goes on from where another is, as if it had always played this.</summary>
    public void GoOnFrom(Playhead other) =>
        (Time, _toldTime, Stands, WrapMode) = (other.Time, other._toldTime, other.Stands, other.WrapMode);

    /// <summary>Moves to a time. The events on the way there are still to be called.</summary>
    public void GoTo(double time) => Time = time;

    public void Advance(double seconds)
    {
        // Scripts can set any speed.
        if (!Stands && double.IsFinite(seconds)) Time += seconds;
        if (EndsItself) Time = Time > clip.Length - Tolerance ? clip.Length : Math.Max(Time, 0);
    }

    /// <summary>
    /// Calls the events that have come since the last time, unless there is no receiver. False where one has sent it elsewhere.
    /// </summary>
    public bool TellEvents(SceneObject? receiver)
    {
        (double from, double to, bool isFirst) = (_toldTime, Time, Stands);
        (_toldTime, Stands) = (to, false);
        if (receiver is null || clip.Events.Count == 0) return true;
        if (!isFirst && from == to) return true;
        return TellEvents(receiver, from, to, isFirst);
    }

    /// <summary>
    /// Calls the events in the order of their moments, pass by pass. Where it has just begun, the moment where it stands counts too.
    /// </summary>
    private bool TellEvents(SceneObject receiver, double from, double to, bool isFirst)
    {
        int jumps = _jumps, way = to < from ? -1 : 1, count = clip.Events.Count;
        (double pass, double last) = Repeats ? (PassAt(from), PassAt(to + way * Tolerance)) : (0, 0);
        if (Math.Abs(last - pass) > ClipEvent.MostRepeats) pass = last - ClipEvent.MostRepeats * way;
        for (; (last - pass) * way >= 0; pass += way)
        {
            bool isReturn = WrapMode == WrapMode.PingPong && pass % 2 != 0;
            for (int i = 0; i < count; i++)
            {
                ClipEvent next = clip.Events[isReturn == way > 0 ? count - 1 - i : i];
                double moment = pass * clip.Length + (isReturn ? clip.Length - next.Time : next.Time);
                if (!(from != to && Passes(from, to, moment)) && !(isFirst && Passes(from, from, moment))) continue;
                next.Send(receiver);
                if (_jumps != jumps) return false;
            }
        }

        return true;
    }

    private double PassAt(double time) => Math.Floor(time / clip.Length);
}
