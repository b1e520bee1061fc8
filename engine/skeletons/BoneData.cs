using System.Numerics;

namespace Stage.Skeletons;

/// <summary>A bone in the setup pose, relative to its parent. Angles are degrees, counterclockwise.</summary>
[Authored]
public sealed class BoneData
{
    public string Name = "";

    /// <summary>A bone that stands before this one in the list.</summary>
    public string? Parent;

    public Vector2 Position;
    public float Rotation;
    public Vector2 Scale = Vector2.One;

    internal int ParentIndex { get; set; } = -1;
}
