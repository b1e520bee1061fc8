namespace Stage.UI;

/// <summary>Something that is on or off, and changes with each click.</summary>
public class Toggle : Control, IClickHandler
{
    [Authored]
    public bool Value
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>Only seen while it is on.</summary>
    [Authored]
    public Graphic? Checkmark { get; set; }

    [Authored]
    public SceneEvent<bool> OnChange { get; set; } = new();

    /// <summary>Changes the value without an event.</summary>
    public void SetSilently(bool value)
    {
    }

    public virtual void OnPointerClick(PointerData data)
    {
    }
}
