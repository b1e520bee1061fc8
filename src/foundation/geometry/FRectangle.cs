using System;
using System.IO;

namespace CV.Core;

/// <summary>A position with a width and a height.</summary>
public struct FRectangle : IRectangle, ICVSerializableValue, IEquatable<FRectangle>
{
    public FixedPointNumber x, y, w, h;

    public FRectangle(FixedPointNumber x, FixedPointNumber y, FixedPointNumber w, FixedPointNumber h) =>
        (this.x, this.y, this.w, this.h) = (x, y, w, h);

    public FRectangle(FRectangle other) => this = other;

    public static FRectangle Zero => default;

    public static bool operator ==(FRectangle a, FRectangle b) => a.Equals(b);
    public static bool operator !=(FRectangle a, FRectangle b) => !a.Equals(b);

    public readonly bool Equals(FRectangle other) => x == other.x && y == other.y && w == other.w && h == other.h;

    /// <summary>Fails for anything but a rectangle.</summary>
    public readonly override bool Equals(object? obj) =>
        Equals(obj is FRectangle other ? other : throw new ArgumentException("argument is not a FRectangle"));

    public readonly override int GetHashCode() => FixedPointFields.Hash(x, y, w, h);

    public readonly override string ToString() => $"({x}, {y}, {w}, {h})";

    readonly FixedPointNumber IRectangle.x => x;
    readonly FixedPointNumber IRectangle.y => y;
    readonly FixedPointNumber IRectangle.w => w;
    readonly FixedPointNumber IRectangle.h => h;
    public readonly FRectangle ToFRectangle() => this;

    public readonly void Serialize(BinaryWriter writer) => writer.WriteNumbers(x, y, w, h);

    public void Deserialize(BinaryReader reader) =>
        (x, y, w, h) = (reader.ReadNumber(), reader.ReadNumber(), reader.ReadNumber(), reader.ReadNumber());
}

public interface IRectangle
{
    FixedPointNumber x { get; }
    FixedPointNumber y { get; }
    FixedPointNumber w { get; }
    FixedPointNumber h { get; }

    FRectangle ToFRectangle();
}
