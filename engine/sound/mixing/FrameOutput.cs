using System;
using System.Numerics;

namespace Stage.Sound;

/// <summary>Plays into nothing, in the time of the frames.</summary>
internal class FrameOutput(Mixer mixer) : SoundOutput
{
    /// <summary>In seconds. After a longer halt the sound goes on, it doesn't catch up.</summary>
    private const double LongestFrame = 10;

    private readonly Vector2[] _frames = new Vector2[4096];
    private double _before = Time.ExactRealNow;
    private double _time;
    private long _mixed;

    public sealed override void EachFrame()
    {
        _time += Math.Min(Time.ExactRealNow - _before, LongestFrame);
        _before = Time.ExactRealNow;
        long due = (long)Math.Round(_time * Mixer.Rate);
        while (_mixed < due)
        {
            Span<Vector2> part = _frames.AsSpan(0, (int)Math.Min(due - _mixed, _frames.Length));
            mixer.Mix(part);
            Write(part);
            _mixed += part.Length;
        }
    }

    public sealed override void Pause(bool paused) => _before = Time.ExactRealNow;

    protected virtual void Write(ReadOnlySpan<Vector2> frames)
    {
    }
}
