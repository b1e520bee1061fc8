namespace CV.Hub.UI;

/// <summary>The way to the main pages, at the foot of a tall window.</summary>
public class HubBottomBarDialog : HubGenericDialog;
