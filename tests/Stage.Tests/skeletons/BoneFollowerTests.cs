/*
 * Checks an object that is tied to a bone, in both directions: following the bone and driving it.
 * The constructor puts the follower below the skeleton's view, each test names a bone and starts
 * an animation, and Engine.Run lets a frame pass so that one side takes over the place of the
 * other. Bone places are flat matrices in the skeleton's space, so the tests compare them with the
 * follower's place in three dimensions, with and without mirroring.
 */
using System.Numerics;
using Stage.Skeletons;
using Xunit;

namespace Stage.Tests.Skeletons;

public class BoneFollowerTests : SkeletonTest
{
    private readonly BoneFollower _follower;

    public BoneFollowerTests()
    {
        SceneObject target = Engine.Scenes.Create("target");
        // With the view as parent, moving the view carries the follower along, and its local scale
        // isn't mixed with anything else.
        target.Transform.SetParent(View.Transform);
        _follower = target.Add<BoneFollower>();
        _follower.BoneName = "arm";
    }

    private Transform Place => _follower.Transform;

    /// <summary>What hangs on a follower is seen where the bone would have it.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void It_goes_with_its_bone_also_where_the_skeleton_is_mirrored(float scaleX)
    {
        State.Set(0, "raise", loop: true);
        View.Skeleton!.ScaleX = scaleX;
        View.Transform.Position = new Vector3(100, 0, 5);
        Engine.Run(frames: 1);
        Vector2 onBone = Vector2.Transform(new Vector2(3, 4), View.Skeleton.Places[0]);
        // The bone's matrix knows nothing of the view's position, so 100 is added in x and 5 to
        // the depth of 1.
        Assert.True(Place.ToWorldPoint(new Vector3(3, 4, 1)).NearlyEquals(new Vector3(onBone.X + 100, onBone.Y, 6)));
        // No rotation can make a mirror image. The follower is turned over and its z scale is -1,
        // which together mirror the plane and leave depth pointing the same way, so the z of 6
        // holds in both cases.
        Assert.True(Place.LocalScale.NearlyEquals(new Vector3(1, 1, scaleX)));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void It_drives_what_it_is_told_to_and_the_bone_goes_back_after_that(float scaleX)
    {
        _follower.BoneName = "hand";
        State.Set(0, "raise", loop: true);
        View.Skeleton!.ScaleX = scaleX;
        Engine.Run(frames: 1);
        Matrix3x2 before = View.Skeleton.Places[1];

        // Driving begins where following ends.
        _follower.DrivesPosition = _follower.DrivesRotation = _follower.DrivesScale = true;
        Engine.Run(frames: 1);
        // The first driven frame hands the bone the place it already had, so it must not jump.
        AssertSame(before, View.Skeleton.Places[1]);

        (Place.Position, Place.EulerAngles, Place.LocalScale) = (new Vector3(7, -3, 0), new Vector3(0, 0, 30), new Vector3(2, 3, 1));
        Engine.Run(frames: 1);
        Matrix3x2 now = View.Skeleton.Places[1];
        Assert.True(now.Translation.NearlyEquals(new Vector2(7, -3)));
        // The bone's x axis is 2 * (cos 30°, sin 30°), about (1.732, 1).
        Assert.True(new Vector2(now.M11, now.M12).NearlyEquals(new Vector2(1.7320508f, 1)));
        // The area grows by 2 * 3, and the sign is the skeleton's: a driven bone stays mirrored
        // although the follower was given a positive z scale.
        Assert.Equal(6 * scaleX, now.GetDeterminant(), 0.001f);

        _follower.DrivesPosition = _follower.DrivesRotation = _follower.DrivesScale = false;
        // Driving has overwritten the bone's own values, and ResetBone puts them back; after that
        // the follower goes to the bone again instead of holding it.
        _follower.ResetBone();
        Engine.Run(frames: 1);
        AssertSame(before, View.Skeleton.Places[1]);
        Assert.True(Place.Position.NearlyEquals(new Vector3(before.Translation, 0)));
    }

    [Fact]
    public void An_unknown_bone_is_told_once()
    {
        _follower.BoneName = "wing";
        Engine.Run(frames: 3);
        Assert.False(_follower.HasBone);
        // Three frames look for the bone in vain and only one message may come of it, or the log
        // would fill up frame by frame.
        Assert.Equal(["target: the skeleton 'arm' has no bone 'wing'."], TakeLog());
    }

    private static void AssertSame(Matrix3x2 a, Matrix3x2 b)
    {
        // The six numbers of the matrix are compared as two vectors to get the tolerance of
        // NearlyEquals.
        Assert.True(new Vector3(a.M11, a.M12, a.M21).NearlyEquals(new Vector3(b.M11, b.M12, b.M21)), $"{a} {b}");
        Assert.True(new Vector3(a.M22, a.M31, a.M32).NearlyEquals(new Vector3(b.M22, b.M31, b.M32)), $"{a} {b}");
    }
}
