using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>A corner of a graphic, in the space of its rectangle.</summary>
public struct GraphicVertex(Vector3 position, Colour32 colour, Vector2 uv)
{
    public Vector3 Position = position;
    public Colour32 Colour = colour;

    /// <summary>The place in the texture.</summary>
    public Vector2 UV = uv;

    /// <summary>For materials that want to know more.</summary>
    public Vector2 UV2;

    /// <summary>The page that holds the letter; none for the texture of the graphic.</summary>
    internal Texture? Page;
}
