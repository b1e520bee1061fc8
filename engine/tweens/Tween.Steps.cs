using System;

namespace Stage.Tweens;

/// <summary>
/// Sequences play tweens, other sequences and calls, each from a time of its own on. What becomes a part of a sequence isn't active
/// any more: the sequence is.
/// </summary>
public readonly partial record struct Tween
{
    /// <summary>An ease of the sequence shapes the whole of it, beside the eases of its parts.</summary>
    public static Tween Sequence() => Play(SequenceMotion.Get());

    /// <summary>Adds a part after everything that is in the sequence.</summary>
    public Tween Append(Tween part) => Insert(Steps?.Length ?? 0, part);

    /// <inheritdoc cref="Append(Tween)"/>
    public Tween Append(Action call) => Insert(Steps?.Length ?? 0, call);

    /// <summary>Together with the part that was put in last.</summary>
    public Tween Join(Tween part) => Insert(Steps?.LastStart ?? 0, part);

    /// <summary>A part that is inactive, because its target has gone, is left out.</summary>
    public Tween Insert(double start, Tween part)
    {
        if (part != this && part.Live is { } step && Steps is { } steps)
        {
            Engine.Current.Tweens.Remove(step);
            steps.Insert(StartOf(start), step);
        }

        return this;
    }

    /// <summary>Calls once in each pass.</summary>
    public Tween Insert(double start, Action call)
    {
        if (Steps is not { } steps) return this;
        SequenceMotion step = SequenceMotion.Get();
        step.Completed = call;
        steps.Insert(StartOf(start), step);
        return this;
    }

    /// <summary>Lets some time pass at the end.</summary>
    public Tween AppendGap(float seconds)
    {
        if (Steps is { } steps) steps.Length += Seconds(seconds);
        return this;
    }

    /// <summary>The start in seconds. A part after an endless one never starts.</summary>
    private static double StartOf(double start) => double.IsPositiveInfinity(start) ? start : Seconds(start);

    private SequenceMotion? Steps => Live switch
    {
        null => null,
        SequenceMotion sequence => sequence,
        _ => throw new InvalidOperationException("Only a sequence has parts."),
    };
}
