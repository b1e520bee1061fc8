namespace Stage.UI;

/// <summary>A component that takes part in the layout: each change of it lays out again.</summary>
public abstract class LayoutComponent : UIElement
{
    /// <summary>Asks for a new layout. Other objects can ask for it with a message of this name.</summary>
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
