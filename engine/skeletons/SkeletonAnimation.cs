using System;
using System.Collections.Generic;
using System.Linq;
using Stage.Animation;

namespace Stage.Skeletons;

/// <summary>How a character moves. Bones are told what to add to their setup pose.</summary>
[Authored]
public sealed class SkeletonAnimation
{
    [Authored] private float _length = 0;
    [Authored] private Dictionary<string, BoneTrack> _bones = [];
    [Authored] private Dictionary<string, SlotTrack> _slots = [];
    [Authored] private List<OrderKey> _order = [];
    [Authored] private List<ClipEvent> _events = [];

    public string Name { get; private set; } = "";

    /// <summary>Up to the last key or event, where the file doesn't say more.</summary>
    public float Length { get; private set; }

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
            Slots.SelectMany(track => track.Attachments).Select(key => key.Time).Concat(_order.Select(key => key.Time))
                .Concat(_events.Select(moment => moment.Time)).DefaultIfEmpty().Max()));

        static float LastTime(Curve? curve) => curve is { Count: > 0 } ? curve[^1].Time : 0;
    }
}
