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

    public readonly void Serialize(BinaryWriter writer_) => writer_.WriteNumbers(x, y, z, w);

    public void Deserialize(BinaryReader reader_) =>
        (x, y, z, w) = (reader_.ReadNumber(), reader_.ReadNumber(), reader_.ReadNumber(), reader_.ReadNumber());
}
