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

    public SpriteBatch(Material material_) : this(material_, 0, 0)
    {
    }

    /// <param name="material_">The batch draws with a copy.</param>
    public SpriteBatch(Material material_, int maxVertices_, int maxTriangles_)
    {
        _material = new Material(material_);
        _mesh = new Mesh { Name = $"SpriteBatch: {material_.Name}" };
        Resize(maxVertices_ + 1, maxTriangles_);
        Vertices[0] = new Vertex(_nowhere, new Colour32(255, 255, 255), default);
    }

    public int MaxVertices => Vertices.Length;

    internal Vertex[] Vertices { get; private set; } = [];

    internal int[] Indices { get; private set; } = [];

    /// <summary>Uses a range that was given back, where one is large enough. The entry is hidden.</summary>
    public SpriteBatchEntry AllocateSprite(int numVertices_, int numTriangles_)
    {
        int free = _freeSprites.FindIndex(entry => entry.MaxVertices >= numVertices_ && entry.MaxIndices >= 3 * numTriangles_);
        if (free >= 0)
        {
            SpriteBatchEntry used = _freeSprites[free];
            _freeSprites.RemoveAt(free);
            used.Begin(this, numVertices_, 3 * numTriangles_);
            return used;
        }

        Resize(_numVertices + numVertices_, _numTriangles + numTriangles_);
        var entry = new SpriteBatchEntry(_numVertices, 3 * _numTriangles, numVertices_, 3 * numTriangles_);
        entry.Begin(this, numVertices_, 3 * numTriangles_);
        _numVertices += numVertices_;
        _numTriangles += numTriangles_;
        return entry;
    }

    /// <summary>Does nothing for an entry of another batch, or one that was given back already.</summary>
    public void ReleaseSprite(SpriteBatchEntry sprite_)
    {
        if (sprite_.Batch != this) return;
        sprite_.End();
        _freeSprites.Add(sprite_);
    }

    /// <summary>Makes room. A batch never gets smaller.</summary>
    public void Resize(int maxVertices_, int maxTriangles_)
    {
        if (maxVertices_ > Vertices.Length) Vertices = Resized(Vertices, maxVertices_);
        if (3 * maxTriangles_ > Indices.Length) Indices = Resized(Indices, 3 * maxTriangles_);
    }

    /// <summary>Prepares the batch for meshes that move all the time.</summary>
    public void MarkDynamic() => _mesh.IsDynamic = true;

    /// <summary>Shows the batch in this frame.</summary>
    public void Render(int layer_ = 0)
    {
        _mesh.SetVertices(Vertices);
        _mesh.SetIndices(Indices);
        _mesh.Draw(Matrix4x4.Identity, _material, layer_);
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

    public void SetVertices(ReadOnlySpan<Vertex> vertices_) => vertices_[..NumVertices].CopyTo(Vertices);

    public void SetPositions(ReadOnlySpan<Vector3> positions_)
    {
        Span<Vertex> vertices = Vertices;
        for (int i = 0; i < vertices.Length; i++) vertices[i].Position = positions_[i];
    }

    public void SetPosition(int index_, Vector3 position_) => Vertices[index_].Position = position_;

    public void SetUVs(ReadOnlySpan<Vector2> uvs_)
    {
        Span<Vertex> vertices = Vertices;
        for (int i = 0; i < vertices.Length; i++) vertices[i].UV = uvs_[i];
    }

    public void SetUV(int index_, Vector2 uv_) => Vertices[index_].UV = uv_;

    /// <summary>Sets the triangles, which are seen when the entry is shown next.</summary>
    public void SetTriangles(ReadOnlySpan<int> triangles_) => triangles_[..NumIndices].CopyTo(_triangles);

    public void SetTriangleIndex(int index_, int value_) => Indices[index_] = _firstVertex + value_;

    public void Show() => SetVisibility(true);

    public void Hide() => SetVisibility(false);

    public void SetVisibility(bool visible_)
    {
        if (Visible == visible_) return;
        Visible = visible_;
        Span<int> indices = Indices;
        for (int i = 0; i < indices.Length; i++) indices[i] = visible_ ? _firstVertex + _triangles[i] : 0;
    }

    internal void Begin(SpriteBatch batch, int numVertices, int numIndices) => (Batch, NumVertices, NumIndices) = (batch, numVertices, numIndices);

    internal void End()
    {
        Hide();
        Batch = null;
    }
}
