using System.Collections.Generic;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>How a picture hangs on the bone of its slot.</summary>
[Authored]
public sealed class AttachmentPlan
{
    /// <summary>The picture of the attachment's own name without this.</summary>
    public string? Region;

    /// <summary>Where the middle of the picture is.</summary>
    public Vector2 At;

    public float Rotation;
    public Vector2 Scale = Vector2.One;

    /// <summary>The corners of a mesh on the picture; without any it is the whole picture.</summary>
    [Authored]
    public List<MeshPoint> Points = [];

    /// <summary>Three points for each triangle.</summary>
    public List<int> Triangles = [];
}

/// <summary>A corner of a mesh, in pixels of its picture, and the bones that move it. Without any it stays with its slot.</summary>
public readonly struct MeshPoint(float x, float y, Dictionary<string, float>? bones = null)
{
    public Vector2 Place { get; } = new(x, y);

    /// <summary>How much each counts.</summary>
    public Dictionary<string, float>? Bones { get; } = bones;
}
