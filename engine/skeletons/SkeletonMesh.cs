/*
 * Turns the attachments that a skeleton shows into one mesh, from back to front. Build rewrites
 * the vertices each time, because bones and colours may have moved, but triangles and parts are
 * made again only when the list of attachments and materials differs from the one before. It
 * gathers that list in _shown, IsBuilt compares it with _built, and Connect takes it over. Callers
 * read HasOtherMaterials and Materials right after Build, since the next build sets the flag anew.
 */
using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;
using Stage.Drawing;

namespace Stage.Skeletons;

/// <summary>The mesh of a character: its slots from back to front, with a part for each run of slots that share a material.</summary>
internal sealed class SkeletonMesh
{
    private static readonly Vector3 _facing = -Vector3.UnitZ;

    private readonly List<(Attachment Attachment, Material? Material)> _shown = [];
    private readonly List<(Attachment Attachment, Material? Material)> _built = [];
    private readonly List<int> _indices = [];

    public Mesh Mesh { get; } = new() { IsDynamic = true };

    /// <summary>The material of each part.</summary>
    public List<Material?> Materials { get; } = [];

    /// <summary>Whether the latest build has changed them. Otherwise the renderer keeps what was made its own.</summary>
    public bool HasOtherMaterials { get; private set; }

    public void Build(Skeleton skeleton, Dictionary<Material, Material> replacements, Renderer renderer)
    {
        _shown.Clear();
        int count = 0;
        foreach (int index in skeleton.Order)
        {
            // The second loop must skip exactly the same slots: it reads _shown by a running
            // count, and there is only room for the vertices counted here.
            if (skeleton.Slots[index].Attachment is not { Region: { } region } attachment) continue;
            Material? material = region.Page?.Material;
            // A replacement that was destroyed doesn't count; the page's own material is kept.
            if (material is not null && replacements.TryGetValue(material, out Material? replacement) && replacement.IsAlive) material = replacement;
            _shown.Add((attachment, material));
            count += attachment.UVs.Length;
        }

        Mesh.PixelsPerUnit = skeleton.Data.PixelsPerUnit;
        Span<Vertex> vertices = Mesh.Rewrite(count);
        ReadOnlySpan<Matrix3x2> bones = skeleton.BoneMatrices;
        (int shown, Material? latest, bool hasTexture) = (0, null, false);
        foreach (int index in skeleton.Order)
        {
            Slot slot = skeleton.Slots[index];
            if (slot.Attachment is not { Region: not null } attachment) continue;
            Material? material = _shown[shown++].Material;
            // Asks the renderer once for each run of a material instead of for each slot. A first
            // run without material equals the initial null, for which hasTexture is already false.
            if (!ReferenceEquals(material, latest))
            {
                latest = material;
                hasTexture = material is not null && renderer.DrawnFor(material).MainTexture is not null;
            }

            // Parts without a texture aren't seen: until it is loaded, they would be plain white.
            Colour32 colour = hasTexture ? slot.Colour : Colour.Clear;
            Matrix3x2 bone = bones[slot.Data.BoneIndex];
            for (int i = 0; i < attachment.UVs.Length; i++)
            {
                ref Vertex vertex = ref vertices[i];
                vertex.Position = new Vector3(attachment.PlaceOf(i, bones, bone), 0);
                (vertex.UV, vertex.Colour, vertex.Normal) = (attachment.UVs[i], colour, _facing);
            }

            vertices = vertices[attachment.UVs.Length..];
        }

        HasOtherMaterials = false;
        if (!IsBuilt()) Connect();
    }

    private bool IsBuilt()
    {
        if (_shown.Count != _built.Count) return false;
        for (int i = 0; i < _shown.Count; i++)
        {
            if (_shown[i].Attachment != _built[i].Attachment || !ReferenceEquals(_shown[i].Material, _built[i].Material)) return false;
        }

        return true;
    }

    /// <summary>Makes triangles and parts for what is shown now.</summary>
    private void Connect()
    {
        _built.Clear();
        _built.AddRange(_shown);
        int part = 0, first = 0;
        for (int i = 0; i < _built.Count; i++)
        {
            (Attachment attachment, Material? material) = _built[i];
            // Corners count from the start of their own attachment. Behind a quad with 4 vertices,
            // 0, 1, 2 become 4, 5, 6.
            foreach (int corner in attachment.Triangles) _indices.Add(first + corner);
            first += attachment.UVs.Length;
            // A part ends where the material changes or the list does. Materials A, A, B, A give
            // three parts: joining both runs of A would break the order from back to front.
            if (i + 1 < _built.Count && ReferenceEquals(_built[i + 1].Material, material)) continue;
            Mesh.SetIndices(CollectionsMarshal.AsSpan(_indices), part);
            _indices.Clear();
            HasOtherMaterials |= part == Materials.Count || !ReferenceEquals(Materials[part], material);
            if (part == Materials.Count) Materials.Add(material);
            else Materials[part] = material;
            part++;
        }

        // Parts left over from a build that had more of them would otherwise keep their old
        // triangles.
        for (int i = part; i < Mesh.PartCount; i++) Mesh.SetIndices([], i);
        HasOtherMaterials |= part < Materials.Count;
        Materials.RemoveRange(part, Materials.Count - part);
    }
}
