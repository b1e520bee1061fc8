using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Script;

public class EffectInspectorTests : EngineTest
{
    [Fact]
    public void Tilt_shifts_and_shakes()
    {
        CVTiltShift blur = new SceneObject("camera").Add<CVTiltShift>();
        EngineMember.Check(
            blur,
            new("mode", "iris_mode", () => blur.mode, TiltShiftMode.IrisMode, TiltShiftMode.TiltShiftMode),
            new("quality", "high", () => blur.quality, TiltShiftQuality.High, TiltShiftQuality.Preview),
            new("blur_area", 0.5, () => blur.blurArea, 0.5f, 0f),
            new("max_blur_size", 8L, () => blur.maxBlurSize, 8f, 0f),
            new("down_sample", true, () => blur.downsample == 1, true, false),
            new("enabled", true, () => blur.Enabled, true, false));

        Shake shake = new SceneObject("camera").Add<Shake>();
        EngineMember.Check(
            shake,
            new("magnitude", 0.5, () => shake.magnitude, 0.5f, 0f),
            new("angle", 2L, () => shake.angle, 2f, 0f),
            new("frequency", 0.25, () => shake.frequency, 0.25f, 0f),
            new("enabled", false, () => shake.Enabled, false, false));
    }

    [Fact]
    public void Only_1_means_that_the_blur_works_on_a_smaller_picture()
    {
        CVTiltShift blur = new SceneObject("camera").Add<CVTiltShift>();
        blur.downsample = 2;
        Assert.Equal(false, blur.ScriptGet("down_sample").UnwrapGettable());
    }

    [Fact]
    public void A_shaking_object_jumps_at_its_pace_and_rests_where_its_parent_is()
    {
        Shake shake = new SceneObject("camera").Add<Shake>();
        (shake.frequency, shake.magnitude) = (0.025f, 0.5f);
        Engine.Run(1);
        Assert.Equal(Vector3.Zero, shake.Transform.LocalPosition);
        Engine.Run(1);
        Vector3 moved = shake.Transform.LocalPosition;
        Assert.NotEqual(Vector3.Zero, moved);
        Assert.InRange(Vector3.Abs(moved).Length(), 0, 0.87f);
        Assert.NotEqual(Quaternion.Identity, shake.Transform.LocalRotation);

        ((ISettable)shake.ScriptGet("magnitude")!).Set(0L);
        Engine.Run(1);
        Assert.Equal((Vector3.Zero, Quaternion.Identity), (shake.Transform.LocalPosition, shake.Transform.LocalRotation));
    }
}
