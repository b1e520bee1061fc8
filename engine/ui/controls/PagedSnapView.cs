using System.Numerics;

namespace Stage.UI;

/// <summary>Pages as large as the view, side by side or below each other.</summary>
public class PagedSnapView : SnapView
{
    [Authored]
    public Axis Axis { get => Read(field); set => Change(ref field, value); }

    private protected override Axis Line => Axis;

    private protected override float LengthOf(RectTransform page, Vector2 view) => view[(int)Axis];
}
