using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>A character of flat pictures on bones: how it is built, what it can wear, and how it moves. All lists keep the file's order.</summary>
public sealed class SkeletonData : DataAsset, IReadFromData
{
    /// <summary>The skin that shows through where another one has nothing.</summary>
    private const string DefaultSkinName = "default";

    [Authored] private Dictionary<string, AtlasPage> _pages = [];
    [Authored] private Dictionary<string, AtlasRegion> _regions = [];
    [Authored] private Dictionary<string, Dictionary<string, Dictionary<string, Attachment>>> _skins = [];
    [Authored] private Dictionary<string, SkeletonAnimation> _animations = [];
    [Authored] private List<BoneData> _bones = [];
    [Authored] private List<SlotData> _slots = [];

    /// <summary>Seconds from one animation to the next, unless an entry says something else.</summary>
    public float DefaultMix;

    public float PixelsPerUnit = 100;

    public IReadOnlyList<BoneData> Bones => _bones;

    public IReadOnlyList<SlotData> Slots => _slots;

    public IReadOnlyList<Skin> Skins { get; private set; } = [];

    public IReadOnlyCollection<SkeletonAnimation> Animations => _animations.Values;

    internal Skin? DefaultSkin { get; private set; }

    public Skin? FindSkin(string? name) => Skins.FirstOrDefault(skin => skin.Name == name);

    public SkeletonAnimation? FindAnimation(string? name) => name is null ? null : _animations.GetValueOrDefault(name);

    /// <summary>Connects the parts of the file. Faults are reported, and everything else is there.</summary>
    void IReadFromData.WhenRead()
    {
        if (!(PixelsPerUnit > 0)) PixelsPerUnit = 100;
        for (int i = 0; i < _bones.Count; i++)
        {
            if (_bones[i].Parent is not { } parent) continue;
            _bones[i].ParentIndex = FindBone(parent);
            if (_bones[i].ParentIndex >= 0 && _bones[i].ParentIndex < i) continue;
            Report($"the bone '{_bones[i].Name}' hangs on '{parent}', which doesn't stand before it");
            _bones[i].ParentIndex = -1;
        }

        foreach (SlotData slot in _slots) slot.BoneIndex = FindBone(slot.Bone);
        foreach (SlotData slot in _slots)
            if (slot.BoneIndex < 0) Report($"the slot '{slot.Name}' is on the bone '{slot.Bone}', which isn't there");
        var sized = new HashSet<AtlasPage>();
        foreach ((string name, AtlasPage page) in _pages)
        {
            if (page.Size is { X: > 0, Y: > 0 } && sized.Add(page)) continue;
            Report($"the page '{name}' has no size");
            page.Size = Vector2.One;
        }

        foreach ((string name, AtlasRegion region) in _regions)
        {
            if (!_pages.TryGetValue(region.PageName, out AtlasPage? page))
            {
                Report($"the region '{name}' is on the page '{region.PageName}', which isn't there");
                continue;
            }

            region.Connect(page);
            if (sized.Contains(page) && !region.IsOnPage) Report($"the region '{name}' reaches beyond its page '{region.PageName}'");
        }

        Matrix3x2[] setup = new Skeleton(this).BoneMatrices;
        Skins = [.. _skins.Select(skin => MakeSkin(skin.Key, skin.Value, setup))];
        DefaultSkin = FindSkin(DefaultSkinName);
        foreach ((string name, SkeletonAnimation animation) in _animations) animation.Connect(name, this);
    }

    internal int FindBone(string name) => _bones.FindIndex(bone => bone.Name == name);

    internal int FindSlot(string name) => _slots.FindIndex(slot => slot.Name == name);

    internal AtlasRegion? FindRegion(string name) => _regions.GetValueOrDefault(name);

    internal void Report(string problem) => Log.Error($"Skeleton '{Name}': {problem}.");

    private Skin MakeSkin(string name, Dictionary<string, Dictionary<string, Attachment>> slots, Matrix3x2[] setup)
    {
        var skin = new Skin(name);
        foreach ((string slotName, Dictionary<string, Attachment> attachments) in slots)
        {
            int slot = FindSlot(slotName);
            if (slot < 0)
            {
                Report($"the skin '{name}' fills the slot '{slotName}', which isn't there");
                continue;
            }

            // Without a bone it shows nothing, and that has been said.
            if (_slots[slot].BoneIndex < 0) continue;
            foreach ((string attachmentName, Attachment attachment) in attachments)
            {
                attachment.Connect(attachmentName, _slots[slot], this, setup);
                skin.Add(slot, attachmentName, attachment);
            }
        }

        return skin;
    }
}

/// <summary>A bone in the setup pose, relative to its parent. Angles are degrees, counterclockwise.</summary>
[Authored]
public sealed class BoneData
{
    public string Name = "";

    /// <summary>A bone that stands before this one in the list.</summary>
    public string? Parent;

    public Vector2 Position;
    public float Rotation;
    public Vector2 Scale = Vector2.One;

    internal int ParentIndex { get; set; } = -1;
}

/// <summary>A place on a bone that shows one attachment at a time. The first slots are drawn first.</summary>
[Authored]
public sealed class SlotData
{
    public string Name = "";
    public string Bone = "";

    /// <summary>The attachment that the slot shows in the setup pose.</summary>
    public string? Attachment;

    public Colour Colour = Colour.White;

    internal int BoneIndex { get; set; }
}
