using System;
using System.Threading.Tasks;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.SaveState;
using CV.Praxel;

namespace CV.Hub.App;

using Task = System.Threading.Tasks.Task;

/// <summary>The root of what a session of the hub shows. It runs the stories, and keeps what is saved of them.</summary>
public class HubUX : GameUX
{
    /// <summary>The saved simulations of the series that is played; none before they were read.</summary>
    public ContentProjectState? ContentProjectState { get; private set; }

    /// <summary>Saves the episode that is played, with the player's progress.</summary>
    public Task SaveGame() => throw new NotImplementedException("HubUX.SaveGame is missing");

    /// <summary>Forgets the saved simulations of a series.</summary>
    public Task ClearContentState(ICatalogProviderSeriesEntry series) => throw new NotImplementedException("HubUX.ClearContentState is missing");

    /// <summary>Starts an episode where it was saved, or else where the one before was.</summary>
    /// <returns>None where the episode's data have no simulation.</returns>
    public Task<UXSim?> LoadOrSpawnSim(ICatalogProviderEpisodeEntry episode) => throw new NotImplementedException("HubUX.LoadOrSpawnSim is missing");

    /// <summary>False where there is none.</summary>
    public bool UnloadSim(string? projectName) => !string.IsNullOrEmpty(projectName) && RemoveUXSim(projectName);
}
