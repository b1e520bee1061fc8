using Stage.Input;

namespace Stage.UI;

/// <summary>Something that is on or off, and changes with each click.</summary>
public class Toggle : ValueControl<bool>, IClickHandler
{
    /// <summary>Only seen while the toggle is on.</summary>
    [Authored]
    public Graphic? Checkmark { get => Read(field); set => Adjust(ref field, value); }

    public virtual void OnPointerClick(PointerData data)
    {
        if (IsInteractable && data.Button == MouseButton.Left) Value = !Value;
    }

    protected override void Show(bool value)
    {
        if (Checkmark != null) Checkmark.Enabled = value;
    }
}
