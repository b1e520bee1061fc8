using System.Numerics;
using Xunit;

namespace Stage.Tests.Values;

public class RotationTests
{
    [Theory]
    [InlineData(0, 0, -90, 0, 0, 270)]
    [InlineData(30, 200, 350, 30, 200, 350)]
    [InlineData(-0.001f, 0, 0, -0.001f, 0, 0)]
    [InlineData(90, 40, 30, 90, 10, 0)]
    [InlineData(-90, 40, 30, 270, 70, 0)]
    public void Euler_angles_come_back_in_their_range(float x, float y, float z, float readX, float readY, float readZ)
    {
        Vector3 read = Rotation.ToEuler(Rotation.FromEuler(x, y, z));
        Assert.True(Vector3.Distance(new Vector3(readX, readY, readZ), read) < 0.05f, $"read {read}");
    }

    [Fact]
    public void Turns_go_about_z_then_x_then_y()
    {
        Vector3 turned = Vector3.Transform(Vector3.UnitX, Rotation.FromEuler(90, 90, 90));
        Assert.True(Vector3.Distance(new Vector3(1, 0, 0), turned) < 1e-6f, $"turned to {turned}");
    }

    [Theory]
    [InlineData(0, 0, 1, 0, 1, 0)]
    [InlineData(3, 0, 0, 0, 1, 0)]
    [InlineData(1, -2, 3, 0, 1, 0)]
    [InlineData(0, 1, 0, 0, 1, 0)]
    [InlineData(0, 0, -1, 1, 0, 0)]
    public void Looking_turns_forward_along_a_direction(float x, float y, float z, float upX, float upY, float upZ)
    {
        Vector3 direction = new(x, y, z), up = new(upX, upY, upZ);
        Quaternion look = Rotation.Look(direction, up);
        Near(Vector3.Normalize(direction), Vector3.Transform(Vector3.UnitZ, look));
        Assert.True(Vector3.Dot(Vector3.Transform(Vector3.UnitY, look), up) >= -1e-6f);
    }

    [Fact]
    public void Rotations_have_an_axis_an_angle_and_a_way_between()
    {
        Quaternion from = Rotation.FromEuler(0, 10, 0), to = Rotation.FromEuler(0, 100, 0);
        Assert.Equal(90, Rotation.Angle(from, to), 3);
        Assert.Equal(0, Rotation.Angle(from, Quaternion.Negate(from)), 3);
        Assert.Equal(45, Rotation.Angle(from, Rotation.Slerp(from, to, 0.5f)), 3);
        Assert.Equal(90, Rotation.Angle(from, Rotation.Slerp(from, to, 2)), 3);
        Assert.Equal(135, Rotation.Angle(from, Rotation.SlerpUnclamped(from, to, 1.5f)), 3);
        (Vector3 axis, float degrees) = Rotation.ToAxis(Rotation.AboutAxis(new Vector3(0, -2, 0), 30));
        Near(-Vector3.UnitY, axis);
        Assert.Equal(30, degrees, 3);
        foreach (Vector3 target in (Vector3[])[Vector3.UnitY, -Vector3.UnitX, Vector3.UnitX])
            Near(target, Vector3.Transform(Vector3.UnitX, Rotation.Between(Vector3.UnitX, target)));
    }

    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-5f, $"expected {expected}, got {actual}");
}
