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
        int vertexCount = 0, indexCount = 0;
        foreach (DrawnPiece piece in _filled)
        {
            vertexCount += piece.Graphic.Mesh.Vertices.Length;
            indexCount += piece.IndexCount;
        }

        if (_indices.Length < indexCount) _indices = new int[Math.Max(indexCount, _indices.Length * 2)];
        Span<Vertex> vertices = Mesh.Rewrite(vertexCount);
        (int firstVertex, int at) = (0, 0);
        foreach (DrawnPiece piece in _filled)
        {
            ReadOnlySpan<GraphicVertex> own = piece.Graphic.Mesh.Vertices;
            Span<Vertex> room = vertices.Slice(firstVertex, own.Length);
            for (int i = 0; i < own.Length; i++)
            {
                Colour32 colour = own[i].Colour;
                if (piece.Alpha < 1) colour.A = (byte)MathF.Round(colour.A * piece.Alpha);
                room[i] = new Vertex(Vector3.Transform(own[i].Position, piece.ToCanvas), colour, own[i].UV) { UV2 = own[i].UV2 };
            }

            foreach (int index in piece.Graphic.Mesh.Indices.Slice(piece.FirstIndex, piece.IndexCount)) _indices[at++] = firstVertex + index;
            firstVertex += own.Length;
        }

        Mesh.SetIndices(_indices.AsSpan(0, indexCount));
        return true;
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
