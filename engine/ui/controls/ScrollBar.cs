using System;

namespace Stage.UI;

/// <summary>Shows which part of something is seen, and moves it.</summary>
public class ScrollBar : Control, IPotentialDragHandler, IDragHandler
{
    private float _value, _size = 0.2f;

    /// <summary>How far from the beginning of the handle it was taken.</summary>
    private float _grip;

    /// <summary>0 at the origin, 1 at the other end.</summary>
    [Authored]
    public float Value
    {
        get => Read(_value);
        set
        {
            float before = Value;
            SetSilently(value);
            Announce(OnChange, before, Value);
        }
    }

    /// <summary>How much is seen, as a share of everything.</summary>
    [Authored]
    public float Size
    {
        get => Read(_size);
        set
        {
            if (Change(ref _size, Math.Clamp(value, 0, 1))) ShowValue();
        }
    }

    /// <summary>The end where the value is 0.</summary>
    [Authored]
    public Edge Origin
    {
        get => Read(field);
        set
        {
            if (Change(ref field, value)) ShowValue();
        }
    }

    /// <summary>Moves inside of its parent.</summary>
    [Authored]
    public RectTransform? HandleRect { get; set; }

    [Authored]
    public SceneEvent<float> OnChange { get; set; } = new();

    private RectTransform Area => HandleRect?.Parent as RectTransform ?? RectTransform;

    private float HandleStart => Value * (1 - Size);

    /// <summary>Changes the value without an event.</summary>
    public void SetSilently(float value)
    {
        if (Change(ref _value, Math.Clamp(value, 0, 1))) ShowValue();
    }

    /// <summary>Takes the handle, or brings its middle to the pointer.</summary>
    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        float place = new Track(Origin).Find(Area, data) - HandleStart;
        _grip = place >= 0 && place <= Size ? place : Size / 2;
        OnDrag(data);
    }

    public virtual void OnPotentialDrag(PointerData data) => data.HasThreshold = false;

    public virtual void OnDrag(PointerData data)
    {
        if (IsInteractable && Size < 1) Value = (new Track(Origin).Find(Area, data) - _grip) / (1 - Size);
    }

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        ShowValue();
    }

    private void ShowValue()
    {
        if (SceneObject.IsLive) new Track(Origin).Place(HandleRect, HandleStart, HandleStart + Size);
    }
}
