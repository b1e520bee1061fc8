using System;
using System.Collections.Generic;
using System.IO;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage.Drawing;

/// <summary>Triangles to be drawn. Several objects may show the same mesh.</summary>
public sealed class Mesh : EngineObject
{
    /// <summary>Three indices for each triangle, at the beginning of an array that may be longer.</summary>
    private readonly record struct Part(int[] Indices, int Count = 0, uint Highest = 0);

    /// <summary>The parts. Entries beyond the number of parts are kept for their arrays.</summary>
    private readonly List<Part> _parts = [];
    private Vertex[] _vertices = [];
    private Bounds? _bounds;
    private Bounds? _measured;
    private VertexBuffer? _buffer;
    private int _uploadedVersion;
    private BoneWeights[] _boneWeights = [];
    private Matrix4x4[] _boneRests = [];

    /// <summary>To be read; <see cref="Rewrite"/> changes them.</summary>
    public ReadOnlySpan<Vertex> Vertices => IsAlive ? _vertices.AsSpan(0, VertexCount) : [];

    public int VertexCount { get; private set; }

    /// <summary>Each part has triangles and a material of its own.</summary>
    public int PartCount
    {
        get => IsAlive ? field : 0;
        private set;
    }

    /// <summary>The box around all that can be seen of them, in the space of the object that shows them. Measured, unless it is set.</summary>
    public Bounds Bounds { get => IsAlive ? _bounds ?? (_measured ??= Measure()) : default; set => _bounds = value; }

    /// <summary>How bones move it, for <see cref="SkinnedMeshRenderer"/>: one for each vertex, none where no bones do.</summary>
    public ReadOnlySpan<BoneWeights> BoneWeights => IsAlive ? _boneWeights : [];

    /// <summary>For each bone, the matrix that takes the resting mesh into the bone's space.</summary>
    public ReadOnlySpan<Matrix4x4> BoneRests => IsAlive ? _boneRests : [];

    /// <summary>Set for meshes that change all the time.</summary>
    public bool IsDynamic { get; set; }

    /// <summary>How many pixels of its textures are a unit of it, nearly everywhere; 0 where that isn't known.</summary>
    internal float PixelsPerUnit { get; set; }

    /// <summary>Counts the changes.</summary>
    internal int Version { get; private set; }

    /// <summary>
    /// Room for a number of vertices, where those that were there before still stand. They are drawn as they are when the picture is
    /// made; changes in later frames need another call.
    /// </summary>
    public Span<Vertex> Rewrite(int count)
    {
        if (!IsAlive) return new Vertex[count];
        if (count > _vertices.Length) Array.Resize(ref _vertices, Math.Max(count, Math.Min(_vertices.Length * 2, _vertices.Length + 65536)));
        VertexCount = count;
        MarkChanged();
        return _vertices.AsSpan(0, count);
    }

    public void SetVertices(ReadOnlySpan<Vertex> vertices) => vertices.CopyTo(Rewrite(vertices.Length));

    /// <summary>Three for each triangle; none as long as one of them names a vertex that isn't there.</summary>
    public ReadOnlySpan<int> GetIndices(int part = 0) =>
        part < PartCount && _parts[part] is var found && found.Highest < VertexCount ? found.Indices.AsSpan(0, found.Count) : [];

    public void SetIndices(ReadOnlySpan<int> indices, int part = 0)
    {
        if (!IsAlive) return;
        for (; PartCount <= part; PartCount++)
        {
            if (PartCount == _parts.Count) _parts.Add(new Part([]));
            else _parts[PartCount] = new Part(_parts[PartCount].Indices);
        }

        int[] kept = _parts[part].Indices;
        if (kept.Length < indices.Length) kept = new int[indices.Length];
        indices.CopyTo(kept);
        uint highest = 0;
        foreach (int index in indices) highest = Math.Max(highest, (uint)index);
        _parts[part] = new Part(kept, indices.Length, highest);
        MarkChanged();
    }

    /// <summary>Has bones move it. Shares needn't add up to 1.</summary>
    /// <exception cref="InvalidDataException">A vertex wants a bone that isn't there.</exception>
    public void SetBones(ReadOnlySpan<BoneWeights> weights, ReadOnlySpan<Matrix4x4> rests)
    {
        if (!IsAlive) return;
        var kept = new BoneWeights[weights.Length];
        for (int i = 0; i < kept.Length; i++)
        {
            BoneWeights one = weights[i];
            float sum = Vector4.Dot(one.Shares, Vector4.One);
            kept[i] = one with { Shares = sum > 0 ? one.Shares / sum : Vector4.UnitX };
            foreach (int bone in (ReadOnlySpan<int>)[one.A, one.B, one.C, one.D])
            {
                if ((uint)bone >= rests.Length) throw new InvalidDataException($"Vertex {i} of the mesh {Name} wants bone {bone} of {rests.Length}.");
            }
        }

        (_boneWeights, _boneRests) = (kept, rests.ToArray());
        MarkChanged();
    }

