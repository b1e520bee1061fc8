namespace Stage.UI;

/// <summary>
/// Gives rectangles their sizes and places. What changed is laid out once a frame, after the updates, with everything that depends
/// on it.
/// </summary>
public static class Layout
{
    /// <summary>How many groups have placed their children in this frame.</summary>
    public static int RunCount => Pass?.RunCount ?? 0;

    private static LayoutPass? Pass => Engine.Running?.UI.Layout;

    /// <summary>
    /// The least room that an element gets by what is on it now. One that says nothing takes the room that it has.
    /// </summary>
    public static float MinSize(RectTransform element, Axis axis) => Measure(element, axis).Min;

    /// <summary>As <see cref="MinSize"/>, where there is room enough.</summary>
    public static float PreferredSize(RectTransform element, Axis axis) => Measure(element, axis).Preferred;

    /// <summary>Has the element laid out again in this frame, with the groups above that make room for it.</summary>
    public static void MarkDirty(RectTransform element) => Pass?.Mark(element);

    /// <summary>Lays out now what has changed in any canvas, for code that reads sizes before the end of the frame.</summary>
    public static void Update() => Engine.Running?.UI.Arrange();

    /// <summary>Lays out the element and the groups below it, at once.</summary>
    public static void Rebuild(RectTransform element) => Pass?.Rebuild(element);

    private static LayoutSizes Measure(RectTransform element, Axis axis)
    {
        LayoutPass.Measure(element, Axis.Horizontal, isForced: true);
        if (axis == Axis.Vertical) LayoutPass.Measure(element, axis, isForced: true);
        return LayoutSizes.Of(element, axis);
    }
}
