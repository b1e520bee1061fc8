using CV.Hub.Core.Managers.Message;

namespace CV.Hub.UI;

/// <summary>The reminders that the player's system shows.</summary>
public class SettingsNotificationsController : SettingsToggleController
{
    public override bool GetSavedSetting() => MessageManager.AreRemindersWanted;

    public override void UpdateSettingState(bool isOn)
    {
        base.UpdateSettingState(isOn);
        MessageManager.AreRemindersWanted = isOn;
    }
}
