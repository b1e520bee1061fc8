namespace Stage.UI;

/// <summary>Says in numbers how much room its object needs; they beat what the object would say itself. -1 says nothing.</summary>
public sealed class LayoutElement : LayoutComponent, ILayoutElement
{
    [Authored]
    public float MinWidth { get => Read(field); set => Rearrange(ref field, value); } = -1;

    [Authored]
    public float MinHeight { get => Read(field); set => Rearrange(ref field, value); } = -1;

    [Authored]
    public float PreferredWidth { get => Read(field); set => Rearrange(ref field, value); } = -1;

    [Authored]
    public float PreferredHeight { get => Read(field); set => Rearrange(ref field, value); } = -1;

    /// <summary>The object's share of the room that is left over.</summary>
    [Authored]
    public float FlexibleWidth { get => Read(field); set => Rearrange(ref field, value); } = -1;

    /// <inheritdoc cref="FlexibleWidth"/>
    [Authored]
    public float FlexibleHeight { get => Read(field); set => Rearrange(ref field, value); } = -1;

    /// <summary>Groups leave the object where it is, and make no room for it.</summary>
    [Authored]
    public bool IgnoresLayout
    {
        get => Read(field);
        set
        {
            Rearrange(ref field, value);
            TellGroup();
        }
    }

    internal static bool IsIgnored(Transform at) => at.SceneObject.Get<LayoutElement>() is { Enabled: true, IgnoresLayout: true };

    int ILayoutElement.LayoutPriority => 1;

    void ILayoutElement.Measure(Axis axis)
    {
    }

    float ILayoutElement.MinSize(Axis axis) => axis == Axis.Horizontal ? MinWidth : MinHeight;

    float ILayoutElement.PreferredSize(Axis axis) => axis == Axis.Horizontal ? PreferredWidth : PreferredHeight;

    float ILayoutElement.FlexibleSize(Axis axis) => axis == Axis.Horizontal ? FlexibleWidth : FlexibleHeight;

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        TellGroup();
    }

    /// <summary>Asks the group above for a new layout: it doesn't hear of an element that it passes over.</summary>
    private void TellGroup()
    {
        if (IsOn && IgnoresLayout && RectTransform.Parent is RectTransform group) Layout.MarkDirty(group);
    }
}
