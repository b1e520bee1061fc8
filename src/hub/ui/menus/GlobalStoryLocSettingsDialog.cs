namespace CV.Hub.UI;

/// <summary>The choice of languages, with a look that fits over a story.</summary>
public class GlobalStoryLocSettingsDialog : HubLocSettingsDialog;
