using System;
using System.IO;
using System.Numerics;

namespace CV.Core;

/// <summary>A place, a rotation in Euler angles of degrees, and a scale.</summary>
public struct FTransform : ITransform, ICVSerializableValue, IEquatable<FTransform>
{
    public FVector3 Position, Rotation, Scale;

    public FTransform(IVector3 position, IVector3? rotation = null, IVector3? scale = null) => (Position, Rotation, Scale) =
        (position.ToFVector3(), rotation?.ToFVector3() ?? FVector3.Zero, scale?.ToFVector3() ?? FVector3.One);

    public FTransform(ITransform transform) : this(transform.Position, transform.Rotation, transform.Scale)
    {
    }

    public static FTransform Identity => new() { Scale = FVector3.One };

    /// <summary>The directions after the rotation, as exact as single precision.</summary>
    public readonly FVector3 Right => Turn(Vector3.UnitX);
    public readonly FVector3 Up => Turn(Vector3.UnitY);
    public readonly FVector3 Forward => Turn(Vector3.UnitZ);

    private readonly FVector3 Turn(Vector3 direction) =>
        new(Vector3.Transform(direction, Stage.Rotation.FromEuler(Rotation.ToVector3())));

    /// <summary>Positions and rotations add up, scales multiply.</summary>
    public static FTransform operator +(FTransform a, FTransform b) =>
        new() { Position = a.Position + b.Position, Rotation = a.Rotation + b.Rotation, Scale = a.Scale * b.Scale };

    public static FTransform operator -(FTransform a, FTransform b) => new()
    {
        Position = a.Position - b.Position,
        Rotation = a.Rotation - b.Rotation,
        Scale = new(a.Scale.x / b.Scale.x, a.Scale.y / b.Scale.y, a.Scale.z / b.Scale.z),
    };

    public static bool operator ==(FTransform a, FTransform b) => a.Equals(b);
    public static bool operator !=(FTransform a, FTransform b) => !a.Equals(b);

    public readonly bool Equals(FTransform other) => Position == other.Position && Rotation == other.Rotation && Scale == other.Scale;

    public readonly override bool Equals(object? obj) => obj is ITransform transform && Equals(transform.ToFTransform());

    public readonly override int GetHashCode() => FixedPointFields.Hash(Position, Rotation, Scale);

    public readonly override string ToString() => $"P: {Position} R: {Rotation} S: {Scale}";

    readonly IVector3 ITransform.Position => Position;
    readonly IVector3 ITransform.Rotation => Rotation;
    readonly IVector3 ITransform.Scale => Scale;
    public readonly FTransform ToFTransform() => this;

    public readonly void Serialize(BinaryWriter writer)
    {
        Position.Serialize(writer);
        Rotation.Serialize(writer);
        Scale.Serialize(writer);
    }

    public void Deserialize(BinaryReader reader)
    {
        Position.Deserialize(reader);
        Rotation.Deserialize(reader);
        Scale.Deserialize(reader);
    }
}

/// <summary>Anything with a place, a rotation in Euler angles of degrees, and a scale.</summary>
public interface ITransform
{
    IVector3 Position { get; }
    IVector3 Rotation { get; }
    IVector3 Scale { get; }

    FTransform ToFTransform();
}

public static class TransformExtensions
{
    public static FTransform WithPosition(this ITransform tx, IVector3 position) =>
        tx.ToFTransform() with { Position = position.ToFVector3() };

    /// <summary>Moves the transform by the place that its position counts from.</summary>
    public static FTransform WithOrigin(this ITransform tx, IVector3 origin)
    {
        FTransform moved = tx.ToFTransform();
        moved.Position += origin.ToFVector3();
        return moved;
    }
}
