namespace CV.Hub.UI;

/// <summary>Messages of the program while it doesn't run.</summary>
public class SettingsNotificationsController : SettingsToggleController;
