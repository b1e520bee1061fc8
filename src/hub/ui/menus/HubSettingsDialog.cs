namespace CV.Hub.UI;

public class HubSettingsDialog : HubGenericDialog;

/// <summary>The player chooses a language.</summary>
public class HubLocSettingsDialog : HubGenericDialog;
