namespace Stage.UI;

/// <summary>Shows which part of something is seen, and moves it.</summary>
public class ScrollBar : Control, IPotentialDragHandler, IBeginDragHandler, IDragHandler
{
    /// <summary>0 at the start, 1 at the other end.</summary>
    [Authored]
    public float Value
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>How much is seen, as a share of everything.</summary>
    [Authored]
    public float Size
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 0.2f;

    /// <summary>The end where the value is 0.</summary>
    [Authored]
    public Edge Origin { get; set; }

    /// <summary>Moves inside of its parent.</summary>
    [Authored]
    public RectTransform? HandleRect { get; set; }

    [Authored]
    public SceneEvent<float> OnChange { get; set; } = new();

    /// <summary>Changes the value without an event.</summary>
    public void SetSilently(float value)
    {
    }

    public virtual void OnPotentialDrag(PointerData data) => data.HasThreshold = false;

    public virtual void OnBeginDrag(PointerData data)
    {
    }

    public virtual void OnDrag(PointerData data)
    {
    }
}
