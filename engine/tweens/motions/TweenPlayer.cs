/*
 * Advances the running motions once per frame, by the time that has passed since the last tween
 * step. All walks share the cursor _next: the tween step sets it to 0 and goes through the list,
 * while the layout and sound steps carry on from it with zero time. Motions that have ended stay
 * in the list until the tween step closes the gaps.
 */
using System;
using System.Collections.Generic;

namespace Stage.Tweens;

/// <summary>Plays all tweens of an engine, in the order in which they were started.</summary>
internal sealed class TweenPlayer
{
    private readonly List<Motion> _playing = [];
    private double _now = Time.ExactNow;
    private double _realNow = Time.ExactRealNow;
    private int _next;
    private bool _hasGaps;

    public TweenPlayer(Engine engine)
    {
        engine.Steps.Add(FrameSlot.Tweens, 0, Play);
        engine.Steps.Add(FrameSlot.Layout, int.MinValue, BeginLate);
        engine.Steps.Add(FrameSlot.Sound, int.MaxValue, BeginLate);
        engine.Disposing += StopAll;
    }

    public TweenLog Log { get; set; }

    public void Add(Motion motion)
    {
        motion.Begin();
        _playing.Add(motion);
    }

    /// <summary>Gives it to a sequence.</summary>
    public void Remove(Motion motion)
    {
        motion.Leave();
        int index = _playing.LastIndexOf(motion);
        _playing.RemoveAt(index);
        // Later motions have moved down by one, so the cursor follows; with _next 3 and index 1,
        // the motion at 3 is now at 2 and would be skipped.
        if (index < _next) _next--;
    }

    public List<Tween> Find(EngineObject target)
    {
        var found = new List<Tween>();
        foreach (Motion motion in _playing)
        {
            if (motion.IsPlaying && motion.Moves(target)) found.Add(new Tween(motion));
        }

        return found;
    }

    private void Play()
    {
        double step = Time.ExactNow - _now, realStep = Time.ExactRealNow - _realNow;
        (_now, _realNow) = (Time.ExactNow, Time.ExactRealNow);
        _next = 0;
        Walk(step, realStep);
        if (_hasGaps) CloseGaps();
        _next = _playing.Count;
    }

    /// <summary>Puts motions that came after all others had moved at their beginnings, for this frame's picture.</summary>
    private void BeginLate() => Walk(0, 0);

    private void Walk(double step, double realStep)
    {
        while (_next < _playing.Count)
        {
            // The cursor has already passed a motion that throws, so the outer loop goes on with
            // the one after it.
            try
            {
                while (_next < _playing.Count)
                {
                    Motion motion = _playing[_next++];
                    motion.Advance(step, realStep);
                    _hasGaps |= !motion.IsPlaying;
                }
            }
            catch (Exception error)
            {
                Stage.Log.Exception(error);
            }
        }
    }

    private void CloseGaps()
    {
        _hasGaps = false;
        int kept = 0;
        for (int i = 0; i < _playing.Count; i++)
        {
            Motion motion = _playing[i];
            // Since kept never exceeds i, only slots already read are overwritten: of A, ended B,
            // C, the last goes to slot 1 and one slot is cut off.
            if (motion.IsPlaying) _playing[kept++] = motion;
            else motion.Recycle();
        }

        _playing.RemoveRange(kept, _playing.Count - kept);
    }

    private void StopAll()
    {
        foreach (Motion motion in _playing) motion.Leave();
        _playing.Clear();
    }
}
