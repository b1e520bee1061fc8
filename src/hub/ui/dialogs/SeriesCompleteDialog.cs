namespace CV.Hub.UI;

/// <summary>The end of a story.</summary>
public class SeriesCompleteDialog : HubGenericDialog;
