/*
 * Does vector arithmetic and geometry in space on three fixed-point numbers, and writes the result
 * as binary data or as script text. The operators work on each component and return new vectors.
 * The measures build on one another: DotProduct feeds SqrMagnitude, whose root is Magnitude, and
 * Distance and Normalized rest on that. IVector3 lets other kinds of points take part: the
 * constructor and ToFVector3 turn them into this struct before any arithmetic. Serialize and
 * Deserialize have to agree on the order x, y, z.
 */
using System;
using System.IO;
using System.Numerics;

namespace CV.Core;

/// <summary>A point in space that comes out the same on every machine.</summary>
public struct FVector3 : IVector3, ICVSerializableValue, IEquatable<FVector3>
{
    public FixedPointNumber x, y, z;

    public FVector3(FixedPointNumber x, FixedPointNumber y, FixedPointNumber z) => (this.x, this.y, this.z) = (x, y, z);

    public FVector3(long x, long y, long z) : this(FixedPointNumber.Create(x), FixedPointNumber.Create(y), FixedPointNumber.Create(z))
    {
    }

    public FVector3(Vector3 v) : this(FixedPointNumber.Create(v.X), FixedPointNumber.Create(v.Y), FixedPointNumber.Create(v.Z))
    {
    }

    /// <summary>
    /// Goes through FVector2, so z takes the default of the constructor below, which is zero.
    /// </summary>
    public FVector3(Vector2 v) : this(new FVector2(v))
    {
    }

    public FVector3(FVector2 v, FixedPointNumber z = default) : this(v.x, v.y, z)
    {
    }

    /// <summary>
    /// Reads each component once through the interface; a null argument fails at the first read.
    /// </summary>
    public FVector3(IVector3 v) : this(v.x, v.y, v.z)
    {
    }

    public static FVector3 Zero => default;
    public static FVector3 One => new(1, 1, 1);
    public static FVector3 UnitX => new(1, 0, 0);
    public static FVector3 UnitY => new(0, 1, 0);
    public static FVector3 UnitZ => new(0, 0, 1);

    public readonly Vector3 ToVector3() => new(x.ToFloat(), y.ToFloat(), z.ToFloat());

    public static FVector3 operator +(FVector3 a, FVector3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);
    public static FVector3 operator -(FVector3 a, FVector3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);
    public static FVector3 operator -(FVector3 v) => new(-v.x, -v.y, -v.z);
    /// <summary>
    /// Multiplies component by component, neither dot nor cross product: (1, 2, 3) * (4, 5, 6) is
    /// (4, 10, 18).
    /// </summary>
    public static FVector3 operator *(FVector3 a, FVector3 b) => new(a.x * b.x, a.y * b.y, a.z * b.z);
    public static FVector3 operator *(FVector3 v, FixedPointNumber s) => new(v.x * s, v.y * s, v.z * s);
    public static FVector3 operator *(FixedPointNumber s, FVector3 v) => v * s;
    public static FVector3 operator /(FVector3 v, FixedPointNumber s) => new(v.x / s, v.y / s, v.z / s);

    public static bool operator ==(FVector3 a, FVector3 b) => a.Equals(b);
    public static bool operator !=(FVector3 a, FVector3 b) => !a.Equals(b);

    public static FVector3 ComponentWiseMultiplication(FVector3 a, FVector3 b) => a * b;

    /// <summary>
    /// At right angles to both inputs. UnitX with UnitY gives (0, 0, 1), which is UnitZ; swapping
    /// the operands flips the sign, and parallel vectors give zero.
    /// </summary>
    public static FVector3 CrossProduct(FVector3 a, FVector3 b) =>
        new(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x);

    public static FixedPointNumber DotProduct(FVector3 a, FVector3 b) => a.x * b.x + a.y * b.y + a.z * b.z;
    public readonly FixedPointNumber DotProduct(FVector3 v) => DotProduct(this, v);

