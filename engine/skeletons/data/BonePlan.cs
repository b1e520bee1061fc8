using System.Numerics;

namespace Stage.Skeletons;

/// <summary>A bone as it stands where nothing moves it, in the space of the bone above.</summary>
[Authored]
public sealed class BonePlan
{
    /// <summary>None for a bone that hangs on nothing.</summary>
    public string? Parent;

    /// <summary>In pixels, as everything in a skeleton.</summary>
    public Vector2 At;

    public float Rotation;
    public Vector2 Scale = Vector2.One;
}
