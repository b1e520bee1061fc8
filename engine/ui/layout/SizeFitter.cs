namespace Stage.UI;

/// <summary>Which size an object takes for itself.</summary>
public enum SizeFit
{
    /// <summary>It keeps the one that it has.</summary>
    None,
    Min,
    Preferred,
}

/// <summary>Makes its object as large as what is on it wants to be.</summary>
public sealed class SizeFitter : LayoutComponent, ILayoutController
{
    [Authored]
    public SizeFit Width
    {
        get => Read(field);
        set => Rearrange(ref field, value);
    }

    [Authored]
    public SizeFit Height
    {
        get => Read(field);
        set => Rearrange(ref field, value);
    }

    public void SetLayoutHorizontal()
    {
    }

    public void SetLayoutVertical()
    {
    }
}
