using System;

namespace Stage.UI;

/// <summary>A number that is chosen by dragging. Its value is always inside of the range.</summary>
public class Slider : ValueControl<float>, IPotentialDragHandler, IDragHandler
{
    /// <summary>How far from the middle of the handle it was taken.</summary>
    private float _grip;

    [Authored]
    public float Min { get => Read(field); set => Adjust(ref field, value); }

    [Authored]
    public float Max { get => Read(field); set => Adjust(ref field, value); } = 1;

    [Authored]
    public bool WholeNumbers { get => Read(field); set => Adjust(ref field, value); }

    /// <summary>0 at the minimum, 1 at the maximum. A float can't hold the length of the widest range.</summary>
    public float NormalizedValue
    {
        get => Max > Min ? (float)(((double)Value - Min) / ((double)Max - Min)) : 0;
        set => Value = (float)(Min + Math.Clamp(value, 0, 1) * ((double)Max - Min));
    }

    /// <summary>The end where the minimum is.</summary>
    [Authored]
    public Edge Origin { get => Read(field); set => Adjust(ref field, value); }

    /// <summary>Reaches from the origin to the value, inside of its parent.</summary>
    [Authored]
    public RectTransform? FillRect { get; set; }

    /// <summary>Lies at the value, inside of its parent.</summary>
    [Authored]
    public RectTransform? HandleRect { get; set; }

    private RectTransform Area => (HandleRect ?? FillRect)?.Parent as RectTransform ?? RectTransform;

    /// <summary>Takes the handle, or brings it to the pointer.</summary>
    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        if (!IsInteractable) return;
        bool isOnHandle = HandleRect != null && ScreenPoints.IsInside(HandleRect, data.Position, data.PressCamera);
        _grip = isOnHandle ? new Track(Origin).Find(Area, data) - NormalizedValue : 0;
        OnDrag(data);
    }

    public virtual void OnPotentialDrag(PointerData data) => data.HasThreshold = false;

    public virtual void OnDrag(PointerData data)
    {
        if (IsInteractable) NormalizedValue = new Track(Origin).Find(Area, data) - _grip;
    }

    protected override float Limit(float value) => Math.Max(Math.Min(WholeNumbers ? MathF.Round(value) : value, Max), Min);

    protected override void Show(float value)
    {
        new Track(Origin).Fit(FillRect, 0, NormalizedValue);
        new Track(Origin).Fit(HandleRect, NormalizedValue, NormalizedValue);
    }
}
