using Stage.Input;

namespace Stage.UI;

/// <summary>Something that is on or off, and changes with each click.</summary>
public class Toggle : Control, IClickHandler
{
    private bool _value;

    [Authored]
    public bool Value
    {
        get => Read(_value);
        set
        {
            bool before = Value;
            SetSilently(value);
            Announce(OnChange, before, Value);
        }
    }

    /// <summary>Only seen while it is on.</summary>
    [Authored]
    public Graphic? Checkmark
    {
        get => Read(field);
        set
        {
            if (Change(ref field, value)) ShowValue();
        }
    }

    [Authored]
    public SceneEvent<bool> OnChange { get; set; } = new();

    /// <summary>Changes the value without an event.</summary>
    public void SetSilently(bool value)
    {
        if (Change(ref _value, value)) ShowValue();
    }

    public virtual void OnPointerClick(PointerData data)
    {
        if (IsInteractable && data.Button == MouseButton.Left) Value = !Value;
    }

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        ShowValue();
    }

    private void ShowValue()
    {
        if (SceneObject.IsLive && Checkmark != null) Checkmark.Enabled = Value;
    }
}
