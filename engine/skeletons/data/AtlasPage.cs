using System.Collections.Generic;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>A texture that holds pictures of a skeleton. It may come later than the skeleton: its material has none until then.</summary>
[Authored]
public sealed class AtlasPage
{
    public Drawing.Material? Material;

    /// <summary>Of the texture, in pixels.</summary>
    public Vector2 Size;

    /// <summary>Where its pictures are, in pixels from the lower left corner.</summary>
    public Dictionary<string, Rect> Regions = [];
}
