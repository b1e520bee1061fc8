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

    internal void Connect(string animation, SkeletonData skeleton)
    {
        foreach (string name in Front)
            if (skeleton.FindSlot(name) < 0) skeleton.Report($"the animation '{animation}' brings the slot '{name}' to the front, which isn't there");
        int[] front = [.. Front.Select(skeleton.FindSlot).Where(slot => slot >= 0)];
        Slots = [.. Enumerable.Range(0, skeleton.Slots.Count).Except(front), .. front];
    }
}
