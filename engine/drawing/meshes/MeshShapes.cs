using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage.Drawing;

/// <summary>Makes the meshes that are always there.</summary>
internal static class MeshShapes
{
    private const int Columns = 64, Rows = 24;

    private static readonly Mesh?[] _meshes = new Mesh?[Enum.GetValues<MeshShape>().Length];

    /// <summary>The mesh of a shape, shared by all who ask for it.</summary>
    public static Mesh? Get(MeshShape shape)
    {
        if (shape == MeshShape.None) return null;
        ref Mesh? mesh = ref _meshes[(int)shape];
        return mesh is { IsAlive: true } ? mesh : mesh = Make(shape);
    }

    public static Mesh Quad(Rect area)
    {
        var mesh = new Mesh { Name = nameof(Quad) };
        Span<Vertex> corners = mesh.Rewrite(4);
        for (int i = 0; i < 4; i++)
        {
            var uv = new Vector2(i / 2, i is 1 or 2 ? 1 : 0);
            corners[i] = new Vertex(new Vector3(area.Min + uv * area.Size, 0), Colour.White, uv) { Normal = -Vector3.UnitZ };
        }

        mesh.SetIndices([0, 1, 2, 0, 2, 3]);
        return mesh;
    }

    private static Mesh Make(MeshShape shape)
    {
        if (shape == MeshShape.Quad) return Quad(new Rect(-0.5f, -0.5f, 1, 1));
        List<Vertex> vertices = [];
        List<int> indices = [];
        switch (shape)
        {
            case MeshShape.Cube:
                foreach ((float x, float y) in (ReadOnlySpan<(float, float)>)[(0, 0), (0, 90), (0, 180), (0, 270), (90, 0), (270, 0)])
                {
                    AddSide(vertices, indices, Rotation.FromEuler(x, y, 0));
                }

                break;
            case MeshShape.Sphere:
                var half = new (Vector2, Vector2)[Rows + 1];
                for (int i = 0; i <= Rows; i++)
                {
                    (float sine, float cosine) = MathF.SinCos(MathF.PI * i / Rows);
                    half[i] = (new Vector2(sine, -cosine) / 2, new Vector2(sine, -cosine));
                }

                AddTurned(vertices, indices, half);
                break;
            case MeshShape.Cylinder:
                AddTurned(vertices, indices, [(new(0, -0.5f), -Vector2.UnitY), (new(0.5f, -0.5f), -Vector2.UnitY)]);
                AddTurned(vertices, indices, [(new(0.5f, -0.5f), Vector2.UnitX), (new(0.5f, 0.5f), Vector2.UnitX)]);
                AddTurned(vertices, indices, [(new(0.5f, 0.5f), Vector2.UnitY), (new(0, 0.5f), Vector2.UnitY)]);
                break;
        }

        var mesh = new Mesh { Name = shape.ToString() };
        mesh.SetVertices(CollectionsMarshal.AsSpan(vertices));
        mesh.SetIndices(CollectionsMarshal.AsSpan(indices));
        return mesh;
    }

    private static void AddSide(List<Vertex> vertices, List<int> indices, Quaternion turn)
    {
        Mesh quad = Get(MeshShape.Quad)!;
        foreach (int index in quad.GetIndices()) indices.Add(vertices.Count + index);
        foreach (Vertex corner in quad.Vertices)
        {
            vertices.Add(corner with
            {
                Position = Vector3.Transform(corner.Position - Vector3.UnitZ / 2, turn),
                Normal = Vector3.Transform(corner.Normal, turn),
            });
        }
    }

    /// <summary>Turns a line about the y axis, from its lower end to its upper one. X is the distance from the axis.</summary>
    private static void AddTurned(List<Vertex> vertices, List<int> indices, ReadOnlySpan<(Vector2 Point, Vector2 Normal)> line)
    {
        int first = vertices.Count;
        for (int row = 0; row < line.Length; row++)
        {
            for (int column = 0; column <= Columns; column++)
            {
                (float sine, float cosine) = MathF.SinCos(MathF.Tau * column / Columns);
                var uv = new Vector2((float)column / Columns, (float)row / (line.Length - 1));
                vertices.Add(new Vertex(Around(line[row].Point), Colour.White, uv) { Normal = Around(line[row].Normal) });
                if (row == 0 || column == 0) continue;
                int corner = first + row * (Columns + 1) + column, below = corner - Columns - 1;
                indices.AddRange([below - 1, corner - 1, corner, below - 1, corner, below]);

                Vector3 Around(Vector2 point) => new(point.X * cosine, point.Y, point.X * sine);
            }
        }
    }
}

/// <summary>Meshes that are always there. Each is one unit large, around the middle of its object.</summary>
public enum MeshShape
{
    None,
    /// <summary>Faces against its +z.</summary>
    Quad,
    Cube,
    Sphere,
    /// <summary>Stands upright.</summary>
    Cylinder,
}