    public void Clear()
    {
        VertexCount = PartCount = 0;
        (_boneWeights, _boneRests) = ([], []);
        _bounds = null;
        MarkChanged();
    }

    /// <summary>Has every vertex face as its triangles do.</summary>
    public void MeasureNormals()
    {
        Span<Vertex> vertices = Rewrite(VertexCount);
        foreach (ref Vertex vertex in vertices) vertex.Normal = default;
        for (int part = 0; part < PartCount; part++)
        {
            ReadOnlySpan<int> indices = GetIndices(part);
            for (int i = 0; i + 2 < indices.Length; i += 3)
            {
                ref Vertex a = ref vertices[indices[i]], b = ref vertices[indices[i + 1]], c = ref vertices[indices[i + 2]];
                Vector3 facing = Vector3.Cross(b.Position - a.Position, c.Position - a.Position);
                (a.Normal, b.Normal, c.Normal) = (a.Normal + facing, b.Normal + facing, c.Normal + facing);
            }
        }

        foreach (ref Vertex vertex in vertices) vertex.Normal = vertex.Normal.Normalized();
    }

    /// <summary>Shows a part of it to all cameras in this frame.</summary>
    public void Draw(Matrix4x4 objectToWorld, Material material, int layer = 0, int part = 0) =>
        Engine.Running?.Drawn.Show(new DrawnMesh(this, material) { ObjectToWorld = objectToWorld, Layer = layer, Part = part, IsOfScene = true });

    /// <summary>Takes normals along with points that a matrix moves. Their length is lost.</summary>
    internal static Matrix4x4 MoverOfNormals(in Matrix4x4 objectToWorld)
    {
        Vector3 x = new(objectToWorld.M11, objectToWorld.M12, objectToWorld.M13);
        Vector3 y = new(objectToWorld.M21, objectToWorld.M22, objectToWorld.M23);
        Vector3 z = new(objectToWorld.M31, objectToWorld.M32, objectToWorld.M33);
        (Vector3 a, Vector3 b, Vector3 c) = (Vector3.Cross(y, z), Vector3.Cross(z, x), Vector3.Cross(x, y));
        if (Vector3.Dot(x, a) < 0) (a, b, c) = (-a, -b, -c);
        return new Matrix4x4(a.X, a.Y, a.Z, 0, b.X, b.Y, b.Z, 0, c.X, c.Y, c.Z, 0, 0, 0, 0, 1);
    }

    /// <summary>Draws a part with the program in use, and uploads the mesh first where it changed.</summary>
    internal void DrawPart(GraphicsDevice device, int part)
    {
        if (_buffer?.Device != device)
        {
            _buffer?.Dispose();
            (_buffer, _uploadedVersion) = (new VertexBuffer(device), -1);
        }

        if (_uploadedVersion != Version) Upload(_buffer);
        int first = 0;
        for (int i = 0; i < part; i++) first += GetIndices(i).Length;
        _buffer.Draw(first, GetIndices(part).Length);
    }

    protected override void WhenDestroyed()
    {
        _buffer?.Dispose();
        _buffer = null;
    }

    private void Upload(VertexBuffer buffer)
    {
        _uploadedVersion = Version;
        buffer.SetVertices(Vertices, IsDynamic);
        if (PartCount == 1)
        {
            buffer.SetIndices(GetIndices(), IsDynamic);
            return;
        }

        var all = new List<int>();
        for (int i = 0; i < PartCount; i++) all.AddRange(GetIndices(i));
        buffer.SetIndices(CollectionsMarshal.AsSpan(all), IsDynamic);
    }

    private void MarkChanged()
    {
        Version++;
        _measured = null;
    }

    /// <summary>Some keep vertices far away that nothing is drawn with, or only triangles of one point: those don't count.</summary>
    private Bounds Measure()
    {
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        for (int part = 0; part < PartCount; part++)
        {
            ReadOnlySpan<int> indices = GetIndices(part);
            for (int i = 0; i + 2 < indices.Length; i += 3)
            {
                (int a, int b, int c) = (indices[i], indices[i + 1], indices[i + 2]);
                if (a == b || b == c || a == c) continue;
                Take(_vertices[a].Position);
                Take(_vertices[b].Position);
                Take(_vertices[c].Position);
            }
        }

        return min.X <= max.X ? Bounds.FromCorners(min, max) : default;

        void Take(Vector3 corner) => (min, max) = (Vector3.Min(min, corner), Vector3.Max(max, corner));
    }
}

/// <summary>Which bones move a vertex, by their numbers, and how much each of them does. A share of 0 stands for no bone.</summary>
public readonly record struct BoneWeights(int A, int B, int C, int D, Vector4 Shares)
{
    /// <summary>The vertex goes along with one bone.</summary>
    public BoneWeights(int bone) : this(bone, 0, 0, 0, Vector4.UnitX)
    {
    }
}
