namespace CV.Hub.UI;

/// <summary>The program's name, while the player signs in.</summary>
public class HubAuthLandingDialog : HubGenericDialog;
