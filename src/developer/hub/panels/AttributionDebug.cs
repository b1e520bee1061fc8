using CVOrmelle.SDKInt._AppsFlyer;
using Stage;
using Stage.UI;

namespace CV.Hub.UI;

public static class AttributionDebugHelper
{
    public static AttributionDebug? Panel { get; internal set; }

    public static bool AttributionTestingOverridden { get; set; }
}

public class AttributionDebug : DebugElement
{
    private static readonly Colour _magenta = new(1, 0, 1, 1), _white = new(1, 1, 1, 1);

    public Button? toggleAttributionTestingOverrideButton, verifyAttributionSDKInitButton;

    protected override void WhenWoken()
    {
        AttributionDebugHelper.Panel = this;
        toggleAttributionTestingOverrideButton?.OnClick.Add(() =>
        {
            AttributionDebugHelper.AttributionTestingOverridden ^= true;
            ShowState();
        });
        verifyAttributionSDKInitButton?.OnClick.Add(CVAppsFlyerInitializer.VerifySDKInitialization);
    }

    protected override void WhenEnabled() => ShowState();

    protected override void WhenDestroyed()
    {
        if (AttributionDebugHelper.Panel == this) AttributionDebugHelper.Panel = null;
    }

    private void ShowState()
    {
        if (toggleAttributionTestingOverrideButton?.SceneObject.Get<Image>() is { } image)
            image.Colour = AttributionDebugHelper.AttributionTestingOverridden ? _magenta : _white;
    }
}
