using System.Numerics;

namespace Stage.UI;

/// <summary>A number that is chosen by dragging.</summary>
public class Slider : Control, IPotentialDragHandler, IDragHandler
{
    [Authored]
    public float Min
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    [Authored]
    public float Max
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 1;

    [Authored]
    public bool WholeNumbers
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>Always inside of the range.</summary>
    [Authored]
    public float Value
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>0 at the minimum, 1 at the maximum.</summary>
    public float NormalizedValue { get; set; }

    /// <summary>The end where the minimum is.</summary>
    [Authored]
    public Edge Origin { get; set; }

    /// <summary>Reaches from the start to the value, inside of its parent.</summary>
    [Authored]
    public RectTransform? FillRect { get; set; }

    /// <summary>Lies at the value, inside of its parent.</summary>
    [Authored]
    public RectTransform? HandleRect { get; set; }

    [Authored]
    public SceneEvent<float> OnChange { get; set; } = new();

    /// <summary>Changes the value without an event.</summary>
    public void SetSilently(float value)
    {
    }

    public virtual void OnPotentialDrag(PointerData data) => data.HasThreshold = false;

    public virtual void OnDrag(PointerData data)
    {
    }
}
