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
}
