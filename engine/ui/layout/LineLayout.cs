namespace Stage.UI;

/// <summary>
/// Children one after the other. They grow from their minimum towards their preferred size in equal proportion; what is left goes to
/// flexible ones by their share. A child that says nothing about its size keeps the one that it has.
/// </summary>
public abstract class LineLayout : LayoutGroup
{
    [Authored]
    public float Spacing
    {
        get => Read(field);
        set => Rearrange(ref field, value);
    }

    /// <summary>Makes every child flexible, so that they fill the width.</summary>
    [Authored]
    public bool ExpandsWidth
    {
        get => Read(field);
        set => Rearrange(ref field, value);
    }

    /// <summary>The same for the height.</summary>
    [Authored]
    public bool ExpandsHeight
    {
        get => Read(field);
        set => Rearrange(ref field, value);
    }
}
