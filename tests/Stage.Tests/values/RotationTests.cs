using System.Numerics;
using Xunit;

namespace Stage.Tests;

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
}
