namespace Stage.UI;

/// <summary>Places the children of its object, the active ones in their order.</summary>
public abstract class LayoutGroup : LayoutComponent, ILayoutElement, ILayoutController
{
    [Authored]
    public Insets Padding
    {
        get => Read(field);
        set => Rearrange(ref field, value);
    }

    [Authored]
    public ChildAlignment Alignment
    {
        get => Read(field);
        set => Rearrange(ref field, value);
    }

    public virtual void Measure(Axis axis)
    {
    }

    public float MinSize(Axis axis) => 0;

    public float PreferredSize(Axis axis) => 0;

    public float FlexibleSize(Axis axis) => -1;

    public void SetLayoutHorizontal()
    {
    }

    public void SetLayoutVertical()
    {
    }
}
