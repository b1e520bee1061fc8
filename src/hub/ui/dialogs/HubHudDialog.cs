namespace CV.Hub.UI;

/// <summary>The line at the top of the main pages.</summary>
public class HubHudDialog : HubGenericDialog;
