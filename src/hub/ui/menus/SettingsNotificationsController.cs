namespace CV.Hub.UI;

/// <summary>Messages of the program while it doesn't run. Changes only the look.</summary>
public class SettingsNotificationsController : SettingsToggleController;
