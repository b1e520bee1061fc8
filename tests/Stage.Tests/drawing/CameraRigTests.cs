/*
 * Drives a CameraBrain and its virtual cameras frame by frame, and measures a SmoothPath. The
 * constructor gives each test a camera whose brain blends linearly over a time of 1. Tests then
 * add views, change priorities or switches, run frames and read the rounded X of the brain's
 * transform. Changes to views show only after a run, while the path answers at once.
 */
using System;
using System.Numerics;
using Stage.Animation;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests.Animation;

public class CameraRigTests : EngineTest
{
    private readonly CameraBrain _brain;

    public CameraRigTests()
    {
        SceneObject camera = Engine.Scenes.Create("camera");
        camera.Add<Camera>();
        _brain = camera.Add<CameraBrain>();
        (_brain.BlendStyle, _brain.BlendTime) = (BlendStyle.Linear, 1);
    }

    private float X => MathF.Round(_brain.Transform.Position.X, 2);

    [Fact]
    public void The_first_view_is_a_cut_and_later_ones_blend()
    {
        _brain.Transform.Position = new Vector3(-5, 0, 0);
        Engine.Run(frames: 1);
        Assert.Equal(-5, X);
        // Both have priority 0, and b, the one added later, wins.
        VirtualCamera a = Add(0, 0), b = Add(10, 0);
        Engine.Run(frames: 1);
        Assert.Equal((10, false, true, false), (X, _brain.IsBlending, b.IsLive, a.IsLive));
        a.Priority = 1;
        // After 31 frames half of the way from 10 to 0 is done, and both views count as live
        // meanwhile.
        Engine.Run(frames: 31);
        Assert.Equal((5, true, true, true), (X, _brain.IsBlending, b.IsLive, a.IsLive));

        _brain.BlendStyle = (BlendStyle)12;
        // This breaks into a running blend, which starts anew from where the camera stands:
        // halfway from 5 to -15 is -5. View a is no longer live then.
        VirtualCamera c = Add(-15, 2);
        Engine.Run(frames: 31);
        Assert.Equal((-5, true, false), (X, c.IsLive, a.IsLive));
        Engine.Run(frames: 30);
        Assert.Equal((-15, false), (X, _brain.IsBlending));
        c.SceneObject.DestroyNow();
        _brain.BlendStyle = BlendStyle.Cut;
        Engine.Run(frames: 1);
        Assert.Equal(0, X);
    }

    [Fact]
    public void A_brain_that_is_off_or_sees_nothing_leaves_the_camera_alone()
    {
        VirtualCamera a = Add(3, 0);
        Engine.Run(frames: 1);
        _brain.Enabled = false;
        _brain.Transform.Position = Vector3.Zero;
        Engine.Run(frames: 1);
        Assert.Equal((0, false), (X, a.IsLive));
        (a.Enabled, _brain.Enabled) = (false, true);
        // With no enabled view the brain must not move the camera, so it stays at 0.
        Engine.Run(frames: 1);
        Assert.Equal(0, X);
        a.Enabled = true;
        Engine.Run(frames: 1);
        // Having had no view, the brain cuts again: 3 is reached in one frame despite the blend
        // time.
        Assert.Equal(3, X);
    }

    [Fact]
    public void A_path_is_measured_in_the_world()
    {
        var path = Engine.Scenes.Create("path").Add<SmoothPath>();
        path.Set([Vector3.Zero, new(0, 0, 5), new(0, 0, 10)]);
        Assert.Equal((10, new Vector3(0, 0, 4)), (path.Length, Round(path.PositionAt(4))));
        path.Transform.LocalScale = new Vector3(2);
        path.Transform.LocalEulerAngles = new Vector3(0, 90, 0);
        Assert.Equal(20, path.Length, 3);
        // Distance counts in world units: with scale 2, 4 along the path is 2 in its own space.
        // The turn by 90 degrees lays Z onto X.
        Assert.Equal((new Vector3(4, 0, 0), Vector3.UnitX), (Round(path.PositionAt(4)), Round(path.TangentAt(4))));
        path.SceneObject.DestroyNow();
        Assert.Equal((0, Vector3.Zero, Vector3.Zero), (path.Length, path.PositionAt(4), path.TangentAt(4)));
    }

    private static Vector3 Round(Vector3 v) => new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3), MathF.Round(v.Z, 3));

    private VirtualCamera Add(float x, int priority)
    {
        var camera = Engine.Scenes.Create("view").Add<VirtualCamera>();
        (camera.Transform.Position, camera.Priority) = (new Vector3(x, 0, 0), priority);
        return camera;
    }
}
