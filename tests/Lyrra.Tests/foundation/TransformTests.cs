using System;
using System.IO;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class TransformTests
{
    private static readonly FixedPointNumber One = FixedPointNumber.One, Two = FixedPointNumber.Two, Half = FixedPointNumber.OneHalf;
    private static readonly FTransform Turned = new(new FVector3(1, 2, 3), new FVector3(0, 90, 0), new FVector3(2, 2, 2));

    [Fact]
    public void Subtracting_a_transform_undoes_adding_it()
    {
        var other = new FTransform(new FVector3(1, 1, 1), new FVector3(0, 90, 0), new FVector3(Half, One, Two));
        FTransform sum = Turned + other;
        Assert.Equal("P: (2, 3, 4) R: (0, 180, 0) S: (1, 2, 4)", sum.ToString());
        Assert.Equal(Turned, sum - other);
        Assert.Equal(Turned, FTransform.Identity + Turned);
        Assert.False(Turned == Turned with { Scale = FVector3.One });
        Assert.True(Turned.Equals((object)(ITransform)Turned));
        Assert.False(Turned.Equals(null));
    }

    [Fact]
    public void Directions_follow_the_rotation_alone()
    {
        FTransform still = Turned with { Rotation = default };
        Assert.Equal((FVector3.UnitX, FVector3.UnitY, FVector3.UnitZ), (still.Right, still.Up, still.Forward));
        Assert.Equal(["1.000", "0.000"], [Turned.Forward.x.ToString(3), FixedPointNumber.Abs(Turned.Forward.z).ToString(3)]);
    }

    [Fact]
    public void A_transform_is_moved_without_being_turned()
    {
        Assert.Equal(Turned with { Position = new(3, 2, 2) }, Turned.WithOrigin(new FVector3(2, 0, -1)));
        Assert.Equal(Turned with { Position = new(7, 7, 7) }, Turned.WithPosition(new FVector3(7, 7, 7)));
    }

    [Fact]
    public void A_rotation_matrix_turns_clockwise()
    {
        FVector2 turned = FMatrix2x2.BuildRotationMatrix(FixedPointNumber.HalfPi).Multiply(FVector2.UnitX);
        Assert.Equal(new FVector2(0, -1), turned);
        Assert.Equal("[ [1, 0], [0, 1] ]", FMatrix2x2.Identity.ToString());
    }

    [Fact]
    public void Rectangles_and_quaternions_compare_only_with_their_own_kind()
    {
        var rectangle = new FRectangle(One, Two, One, Two);
        Assert.Equal(rectangle, new FRectangle(rectangle));
        Assert.Equal("(1, 2, 1, 2)", rectangle.ToString());
        Assert.Equal("argument is not a FRectangle", Assert.Throws<ArgumentException>(() => rectangle.Equals(null)).Message);
        Assert.Equal("argument is not a FQuaternion", Assert.Throws<ArgumentException>(() => default(FQuaternion).Equals("")).Message);
        Assert.Equal((12_023_777, 872 * 414_613), (default(FRectangle).GetHashCode(), default(FTransform).GetHashCode()));
    }

    public static TheoryData<ICVSerializableValue, int> Values => new()
    {
        { new FVector2(1, 100), 12 }, { new FVector3(1, -2, 3), 12 }, { new FRectangle(One, Two, Half, -One), 16 },
        { new FQuaternion(1, 2, 3, 4), 16 }, { Turned, 40 }, { CVColor.yellow, 16 },
    };

    [Theory]
    [MemberData(nameof(Values))]
    public void Stored_values_hold_their_numbers_in_order(ICVSerializableValue value, int length)
    {
        var stream = new MemoryStream();
        value.Serialize(new BinaryWriter(stream));
        Assert.Equal(length, stream.Length);

        stream.Position = 0;
        var read = (ICVSerializableValue)Activator.CreateInstance(value.GetType())!;
        read.Deserialize(new BinaryReader(stream));
        Assert.Equal((value, stream.Length), (read, stream.Position));
    }
}
