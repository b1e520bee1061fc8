using System;

namespace Stage.Animation;

/// <summary>How a state goes on from frame to frame.</summary>
public sealed partial class ClipState
{
    /// <summary>Frame times are rounded: a clip that is so near its end has ended.</summary>
    private const double Tolerance = 1e-5;

    private BoundClip? _bound;

    /// <summary>Somebody has set the time, so that the next picture shows exactly that.</summary>
    private bool _stands;

    /// <summary>Up to where events have been called.</summary>
    private double _toldTime;

    /// <summary>Tells whoever calls others whether they have sent this elsewhere.</summary>
    private int _jumps;

    private float _fadeEnd;
    private float _fadeSpeed;
    private bool _fadeStands;

    /// <summary>The state that has begun anew, where this is what it was before.</summary>
    internal ClipState? Successor { get; private init; }

    private bool Repeats => WrapMode is WrapMode.Loop or WrapMode.PingPong && Length > 0;

    private bool EndsItself => WrapMode is WrapMode.Default or WrapMode.Once;

    internal void FadeTo(float weight, float seconds)
    {
        float way = Math.Abs(weight - Weight);
        if (seconds > 0) (_fadeEnd, _fadeSpeed, _fadeStands) = (weight, (way > 0 ? way : 1) / seconds, true);
        else if (weight > 0) Weight = weight;
        else Stop();
    }

    internal void Stop() => (Enabled, Time, Weight) = (false, 0, 1);

    /// <summary>Leaves its present pass to a state of its own, and begins anew.</summary>
    internal ClipState SplitOff()
    {
        var old = new ClipState(_player, Clip, $"{Name} (leaving)") { Successor = this };
        (old.Enabled, old.Speed, old.Weight, old.Layer) = (true, Speed, Weight, Layer);
        (old.BlendMode, old.WrapMode, old._time, old._toldTime, old._stands) = (BlendMode, WrapMode, _time, _toldTime, false);
        (Time, Weight) = (0, 0);
        return old;
    }

    internal void Advance(float seconds)
    {
        if (!Enabled) return;
        if (_fadeSpeed > 0 && !_fadeStands) Fade(_fadeSpeed * seconds);
        _fadeStands = false;
        if (!_stands) _time += Speed * seconds;
        if (EndsItself) _time = _time > Length - Tolerance ? Length : Math.Max(_time, 0);
    }

    /// <summary>Adds its present moment to the pose.</summary>
    internal void Show()
    {
        double time = Math.Clamp(_time, 0, Length);
        if (Repeats)
        {
            double passes = Math.Floor(_time / Length), rest = _time - passes * Length;
            time = WrapMode == WrapMode.PingPong && passes % 2 != 0 ? Length - rest : rest;
        }

        _bound?.Add((float)time, Weight, BlendMode);
    }

    /// <summary>Calls the events that came since the last time, and ends what is over.</summary>
    internal void Finish()
    {
        if (!Enabled) return;
        int jumps = _jumps;
        (double from, double to, bool isFirst) = (_toldTime, _time, _stands);
        (_toldTime, _stands) = (to, false);
        if (Clip.Events.Count > 0 && (isFirst || from != to)) TellEvents(from, to, isFirst);
        if (_jumps != jumps || isFirst || !EndsItself) return;
        if (Speed > 0 ? _time >= Length : Speed < 0 && _time <= 0) Stop();
    }

    private void Begin()
    {
        Jump(_time);
        _bound = _player.Pose.Bind(Clip);
    }

    private void Jump(double time)
    {
        (_time, _toldTime, _stands) = (time, time, true);
        _jumps++;
    }

    private void Fade(float step)
    {
        (float end, float speed) = (_fadeEnd, _fadeSpeed);
        bool isOver = Math.Abs(end - Weight) <= step;
        Weight = isOver ? end : Weight + Math.Sign(end - Weight) * step;
        if (!isOver) _fadeSpeed = speed;
        else if (end == 0) Stop();
    }

    /// <summary>In the order of their moments, pass by pass. What stands exactly at the first moment is told when it begins there.</summary>
    private void TellEvents(double from, double to, bool isFirst)
    {
        int jumps = _jumps, way = to < from ? -1 : 1, count = Clip.Events.Count;
        (double pass, double last) = Repeats ? (Math.Floor(from / Length), Math.Floor(to / Length)) : (0, 0);
        for (; (last - pass) * way >= 0; pass += way)
        {
            bool isReturn = WrapMode == WrapMode.PingPong && pass % 2 != 0;
            for (int i = 0; i < count; i++)
            {
                ClipEvent next = Clip.Events[isReturn == way > 0 ? count - 1 - i : i];
                double moment = pass * Length + (isReturn ? Length - next.Time : next.Time);
                bool hasCome = way > 0 ? moment > from && moment <= to : moment < from && moment >= to;
                if (!hasCome && !(isFirst && moment == from)) continue;
                next.Send(_player.SceneObject);
                if (_jumps != jumps) return;
            }
        }
    }
}
