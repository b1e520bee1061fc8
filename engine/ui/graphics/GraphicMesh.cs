using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>The vertices of a graphic while it is being built.</summary>
public sealed class GraphicMesh
{
    private readonly List<GraphicVertex> _vertices = [];
    private readonly List<int> _indices = [];

    /// <summary>The rectangle of the graphic, on whole pixels where its canvas wants that.</summary>
    public Rect Rect { get; internal set; }

    /// <summary>As the graphic made them: images and texts are quads of four.</summary>
    public Span<GraphicVertex> Vertices => CollectionsMarshal.AsSpan(_vertices);

    /// <summary>Three for each triangle.</summary>
    public ReadOnlySpan<int> Indices => CollectionsMarshal.AsSpan(_indices);

    /// <summary>Triangles in a row that show the same page, or the texture of the graphic where that is none.</summary>
    internal List<(Texture? Page, int FirstIndex, int Count)> Runs { get; } = [];

    /// <summary>Whether all of it is fully transparent: it only takes hits, or is a mask.</summary>
    internal bool IsColourless { get; private set; }

    /// <summary>Whether it is one upright rectangle without a transparent corner.</summary>
    internal bool IsSolidRectangle => Vertices is [var a, var b, var c, var d] && Indices.Length == 6
        && a.Position.X == b.Position.X && b.Position.Y == c.Position.Y && c.Position.X == d.Position.X && d.Position.Y == a.Position.Y
        && a.Colour.A + b.Colour.A + c.Colour.A + d.Colour.A == 4 * byte.MaxValue;

    public void Clear()
    {
        _vertices.Clear();
        _indices.Clear();
        Runs.Clear();
    }

    /// <summary>Prepares the mesh for drawing, once all is added. It stays as it is until it is cleared.</summary>
    internal void Finish()
    {
        Runs.Clear();
        for (int start = 0, at = 0; at < _indices.Count; start = at)
        {
            Texture? page = _vertices[_indices[start]].Page;
            do at += 3;
            while (at < _indices.Count && _vertices[_indices[at]].Page == page);
            Runs.Add((page, start, at - start));
        }

        IsColourless = true;
        foreach (ref readonly GraphicVertex vertex in Vertices)
        {
            if (vertex.Colour.A == 0) continue;
            IsColourless = false;
            break;
        }
    }

    /// <summary>The rectangle around all vertices.</summary>
    internal Rect Measure()
    {
        if (_vertices.Count == 0) return default;
        Vector3 min = _vertices[0].Position, max = min;
        foreach (ref GraphicVertex vertex in Vertices) (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        return Rect.FromCorners(new(min.X, min.Y), new(max.X, max.Y));
    }

    /// <summary>The corners in turn, whichever is the first.</summary>
    public void AddQuad(GraphicVertex a, GraphicVertex b, GraphicVertex c, GraphicVertex d) => AddQuad(AddVertices(a, b, c, d));

    /// <summary>Vertices alone, to be drawn in another order than they have.</summary>
    internal int AddVertices(GraphicVertex a, GraphicVertex b, GraphicVertex c, GraphicVertex d)
    {
        _vertices.AddRange((ReadOnlySpan<GraphicVertex>)[a, b, c, d]);
        return _vertices.Count - 4;
    }

    /// <summary>Draws four vertices that are there.</summary>
    internal void AddQuad(int first) => _indices.AddRange((ReadOnlySpan<int>)[first, first + 1, first + 2, first + 2, first + 3, first]);

    public void AddTriangle(GraphicVertex a, GraphicVertex b, GraphicVertex c)
    {
        int first = _vertices.Count;
        _vertices.AddRange((ReadOnlySpan<GraphicVertex>)[a, b, c]);
        _indices.AddRange((ReadOnlySpan<int>)[first, first + 1, first + 2]);
    }

    /// <summary>Makes room for vertices, and triangles between them. The caller fills the room.</summary>
    internal Span<GraphicVertex> AddShape(int count, ReadOnlySpan<int> triangles)
    {
        int first = _vertices.Count;
        CollectionsMarshal.SetCount(_vertices, first + count);
        foreach (int corner in triangles) _indices.Add(first + corner);
        return Vertices[first..];
    }

    /// <summary>Adds three vertices for each triangle to a list.</summary>
    public void GetTriangles(List<GraphicVertex> triangles)
    {
        foreach (int index in _indices) triangles.Add(_vertices[index]);
    }

    /// <summary>Replaces everything.</summary>
    public void SetTriangles(ReadOnlySpan<GraphicVertex> triangles)
    {
        Clear();
        _vertices.AddRange(triangles);
        for (int i = 0; i < triangles.Length; i++) _indices.Add(i);
    }
}

/// <summary>A corner of a graphic, in the space of its rectangle.</summary>
public struct GraphicVertex(Vector3 position, Colour32 colour, Vector2 uv)
{
    public Vector3 Position = position;
    public Colour32 Colour = colour;

    /// <summary>In shares of the texture.</summary>
    public Vector2 UV = uv;

    /// <summary>For materials that want to know more.</summary>
    public Vector2 UV2;

    /// <summary>The page that holds the letter; none for the texture of the graphic.</summary>
    internal Texture? Page;
}
