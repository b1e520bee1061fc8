using System;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.UI;

/// <summary>Makes an element as large as the label on its object, or lets a layout make room for that. Offered to stories.</summary>
public class TextSizeFitter : UIElement, ILayoutController
{
    /// <summary>The one on the same object.</summary>
    public MeshText? text;

    public FlexTarget flexTarget;
    public RectTransform? targetRectTransform;
    public LayoutElement? targetLayoutElement;
    public SizeMode widthMode, heightMode;

    /// <summary>The largest size beats the least one. The pad is what the element is larger than the text.</summary>
    public float minWidth, maxWidth = 1000, padWidth, minHeight, maxHeight = 1000, padHeight;

    public enum SizeMode
    {
        NoAdjust = 0,
        Minimum = 1,
        Preferred = 2,
    }

    /// <summary>The element that is sized: the one on this object, or one of the two targets.</summary>
    public enum FlexTarget
    {
        ThisTransform = 0,
        ThisLayoutElement = 1,
        TargetTransform = 2,
        TargetLayoutItem = 3,
    }

    public float GetWidth() => Math.Min(maxWidth, Math.Max(minWidth, (text?.PreferredWidth ?? 0) + padWidth));

    public float GetHeight() => Math.Min(maxHeight, Math.Max(minHeight, (text?.PreferredHeight ?? 0) + padHeight));

    public void SetLayoutHorizontal() => Fit(Axis.Horizontal, widthMode);

    public void SetLayoutVertical() => Fit(Axis.Vertical, heightMode);

    public void SetDirty()
    {
        if (IsActiveAndEnabled && (targetRectTransform ?? text?.RectTransform) is { IsAlive: true } changed) Layout.MarkDirty(changed);
    }

    /// <summary>A label of another object doesn't count.</summary>
    public void ValidateTextObject()
    {
        if (text is not { IsAlive: true } || text.SceneObject != SceneObject) text = SceneObject.Get<MeshText>();
    }

    protected override void WhenEnabled()
    {
        ValidateTextObject();
        SetLayoutHorizontal();
        SetLayoutVertical();
    }

    protected override void WhenResized() => SetDirty();

    private void Fit(Axis axis, SizeMode mode)
    {
        if (text is not { IsAlive: true } || mode == SizeMode.NoAdjust) return;
        float size = axis == Axis.Horizontal ? GetWidth() : GetHeight();
        if (flexTarget is FlexTarget.ThisTransform or FlexTarget.TargetTransform)
        {
            if (targetRectTransform is { IsAlive: true } target && target.Size[(int)axis] != size) target.SetSize(axis, size);
            return;
        }

        if (targetLayoutElement is not { IsAlive: true } element) return;
        switch (axis, mode)
        {
            case (Axis.Horizontal, SizeMode.Minimum): element.MinWidth = size; break;
            case (Axis.Horizontal, _): element.PreferredWidth = size; break;
            case (_, SizeMode.Minimum): element.MinHeight = size; break;
            default: element.PreferredHeight = size; break;
        }
    }
}
