/*
 * Ties an object to one bone of a shown skeleton, and runs with the movers of the constraints
 * while it is enabled. Each move finds the bone, brings stale matrices up to date, writes the
 * driven parts from the object into the bone, and computes the matrices again. What isn't driven
 * then goes the other way, from the bone's matrix through the view's transform to the object.
 */
using System;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>Keeps its object where a bone is, or the bone where the object is.</summary>
public sealed class BoneFollower : Behaviour, IMover
{
    /// <summary>
    /// These three belong together: the number holds only for this skeleton and this name.
    /// </summary>
    private Skeleton? _skeleton;
    private string _foundName = "";
    private int _found;

    [Authored]
    public SkeletonView? View { get => Read(field); set => Change(ref field, value); }

    [Authored]
    public string BoneName { get; set; } = "";

    /// <summary>The bone takes the place of the object.</summary>
    [Authored]
    public bool DrivesPosition { get; set; }

    [Authored]
    public bool DrivesRotation { get; set; }

    /// <summary>The bone takes the local scale of the object.</summary>
    [Authored]
    public bool DrivesScale { get; set; }

    public Bone? Bone => Find() is >= 0 and int index ? _skeleton!.Bones[index] : null;

    /// <summary>Back to the setup pose.</summary>
    public void ResetBone() => Bone?.SetToSetupPose();

    void IMover.Move() => Move();

    internal void Move()
    {
        int index = Find();
        if (index < 0) return;
        Skeleton skeleton = _skeleton!;
        if (!skeleton.AreMatricesCurrent) skeleton.UpdateMatrices();
        if (DrivesPosition || DrivesRotation || DrivesScale)
        {
            Drive(skeleton.Bones[index], skeleton);
            // The bone has new local values, so its own matrix, read below, and those of its
            // children are out of date.
            skeleton.UpdateMatrices();
        }

        Matrix3x2 matrix = skeleton.BoneMatrices[index];
        Transform view = View!.Transform;
        if (!DrivesPosition) Transform.Position = view.ToWorldPoint(new Vector3(matrix.Translation, 0));
        if (DrivesRotation) return;

        // A character that looks the other way has turned by half: but what is near on its object stays near.
        bool isTurned = skeleton.ScaleX < 0;
        // With ScaleX at −1, a root bone turned by 30 degrees has M11 = −0.87 and M12 = 0.5, which
        // reads as 150; negating M11 gives 30 again.
        float angle = AngleOf(new Vector2(isTurned ? -matrix.M11 : matrix.M11, matrix.M12));
        Transform.Rotation = view.Rotation * Rotation.FromEuler(0, isTurned ? 180 : 0, 0) * Rotation.FromEuler(0, 0, angle);
        float depth = MathF.Abs(Transform.LocalScale.Z);
        // The half turn about Y flips depth, and a negative Z flips it back. Taking the absolute
        // value first keeps the sign from alternating with each move.
        Transform.LocalScale = Transform.LocalScale with { Z = isTurned ? -depth : depth };
    }

    protected override void WhenEnabled()
    {
        Engine.Current.Movers.Add(MoveOrder.Constraints, this);
        Engine.Current.Skeletons.Followers.Add(this);
    }

    protected override void WhenDisabled()
    {
        Engine.Current.Movers.Remove(MoveOrder.Constraints, this);
        Engine.Current.Skeletons.Followers.Remove(this);
    }

    /// <summary>The number of the bone, which is looked up once. Below 0 there is none.</summary>
    private int Find()
    {
        if (View?.Skeleton is not { } skeleton) return -1;
        // A failed search is kept too, so a missing bone is reported once, not at every move.
        if (_skeleton == skeleton && _foundName == BoneName) return _found;
        (_skeleton, _foundName, _found) = (skeleton, BoneName, skeleton.Data.FindBone(BoneName));
        if (_found < 0) Log.Error($"'{Name}' follows the bone '{BoneName}', which the skeleton '{skeleton.Data.Name}' doesn't have.");
        return _found;
    }

    private static float AngleOf(Vector2 direction) => MathF.Atan2(direction.Y, direction.X) * (180 / MathF.PI);

    private void Drive(Bone bone, Skeleton skeleton)
    {
        // A bone without a parent hangs on the same mirrored root that UpdateMatrices uses.
        Matrix3x2 parent = bone.Data.ParentIndex is >= 0 and int index ? skeleton.BoneMatrices[index] : Matrix3x2.CreateScale(skeleton.ScaleX, 1);
        // A parent scaled to zero has no inverse: the bone then keeps its values.
        if (!Matrix3x2.Invert(parent, out Matrix3x2 toParent)) return;
        Matrix4x4 toView = View!.Transform.WorldToLocal;
        if (DrivesPosition) bone.Position = Vector2.Transform(Flat(Vector3.Transform(Transform.Position, toView)), toParent);
        if (DrivesRotation) bone.Rotation = AngleOf(Vector2.TransformNormal(Flat(Vector3.TransformNormal(Transform.Right, toView)), toParent));
        // Taken as it is, without dividing out the scale of the parent or the view.
        if (DrivesScale) bone.Scale = Flat(Transform.LocalScale);
    }

    private static Vector2 Flat(Vector3 vector) => new(vector.X, vector.Y);
}
