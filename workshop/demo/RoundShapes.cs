/*
 * Collects corners and triangles for a mesh whose corners follow bones. A ball is turned into a
 * stack of rings, and the private Tube makes corners from the rings and joins neighbours with
 * triangles. Shapes are appended to the same two lists, and returning the object allows calls to
 * be chained. A tube needs at least two rings, given from the lowest to the highest.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Lyrra.Workshop.Demo;

/// <summary>Round things that hang on bones: balls, and tubes that stand upright.</summary>
internal sealed class RoundShapes
{
    public List<Corner> Corners { get; } = [];

    /// <summary>Three corners each.</summary>
    public List<int> Triangles { get; } = [];

    /// <summary>Small ones do with fewer corners.</summary>
    public RoundShapes Ball(string bone, Vector3 centre, Vector3 radii)
    {
        // A small ball has 7 rings of 11 corners, 77 in all; a larger one has 13 rings of 21,
        // which are 273.
        int count = radii.Y < 0.1f ? 6 : 12;
        return Tube(radii.Y < 0.1f ? 10 : 20, [.. Enumerable.Range(0, count + 1).Select(i =>
        {
            (float sine, float cosine) = MathF.SinCos(MathF.PI * i / count);
            // Minus the cosine starts at the bottom. At both ends the sine is about 0, and the
            // lower limit keeps the divisions by width and depth in Tube valid.
            return new Ring(centre with { Y = centre.Y - radii.Y * cosine }, MathF.Max(radii.X * sine, 0.0001f), MathF.Max(radii.Z * sine, 0.0001f), bone);
        })]);
    }

    /// <summary>From ring to ring upwards.</summary>
    public RoundShapes Tube(params Ring[] rings) => Tube(rings[0].Width < 0.1f ? 12 : 20, rings);

    private RoundShapes Tube(int sides, Ring[] rings)
    {
        // Triangles number corners over the whole list, so those of a new tube start after the
        // corners already there.
        int first = Corners.Count;
        for (int i = 0; i < rings.Length; i++)
        {
            Ring ring = rings[i], below = rings[Math.Max(i - 1, 0)], above = rings[Math.Min(i + 1, rings.Length - 1)];
            float rise = above.Centre.Y - below.Centre.Y, growth = above.Width - below.Width;
            // One corner more than there are sides: the last lies on the first, but has Around 1
            // instead of 0, so a texture closes at the seam.
            for (int side = 0; side <= sides; side++)
            {
                (float sine, float cosine) = MathF.SinCos(2 * MathF.PI * side / sides);
                Vector3 place = ring.Centre + new Vector3(sine * ring.Width, 0, cosine * ring.Depth);
                // Swapping width and depth fits the direction to an oval. A tube that narrows
                // upwards has a negative growth and so faces partly up.
                var facing = new Vector3(sine * rise * ring.Depth / ring.Width, -growth, cosine * rise * ring.Width / ring.Depth);
                // Neighbours of equal height and width give no direction, and normalising zero
                // would give NaN.
                if (facing.LengthSquared() < 1e-12f) facing = new Vector3(0, -1, 0);
                (float u, float v) = ((float)side / sides, (float)i / (rings.Length - 1));
                Corners.Add(new Corner(place, Vector3.Normalize(facing), u, v, ring.Bone, ring.Other, ring.Share));
            }
            if (i == 0) continue;
            for (int side = 0; side < sides; side++)
            {
                // With 12 sides a ring takes 13 numbers. For the first side of ring 1, low is 0
                // and high is 13, giving the triangles 0, 1, 14 and 0, 14, 13, counter-clockwise
                // from outside.
                int high = first + i * (sides + 1) + side, low = high - sides - 1;
                Triangles.AddRange([low, low + 1, high + 1, low, high + 1, high]);
            }
        }
        return this;
    }

    /// <summary>A ring of a tube. It goes with its bone, and by a share with another one.</summary>
    public readonly record struct Ring(Vector3 Centre, float Width, float Depth, string Bone, string? Other = null, float Share = 0);

    public readonly record struct Corner(Vector3 Place, Vector3 Facing, float Around, float Along, string Bone, string? Other, float Share);
}
