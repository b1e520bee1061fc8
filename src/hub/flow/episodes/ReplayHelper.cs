using System;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

namespace CV.Hub.Core;

/// <summary>Begins a series again.</summary>
public static class ReplayHelper
{
    /// <summary>Asks the player first.</summary>
    public static void ReplaySeriesWithPrompt(ICatalogProviderEntry? entry) =>
        throw new NotImplementedException("ReplayHelper.ReplaySeriesWithPrompt is missing");

    public static void ReplaySeries(ICatalogProviderEntry? entry) =>
        throw new NotImplementedException("ReplayHelper.ReplaySeries is missing");
}
