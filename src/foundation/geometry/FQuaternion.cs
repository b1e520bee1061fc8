using System;
using System.IO;

namespace CV.Core;

/// <summary>Four numbers that carry a rotation. They know nothing of its algebra.</summary>
public struct FQuaternion : IQuaternion, ICVSerializableValue, IEquatable<FQuaternion>
{
    public FixedPointNumber x, y, z, w;

    public FQuaternion(FixedPointNumber x, FixedPointNumber y, FixedPointNumber z, FixedPointNumber w) =>
        (this.x, this.y, this.z, this.w) = (x, y, z, w);

    public FQuaternion(long x, long y, long z, long w)
        : this(FixedPointNumber.Create(x), FixedPointNumber.Create(y), FixedPointNumber.Create(z), FixedPointNumber.Create(w))
    {
    }

    public FQuaternion(IQuaternion q) : this(q.x, q.y, q.z, q.w)
    {
    }

    public static bool operator ==(FQuaternion a, FQuaternion b) => a.Equals(b);
    public static bool operator !=(FQuaternion a, FQuaternion b) => !a.Equals(b);

    public readonly bool Equals(FQuaternion other) => x == other.x && y == other.y && z == other.z && w == other.w;

    /// <summary>Fails for anything but a quaternion.</summary>
    public readonly override bool Equals(object? obj) =>
        Equals(obj is FQuaternion other ? other : throw new ArgumentException("argument is not a FQuaternion"));

    public readonly override int GetHashCode() => FixedPointFields.Hash(x, y, z, w);

    public readonly override string ToString() => $"({x}, {y}, {z}, {w})";

    readonly FixedPointNumber IQuaternion.x => x;
    readonly FixedPointNumber IQuaternion.y => y;
    readonly FixedPointNumber IQuaternion.z => z;
    readonly FixedPointNumber IQuaternion.w => w;
    public readonly FQuaternion ToFQuaternion() => this;

    public readonly void Serialize(BinaryWriter writer) => writer.WriteNumbers(x, y, z, w);

    public void Deserialize(BinaryReader reader) =>
        (x, y, z, w) = (reader.ReadNumber(), reader.ReadNumber(), reader.ReadNumber(), reader.ReadNumber());
}

public interface IQuaternion
{
    FixedPointNumber x { get; }
    FixedPointNumber y { get; }
    FixedPointNumber z { get; }
    FixedPointNumber w { get; }

    FQuaternion ToFQuaternion();
}

/// <summary>A matrix, row by row. Vectors are rows and stand on its left.</summary>
public struct FMatrix2x2(FixedPointNumber m11, FixedPointNumber m12, FixedPointNumber m21, FixedPointNumber m22)
{
    public FixedPointNumber m11 = m11, m12 = m12, m21 = m21, m22 = m22;

    public static FMatrix2x2 Zero => default;
    public static FMatrix2x2 One => new(FixedPointNumber.One, FixedPointNumber.One, FixedPointNumber.One, FixedPointNumber.One);
    public static FMatrix2x2 Identity => new(FixedPointNumber.One, FixedPointNumber.Zero, FixedPointNumber.Zero, FixedPointNumber.One);

    /// <summary>Turns clockwise where y points up.</summary>
    public static FMatrix2x2 BuildRotationMatrix(FixedPointNumber radians)
    {
        FixedPointNumber sine = FixedPointNumber.Sin(radians), cosine = FixedPointNumber.Cos(radians);
        return new(cosine, -sine, sine, cosine);
    }

    public readonly FVector2 Multiply(FVector2 v) => new(v.x * m11 + v.y * m21, v.x * m12 + v.y * m22);

    public readonly override string ToString() => $"[ [{m11}, {m12}], [{m21}, {m22}] ]";
}
