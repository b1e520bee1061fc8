using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>The bones of one character, and what it wears.</summary>
public sealed class Skeleton
{
    private readonly SkeletonView _view;
    private readonly Slot[] _slots;

    /// <summary>By the numbers of attachments.</summary>
    private readonly Attachment?[] _worn;

    internal Skeleton(SkeletonView view, SkeletonData data)
    {
        (_view, Data) = (view, data);
        (Rest, Pose, Places) = (data.Take(data.Setup), data.Take(data.Setup), new Matrix3x2[data.Parents.Length]);
        _slots = [.. data.Slots.Select((plan, index) => new Slot(this, index, plan.Name))];
        _worn = new Attachment?[data.AttachmentCount];
        Wear(null);
    }

    public SkeletonData Data { get; }

    /// <summary>In the order of the file.</summary>
    public IReadOnlyList<Slot> Slots => _slots;

    /// <summary>Worn over the one that is called "default". What is added to it later shows when it is set again.</summary>
    public Skin? Skin
    {
        get => IsAlive ? field : null;
        set
        {
            if (!IsAlive) return;
            field = value;
            Wear(value);
        }
    }

    /// <summary>-1 mirrors it sideways.</summary>
    public float ScaleX
    {
        get => IsAlive ? field : 0;
        set
        {
            if (!IsAlive || field == value) return;
            (field, HasChanged) = (value, true);
        }
    } = 1;

    internal bool IsAlive => _view.IsAlive;

    /// <summary>How it stands where no animation moves it: the setup, but for the colours that somebody has set.</summary>
    internal SkeletonPose Rest { get; }

    /// <summary>How it stands now.</summary>
    internal SkeletonPose Pose { get; }

    /// <summary>Where the bones are in the space of the object.</summary>
    internal Matrix3x2[] Places { get; }

    /// <summary>Somebody has changed what is to be seen, and that doesn't show yet.</summary>
    internal bool HasChanged { get; set; } = true;

    /// <summary>Where bones are that hang on no other.</summary>
    internal Matrix3x2 Root => Matrix3x2.CreateScale(ScaleX / Data.PixelsPerUnit, 1 / Data.PixelsPerUnit);

    /// <summary>Null where there is none of that name.</summary>
    public Slot? FindSlot(string? name) => Array.Find(_slots, slot => slot.Name == name);

    /// <inheritdoc cref="FindSlot"/>
    public Skin? FindSkin(string? name) => Data.FindSkin(name);

    /// <summary>Brings bones, colours, attachments and their order back to what the file says.</summary>
    public void ResetPose()
    {
        if (!IsAlive) return;
        Rest.CopyFrom(Data.Setup);
        Pose.CopyFrom(Data.Setup);
        HasChanged = true;
    }

    internal void ResetBone(int bone)
    {
        for (BoneValue value = 0; value <= BoneValue.ScaleY; value++) Pose[value, bone] = Rest[value, bone];
        HasChanged = true;
    }

    internal void SetColour(int slot, Colour colour)
    {
        if (!IsAlive) return;
        Rest.SetColour(slot, colour);
        HasChanged = true;
    }

    /// <summary>What hangs in a slot now.</summary>
    internal Attachment? WornIn(int slot) => Pose.Worn[slot] is >= 0 and var number ? _worn[number] : null;

    /// <summary>Finds out where the bones are. Those that are driven take their places from their drivers.</summary>
    internal void PlaceBones(List<BoneFollower> followers)
    {
        int done = 0;
        foreach (BoneFollower follower in followers)
        {
            if (!follower.IsDriving) continue;
            PlaceBones(done, follower.Bone);
            done = follower.Bone;
            follower.Drive(this, _view.Transform);
        }

        PlaceBones(done, Places.Length);
        foreach (BoneFollower follower in followers) follower.Follow(this, _view.Transform);
    }

    internal Matrix3x2 PlaceAbove(int bone) => Data.Parents[bone] is >= 0 and var parent ? Places[parent] : Root;

    private void PlaceBones(int from, int to)
    {
        (Matrix3x2 root, int[] parents) = (Root, Data.Parents);
        for (int i = from; i < to; i++) Places[i] = Pose.PlaceOf(i) * (parents[i] < 0 ? root : Places[parents[i]]);
    }

    private void Wear(Skin? skin)
    {
        Array.Clear(_worn);
        foreach (Skin? layer in (ReadOnlySpan<Skin?>)[Data.AlwaysWorn, skin])
        {
            foreach (Attachment attachment in layer?.Attachments ?? [])
            {
                if (attachment.Data == Data) _worn[attachment.Number] = attachment;
            }
        }

        HasChanged = true;
    }
}
