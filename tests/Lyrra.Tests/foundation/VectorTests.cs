using System;
using System.Numerics;
using CV.Core;
using Xunit;
using Vector = CV.Core.Vector;

namespace Lyrra.Tests;

public class VectorTests
{
    private static readonly FixedPointNumber Half = FixedPointNumber.OneHalf, Two = FixedPointNumber.Two;

    private static FVector2 V(double x, double y) => new(FixedPointNumber.Create(x), FixedPointNumber.Create(y));

    [Fact]
    public void Flat_vectors_compute_component_by_component()
    {
        FVector2 v = new(4, 6);
        Assert.Equal([V(2, 3), V(2, 3), V(8, 12), V(8, 12), V(-4, -6), V(5, 5), V(3, 7)],
            [v / Two, Two / v, v * Two, Two * v, -v, v + V(1, -1), v - V(1, -1)]);
        Assert.Equal(V(0.5, 0), FVector2.Projection(new(2, 0), V(0.5, 0)));
        Assert.Equal([v, V(-4, -6)], [FVector2.Lerp(v, default, default), FVector2.Lerp(v, default, Two)]);
        Assert.Equal([5, 25, 24],
            [FVector2.Distance(new(1, 1), new(4, 5)).ToInt(), V(3, 4).SqrMagnitude().ToInt(), v.DotProduct(V(3, 2)).ToInt()]);
        Assert.True(V(0.5, -0.5).CloseToZero(Half) && !V(0.5, -0.6).CloseToZero(Half) && !V(0, 0.1).CloseToZero(default));
        Assert.Equal(V(5, 7), ((IVector2)v).Add(new FVector2(1, 1)));
        Assert.Equal("(4, 0.5)", V(4, 0.5).ToString());
    }

    [Fact]
    public void Only_flat_vectors_change_when_they_are_normalized()
    {
        FVector2 flat = new(0, 4);
        Assert.Equal((FVector2.UnitY, FVector2.UnitY), (flat.Normalize(), flat));

        FVector3 deep = new(0, 3, 4);
        Assert.Equal("(0, 0.60, 0.80)", $"(0, {deep.Normalize().y.ToString(2)}, {deep.Normalize().z.ToString(2)})");
        Assert.Equal(new(0, 3, 4), deep);
        Assert.Equal("vector is the zero vector", Assert.Throws<ArgumentException>(() => FVector3.Normalized(default)).Message);
        Assert.Throws<ArgumentException>(() => default(FVector2).Normalize());
    }

    [Fact]
    public void Deep_vectors_compute_component_by_component()
    {
        FVector3 a = new(1, 2, 3), b = new(4, 5, 6);
        Assert.Equal([new(5, 7, 9), new(3, 3, 3), new(4, 10, 18), new(-3, 6, -3), new(2, 4, 6), new(32, 64, 96)],
            [a + b, b - a, a * b, FVector3.CrossProduct(a, b), Two * a, FVector3.Projection(b, a)]);
        Assert.Equal([32, 14, 27], [a.DotProduct(b).ToInt(), a.SqrMagnitude().ToInt(), FVector3.SqrDistance(a, b).ToInt()]);
        Assert.Equal("v3(1, 2, 3)", a.ToExpression());
        Assert.Equal(new FVector3(1, 2, 0), new FVector3(new Vector2(1, 2)));
        Assert.Equal(new Vector3(1, 2, 3), new FVector3(new Vector3(1, 2, 3)).ToVector3());
    }

    [Fact]
    public void Hash_codes_are_the_same_everywhere_and_kinds_are_never_equal()
    {
        Assert.Equal((14_297, 414_613), (default(FVector2).GetHashCode(), default(FVector3).GetHashCode()));
        Assert.Equal(14_297 + 29 * (1 << 24) + (2 << 24), new FVector2(1, 2).GetHashCode());
        Assert.False(default(FVector2).Equals((object)default(FVector3)));
    }

    [Theory]
    [InlineData("yx", true, 2, 1, null)]
    [InlineData("xyx", true, 1, 2, 1f)]
    [InlineData("xyz", false, 1, 2, null)]
    [InlineData("yy ", false, 2, 2, null)]
    [InlineData("", false, 1, 2, null)]
    [InlineData("xyxx", false, 1, 2, null)]
    public void Components_change_places_by_name(string swizzle, bool succeeds, float x, float y, float? z)
    {
        (float newX, float newY, float? newZ) = (1, 2, null);
        Assert.Equal(succeeds, Vector.Swizzle(swizzle, ref newX, ref newY, ref newZ));
        Assert.Equal((x, y, z), (newX, newY, newZ));
    }
}
