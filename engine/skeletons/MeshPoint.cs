using System.Collections.Generic;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>A corner of a mesh that bends with several bones.</summary>
[Authored]
public sealed class MeshPoint
{
    /// <summary>In the space of the skeleton, in its setup pose.</summary>
    public Vector2 At;

    /// <summary>The place in the region, from (0, 0) to (1, 1).</summary>
    public Vector2 UV;

    /// <summary>How much each bone moves it. Without any, the bone of the slot does.</summary>
    public Dictionary<string, float> Weights = [];

    /// <summary>The point in the space of each bone that moves it.</summary>
    internal (int Bone, Vector2 Place, float Weight)[] Moved { get; set; } = [];
}
