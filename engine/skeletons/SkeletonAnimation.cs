using System;
using System.Collections.Generic;
using System.Linq;
using Stage.Animation;

namespace Stage.Skeletons;

/// <summary>How a character moves. Bones are told what to add to their setup pose.</summary>
[Authored]
public sealed class SkeletonAnimation
{
    [Authored] private double _length = 0;
    [Authored] private Dictionary<string, BoneTrack> _bones = [];
    [Authored] private Dictionary<string, SlotTrack> _slots = [];
    [Authored] private List<OrderKey> _order = [];
    [Authored] private List<ClipEvent> _events = [];

    public string Name { get; private set; } = "";

    /// <summary>Up to the last key or event, where the file doesn't say more.</summary>
    public double Length { get; private set; }

    internal BoneTrack[] Bones { get; private set; } = [];

    internal SlotTrack[] Slots { get; private set; } = [];

    internal List<OrderKey> Order => _order;

    internal List<ClipEvent> Events => _events;

    /// <summary>The names of what it moves that isn't there are reported, and the rest plays.</summary>
    internal void Connect(string name, SkeletonData skeleton)
    {
        Name = name;
        foreach ((string bone, BoneTrack track) in _bones) track.Index = skeleton.FindBone(bone);
        foreach ((string slot, SlotTrack track) in _slots) track.Index = skeleton.FindSlot(slot);
        foreach ((string bone, BoneTrack track) in _bones)
            if (track.Index < 0) skeleton.Report($"the animation '{name}' moves the bone '{bone}', which isn't there");
        foreach ((string slot, SlotTrack track) in _slots)
            if (track.Index < 0) skeleton.Report($"the animation '{name}' changes the slot '{slot}', which isn't there");
        Bones = [.. _bones.Values.Where(track => track.Index >= 0)];
        Slots = [.. _slots.Values.Where(track => track.Index >= 0)];
        foreach (SlotTrack track in Slots) track.Attachments = [.. track.Attachments.OrderBy(key => key.Time)];
        _order = [.. _order.OrderBy(key => key.Time)];
        _events = [.. _events.OrderBy(moment => moment.Time)];
        foreach (OrderKey key in _order) key.Connect(name, skeleton);
        Length = Math.Max(_length, Math.Max(
            Bones.SelectMany(track => track.Curves).Concat(Slots.SelectMany(track => track.Curves)).Select(LastTime).DefaultIfEmpty().Max(),
            Slots.SelectMany(track => track.Attachments).Select(key => (double)key.Time).Concat(_order.Select(key => (double)key.Time))
                .Concat(_events.Select(moment => moment.Time)).DefaultIfEmpty().Max()));

        static double LastTime(Curve? curve) => curve is { Count: > 0 } ? curve[^1].Time : 0;
    }
}

/// <summary>The movement of a bone in an animation. Angles and places are added to the setup pose, scales are multiplied with it.</summary>
[Authored]
public sealed class BoneTrack
{
    public Curve? Rotation;
    public Curve? X;
    public Curve? Y;
    public Curve? ScaleX;
    public Curve? ScaleY;

    internal int Index { get; set; }

    internal Curve?[] Curves => [Rotation, X, Y, ScaleX, ScaleY];
}

/// <summary>The changes of a slot in an animation: its colour, and which attachment it shows.</summary>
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

/// <summary>From a time on, slots are drawn in another order.</summary>
[Authored]
public sealed class OrderKey
{
    public float Time;

    /// <summary>The slots that are drawn last, in this order. All others keep theirs.</summary>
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
