namespace CV.Hub.UI;

/// <summary>Asks which of two saves stays.</summary>
public class HubSaveConflictDialog : HubConfirmDialog;
