using Stage;
using Stage.Device;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Lets fingers move as far before they drag on every screen, however fine its pixels are. Offered to stories.</summary>
public class DragThresholdTweaker : ScriptBehaviour
{
    private const float baseDPI = 100, baseDrag = 5;

    public static int ThresholdFor(float dpi) => (int)float.Round(dpi / baseDPI * baseDrag);

    protected override void WhenWoken()
    {
        if (SceneObject.Get<EventSystem>() is { } events) events.DragThreshold = ThresholdFor(Screen.Density);
    }
}
