using System.Collections.Generic;

namespace Stage.UI;

/// <summary>A control with a value that players and code change.</summary>
public abstract class ValueControl<T> : Control
{
    private T _value = default!;

    [Authored]
    public T Value { get => Read(Limit(_value))!; set => Adjust(ref _value, value); }

    /// <summary>Raised with each other value, except while the control is still being made from data.</summary>
    [Authored]
    public SceneEvent<T> OnChange { get; set; } = new();

    /// <summary>Changes the value without an event.</summary>
    public void SetSilently(T value)
    {
        if (Change(ref _value, value)) ShowValue();
    }

    /// <summary>The nearest value that the control allows now. It keeps the value that was set: its limits may change later.</summary>
    protected virtual T Limit(T value) => value;

    /// <summary>Brings what the player sees up to date.</summary>
    protected abstract void Show(T value);

    protected void ShowValue()
    {
        if (SceneObject.IsLive) Show(Value);
    }

    /// <summary>Writes a property that shows in the control. If it changes the value too, listeners are told.</summary>
    protected void Adjust<TProperty>(ref TProperty field, TProperty value)
    {
        T before = Value;
        if (!Change(ref field, value)) return;
        ShowValue();
        if (SceneObject.IsLive && Value is var now && !EqualityComparer<T>.Default.Equals(before, now)) OnChange.RaiseNews(now);
    }

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        ShowValue();
    }
}
