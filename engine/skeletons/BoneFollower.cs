using System;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>Keeps its object at a bone, as if it hung there. Or the other way round: the bone goes where the object is.</summary>
public sealed class BoneFollower : Behaviour
{
    private SkeletonView? _watched;

    /// <summary>The nearest one above without this.</summary>
    [Authored]
    public SkeletonView? Skeleton { get => Read(field); set => Set(ref field, value); }

    [Authored]
    public string? BoneName { get => Read(field); set => Set(ref field, value); }

    /// <summary>The bone takes its place from the object.</summary>
    [Authored]
    public bool DrivesPosition { get => Read(field); set => Change(ref field, value); }

    [Authored]
    public bool DrivesRotation { get => Read(field); set => Change(ref field, value); }

    [Authored]
    public bool DrivesScale { get => Read(field); set => Change(ref field, value); }

    /// <summary>Whether its skeleton has a bone of that name.</summary>
    public bool HasBone => FindView()?.Skeleton is { } skeleton && BoneName is { } name && skeleton.Data.FindBone(name) >= 0;

    /// <summary>-1 without one.</summary>
    internal int Bone { get; private set; } = -1;

    internal bool IsDriving => Bone >= 0 && (DrivesPosition || DrivesRotation || DrivesScale);

    /// <summary>Brings the bone back to where the file has it; what plays and what drives it moves it from there.</summary>
    public void ResetBone()
    {
        if (HasBone && FindView()!.Skeleton is { } skeleton) skeleton.ResetBone(skeleton.Data.FindBone(BoneName!));
    }

    /// <summary>The view has another skeleton, or the follower another bone.</summary>
    internal void FindBone(Skeleton? skeleton)
    {
        Bone = skeleton is not null && BoneName is { } name ? skeleton.Data.FindBone(name) : -1;
        if (Bone < 0 && skeleton is not null && !string.IsNullOrEmpty(BoneName)) Log.Warning($"{Name}: the skeleton '{skeleton.Data.Name}' has no bone '{BoneName}'.");
    }

    /// <summary>Moves the bone within the one above, which is in its place already.</summary>
    internal void Drive(Skeleton skeleton, Transform space)
    {
        SkeletonPose pose = skeleton.Pose;
        Matrix3x2 above = skeleton.PlaceAbove(Bone);
        if (!Matrix3x2.Invert(above, out Matrix3x2 back)) return;
        if (DrivesPosition)
        {
            Vector3 place = space.ToLocalPoint(Transform.Position);
            Vector2 own = Vector2.Transform(new Vector2(place.X, place.Y), back);
            (pose[BoneValue.X, Bone], pose[BoneValue.Y, Bone]) = (own.X, own.Y);
        }

        if (DrivesRotation)
        {
            Vector3 ahead = Vector3.Transform(Vector3.UnitX, Quaternion.Inverse(space.Rotation) * Transform.Rotation);
            Vector2 own = Vector2.TransformNormal(new Vector2(ahead.X, ahead.Y), back);
            pose[BoneValue.Rotation, Bone] = MathF.Atan2(own.Y, own.X) * (180 / MathF.PI);
        }

        if (DrivesScale)
        {
            Matrix3x2 unscaled = SkeletonPose.Place(default, pose[BoneValue.Rotation, Bone], Vector2.One) * above;
            float units = skeleton.Data.PixelsPerUnit;
            pose[BoneValue.ScaleX, Bone] = Ratio(Transform.LocalScale.X, new Vector2(unscaled.M11, unscaled.M12).Length() * units);
            pose[BoneValue.ScaleY, Bone] = Ratio(Transform.LocalScale.Y, new Vector2(unscaled.M21, unscaled.M22).Length() * units);
        }
    }

    /// <summary>What doesn't drive the bone goes with it.</summary>
    internal void Follow(Skeleton skeleton, Transform space)
    {
        if (Bone < 0) return;
        Matrix3x2 place = skeleton.Places[Bone];
        if (!DrivesPosition) Transform.Position = space.ToWorldPoint(new Vector3(place.Translation, 0));

        // Mirroring is half a turn that leaves near things near: so neither the scale nor the angle of the bone changes with it.
        bool isMirrored = skeleton.ScaleX < 0;
        if (isMirrored) (place.M11, place.M21) = (-place.M11, -place.M21);
        if (!DrivesRotation)
        {
            float degrees = MathF.Atan2(place.M12, place.M11) * (180 / MathF.PI);
            Transform.Rotation = space.Rotation * Rotation.FromEuler(0, isMirrored ? 180 : 0, 0) * Rotation.FromEuler(0, 0, degrees);
        }

        if (DrivesScale) return;
        (float length, float units) = (new Vector2(place.M11, place.M12).Length(), skeleton.Data.PixelsPerUnit);
        Transform.LocalScale = new Vector3(length * units, Ratio(place.GetDeterminant() * units, length), isMirrored ? -1 : 1);
    }

    protected override void WhenEnabled()
    {
        _watched = FindView();
        _watched?.Add(this);
    }

    protected override void WhenDisabled()
    {
        _watched?.Remove(this);
        _watched = null;
    }

    protected override void WhenParentChanged() => Watch();

    private static float Ratio(float whole, float divisor) => divisor == 0 ? 0 : whole / divisor;

    private SkeletonView? FindView() => Skeleton is { IsAlive: true } view ? view : SceneObject.GetAbove<SkeletonView>(includeInactive: true);

    private void Set<T>(ref T place, T value)
    {
        if (Change(ref place, value)) Watch();
    }

    private void Watch()
    {
        if (!IsOn) return;
        WhenDisabled();
        WhenEnabled();
    }
}
