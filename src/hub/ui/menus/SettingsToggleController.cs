using Stage;

namespace CV.Hub.UI;

/// <summary>A row with something that is on or off. By itself it only looks so.</summary>
public class SettingsToggleController : ScriptBehaviour
{
    /// <summary>By default those on the same object.</summary>
    public SettingsButtonReferences? SettingsReferences;

    public virtual bool GetSavedSetting() => true;

    public virtual void UpdateSettingState(bool isOn)
    {
        if (SettingsReferences is not { IsAlive: true } parts) return;
        parts.OnState?.SetActive(isOn);
        parts.OffState?.SetActive(!isOn);
    }

    public virtual void ToggleSetting() => UpdateSettingState(!GetSavedSetting());

    protected override void WhenWoken()
    {
        SettingsReferences ??= SceneObject.Get<SettingsButtonReferences>();
        UpdateSettingState(GetSavedSetting());
    }
}
