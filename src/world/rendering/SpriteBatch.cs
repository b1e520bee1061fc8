using System;
using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Many small meshes with one material, drawn as one. Each has a range of the vertices and of the indices, which never moves: it is shown,
/// hidden and used again without a change to the others.
/// </summary>
public class SpriteBatch
{
    /// <summary>The place of vertex 0. All triangles of hidden entries are this point.</summary>
    private static readonly Vector3 _nowhere = new(999999);

    private readonly Mesh _mesh;
    private readonly Material _material;
    private readonly List<SpriteBatchEntry> _freeSprites = [];
    private int _numVertices = 1;
    private int _numTriangles;

    public SpriteBatch(Material material) : this(material, 0, 0)
    {
    }

    /// <param name="material">The batch draws with a copy.</param>
    public SpriteBatch(Material material, int maxVertices, int maxTriangles)
    {
        _material = new Material(material);
        _mesh = new Mesh { Name = $"SpriteBatch: {material.Name}" };
        Resize(maxVertices + 1, maxTriangles);
        Vertices[0] = new Vertex(_nowhere, new Colour32(255, 255, 255), default);
    }

    public int MaxVertices => Vertices.Length;

    internal Vertex[] Vertices { get; private set; } = [];

    internal int[] Indices { get; private set; } = [];

    /// <summary>Uses a range that was given back, where one is large enough. The entry is hidden.</summary>
    public SpriteBatchEntry AllocateSprite(int numVertices, int numTriangles)
    {
        int free = _freeSprites.FindIndex(entry => entry.MaxVertices >= numVertices && entry.MaxIndices >= 3 * numTriangles);
        if (free >= 0)
        {
            SpriteBatchEntry used = _freeSprites[free];
            _freeSprites.RemoveAt(free);
            used.Begin(this, numVertices, 3 * numTriangles);
            return used;
        }

        Resize(_numVertices + numVertices, _numTriangles + numTriangles);
        var entry = new SpriteBatchEntry(_numVertices, 3 * _numTriangles, numVertices, 3 * numTriangles);
        entry.Begin(this, numVertices, 3 * numTriangles);
        _numVertices += numVertices;
        _numTriangles += numTriangles;
        return entry;
    }

    /// <summary>Does nothing for an entry of another batch, or one that was given back already.</summary>
    public void ReleaseSprite(SpriteBatchEntry sprite)
    {
        if (sprite.Batch != this) return;
        sprite.End();
        _freeSprites.Add(sprite);
    }

    /// <summary>Makes room. A batch never gets smaller.</summary>
    public void Resize(int maxVertices, int maxTriangles)
    {
        if (maxVertices > Vertices.Length) Vertices = Resized(Vertices, maxVertices);
        if (3 * maxTriangles > Indices.Length) Indices = Resized(Indices, 3 * maxTriangles);
    }

    /// <summary>Prepares the batch for meshes that move all the time.</summary>
    public void MarkDynamic() => _mesh.IsDynamic = true;

    /// <summary>Shows the batch in this frame.</summary>
    public void Render(int layer = 0)
    {
        _mesh.SetVertices(Vertices);
        _mesh.SetIndices(Indices);
        _mesh.Draw(Matrix4x4.Identity, _material, layer);
    }

    public void Destroy()
    {
        _mesh.DestroyNow();
        _material.DestroyNow();
        (Vertices, Indices) = ([], []);
    }

    private static T[] Resized<T>(T[] array, int length)
    {
        Array.Resize(ref array, length);
        return array;
    }
}

/// <summary>A mesh of a batch, as long as it isn't given back.</summary>
public class SpriteBatchEntry
{
    private readonly int _firstVertex;
    private readonly int _firstIndex;

    /// <summary>Counted from the entry's own first vertex.</summary>
    private readonly int[] _triangles;

    internal SpriteBatchEntry(int firstVertex, int firstIndex, int maxVertices, int maxIndices) =>
        (_firstVertex, _firstIndex, MaxVertices, _triangles) = (firstVertex, firstIndex, maxVertices, new int[maxIndices]);

    public bool Visible { get; private set; }

    public int NumVertices { get; private set; }

    public int NumIndices { get; private set; }

    internal SpriteBatch? Batch { get; private set; }

    internal int MaxVertices { get; }

    internal int MaxIndices => _triangles.Length;

    /// <summary>Empty once the entry is given back.</summary>
    private Span<Vertex> Vertices => Batch is null ? [] : Batch.Vertices.AsSpan(_firstVertex, NumVertices);

    private Span<int> Indices => Batch is null ? [] : Batch.Indices.AsSpan(_firstIndex, NumIndices);

    public void SetVertices(ReadOnlySpan<Vertex> vertices) => vertices[..NumVertices].CopyTo(Vertices);

    public void SetPositions(ReadOnlySpan<Vector3> positions)
    {
        Span<Vertex> vertices = Vertices;
        for (int i = 0; i < vertices.Length; i++) vertices[i].Position = positions[i];
    }

    public void SetPosition(int index, Vector3 position) => Vertices[index].Position = position;

    public void SetUVs(ReadOnlySpan<Vector2> uvs)
    {
        Span<Vertex> vertices = Vertices;
        for (int i = 0; i < vertices.Length; i++) vertices[i].UV = uvs[i];
    }

    public void SetUV(int index, Vector2 uv) => Vertices[index].UV = uv;

    /// <summary>Sets the triangles, which are seen when the entry is shown next.</summary>
    public void SetTriangles(ReadOnlySpan<int> triangles) => triangles[..NumIndices].CopyTo(_triangles);

    public void SetTriangleIndex(int index, int value) => Indices[index] = _firstVertex + value;

    public void Show() => SetVisibility(true);

    public void Hide() => SetVisibility(false);

    public void SetVisibility(bool visible)
    {
        if (Visible == visible) return;
        Visible = visible;
        Span<int> indices = Indices;
        for (int i = 0; i < indices.Length; i++) indices[i] = visible ? _firstVertex + _triangles[i] : 0;
    }

    internal void Begin(SpriteBatch batch, int numVertices, int numIndices) => (Batch, NumVertices, NumIndices) = (batch, numVertices, numIndices);

    internal void End()
    {
        Hide();
        Batch = null;
    }
}
