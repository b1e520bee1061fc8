using System.Collections.Generic;

namespace Stage.Skeletons;

/// <summary>What an animation does to a slot: its colour, and which attachment it shows.</summary>
[Authored]
public sealed class SlotTrack
{
    public Curve? Red;
    public Curve? Green;
    public Curve? Blue;
    public Curve? Alpha;

    /// <summary>By time.</summary>
    public List<AttachmentKey> Attachments = [];

    internal int Index { get; set; }

    internal Curve?[] Curves => [Red, Green, Blue, Alpha];
}

/// <summary>From a time on, a slot shows something else, or nothing.</summary>
[Authored]
public sealed class AttachmentKey
{
    public float Time;
    public string? Name;
}
