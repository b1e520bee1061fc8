using System;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Keeps its object beside one end of what another element shows, as an icon behind a text. Offered to stories.</summary>
public class AnchorToSide : ScriptBehaviour
{
    public RectTransform? Target;
    public Side AnchorSide;
    public bool UpdateOnEnable;

    public enum Side
    {
        Left = 0,
        Right = 1,
    }

    /// <summary>The place counts from where the target lies in the world: templates put it so that both are the same.</summary>
    public void UpdateLayout()
    {
        if (Target is not { IsAlive: true } target || target.SceneObject.Get<ILayoutElement>() is not { } content) return;
        content.Measure(Axis.Horizontal);
        float half = content.PreferredSize(Axis.Horizontal) / 2, ownHalf = ((RectTransform)Transform).Size.X / 2, middle = target.Position.X;
        float x = AnchorSide == Side.Right
            ? Math.Max(middle + half, target.Rect.Max.X) + ownHalf
            : Math.Max(middle - half, target.Rect.Min.X) - ownHalf;
        Transform.LocalPosition = Transform.LocalPosition with { X = x };
    }

    /// <summary>For events in templates.</summary>
    public void _UpdateLayout()
    {
        Layout.Update();
        UpdateLayout();
    }

    protected override void WhenEnabled()
    {
        if (UpdateOnEnable) _UpdateLayout();
    }
}
