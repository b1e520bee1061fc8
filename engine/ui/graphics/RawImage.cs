using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>A texture, or a part of it.</summary>
public class RawImage : Graphic
{
    [Authored]
    public Texture? Texture { get => Read(field); set => Redraw(ref field, value); }

    /// <summary>What is shown, in shares of the texture. Beyond 0 and 1 it goes on as its wrap says.</summary>
    [Authored]
    public Rect UVRect { get => Read(field); set => Redraw(ref field, value); } = new(0, 0, 1, 1);

    protected internal override Texture? DrawnTexture => Texture;

    protected internal override void BuildMesh(GraphicMesh mesh) => ImageMesh.AddPart(mesh, UVRect, DrawnColour, Vector2.Zero, Vector2.One);
}
