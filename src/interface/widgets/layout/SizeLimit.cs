using System;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Lets a label ask for no more room than a limit.</summary>
public abstract class SizeLimit : UIElement, ILayoutElement
{
    [Authored] public float most;

    /// <summary>Higher than the label's, so that the label's own sizes don't count.</summary>
    int ILayoutElement.LayoutPriority => 1;

    private protected abstract Axis Limited { get; }

    void ILayoutElement.Measure(Axis axis)
    {
    }

    float ILayoutElement.MinSize(Axis axis) => ((ILayoutElement)this).PreferredSize(axis);

    float ILayoutElement.PreferredSize(Axis axis) =>
        axis == Limited && SceneObject.Get<MeshText>() is { } label ? SizeOf(label) : -1;

    float ILayoutElement.FlexibleSize(Axis axis) => -1;

    private protected virtual float SizeOf(MeshText label) => Math.Min(((ILayoutElement)label).PreferredSize(Limited), most);
}
