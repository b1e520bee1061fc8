using System;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Gives another rectangle its own size, within bounds. Offered to stories.</summary>
public class RectTransformMatcher : UIElement
{
    [Authored]
    private RectTransform? target = null;

    [Authored]
    private AxisSettings widthSettings = new(), heightSettings = new();

    protected override void WhenEnabled() => Match();

    protected override void WhenResized() => Match();

    private void Match()
    {
        if (target is not { IsAlive: true } matched) return;
        Match(matched, Axis.Horizontal, widthSettings);
        Match(matched, Axis.Vertical, heightSettings);
    }

    private void Match(RectTransform matched, Axis axis, AxisSettings settings)
    {
        if (!settings.Enabled) return;
        float size = RectTransform.Size[(int)axis];
        if (settings.ConstrainToParent && matched.Parent is RectTransform around) size = Math.Min(size, around.Size[(int)axis]);
        if (settings.MinSize > 0) size = Math.Max(size, settings.MinSize);
        if (settings.MaxSize > 0) size = Math.Min(size, settings.MaxSize);
        matched.SetSize(axis, size);
    }

    [Authored]
    public class AxisSettings
    {
        public bool Enabled = true, ConstrainToParent = true;

        /// <summary>0 for none; it counts more than the room around.</summary>
        public float MinSize, MaxSize;
    }
}
