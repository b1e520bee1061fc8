using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage.Drawing;

/// <summary>
/// Small shapes that are put together to be drawn at once. What is the same as in the last frame isn't uploaded again.
/// </summary>
internal sealed class GatheredTriangles(GraphicsDevice device) : IDisposable
{
    /// <summary>The triangles that one call drew in the last frame.</summary>
    private sealed class Uploaded(VertexBuffer buffer)
    {
        public readonly VertexBuffer Buffer = buffer;
        public Vertex[] Vertices = [];
        public int[] Indices = [];
        public int VertexCount, IndexCount;
    }

    private readonly List<Uploaded> _uploaded = [];
    private Vertex[] _vertices = new Vertex[1024];
    private int[] _indices = new int[1536];
    private int _vertexCount, _indexCount;
    private int _calls;
    private long _frame;

    public bool IsEmpty => _indexCount == 0;

    public ReadOnlySpan<Vertex> Vertices => _vertices.AsSpan(0, _vertexCount);

    /// <summary>Room for the corners of another quad, in turn.</summary>
    public Span<Vertex> AddQuad()
    {
        int first = _vertexCount;
        Span<Vertex> corners = Add(4, 6, out Span<int> indices);
        indices[5] = first + 3;
        (indices[0], indices[1], indices[2], indices[3], indices[4]) = (first, first + 1, first + 2, first, first + 2);
        return corners;
    }

    public void Add(Mesh mesh, int part, in Matrix4x4 objectToWorld)
    {
        int first = _vertexCount;
        ReadOnlySpan<int> triangles = mesh.GetIndices(part);
        Span<Vertex> vertices = Add(mesh.VertexCount, triangles.Length, out Span<int> indices);
        for (int i = 0; i < indices.Length; i++) indices[i] = first + triangles[i];
        mesh.Vertices.CopyTo(vertices);
        if (objectToWorld.IsIdentity) return;
        Matrix4x4 turn = Mesh.MoverOfNormals(objectToWorld);
        foreach (ref Vertex vertex in vertices)
        {
            vertex.Position = Vector3.Transform(vertex.Position, objectToWorld);
            vertex.Normal = Vector3.TransformNormal(vertex.Normal, turn);
        }
    }

    public void Draw()
    {
        if (_frame != device.Frame) (_frame, _calls) = (device.Frame, 0);
        if (_calls == _uploaded.Count) _uploaded.Add(new Uploaded(new VertexBuffer(device)));
        Uploaded uploaded = _uploaded[_calls++];
        if (!AreSame<int>(_indices.AsSpan(0, _indexCount), uploaded.Indices.AsSpan(0, uploaded.IndexCount)))
        {
            Keep(ref _indices, uploaded.IndexCount = _indexCount, ref uploaded.Indices);
            uploaded.Buffer.SetIndices(uploaded.Indices.AsSpan(0, _indexCount), changesOften: true);
        }

        if (!AreSame<Vertex>(_vertices.AsSpan(0, _vertexCount), uploaded.Vertices.AsSpan(0, uploaded.VertexCount)))
        {
            Keep(ref _vertices, uploaded.VertexCount = _vertexCount, ref uploaded.Vertices);
            uploaded.Buffer.SetVertices(uploaded.Vertices.AsSpan(0, _vertexCount), changesOften: true);
        }

        uploaded.Buffer.Draw(0, _indexCount);
        Clear();
    }

    public void Clear() => (_vertexCount, _indexCount) = (0, 0);

    public void Dispose()
    {
        foreach (Uploaded uploaded in _uploaded) uploaded.Buffer.Dispose();
        _uploaded.Clear();
    }

    private static bool AreSame<T>(ReadOnlySpan<T> a, ReadOnlySpan<T> b) where T : struct =>
        MemoryMarshal.AsBytes(a).SequenceEqual(MemoryMarshal.AsBytes(b));

    /// <summary>
    /// Keeps the uploaded items by exchanging arrays, if they fill theirs: a few items don't get a large array for themselves.
    /// </summary>
    private static void Keep<T>(ref T[] items, int count, ref T[] kept)
    {
        if (kept.Length < count) kept = new T[count > items.Length / 2 ? items.Length : count];
        if (kept.Length == items.Length) (items, kept) = (kept, items);
        else items.AsSpan(0, count).CopyTo(kept);
    }

    private Span<Vertex> Add(int vertices, int indices, out Span<int> triangles)
    {
        Grow(ref _vertices, _vertexCount + vertices);
        Grow(ref _indices, _indexCount + indices);
        triangles = _indices.AsSpan(_indexCount, indices);
        _indexCount += indices;
        _vertexCount += vertices;
        return _vertices.AsSpan(_vertexCount - vertices, vertices);
    }

    private static void Grow<T>(ref T[] items, int needed)
    {
        if (needed > items.Length) Array.Resize(ref items, Math.Max(needed, items.Length * 2));
    }
}
