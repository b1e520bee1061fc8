using System;

namespace Stage.Animation;

/// <summary>How a state goes on from frame to frame.</summary>
public sealed partial class ClipState
{
    private BoundClip? _bound;
    private float _fadeEnd;
    private float _fadeSpeed;

    /// <summary>A fade begins in the frame after the one that started it, as all else does.</summary>
    private bool _fadeStands;

    /// <summary>The state that has begun anew, where this is what it was before.</summary>
    internal ClipState? Successor { get; private init; }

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
        (old.Enabled, old.Speed, old.Weight, old.Layer, old.BlendMode) = (true, Speed, Weight, Layer, BlendMode);
        old._playhead.GoOnFrom(_playhead);
        (Time, Weight) = (0, 0);
        return old;
    }

    internal void Advance(float seconds)
    {
        if (!Enabled) return;
        if (_fadeSpeed > 0 && !_fadeStands) Fade(_fadeSpeed * seconds);
        _fadeStands = false;
        _playhead.Advance(seconds * Speed);
    }

    /// <summary>Adds its present moment to the pose.</summary>
    internal void Show() => _bound?.Add(_playhead.Moment, Weight, BlendMode);

    /// <summary>Calls the events that came since the last time, and ends what is over.</summary>
    internal void Finish()
    {
        if (!Enabled) return;
        bool hasMoved = !_playhead.Stands;
        if (!_playhead.TellEvents(_player.SceneObject) || !hasMoved || !_playhead.EndsItself) return;
        if (Speed > 0 ? _playhead.Time >= Clip.Length : Speed < 0 && _playhead.Time <= 0) Stop();
    }

    private void Begin()
    {
        _playhead.Jump(_playhead.Time);
        _bound = _player.Pose.Bind(Clip);
    }

    private void Fade(float step)
    {
        (float end, float speed) = (_fadeEnd, _fadeSpeed);
        bool isOver = Math.Abs(end - Weight) <= step;
        Weight = isOver ? end : Weight + Math.Sign(end - Weight) * step;
        if (!isOver) _fadeSpeed = speed;
        else if (end == 0) Stop();
    }
}
