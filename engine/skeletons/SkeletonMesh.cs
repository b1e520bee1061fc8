using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Drawing;

namespace Stage.Skeletons;

/// <summary>Draws a skeleton into one mesh. What follows each other from the same atlas page is one part of it.</summary>
internal sealed class SkeletonMesh
{
    private readonly Mesh _mesh = new() { IsDynamic = true };
    private readonly List<(Attachment Attachment, int Slot)> _shown = [];

    /// <summary>The part that each shown attachment is in.</summary>
    private readonly List<int> _parts = [];

    /// <summary>The pages of the parts.</summary>
    private readonly List<AtlasPage> _pages = [];

    private int[] _indices = [];
    private Material?[] _materials = [];

    public void Build(Skeleton skeleton, Dictionary<Material, Material> replacements, SceneObject owner)
    {
        if (HasOtherAttachments(skeleton)) LayOut();
        SetMaterials(replacements, owner);
        Fill(skeleton);
        if (owner.Get<MeshFilter>() is { } filter) filter.Mesh = _mesh;
    }

    public void Destroy() => _mesh.DestroyNow();

    /// <summary>Takes down what is to be seen; false where it is the same as before.</summary>
    private bool HasOtherAttachments(Skeleton skeleton)
    {
        int count = 0;
        bool isOther = false;
        foreach (int slot in skeleton.Pose.Order)
        {
            if (skeleton.WornIn(slot) is not { } attachment) continue;
            if (count == _shown.Count) _shown.Add(default);
            isOther |= _shown[count] != (attachment, slot);
            _shown[count++] = (attachment, slot);
        }

        if (count == _shown.Count) return isOther;
        _shown.RemoveRange(count, _shown.Count - count);
        return true;
    }

    /// <summary>What stays the same while only bones move.</summary>
    private void LayOut()
    {
        int vertexCount = 0, triangleCorners = 0;
        foreach ((Attachment attachment, _) in _shown)
        {
            vertexCount += attachment.UVs.Length;
            triangleCorners += attachment.Triangles.Length;
        }

        Span<Vertex> vertices = _mesh.Rewrite(vertexCount);
        if (_indices.Length < triangleCorners) _indices = new int[triangleCorners];
        int partsBefore = _pages.Count, vertex = 0, from = 0, to = 0;
        _pages.Clear();
        _parts.Clear();
        foreach ((Attachment attachment, _) in _shown)
        {
            if (_pages.Count == 0 || _pages[^1] != attachment.Page)
            {
                EndPart();
                _pages.Add(attachment.Page);
            }

            _parts.Add(_pages.Count - 1);
            foreach (int corner in attachment.Triangles) _indices[to++] = vertex + corner;
            foreach (Vector2 uv in attachment.UVs) vertices[vertex++] = new Vertex(default, default, uv) { Normal = -Vector3.UnitZ };
        }

        EndPart();
        for (int part = _pages.Count; part < partsBefore; part++) _mesh.SetIndices([], part);

        void EndPart()
        {
            if (_pages.Count > 0) _mesh.SetIndices(_indices.AsSpan(from, to - from), _pages.Count - 1);
            from = to;
        }
    }

    private void SetMaterials(Dictionary<Material, Material> replacements, SceneObject owner)
    {
        bool areOthers = _materials.Length != _pages.Count;
        if (areOthers) _materials = new Material?[_pages.Count];
        for (int i = 0; i < _materials.Length; i++)
        {
            Material? material = _pages[i].Material;
            if (material is not null && replacements.TryGetValue(material, out Material? other) && other.IsAlive) material = other;
            areOthers |= !ReferenceEquals(_materials[i], material);
            _materials[i] = material;
        }

        if (areOthers && owner.Get<MeshRenderer>() is { } renderer) renderer.SharedMaterials = _materials;
    }

    private void Fill(Skeleton skeleton)
    {
        Span<Vertex> vertices = _mesh.Rewrite(_mesh.VertexCount);
        Matrix3x2[] bones = skeleton.Places;
        int part = -1;
        bool hasTexture = false;
        for (int i = 0; i < _shown.Count; i++)
        {
            (Attachment attachment, int slot) = _shown[i];
            if (_parts[i] != part) hasTexture = _materials[part = _parts[i]] is { MainTexture: not null };

            // A page whose texture is still on its way would show as plain white pieces.
            Colour32 colour = hasTexture ? skeleton.Pose.ColourOf(slot) : Colour.Clear;
            Span<Vertex> own = vertices[..attachment.UVs.Length];
            vertices = vertices[own.Length..];
            Vector2[] points = attachment.Points;
            if (attachment.Pulls.Length == 0)
            {
                Matrix3x2 bone = bones[attachment.Bone];
                for (int j = 0; j < own.Length; j++) Set(ref own[j], Vector2.Transform(points[j], bone), colour);
                continue;
            }

            Attachment.Pull[] pulls = attachment.Pulls;
            for (int j = 0; j < pulls.Length;)
            {
                int point = pulls[j].Point;
                Vector2 place = default;
                for (; j < pulls.Length && pulls[j].Point == point; j++) place += Vector2.Transform(points[j], bones[pulls[j].Bone]) * pulls[j].Weight;
                Set(ref own[point], place, colour);
            }
        }
    }

    private static void Set(ref Vertex vertex, Vector2 place, Colour32 colour) =>
        (vertex.Position, vertex.Colour) = (new Vector3(place, 0), colour);
}
