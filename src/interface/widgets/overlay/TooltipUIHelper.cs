using Stage;
using Stage.Input;

namespace Corvane.Kelvar.UI;

/// <summary>Each new press hides the tooltip, wherever it lands.</summary>
public class TooltipUIHelper : ScriptBehaviour
{
    protected override void EachFrame()
    {
        bool isPressed = Mouse.WentDown(MouseButton.Left);
        foreach (Touch touch in Touches.All) isPressed |= touch.Phase == TouchPhase.Began;
        if (isPressed) TooltipManager.HideCurrentTooltip(Time.ExactRealNow);
    }
}
