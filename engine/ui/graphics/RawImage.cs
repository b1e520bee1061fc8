using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>A texture, or a part of it.</summary>
public class RawImage : Graphic
{
    [Authored]
    public Texture? Texture { get => Read(field); set => Redraw(ref field, value); }

    /// <summary>The shown part, in shares of the texture. Beyond 0 and 1 the texture goes on as its wrap says.</summary>
    [Authored]
    public Rect UVRect { get => Read(field); set => Redraw(ref field, value); } = new(0, 0, 1, 1);

    [Authored]
    public ImageFit Fit { get => Read(field); set => Redraw(ref field, value); }

    /// <summary>Which point of the texture <see cref="ImageFit.Cover"/> keeps longest, in shares of it.</summary>
    [Authored]
    public Vector2 Focus { get => Read(field); set => Redraw(ref field, value); } = ImageMesh.Middle;

    protected internal override Texture? DrawnTexture => Texture;

    internal override PictureParts? Parts
    {
        get
        {
            (Rect area, Rect uv) = (Mesh.Rect, UVRect);
            if (Texture is { IsAlive: true } texture)
                ImageMesh.Fit(Fit, uv.Size * new Vector2(texture.Width, texture.Height), Focus, ref area, ref uv);
            return new PictureParts(area, uv);
        }
    }

    protected internal override void BuildMesh(GraphicMesh mesh) => ImageMesh.Add(mesh, Parts!.Value, DrawnColour);
}
