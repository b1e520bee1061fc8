using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>A sprite, or a plain rectangle where it has none.</summary>
public class Image : Graphic
{
    [Authored]
    public Sprite? Sprite
    {
        get => Read(field);
        set => Redraw(ref field, value);
    }

    [Authored]
    public ImageStyle Style
    {
        get => Read(field);
        set => Redraw(ref field, value);
    }

    /// <summary>0 to 1, for the filled styles.</summary>
    [Authored]
    public float FillAmount
    {
        get => Read(field);
        set => Redraw(ref field, float.Clamp(value, 0, 1));
    } = 1;

    /// <summary>The edge where filling begins; for a circle, its middle.</summary>
    [Authored]
    public Edge FillStart
    {
        get => Read(field);
        set => Redraw(ref field, value);
    }

    [Authored]
    public bool FillsClockwise
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = true;

    protected internal override Texture? DrawnTexture => Sprite?.Texture;

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        Rect part = ImageMesh.PartOf(Sprite);
        switch (Style)
        {
            case ImageStyle.Sliced when Sprite is { } sprite: ImageMesh.AddSliced(mesh, sprite, part, Colour); break;
            case ImageStyle.FilledLine: ImageMesh.AddFilledLine(mesh, part, Colour, FillStart, FillAmount); break;
            case ImageStyle.FilledCircle: ImageMesh.AddFilledCircle(mesh, part, Colour, FillStart, FillAmount, FillsClockwise); break;
            default: ImageMesh.AddPart(mesh, part, Colour, Vector2.Zero, Vector2.One); break;
        }
    }
}
