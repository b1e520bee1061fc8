using System.Numerics;

namespace Stage.UI;

/// <summary>Pages side by side, each as wide as it is.</summary>
public class HorizontalSnapView : SnapView
{
    private protected override Axis Line => Axis.Horizontal;

    private protected override float LengthOf(RectTransform page, Vector2 view) => page.Size.X;
}
