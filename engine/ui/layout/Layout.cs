namespace Stage.UI;

/// <summary>
/// Gives rectangles their sizes and places: what changed is laid out once a frame, after the updates, with everything that depends
/// on it.
/// </summary>
public static class Layout
{
    /// <summary>What is on the object now, measured anew. Where nothing there says anything, it is the size that it has.</summary>
    public static float MinSize(RectTransform element, Axis axis) => 0;

    /// <inheritdoc cref="MinSize"/>
    public static float PreferredSize(RectTransform element, Axis axis) => 0;

    /// <summary>Has the element laid out again this frame, with the groups above that make room for it.</summary>
    public static void MarkDirty(RectTransform element)
    {
    }

    /// <summary>Lays out everything from here down, at once.</summary>
    public static void Rebuild(RectTransform element)
    {
    }
}
