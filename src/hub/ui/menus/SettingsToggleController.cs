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

    public virtual void ToggleSetting()
    {
        SceneObject? on = SettingsReferences?.OnState, off = SettingsReferences?.OffState;
        bool wasOn = on is { IsActive: true };
        UpdateSettingState(!GetSavedSetting());
        if (on is null || off is null || on.IsActive == wasOn) return;
        (SceneObject now, SceneObject before) = wasOn ? (off, on) : (on, off);
        if (now.Get<SwitchState>() is { } state && before.Get<SwitchState>() is { } former) state.ComeFrom(former);
    }

    protected override void WhenWoken()
    {
        SettingsReferences ??= SceneObject.Get<SettingsButtonReferences>();
        UpdateSettingState(GetSavedSetting());
    }
}
