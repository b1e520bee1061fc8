using System.Numerics;

namespace Stage.UI;

/// <summary>Which size an object takes for itself.</summary>
public enum SizeFit
{
    /// <summary>The object keeps its size.</summary>
    None,
    Min,
    Preferred,
}

/// <summary>Makes its object as large as what is on it wants to be.</summary>
public sealed class SizeFitter : LayoutComponent, ILayoutController
{
    private Vector2 _fitted;

    [Authored]
    public SizeFit Width { get => Read(field); set => Rearrange(ref field, value); }

    [Authored]
    public SizeFit Height { get => Read(field); set => Rearrange(ref field, value); }

    void ILayoutController.SetLayoutHorizontal() => Fit(Axis.Horizontal, Width);

    void ILayoutController.SetLayoutVertical() => Fit(Axis.Vertical, Height);

    /// <summary>At another width a text has another height.</summary>
    protected override void WhenResized()
    {
        if (!RectTransform.Size.Equals(_fitted)) SetDirty();
    }

    private void Fit(Axis axis, SizeFit fit)
    {
        LayoutSizes sizes = LayoutSizes.Of(RectTransform, axis);
        if (fit != SizeFit.None) RectTransform.SetSize(axis, fit == SizeFit.Min ? sizes.Min : sizes.Preferred);
        _fitted = RectTransform.Size;
    }
}
