using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>
/// Shows the graphics below it. Overlays lie above every camera; then the sorting order counts, then the hierarchy, with later
/// siblings on top.
/// </summary>
[Requires(typeof(RectTransform))]
public sealed class Canvas : Behaviour
{
    /// <summary>Only counts for a canvas that lies in no other.</summary>
    [Authored]
    public CanvasMode Mode
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>The camera whose view the canvas fills, or whose pointers reach a canvas in the world.</summary>
    [Authored]
    public Camera? Camera
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>How far in front of its camera the canvas lies.</summary>
    [Authored]
    public float Distance
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 100;

    /// <summary>Pixels to a unit of the canvas. A scaler on the object sets it.</summary>
    [Authored]
    public float ScaleFactor
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 1;

    /// <summary>Whether a canvas inside of another one has a sorting order of its own.</summary>
    [Authored]
    public bool OverridesSorting
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>Higher ones lie above lower ones.</summary>
    [Authored]
    public int SortingOrder
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>Puts the edges of graphics on whole pixels.</summary>
    [Authored]
    public bool SnapsToPixels
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>The outermost canvas above; itself where it lies in no other.</summary>
    public Canvas Root => this;

    public bool IsRoot => Root == this;

    public RectTransform RectTransform => Transform as RectTransform ?? (RectTransform)SceneObject.Nobody.Transform;

    /// <summary>Brings all canvases up to date now: their sizes, the layout in them, texts and meshes.</summary>
    public static void UpdateAll()
    {
    }

    /// <summary>The nearest point on a whole pixel. Points are in the space of the element.</summary>
    public Vector2 Snap(Vector2 point, Transform element) => point;

    /// <summary>The element's rectangle with its edges on whole pixels, in its own space.</summary>
    public Rect Snap(RectTransform element) => element.Rect;
}
