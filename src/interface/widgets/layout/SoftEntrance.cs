using System;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Lets a group come in softly each time it is shown: it fades in while it makes its room, from the bottom up. What is in it lies in its
/// place from the first frame on, and can be pressed.
/// </summary>
[Requires(typeof(CanvasGroup))]
public class SoftEntrance : UIElement, ILayoutElement
{
    /// <summary>In seconds. Stories may have stopped their own time.</summary>
    [Authored]
    private float duration = 0.25f;

    private Tween _tween;
    private Insets _padding;
    private float _height, _share;
    private bool _isNew;

    private float Share
    {
        get => _share;
        set
        {
            _share = value;
            // Until most of the room is there, it lies over what makes way for it.
            if (SceneObject.Get<CanvasGroup>() is { } group) group.Alpha = Math.Max(4 * value - 3, 0);
            if (SceneObject.Get<LayoutGroup>() is { } layout) layout.Padding = _padding with { Top = _padding.Top - _height * (1 - value) };
        }
    }

    int ILayoutElement.LayoutPriority => 1;

    void ILayoutElement.Measure(Axis axis)
    {
    }

    float ILayoutElement.MinSize(Axis axis) => ((ILayoutElement)this).PreferredSize(axis);

    /// <summary>Nothing in the first frame, in which some of what is in the group may still be missing.</summary>
    float ILayoutElement.PreferredSize(Axis axis) => _isNew && axis == Axis.Vertical ? 0 : -1;

    float ILayoutElement.FlexibleSize(Axis axis) => -1;

    protected override void WhenEnabled()
    {
        _padding = SceneObject.Get<LayoutGroup>()?.Padding ?? default;
        (_isNew, _height, Share) = (true, 0, 0);
    }

    protected override void AfterFrame()
    {
        if (!_isNew) return;
        _isNew = false;
        Layout.MarkDirty(RectTransform);
        Layout.Update();
        // One unit stays: a height that is rounded to less than nothing would not count, and the group would stand there in full.
        _height = RectTransform.Size.Y - 1;
        Share = 0;
        _tween = Tween.To(() => Share, share => Share = share, 1, duration).InRealTime();
    }

    protected override void WhenDisabled()
    {
        _tween.Kill();
        (_isNew, Share) = (false, 1);
    }
}
