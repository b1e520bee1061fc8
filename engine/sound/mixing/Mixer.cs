using System;
using System.Numerics;
using System.Threading;

namespace Stage.Sound;

/// <summary>
/// Plays voices together. The output calls it, mostly in a thread of the sound card that can't wait: it takes no lock and allocates
/// nothing.
/// </summary>
internal sealed class Mixer
{
    /// <summary>Frames a second.</summary>
    public const int Rate = 48_000;

    /// <summary>Levels move in straight lines over so many frames.</summary>
    private const int Block = 512;

    /// <summary>The level up to which the mix stays as it is.</summary>
    private const float Knee = 0.8f;

    private readonly Vector2[] _scratch = new Vector2[Voice.FastestStep * Block + 4];
    private Voice? _arrived;
    private Voice? _first;
    private float _loudness = 1;

    /// <summary>Everything stands still, after a moment in which it fades.</summary>
    public volatile bool IsPaused;

    /// <summary>From the main thread: takes over a chain of new voices, which begin together.</summary>
    public void Add(Voice first, Voice last)
    {
        do last.Next = Volatile.Read(ref _arrived);
        while (Interlocked.CompareExchange(ref _arrived, first, last.Next) != last.Next);
    }

    public void Mix(Span<Vector2> frames)
    {
        TakeArrived();
        while (frames.Length > 0)
        {
            Span<Vector2> block = frames[..Math.Min(Block, frames.Length)];
            block.Clear();
            float from = _loudness, to = IsPaused ? 0 : 1;
            if (from > 0 || to > 0) MixBlock(block);
            if (from < 1 || to < 1) Scale(block, from, to);
            _loudness = to;
            frames = frames[block.Length..];
        }
    }

    private void TakeArrived()
    {
        if (Interlocked.Exchange(ref _arrived, null) is not { } first) return;
        Voice last = first;
        while (last.Next is { } next) last = next;
        (last.Next, _first) = (_first, first);
    }

    private void MixBlock(Span<Vector2> block)
    {
        Voice? before = null, next;
        for (Voice? voice = _first; voice is not null; voice = next)
        {
            next = voice.Next;
            if (voice.MixInto(block, _scratch))
            {
                before = voice;
                continue;
            }

            if (before is null) _first = next;
            else before.Next = next;
            voice.End();
        }

        foreach (ref Vector2 frame in block)
        {
            if (Vector2.Abs(frame) is var size && (size.X > Knee || size.Y > Knee)) frame = new Vector2(Soften(frame.X), Soften(frame.Y));
        }
    }

    /// <summary>Many voices together can be louder than anything can play: the top is pressed together, not cut off.</summary>
    private static float Soften(float sample) => Math.Abs(sample) <= Knee
        ? sample
        : MathF.CopySign(Knee + (1 - Knee) * MathF.Tanh((Math.Abs(sample) - Knee) / (1 - Knee)), sample);

    private static void Scale(Span<Vector2> block, float from, float to)
    {
        for (int i = 0; i < block.Length; i++) block[i] *= float.Lerp(from, to, (i + 1f) / block.Length);
    }
}
