using System.Numerics;
using Stage.Drawing;

namespace Stage.Skeletons;

/// <summary>A picture that holds parts of a character. Its material may get its texture later.</summary>
[Authored]
public sealed class AtlasPage
{
    public Material? Material;

    /// <summary>In pixels, as the regions are measured.</summary>
    public Vector2 Size;
}
