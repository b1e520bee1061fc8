using System.Collections.Generic;
using System.Linq;

namespace Stage.Skeletons;

/// <summary>From a time on, slots are drawn in another order.</summary>
[Authored]
public sealed class OrderKey
{
    public float Time;

    /// <summary>These come last, in this order. All others keep theirs.</summary>
    public List<string> Front = [];

    /// <summary>The numbers of all slots.</summary>
    internal int[] Slots { get; private set; } = [];

    internal void Connect(SkeletonData skeleton)
    {
        int[] front = [.. Front.Select(skeleton.FindSlot).Where(slot => slot >= 0)];
        Slots = [.. Enumerable.Range(0, skeleton.Slots.Count).Except(front), .. front];
    }
}
