using System;
using System.Numerics;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Keeps chosen edges of an element clear of notches and system bars. It lies in an element that fills the screen, and follows that by its
/// anchors.
/// </summary>
public class SafeAreaRectTransformAdjuster : UIElement
{
    public EdgeSetting left = EdgeSetting.Safe, right = EdgeSetting.Safe, top = EdgeSetting.Safe, bottom = EdgeSetting.Safe;

    /// <summary>The least margins, in units of the canvas. What is safe counts from the edge of the screen, too.</summary>
    public float minLeft, minRight, minTop, minBottom;

    /// <summary>Lets safe edges reach out of the parent by as much.</summary>
    public bool counterSafe;

    private float _adjustedFor;

    public enum EdgeSetting
    {
        /// <summary>Only the least margin.</summary>
        Extents = 0,
        Safe = 1,
        /// <summary>The edge goes where the size puts it.</summary>
        Free = 2,
    }

    private float Scale => Canvas?.Root.ScaleFactor is { } factor && float.IsFinite(1 / factor) ? 1 / factor : 1;

    public void Adjust()
    {
        if (!IsAlive) return;
        (int Left, int Right, int Top, int Bottom) offset = ScreenUtility.SafeOffset;
        float scale = Scale;
        _adjustedFor = scale;
        Place(Axis.Horizontal, (left, minLeft, offset.Left), (right, minRight, offset.Right), scale);
        Place(Axis.Vertical, (bottom, minBottom, offset.Bottom), (top, minTop, offset.Top), scale);
    }

    protected override void WhenEnabled() => ScreenUtility.RegisterScreenEvents(Adjust);

    protected override void WhenDisabled() => ScreenUtility.UnScreenEvents(Adjust);

    /// <summary>The canvas has got its scale by then.</summary>
    protected override void WhenResized() => Adjust();

    protected override void AfterFrame()
    {
        if (_adjustedFor != Scale) Adjust();
    }

    private void Place(Axis axis, (EdgeSetting Kind, float Least, int Offset) start, (EdgeSetting Kind, float Least, int Offset) end, float scale)
    {
        bool isStartFree = start.Kind == EdgeSetting.Free, isEndFree = end.Kind == EdgeSetting.Free;
        if (isStartFree && isEndFree) return;
        RectTransform own = RectTransform;
        int at = (int)axis;
        float size = own.Size[at];
        (Vector2 min, Vector2 max, Vector2 pivot) = (own.AnchorMin, own.AnchorMax, own.Pivot);
        (min[at], max[at]) = (isStartFree ? 1 : 0, isEndFree ? 0 : 1);
        if (isStartFree || isEndFree) pivot[at] = isStartFree ? 1 : 0;
        (own.AnchorMin, own.AnchorMax, own.Pivot) = (min, max, pivot);

        (Vector2 from, Vector2 to) = (own.OffsetMin, own.OffsetMax);
        from[at] = isStartFree ? -Inset(end) - size : Inset(start);
        to[at] = isEndFree ? Inset(start) + size : -Inset(end);
        (own.OffsetMin, own.OffsetMax) = (from, to);

        float Inset((EdgeSetting Kind, float Least, int Offset) edge)
        {
            float inset = edge.Kind == EdgeSetting.Safe ? Math.Max(edge.Least, edge.Offset * scale) : edge.Least;
            return counterSafe && edge.Kind == EdgeSetting.Safe ? -inset : inset;
        }
    }
}
