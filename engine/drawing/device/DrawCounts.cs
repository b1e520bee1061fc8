namespace Stage.Drawing;

/// <summary>What a frame has cost so far, for tests and measurements.</summary>
public sealed class DrawCounts
{
    public int DrawCalls { get; internal set; }

    /// <summary>Textures that were sent to the graphics card, whole or in part.</summary>
    public int Uploads { get; internal set; }

    internal void Reset() => (DrawCalls, Uploads) = (0, 0);
}
