namespace Stage.UI;

/// <summary>A component that takes part in the layout: each change of it lays out again.</summary>
public abstract class LayoutComponent : UIElement
{
    /// <summary>Also answers the message of that name, with which others ask for a new layout.</summary>
    protected void SetDirty()
    {
        if (IsOn) Layout.MarkDirty(RectTransform);
    }

    private protected void Rearrange<T>(ref T field, T value)
    {
        if (Change(ref field, value)) SetDirty();
    }

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        SetDirty();
    }

    private protected override void SwitchOff()
    {
        Layout.MarkDirty(RectTransform);
        base.SwitchOff();
    }
}
