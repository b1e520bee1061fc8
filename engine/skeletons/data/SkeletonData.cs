using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>What all characters of one kind share: their bones, what hangs on them, what they can wear, and how they move.</summary>
public sealed partial class SkeletonData : DataAsset, IReadFromData
{
    [Authored] private Dictionary<string, BonePlan> _bones = [];
    [Authored] private Dictionary<string, SlotPlan> _slots = [];
    [Authored] private Dictionary<string, AtlasPage> _pages = [];

    /// <summary>Attachments by skin, slot and name.</summary>
    [Authored] private Dictionary<string, Dictionary<string, Dictionary<string, AttachmentPlan>>> _skins = [];

    [Authored] private Dictionary<string, SkeletonAnimation> _animations = [];

    /// <summary>Poses that nobody uses.</summary>
    private readonly Stack<SkeletonPose> _spare = [];

    /// <summary>How long one animation takes to fade into the next, in seconds.</summary>
    [Authored]
    public float Mix { get; private set; }

    /// <summary>How large it is in the scene.</summary>
    [Authored]
    public float PixelsPerUnit { get; private set; } = 100;

    /// <summary>In the order of the file, as all these.</summary>
    public IReadOnlyCollection<SkeletonAnimation> Animations => IsAlive ? _animations.Values : [];

    public IReadOnlyCollection<Skin> Skins { get; private set; } = [];

    public IReadOnlyCollection<SlotPlan> Slots => IsAlive ? _slots.Values : [];

    /// <summary>The skin that lies under any other.</summary>
    internal Skin? AlwaysWorn => FindSkin("default");

    /// <summary>The bone above each, or -1. It always comes first.</summary>
    internal int[] Parents { get; private set; } = [];

    /// <summary>How it stands where nothing moves it.</summary>
    internal SkeletonPose Setup { get; private set; } = new(0, 0);

    /// <summary>How many different attachments there are, not counting that skins have their own ones.</summary>
    internal int AttachmentCount => _numbers.Count;

    /// <summary>Null where there is none of that name.</summary>
    public SkeletonAnimation? FindAnimation(string? name) => name is null ? null : _animations.GetValueOrDefault(name);

    /// <inheritdoc cref="FindAnimation"/>
    public Skin? FindSkin(string? name) => Skins.FirstOrDefault(skin => skin.Name == name);

    /// <summary>Its place among the bones, or -1.</summary>
    internal int FindBone(string name) => _boneNames.GetValueOrDefault(name, -1);

    /// <summary>A copy of a pose, to be given back.</summary>
    internal SkeletonPose Take(SkeletonPose original)
    {
        if (!_spare.TryPop(out SkeletonPose? pose)) pose = new SkeletonPose(_bones.Count, _slots.Count);
        pose.CopyFrom(original);
        return pose;
    }

    internal void GiveBack(SkeletonPose pose) => _spare.Push(pose);

    /// <summary>What is wrong in the file is left out, and the rest plays.</summary>
    void IReadFromData.WhenRead()
    {
        ConnectBones();
        ConnectSkins();
        ConnectSlots();
        foreach ((string name, SkeletonAnimation animation) in _animations) animation.Connect(name, this);
    }
}
