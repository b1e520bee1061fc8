using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>The bones and slots of one character. Its zero point is that of the object that shows it.</summary>
public sealed class Skeleton
{
    private readonly Bone[] _bones;
    private readonly Slot[] _slots;
    private readonly int[] _setupOrder;

    public Skeleton(SkeletonData data)
    {
        Data = data;
        _bones = [.. data.Bones.Select(bone => new Bone(bone))];
        _slots = [.. data.Slots.Select((_, index) => new Slot(this, index))];
        Order = _setupOrder = [.. Enumerable.Range(0, _slots.Length)];
        BoneMatrices = new Matrix3x2[_bones.Length];
        UpdateMatrices();
    }

    public SkeletonData Data { get; }

    public IReadOnlyList<Bone> Bones => _bones;

    public IReadOnlyList<Slot> Slots => _slots;

    /// <summary>
    /// The skin that the character wears; the one named "default" shows through. Slots keep the names of their attachments.
    /// </summary>
    public Skin? Skin
    {
        get;
        set
        {
            field = value;
            SkinVersion++;
        }
    }

    /// <summary>−1 turns it to the other side.</summary>
    public float ScaleX { get; set; } = 1;

    /// <summary>Until the view that shows it is destroyed.</summary>
    internal bool IsAlive { get; set; } = true;

    /// <summary>Counts the skins.</summary>
    internal int SkinVersion { get; private set; }

    /// <summary>The slots as they are drawn.</summary>
    internal int[] Order { get; private set; }

    /// <summary>Whether <see cref="BoneMatrices"/> are those of the latest pose.</summary>
    internal bool AreMatricesCurrent { get; private set; }

    /// <summary>The bones in the space of the character.</summary>
    internal Matrix3x2[] BoneMatrices { get; }

    public Slot? FindSlot(string? name) => Array.Find(_slots, slot => slot.Data.Name == name);

    public Bone? FindBone(string? name) => Array.Find(_bones, bone => bone.Data.Name == name);

    public void SetToSetupPose()
    {
        foreach (Bone bone in _bones) bone.SetToSetupPose();
        foreach (Slot slot in _slots) slot.SetToSetupPose();
        Order = _setupOrder;
    }

    /// <summary>Takes back what animations did, and nothing else.</summary>
    internal void ForgetAnimations()
    {
        AreMatricesCurrent = false;
        foreach (Bone bone in _bones)
        {
            if (!bone.IsAnimated) continue;
            bone.IsAnimated = false;
            bone.SetToSetupPose();
        }

        foreach (Slot slot in _slots) slot.ForgetAnimations();
        Order = _setupOrder;
    }

    internal void EndMix()
    {
        foreach (Bone bone in _bones) bone.EndMix();
        foreach (Slot slot in _slots) slot.EndMix();
    }

    internal void SetOrder(int[] order) => Order = order;

    /// <summary>Finds out where all bones are, after they have moved.</summary>
    internal void UpdateMatrices()
    {
        AreMatricesCurrent = true;
        Matrix3x2 root = Matrix3x2.CreateScale(ScaleX, 1);
        for (int i = 0; i < _bones.Length; i++)
            BoneMatrices[i] = _bones[i].LocalMatrix * (_bones[i].Data.ParentIndex is >= 0 and int parent ? BoneMatrices[parent] : root);
    }
}
