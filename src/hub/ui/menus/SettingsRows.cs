using CV.Engine;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>The parts of a row on a page of settings.</summary>
public class SettingsButtonReferences : ScriptBehaviour
{
    public SceneObject? FeatureIcon, FeatureLabel, FeatureSubheadingLabel, SecondaryIcon, OffState, OnState;
}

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

/// <summary>Messages of the program while it doesn't run.</summary>
public class SettingsNotificationsController : SettingsToggleController;

/// <summary>Copies what a text shows, for a letter to the support.</summary>
public class CopyPlayerIdButton : ScriptBehaviour
{
    public Button? copyButton;
    public MeshText? playerIdText;

    public void CopyPlayerIdToClipboard()
    {
        string? text = playerIdText?.Text;
        HubDebug.LogWarning($"Copying playerId: {text}");
        text.CopyToClipboard();
    }

    protected override void WhenStarted()
    {
        if (copyButton is { IsAlive: true }) copyButton.OnClick.Add(CopyPlayerIdToClipboard);
        else HubDebug.LogWarning("No CopyButton assigned in the component. Will not copy PlayerId.");
    }
}
