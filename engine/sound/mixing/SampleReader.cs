using System;
using System.Numerics;

namespace Stage.Sound;

/// <summary>Gives the frames of a sound one after the other, left and right from -1 to 1. It belongs to the mixer's thread.</summary>
internal abstract class SampleReader
{
    /// <summary>No frame comes any more.</summary>
    public bool HasEnded { get; protected set; }

    /// <summary>Fewer than asked for at the end, and where they aren't there in time.</summary>
    public abstract int Read(Span<Vector2> frames);
}
