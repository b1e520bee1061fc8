using System;
using System.Numerics;

namespace Stage.Particles;

[Authored]
public sealed class EmissionShape
{
    public ShapeKind Kind = ShapeKind.Cone;

    /// <summary>Half the length of an edge.</summary>
    public float Radius = 1;

    /// <summary>How far a cone opens to each side, in degrees.</summary>
    public float Angle = 25;

    /// <summary>The whole size of a box.</summary>
    public Vector3 Size = Vector3.One;

    /// <summary>The place where another particle begins, and a direction of length 1.</summary>
    internal (Vector3 Position, Vector3 Direction) Next(ref RandomSequence random)
    {
        switch (Kind)
        {
            case ShapeKind.Circle:
                Vector2 onCircle = NextInCircle(ref random, out float share);
                return (new Vector3(onCircle, 0) * (share * Radius), new Vector3(onCircle, 0));
            case ShapeKind.Sphere:
                float height = random.NextFloat(-1, 1), width = MathF.Sqrt(1 - height * height);
                (float sine, float cosine) = MathF.SinCos(random.NextFloat(0, MathF.Tau));
                var onSphere = new Vector3(cosine * width, height, sine * width);
                return (onSphere * (MathF.Cbrt(random.NextFloat()) * Radius), onSphere);
            case ShapeKind.Cone:
                Vector2 inDisc = NextInCircle(ref random, out float outwards);
                (float lean, float rise) = MathF.SinCos(Angle * outwards * (MathF.PI / 180));
                return (new Vector3(inDisc.X, 0, inDisc.Y) * (outwards * Radius), new Vector3(inDisc.X * lean, rise, inDisc.Y * lean));
            case ShapeKind.Box:
                var corner = new Vector3(random.NextFloat(-0.5f, 0.5f), random.NextFloat(-0.5f, 0.5f), random.NextFloat(-0.5f, 0.5f));
                return (corner * Size, Vector3.UnitY);
            case ShapeKind.Edge:
                return (new Vector3(random.NextFloat(-Radius, Radius), 0, 0), Vector3.UnitY);
            default:
                return (Vector3.Zero, Vector3.UnitY);
        }
    }

    /// <summary>A direction, and how far out a point lies there so that the whole disc is filled evenly.</summary>
    private static Vector2 NextInCircle(ref RandomSequence random, out float share)
    {
        (float sine, float cosine) = MathF.SinCos(random.NextFloat(0, MathF.Tau));
        share = MathF.Sqrt(random.NextFloat());
        return new Vector2(cosine, sine);
    }
}

/// <summary>The shape in which particles begin, and the way they fly. The system's own axes count.</summary>
public enum ShapeKind
{
    /// <summary>In one spot, upwards.</summary>
    Point,
    /// <summary>In a disc upright in front of the viewer, away from its centre.</summary>
    Circle,
    /// <summary>In a ball, away from its centre.</summary>
    Sphere,
    /// <summary>In a lying disc, upwards, and by the angle to the sides.</summary>
    Cone,
    /// <summary>In a box, upwards.</summary>
    Box,
    /// <summary>On a line to the left and to the right, upwards.</summary>
    Edge,
}
