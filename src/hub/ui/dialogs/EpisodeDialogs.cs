namespace CV.Hub.UI;

/// <summary>The end of a chapter.</summary>
public class EpisodeCompleteDialog : HubGenericDialog;

/// <summary>The end of a story.</summary>
public class SeriesCompleteDialog : HubGenericDialog;

/// <summary>Leads to the menu while an episode plays.</summary>
public class EpisodePlayHudDialog : HubGenericDialog;
