using Stage;

namespace CV.Hub.UI;

/// <summary>The parts of a row on a page of settings.</summary>
public class SettingsButtonReferences : ScriptBehaviour
{
    public SceneObject? FeatureIcon, FeatureLabel, FeatureSubheadingLabel, SecondaryIcon, OffState, OnState;
}
