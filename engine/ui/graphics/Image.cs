using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>A sprite, or a plain rectangle where it has none.</summary>
public class Image : Graphic
{
    [Authored]
    public Sprite? Sprite { get => Read(field); set => Redraw(ref field, value); }

    [Authored]
    public ImageStyle Style { get => Read(field); set => Redraw(ref field, value); }

    /// <summary>0 to 1, for the filled styles.</summary>
    [Authored]
    public float FillAmount { get => Read(field); set => Redraw(ref field, float.Clamp(value, 0, 1)); } = 1;

    /// <summary>The edge where filling begins; for a circle, its middle.</summary>
    [Authored]
    public Edge FillStart { get => Read(field); set => Redraw(ref field, value); }

    [Authored]
    public bool FillsClockwise { get => Read(field); set => Redraw(ref field, value); } = true;

    /// <summary>Shown in place of the sprite while a control is in the state that wants it.</summary>
    internal Sprite? StateSprite { get => Read(field); set => Redraw(ref field, value); }

    protected internal override Texture? DrawnTexture => DrawnSprite?.Texture;

    private Sprite? DrawnSprite => StateSprite ?? Sprite;

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        Rect part = ImageMesh.PartOf(DrawnSprite);
        switch (Style)
        {
            case ImageStyle.Sliced when DrawnSprite is { } sprite: ImageMesh.AddSliced(mesh, sprite, part, DrawnColour); break;
            case ImageStyle.FilledLine: ImageMesh.AddFilledLine(mesh, part, DrawnColour, FillStart, FillAmount); break;
            case ImageStyle.FilledCircle: ImageMesh.AddFilledCircle(mesh, part, DrawnColour, FillStart, FillAmount, FillsClockwise); break;
            default: ImageMesh.AddPart(mesh, part, DrawnColour, Vector2.Zero, Vector2.One); break;
        }
    }
}

/// <summary>How a sprite fills the rectangle of an image.</summary>
public enum ImageStyle
{
    /// <summary>Stretched.</summary>
    Plain = 0,
    /// <summary>The borders keep their size, and only what lies between them is stretched.</summary>
    Sliced = 1,
    /// <summary>A part of it, growing along a line.</summary>
    FilledLine = 2,
    /// <summary>A part of it, growing around the centre.</summary>
    FilledCircle = 3,
}