    /// <summary>
    /// Spares the square root, which is enough for comparing lengths. The value grows with the
    /// square: a length of 1,000 gives 1,000,000, so it reaches the limits of the number type long
    /// before the components do.
    /// </summary>
    public static FixedPointNumber SqrMagnitude(FVector3 v) => DotProduct(v, v);
    public readonly FixedPointNumber SqrMagnitude() => SqrMagnitude(this);

    public static FixedPointNumber Magnitude(FVector3 v) => SqrMagnitude(v).Sqrt();
    public readonly FixedPointNumber Magnitude() => Magnitude(this);

    public static FixedPointNumber Distance(FVector3 a, FVector3 b) => Magnitude(b - a);

    /// <summary>
    /// Compare this with a squared radius, not with the radius itself.
    /// </summary>
    public static FixedPointNumber SqrDistance(FVector3 a, FVector3 b) => SqrMagnitude(b - a);

    /// <summary>
    /// The zero vector has no direction and would mean dividing by a length of zero, so it is
    /// refused first. (3, 0, 4) has the length 5 and becomes (0.6, 0, 0.8), within the precision of
    /// the numbers.
    /// </summary>
    public static FVector3 Normalized(FVector3 v) =>
        v == Zero ? throw new ArgumentException("vector is the zero vector") : v / Magnitude(v);

    /// <summary>Leaves the vector itself as it is, unlike that of <see cref="FVector2"/>.</summary>
    public readonly FVector3 Normalize() => Normalized(this);

    /// <summary>The projection of a onto b, for a b of length one.</summary>
    public static FVector3 Projection(FVector3 a, FVector3 b) => b * DotProduct(a, b);

    /// <summary>Goes on beyond both ends.</summary>
    public static FVector3 Lerp(FVector3 a, FVector3 b, FixedPointNumber t) => a * (FixedPointNumber.One - t) + b * t;

    /// <summary>
    /// Compares exactly, without a tolerance, so results reached by different roundings can be
    /// unequal.
    /// </summary>
    public readonly bool Equals(FVector3 other) => x == other.x && y == other.y && z == other.z;

    /// <summary>
    /// Another kind of IVector3 with the same components is not equal; convert it with ToFVector3
    /// first.
    /// </summary>
    public readonly override bool Equals(object? obj) => obj is FVector3 v && Equals(v);

    public readonly override int GetHashCode() => FixedPointFields.Hash(x, y, z);

    /// <summary>
    /// ToExpression puts "v3" before this text, so the parentheses and commas are part of the
    /// script call.
    /// </summary>
    public readonly override string ToString() => $"({x}, {y}, {z})";

    /// <summary>The script call that makes this vector.</summary>
    public readonly string ToExpression() => $"v3{this}";

    /// <summary>
    /// The public members are fields, which can't implement interface properties, hence these
    /// explicit ones.
    /// </summary>
    readonly FixedPointNumber IVector3.x => x;
    readonly FixedPointNumber IVector3.y => y;
    readonly FixedPointNumber IVector3.z => z;
    readonly IVector3 IVector3.Add(IVector3 v) => this + new FVector3(v);
    readonly IVector3 IVector3.Sub(IVector3 v) => this - new FVector3(v);
    public readonly FVector3 ToFVector3() => this;

    public readonly void Serialize(BinaryWriter writer) => writer.WriteNumbers(x, y, z);

    /// <summary>
    /// All three reads finish, in the order that Serialize wrote them, before a field is assigned.
    /// A read that throws therefore leaves the vector as it was.
    /// </summary>
    public void Deserialize(BinaryReader reader) =>
        (x, y, z) = (reader.ReadNumber(), reader.ReadNumber(), reader.ReadNumber());
}

/// <summary>Anything that can be read as a point in space.</summary>
public interface IVector3
{
    FixedPointNumber x { get; }
    FixedPointNumber y { get; }
    FixedPointNumber z { get; }

    /// <summary>
    /// FVector3 answers with a new value and leaves both operands unchanged.
    /// </summary>
    IVector3 Add(IVector3 v);

    IVector3 Sub(IVector3 v);

    FVector3 ToFVector3();
}
