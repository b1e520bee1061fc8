using System;

namespace Stage.UI;

/// <summary>A number that is chosen by dragging.</summary>
public class Slider : Control, IPotentialDragHandler, IDragHandler
{
    private float _min, _max = 1, _value;
    private bool _isWhole;

    /// <summary>How far from the middle of the handle it was taken.</summary>
    private float _grip;

    [Authored]
    public float Min
    {
        get => Read(_min);
        set => Set(ref _min, value);
    }

    [Authored]
    public float Max
    {
        get => Read(_max);
        set => Set(ref _max, value);
    }

    [Authored]
    public bool WholeNumbers
    {
        get => Read(_isWhole);
        set => Set(ref _isWhole, value);
    }

    /// <summary>Always inside of the range.</summary>
    [Authored]
    public float Value
    {
        get => Read(Math.Max(Math.Min(_isWhole ? MathF.Round(_value) : _value, _max), _min));
        set => Set(ref _value, value);
    }

    /// <summary>0 at the minimum, 1 at the maximum.</summary>
    public float NormalizedValue
    {
        get => Max > Min ? (Value - Min) / (Max - Min) : 0;
        set => Value = Min + Math.Clamp(value, 0, 1) * (Max - Min);
    }

    /// <summary>The end where the minimum is.</summary>
    [Authored]
    public Edge Origin
    {
        get => Read(field);
        set
        {
            if (Change(ref field, value)) ShowValue();
        }
    }

    /// <summary>Reaches from the origin to the value, inside of its parent.</summary>
    [Authored]
    public RectTransform? FillRect { get; set; }

    /// <summary>Lies at the value, inside of its parent.</summary>
    [Authored]
    public RectTransform? HandleRect { get; set; }

    [Authored]
    public SceneEvent<float> OnChange { get; set; } = new();

    private RectTransform Area => (HandleRect ?? FillRect)?.Parent as RectTransform ?? RectTransform;

    /// <summary>Changes the value without an event.</summary>
    public void SetSilently(float value)
    {
        if (Change(ref _value, value)) ShowValue();
    }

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

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        ShowValue();
    }

    private void Set<T>(ref T field, T value)
    {
        float before = Value;
        if (!Change(ref field, value)) return;
        ShowValue();
        Announce(OnChange, before, Value);
    }

    private void ShowValue()
    {
        if (!SceneObject.IsLive) return;
        new Track(Origin).Place(FillRect, 0, NormalizedValue);
        new Track(Origin).Place(HandleRect, NormalizedValue, NormalizedValue);
    }
}
