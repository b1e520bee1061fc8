using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>Shows a mesh that moves with bones. One without bone weights goes along with its object.</summary>
public sealed class SkinnedMeshRenderer : Renderer
{
    /// <summary>The mesh as the bones hold it, in the world.</summary>
    private readonly Mesh _posed = new() { IsDynamic = true };

    private Matrix4x4[] _moves = [];
    private (Mesh? Mesh, int Version) _followed;

    [Authored]
    public Mesh? Mesh { get => Read(field) is { IsAlive: true } mesh ? mesh : null; set => Change(ref field, value); }

    /// <summary>In the order in which the mesh counts them. Where one is missing, its part goes along with the object.</summary>
    [Authored]
    public Transform?[] Bones { get => Read(field) ?? []; set => Change(ref field, value); } = [];

    /// <summary>The object whose space the bounds are in; none for the renderer's own.</summary>
    [Authored]
    public Transform? RootBone { get => Read(field); set => Change(ref field, value); }

    /// <summary>Whether the bounds follow the bones, so that it is found wherever these take it. Else they are those of the resting mesh.</summary>
    [Authored]
    public bool UpdatesOffScreen { get => Read(field); set => Change(ref field, value); }

    /// <summary>In the space of the root bone. The resting mesh's, unless they follow the bones.</summary>
    public override Bounds LocalBounds
    {
        get
        {
            if (Mesh is not { } mesh) return default;
            if (UpdatesOffScreen) return Around(Posed(mesh), Space.WorldToLocal);
            int root = Array.IndexOf(Bones, RootBone);
            return RootBone is not null && (uint)root < mesh.BoneRests.Length ? mesh.Bounds.Moved(mesh.BoneRests[root]) : mesh.Bounds;
        }
    }

    public override Bounds Bounds
    {
        get
        {
            if (Mesh is not { } mesh) return default;
            return UpdatesOffScreen ? Posed(mesh).Bounds : LocalBounds.Moved(Space.LocalToWorld);
        }
    }

    internal override int PartCount => Mesh?.PartCount ?? 0;

    private Transform Space => RootBone is { IsAlive: true } root ? root : Transform;

    /// <summary>By the name of its object; null where there is none.</summary>
    public Transform? FindBone(string name) => Array.Find(Bones, bone => bone is { IsAlive: true } && bone.Name == name);

    internal override void Draw(Painter painter, int part) => painter.Add(Posed(Mesh!), part, Matrix4x4.Identity);

    private protected override void WhenObjectRests()
    {
        base.WhenObjectRests();
        if (IsDying) _posed.DestroyNow();
    }

    /// <summary>The smallest box around all vertices, once a matrix has moved them.</summary>
    private static Bounds Around(Mesh mesh, in Matrix4x4 toSpace)
    {
        if (mesh.VertexCount == 0) return default;
        Vector3 min = new(float.PositiveInfinity), max = new(float.NegativeInfinity);
        foreach (ref readonly Vertex vertex in mesh.Vertices)
        {
            var point = Vector3.Transform(vertex.Position, toSpace);
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        }

        return Bounds.FromCorners(min, max);
    }

    /// <summary>Moves the vertices where a bone or the mesh has changed.</summary>
    private Mesh Posed(Mesh mesh)
    {
        bool isOther = _followed != (mesh, mesh.Version);
        if (!FollowBones(mesh) && !isOther) return _posed;
        if (isOther)
        {
            _followed = (mesh, mesh.Version);
            _posed.Clear();
            for (int part = 0; part < mesh.PartCount; part++) _posed.SetIndices(mesh.GetIndices(part), part);
        }

        ReadOnlySpan<Vertex> resting = mesh.Vertices;
        ReadOnlySpan<BoneWeights> weights = mesh.BoneWeights;
        Span<Vertex> moved = _posed.Rewrite(resting.Length);
        for (int i = 0; i < resting.Length; i++)
        {
            Matrix4x4 move = i < weights.Length ? Mix(weights[i]) : _moves[^1];
            moved[i] = resting[i];
            moved[i].Position = Vector3.Transform(resting[i].Position, move);
            moved[i].Normal = Vector3.TransformNormal(resting[i].Normal, move).Normalized();
        }

        return _posed;
    }

    /// <summary>Works out how each bone moves what belongs to it, and last how the object itself does. False where nothing has changed.</summary>
    private bool FollowBones(Mesh mesh)
    {
        ReadOnlySpan<Matrix4x4> rests = mesh.BoneRests;
        bool hasChanged = _moves.Length != rests.Length + 1;
        if (hasChanged) _moves = new Matrix4x4[rests.Length + 1];
        Matrix4x4 objectToWorld = Transform.LocalToWorld;
        Transform?[] bones = Bones;
        for (int i = 0; i <= rests.Length; i++)
        {
            Transform? bone = i < rests.Length && i < bones.Length ? bones[i] : null;
            Matrix4x4 move = bone is { IsAlive: true } ? rests[i] * bone.LocalToWorld : objectToWorld;
            hasChanged |= move != _moves[i];
            _moves[i] = move;
        }

        return hasChanged;
    }

    private Matrix4x4 Mix(in BoneWeights weights)
    {
        Vector4 shares = weights.Shares;
        if (shares.X == 1) return _moves[weights.A];
        Matrix4x4 mixed = _moves[weights.A] * shares.X + _moves[weights.B] * shares.Y;
        if (shares.Z != 0) mixed += _moves[weights.C] * shares.Z;
        if (shares.W != 0) mixed += _moves[weights.D] * shares.W;
        return mixed;
    }
}
