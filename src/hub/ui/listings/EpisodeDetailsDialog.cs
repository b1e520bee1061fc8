using System;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Praxel;

namespace CV.Hub.UI;

/// <summary>The page of one story.</summary>
public class EpisodeDetailsDialog : ScriptedDialog;

/// <summary>Chooses what the page of a story shows, and which page that is.</summary>
public static class EpisodeDetailsHelper
{
    /// <summary>The episode that the player has come to, or the season where none was begun.</summary>
    public static ICatalogProviderEntry? DetermineWhatToShow(ICatalogProviderEntry? sourceEntry) =>
        throw new NotImplementedException("EpisodeDetailsHelper.DetermineWhatToShow is missing");

    /// <param name="callback">Gets the page once it is on display.</param>
    public static void ShowEpisodeDetailsDialog(ICatalogProviderEntry? sourceEntry, Action<EpisodeDetailsDialog>? callback) =>
        throw new NotImplementedException("EpisodeDetailsHelper.ShowEpisodeDetailsDialog is missing");
}
