using System.Numerics;

namespace Stage.UI;

/// <summary>Shows a part of a content that is larger, and moves it with drags and the wheel.</summary>
public class ScrollView : UIElement, IPotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    [Authored]
    public RectTransform? Content
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>Where the content is seen; without one, the rectangle of the object.</summary>
    [Authored]
    public RectTransform? Viewport
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>Whether it moves sideways.</summary>
    [Authored]
    public bool Horizontal
    {
        get => Read(field);
        set => Change(ref field, value);
    } = true;

    /// <summary>Whether it moves up and down.</summary>
    [Authored]
    public bool Vertical
    {
        get => Read(field);
        set => Change(ref field, value);
    } = true;

    /// <summary>(0, 0) shows the lower left corner of the content, (1, 1) the upper right one.</summary>
    public Vector2 NormalizedPosition { get; set; }

    /// <summary>The content's, in units of the canvas per second; exactly zero at rest.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>Whether the content goes on moving after it was let go.</summary>
    [Authored]
    public bool HasInertia { get; set; } = true;

    /// <summary>How much of the velocity is left after a second.</summary>
    [Authored]
    public float Deceleration { get; set; } = 0.135f;

    /// <summary>Units for one turn of the wheel.</summary>
    [Authored]
    public float WheelStep { get; set; } = 60;

    [Authored]
    public ScrollBar? HorizontalBar { get; set; }

    [Authored]
    public ScrollBar? VerticalBar { get; set; }

    /// <summary>The normalized position, whenever it is another one.</summary>
    [Authored]
    public SceneEvent<Vector2> OnChange { get; set; } = new();

    public virtual void OnPotentialDrag(PointerData data)
    {
    }

    public virtual void OnBeginDrag(PointerData data)
    {
    }

    public virtual void OnDrag(PointerData data)
    {
    }

    public virtual void OnEndDrag(PointerData data)
    {
    }

    public virtual void OnScroll(PointerData data)
    {
    }
}
