/*
 * Gives a clip's 16-bit samples to a voice as stereo frames. Begin sets the clip and the place,
 * Read goes on from there, and Leave drops the clip, so that an idle voice doesn't keep its
 * samples in memory.
 */
using System;
using System.Numerics;

namespace Stage.Sound;

/// <summary>Reads a clip whose samples lie in memory.</summary>
internal sealed class ClipReader : SampleReader
{
    private const float Scale = 1 / 32768f;

    private SoundClip _clip = null!;
    private short[] _samples = [];
    private bool _loops;
    /// <summary>
    /// Counted in frames: with two channels, frame 3 begins at sample 6.
    /// </summary>
    private int _next;

    public void Begin(SoundClip clip, bool loops)
    {
        // Here, since the mixer can't wait for them.
        (_clip, _samples, _loops, _next) = (clip, clip.Samples, loops && clip.Frames > 0, 0);
        HasEnded = clip.Frames == 0;
    }

    public void Leave() => (_clip, _samples) = (null!, []);

    public override int Read(Span<Vector2> frames)
    {
        int read = 0;
        while (read < frames.Length && !HasEnded)
        {
            int count = (int)Math.Min(frames.Length - read, _clip.Frames - _next);
            Unpack(_samples.AsSpan(_next * _clip.Channels, count * _clip.Channels), frames.Slice(read, count));
            (read, _next) = (read + count, _next + count);
            // A loop goes round as often as needed: 100 frames fill 250 as 100, 100 and 50.
            // Otherwise HasEnded is set in the call that gives the last frame.
            if (_next < _clip.Frames) continue;
            _next = 0;
            HasEnded = !_loops;
        }

        return read;
    }

    private static void Unpack(ReadOnlySpan<short> samples, Span<Vector2> frames)
    {
        // As many samples as frames means one channel, which goes to both sides.
        if (samples.Length == frames.Length)
        {
            for (int i = 0; i < frames.Length; i++) frames[i] = new Vector2(samples[i] * Scale);
        }
        else
        {
            for (int i = 0; i < frames.Length; i++) frames[i] = new Vector2(samples[2 * i], samples[2 * i + 1]) * Scale;
        }
    }
}
