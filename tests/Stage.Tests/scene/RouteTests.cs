using System;
using System.Numerics;
using Xunit;

namespace Stage.Tests.Values;

public class RouteTests
{
    private static readonly Vector3[] _corners = [new(0, 0, 0), new(10, 0, 0), new(10, 0, 4)];

    [Theory]
    [InlineData(false, 5, 5, 0, 1, 0)]
    [InlineData(false, 12, 10, 2, 0, 1)]
    [InlineData(false, 99, 10, 4, 0, 1)]
    [InlineData(true, 16, 8.14f, 3.26f, -0.93f, -0.37f)]
    [InlineData(true, 24.77f + 5, 5, 0, 1, 0)]
    [InlineData(true, -24.77f + 5, 5, 0, 1, 0)]
    public void Straight_routes_are_measured_along_their_legs(bool closed, float distance, float x, float z, float forwardX, float forwardZ)
    {
        var route = new Route(_corners, closed: closed);
        Assert.Equal(closed ? 24.77f : 14, route.Length, 2);
        Near(new Vector3(x, 0, z), route.At(distance));
        Near(new Vector3(forwardX, 0, forwardZ), route.DirectionAt(distance));
    }

    [Fact]
    public void Smooth_routes_pass_their_points_at_an_even_speed()
    {
        var route = new Route([Vector3.Zero, new(1, 0, 0), new(10, 0, 5), new(20, 0, 0)], smooth: true);
        Near(Vector3.Zero, route.At(0));
        Near(new Vector3(20, 0, 0), route.At(route.Length));
        float step = route.Length / 100, closest = float.MaxValue;
        for (int i = 1; i <= 100; i++)
        {
            Assert.InRange(Vector3.Distance(route.At(step * (i - 1)), route.At(step * i)), step * 0.95f, step * 1.05f);
            closest = MathF.Min(closest, Vector3.Distance(route.At(step * i), new Vector3(10, 0, 5)));
        }

        Assert.True(closest < step);
        Assert.Equal((Vector3.Zero, Vector3.One, 0), (new Route([]).At(3), new Route([Vector3.One]).At(3), new Route([]).Length));
    }

    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"expected {expected}, got {actual}");
}
