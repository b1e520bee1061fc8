using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>Triangles of a graphic that share a texture, as they were when their batch was filled.</summary>
/// <param name="Area">The part of the canvas that the triangles cover.</param>
internal readonly record struct DrawnPiece(Graphic Graphic, int Build, int FirstIndex, int IndexCount, Matrix4x4 ToCanvas, float Alpha, Rect Area);

/// <summary>The look that all pieces of a batch share.</summary>
internal readonly record struct BatchLook(
    Material Material, Texture Texture, Rect? Clip, PictureMask? Mask, int MaskLevel, MaskStep MaskStep);

/// <summary>Graphics that look alike, in one mesh. It is filled again only when one of them has changed.</summary>
internal sealed class CanvasBatch
{
    private readonly List<DrawnPiece> _filled = [];
    private int[] _indices = [];

    /// <summary>For each vertex of the piece that is being copied, how many have been copied with it; 0 until it is.</summary>
    private int[] _places = [];

    public BatchLook Look;

    public List<DrawnPiece> Pieces { get; } = [];

    public Mesh Mesh { get; } = new() { IsDynamic = true };

    /// <summary>Whether any piece lies where others do. Beyond some pieces the search would cost more than another batch.</summary>
    public bool IsBelow(Rect area)
    {
        const int most = 50;
        if (Pieces.Count > most) return true;
        foreach (ref readonly DrawnPiece piece in CollectionsMarshal.AsSpan(Pieces))
        {
            if (piece.Area.Overlaps(area)) return true;
        }

        return false;
    }

    /// <summary>Gives whether there was anything to do.</summary>
    public bool Fill()
    {
        if (IsFilled()) return false;
        _filled.Clear();
        _filled.AddRange(Pieces);
        int mostVertices = 0, indexCount = 0;
        foreach (DrawnPiece piece in _filled)
        {
            mostVertices += Math.Min(piece.Graphic.Mesh.Vertices.Length, piece.IndexCount);
            indexCount += piece.IndexCount;
        }

        if (_indices.Length < indexCount) _indices = new int[Math.Max(indexCount, _indices.Length * 2)];
        Span<Vertex> vertices = Mesh.Rewrite(mostVertices);
        Span<int> indices = _indices.AsSpan(0, indexCount);
        int vertexCount = 0;
        foreach (DrawnPiece piece in _filled)
        {
            vertexCount += Copy(piece, vertices[vertexCount..], indices[..piece.IndexCount], vertexCount);
            indices = indices[piece.IndexCount..];
        }

        Mesh.Rewrite(vertexCount);
        Mesh.SetIndices(_indices.AsSpan(0, indexCount));
        return true;
    }

    /// <summary>Copies the vertices that the triangles of a piece need: others may lie in other batches, and a long text has very many.</summary>
    /// <param name="first">The number of the first one in the batch.</param>
    /// <returns>How many there are.</returns>
    private int Copy(in DrawnPiece piece, Span<Vertex> vertices, Span<int> indices, int first)
    {
        ReadOnlySpan<GraphicVertex> own = piece.Graphic.Mesh.Vertices;
        if (_places.Length < own.Length) _places = new int[Math.Max(own.Length, _places.Length * 2)];
        Span<int> places = _places.AsSpan(0, own.Length);
        places.Clear();
        int count = 0, at = 0;
        foreach (int corner in piece.Graphic.Mesh.Indices.Slice(piece.FirstIndex, piece.IndexCount))
        {
            ref int place = ref places[corner];
            if (place == 0)
            {
                ref readonly GraphicVertex vertex = ref own[corner];
                Colour32 colour = vertex.Colour;
                if (piece.Alpha < 1) colour.A = (byte)MathF.Round(colour.A * piece.Alpha);
                vertices[count++] = new Vertex(Vector3.Transform(vertex.Position, piece.ToCanvas), colour, vertex.UV) { UV2 = vertex.UV2 };
                place = count;
            }

            indices[at++] = first + place - 1;
        }

        return count;
    }

    private bool IsFilled()
    {
        if (_filled.Count != Pieces.Count) return false;
        for (int i = 0; i < Pieces.Count; i++)
        {
            DrawnPiece now = Pieces[i], before = _filled[i];
            if (!ReferenceEquals(now.Graphic, before.Graphic) || now.Build != before.Build || now.FirstIndex != before.FirstIndex
                || now.Alpha != before.Alpha || now.ToCanvas != before.ToCanvas) return false;
        }

        return true;
    }
}
