using System.Numerics;

namespace Stage.UI;

/// <summary>Shows a part of a content that is larger, and moves it with drags and the wheel.</summary>
public partial class ScrollView : UIElement, IPotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    [Authored]
    public RectTransform? Content { get => Read(field); set => Change(ref field, value); }

    /// <summary>The rectangle in which the content lies and is seen. Without one, it is that of the object.</summary>
    [Authored]
    public RectTransform? Viewport { get => Read(field ?? RectTransform); set => Change(ref field, value); }

    /// <summary>Whether pointers move it sideways.</summary>
    [Authored]
    public bool Horizontal { get => Read(field); set => Change(ref field, value); } = true;

    /// <summary>Whether pointers move it up and down.</summary>
    [Authored]
    public bool Vertical { get => Read(field); set => Change(ref field, value); } = true;

    /// <summary>
    /// (0, 0) shows the lower left corner of the content, (1, 1) the upper right one. It is (0, 1) where the content fits in.
    /// </summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            (Vector2 start, Vector2 hidden) = Measure();
            return Read(new Vector2(hidden.X > 0 ? start.X / hidden.X : 0, hidden.Y > 0 ? start.Y / hidden.Y : 1));
        }
        set
        {
            if (float.IsFinite(value.X + value.Y)) MoveContent(FindWay(value));
        }
    }

    /// <summary>The content's, in units of the canvas per second; exactly zero at rest.</summary>
    public Vector2 Velocity { get => Read(field); set => Change(ref field, value); }

    /// <summary>Whether the content goes on moving after it was let go.</summary>
    [Authored]
    public bool HasInertia { get => Read(field); set => Change(ref field, value); } = true;

    /// <summary>How much of the velocity is left after a second.</summary>
    [Authored]
    public float Deceleration { get => Read(field); set => Change(ref field, value); } = 0.135f;

    /// <summary>Units for one turn of the wheel.</summary>
    [Authored]
    public float WheelStep { get => Read(field); set => Change(ref field, value); } = 60;

    /// <summary>Bars are only seen where there is something to scroll.</summary>
    [Authored]
    public ScrollBar? HorizontalBar { get; set; }

    /// <inheritdoc cref="HorizontalBar"/>
    [Authored]
    public ScrollBar? VerticalBar { get; set; }

    /// <summary>The normalized position, once in each frame in which it is another one.</summary>
    [Authored]
    public SceneEvent<Vector2> OnChange { get; set; } = new();
}
