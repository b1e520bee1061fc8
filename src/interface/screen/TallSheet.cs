using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Lets a card at the lower edge ask for the height that the stage leaves free in a tall window, so that the words of all lines begin at
/// the same place. Where its content needs more, it grows over the stage. It never takes the height that is left over: parts of it can. It is
/// as wide as the window there, whatever width it asks for elsewhere.
/// </summary>
public class TallSheet : UIElement, ILayoutElement
{
    /// <summary>How far it reaches over the stage: its round corners have the stage behind them.</summary>
    [Authored]
    private float overlap = 24;

    int ILayoutElement.LayoutPriority => 1;

    void ILayoutElement.Measure(Axis axis)
    {
    }

    float ILayoutElement.MinSize(Axis axis) => axis == Axis.Vertical && TallWindow.IsOpen() && Canvas?.Root.Transform is RectTransform { Size.Y: var height }
        ? height * (1 - TallWindow.StageHeight) + overlap
        : -1;

    float ILayoutElement.PreferredSize(Axis axis) => -1;

    float ILayoutElement.FlexibleSize(Axis axis) => axis == Axis.Vertical ? 0 : TallWindow.IsOpen() ? 1 : -1;
}
