using Stage;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Says what has failed. <see cref="ErrorDisplay"/> fills it.</summary>
public class HubErrorDialog : HubGenericDialog
{
    public HubStringLocalizationEvent? LocTitleText, LocDescriptionText;
    public Button? OkButton;

    /// <summary>Says that what has failed is tried again.</summary>
    [Authored] public SceneObject? retryNotice;
}
