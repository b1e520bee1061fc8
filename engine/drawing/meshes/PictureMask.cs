using System.Numerics;

namespace Stage.Drawing;

/// <summary>A picture fades all that lies in it by its own opacity. Canvases set it up before a frame is drawn.</summary>
internal sealed class PictureMask
{
    /// <summary>How many can lie in each other. A shader has room for no more.</summary>
    public const int MostLevels = 2;

    public Texture Texture { get; set; } = Texture.White;

    public PictureParts Parts { get; set; }

    /// <summary>Takes points of the masked mesh into the space of the mask.</summary>
    public Matrix4x4 MeshToMask { get; set; }

    /// <summary>The mask that this one lies in.</summary>
    public PictureMask? Outer { get; set; }

    public int Level => Outer is null ? 1 : Outer.Level + 1;
}

/// <summary>
/// The place of a picture in its rectangle and in its texture: nine parts between four lines on each axis. The parts at the edges have no
/// size where the picture has no border.
/// </summary>
internal readonly record struct PictureParts(Vector4 X, Vector4 Y, Vector4 U, Vector4 V)
{
    /// <summary>A picture without a border.</summary>
    public PictureParts(Rect area, Rect uv)
        : this(Ends(area.X, area.Width), Ends(area.Y, area.Height), Ends(uv.X, uv.Width), Ends(uv.Y, uv.Height))
    {
    }

    private static Vector4 Ends(float start, float length) => new(start, start, start + length, start + length);
}
