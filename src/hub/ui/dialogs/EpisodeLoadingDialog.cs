namespace CV.Hub.UI;

/// <summary>The same for an episode.</summary>
public class EpisodeLoadingDialog : HubLoadingDialog;
