using System;

namespace Stage.UI;

/// <summary>Shows which part of something is seen, and moves it. Its value is 0 at the origin, 1 at the other end.</summary>
public class ScrollBar : ValueControl<float>, IPotentialDragHandler, IDragHandler
{
    /// <summary>How far from the beginning of the handle it was taken.</summary>
    private float _grip;

    /// <summary>How much is seen, as a share of everything.</summary>
    [Authored]
    public float Size { get => Read(field); set => Adjust(ref field, Math.Clamp(value, 0, 1)); } = 0.2f;

    /// <summary>The end where the value is 0.</summary>
    [Authored]
    public Edge Origin { get => Read(field); set => Adjust(ref field, value); }

    /// <summary>Moves inside of its parent.</summary>
    [Authored]
    public RectTransform? HandleRect { get; set; }

    private RectTransform Area => HandleRect?.Parent as RectTransform ?? RectTransform;

    private float HandleStart => Value * (1 - Size);

    /// <summary>Takes the handle, or brings its middle to the pointer.</summary>
    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        float pressed = new Track(Origin).Find(Area, data) - HandleStart;
        _grip = pressed >= 0 && pressed <= Size ? pressed : Size / 2;
        OnDrag(data);
    }

    public virtual void OnPotentialDrag(PointerData data) => data.HasThreshold = false;

    public virtual void OnDrag(PointerData data)
    {
        if (IsInteractable && Size < 1) Value = (new Track(Origin).Find(Area, data) - _grip) / (1 - Size);
    }

    protected override float Limit(float value) => Math.Clamp(value, 0, 1);

    protected override void Show(float value) => new Track(Origin).Fit(HandleRect, HandleStart, HandleStart + Size);
}
