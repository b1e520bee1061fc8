using Stage.Drawing;

namespace Stage.UI;

/// <summary>A sprite, or a plain rectangle where it has none.</summary>
public class Image : Graphic
{
    [Authored]
    public Sprite? Sprite { get => Read(field); set => Redraw(ref field, value); }

    [Authored]
    public ImageStyle Style { get => Read(field); set => Redraw(ref field, value); }

    /// <summary>Units of the canvas for a pixel of a sliced sprite's border: the same corners can be small or large.</summary>
    [Authored]
    public float BorderScale { get => Read(field); set => Redraw(ref field, value); } = 1;

    /// <summary>For all styles but the sliced one, which fills any rectangle.</summary>
    [Authored]
    public ImageFit Fit { get => Read(field); set => Redraw(ref field, value); }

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

    /// <summary>A filled circle isn't made of parts.</summary>
    internal override PictureParts? Parts
    {
        get
        {
            (Rect area, Rect uv) = Arrange();
            return Style switch
            {
                ImageStyle.Sliced when DrawnSprite is { Texture: not null } sprite => ImageMesh.Slice(area, uv, sprite, BorderScale),
                ImageStyle.FilledLine => ImageMesh.Fill(area, uv, FillStart, FillAmount),
                ImageStyle.FilledCircle => null,
                _ => new PictureParts(area, uv),
            };
        }
    }

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        if (Parts is { } parts)
        {
            ImageMesh.Add(mesh, parts, DrawnColour);
            return;
        }

        (Rect area, Rect uv) = Arrange();
        ImageMesh.AddFilledCircle(mesh, area, uv, DrawnColour, FillStart, FillAmount, FillsClockwise);
    }

    /// <summary>The place of the whole picture, on the rectangle and in its texture.</summary>
    private (Rect Area, Rect UV) Arrange()
    {
        (Rect area, Rect uv) = (Mesh.Rect, new Rect(0, 0, 1, 1));
        if (DrawnSprite is not { Texture: not null } sprite) return (area, uv);
        uv = sprite.UV;
        if (Style != ImageStyle.Sliced) ImageMesh.Fit(Fit, sprite.Rect.Size, ImageMesh.Middle, ref area, ref uv);
        return (area, uv);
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

/// <summary>How a picture of other proportions fills a rectangle.</summary>
public enum ImageFit
{
    Stretch = 0,
    /// <summary>All of it is seen, with room left at two sides.</summary>
    Contain = 1,
    /// <summary>The picture fills the rectangle; what sticks out is cut off alike at both ends.</summary>
    Cover = 2,
}
