using System;
using System.IO;
using System.Numerics;

namespace CV.Core;

/// <summary>A point in the plane that comes out the same on every machine.</summary>
public struct FVector2 : IVector2, ICVSerializableValue, IEquatable<FVector2>
{
    public FixedPointNumber x, y;

    public FVector2(FixedPointNumber x, FixedPointNumber y) => (this.x, this.y) = (x, y);

    public FVector2(long x, long y) : this(FixedPointNumber.Create(x), FixedPointNumber.Create(y))
    {
    }

    public FVector2(Vector2 v) : this(FixedPointNumber.Create(v.X), FixedPointNumber.Create(v.Y))
    {
    }

    public FVector2(IVector2 v) : this(v.x, v.y)
    {
    }

    public static FVector2 Zero => default;
    public static FVector2 UnitX => new(1, 0);
    public static FVector2 UnitY => new(0, 1);

    public readonly Vector2 ToVector2() => new(x.ToFloat(), y.ToFloat());

    public static FVector2 operator +(FVector2 a, FVector2 b) => new(a.x + b.x, a.y + b.y);
    public static FVector2 operator -(FVector2 a, FVector2 b) => new(a.x - b.x, a.y - b.y);
    public static FVector2 operator -(FVector2 v) => new(-v.x, -v.y);
    public static FVector2 operator *(FVector2 v, FixedPointNumber s) => new(v.x * s, v.y * s);
    public static FVector2 operator *(FixedPointNumber s, FVector2 v) => v * s;
    public static FVector2 operator /(FVector2 v, FixedPointNumber s) => new(v.x / s, v.y / s);

    /// <summary>The vector divided by the number, whatever their order: stories rely on it.</summary>
    public static FVector2 operator /(FixedPointNumber s, FVector2 v) => v / s;

    public static bool operator ==(FVector2 a, FVector2 b) => a.Equals(b);
    public static bool operator !=(FVector2 a, FVector2 b) => !a.Equals(b);

    // These four change the vector they are called on, and return its new value.
    public FVector2 Add(FVector2 v) => this += v;
    public FVector2 Sub(FVector2 v) => this -= v;
    public FVector2 Scale(FixedPointNumber s) => this *= s;
    public FVector2 Normalize() => this = Normalized(this);

    public static FixedPointNumber DotProduct(FVector2 a, FVector2 b) => a.x * b.x + a.y * b.y;
    public readonly FixedPointNumber DotProduct(FVector2 v) => DotProduct(this, v);

    public static FixedPointNumber SqrMagnitude(FVector2 v) => DotProduct(v, v);
    public readonly FixedPointNumber SqrMagnitude() => SqrMagnitude(this);

    public static FixedPointNumber Magnitude(FVector2 v) => SqrMagnitude(v).Sqrt();
    public readonly FixedPointNumber Magnitude() => Magnitude(this);

    public static FixedPointNumber Distance(FVector2 a, FVector2 b) => Magnitude(b - a);

    public static FixedPointNumber SqrDistance(FVector2 a, FVector2 b) => SqrMagnitude(b - a);

    public static FVector2 Normalized(FVector2 v) =>
        v == Zero ? throw new ArgumentException("vector is the zero vector") : v / Magnitude(v);

    /// <summary>The projection of a onto b, for a b of length one.</summary>
    public static FVector2 Projection(FVector2 a, FVector2 b) => b * DotProduct(a, b);

    /// <summary>Goes on beyond both ends.</summary>
    public static FVector2 Lerp(FVector2 a, FVector2 b, FixedPointNumber t) => a * (FixedPointNumber.One - t) + b * t;

    public readonly bool CloseToZero(FixedPointNumber threshold) =>
        x >= -threshold && x <= threshold && y >= -threshold && y <= threshold;

    public readonly bool Equals(FVector2 other) => x == other.x && y == other.y;

    public readonly override bool Equals(object? obj) => obj is FVector2 v && Equals(v);

    public readonly override int GetHashCode() => FixedPointFields.Hash(x, y);

    public readonly override string ToString() => $"({x}, {y})";

    readonly FixedPointNumber IVector2.x => x;
    readonly FixedPointNumber IVector2.y => y;
    readonly IVector2 IVector2.Add(IVector2 v) => this + new FVector2(v);
    readonly IVector2 IVector2.Sub(IVector2 v) => this - new FVector2(v);
    public readonly FVector2 ToFVector2() => this;

    public readonly void Serialize(BinaryWriter writer) => writer.WriteNumbers(x, y);

    public void Deserialize(BinaryReader reader) =>
        (x, y) = (reader.ReadNumber(), reader.ReadNumber());
}

/// <summary>Anything that can be read as a point in the plane.</summary>
public interface IVector2
{
    FixedPointNumber x { get; }
    FixedPointNumber y { get; }

    IVector2 Add(IVector2 v);

    IVector2 Sub(IVector2 v);

    FVector2 ToFVector2();
}
