using CV.Engine;
using CV.Praxel;

namespace CV.Hub.UI;

/// <summary>All sound at once.</summary>
public class SettingsAudioController : SettingsToggleController
{
    public override bool GetSavedSetting() => CVAudioManager.GetEffectsVolume() > 0 || CVAudioManager.GetMusicVolume() > 0;

    public override void UpdateSettingState(bool isOn)
    {
        base.UpdateSettingState(isOn);
        Telemetry.Publish("toggle_sound", TelemetryScope.Corvane, "toggle_state", isOn);
        CVAudioManager.ToggleAllAudio(isOn);
    }
}
