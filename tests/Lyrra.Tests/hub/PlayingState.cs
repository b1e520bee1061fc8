using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;

namespace Lyrra.Tests.Hub;

using Task = System.Threading.Tasks.Task;

/// <summary>An episode plays, and nothing else happens.</summary>
internal sealed class PlayingState(ICatalogProviderEpisodeEntry? episode) : IHubFlowStateAsync, IEpisodeFlowState
{
    public ICatalogProviderEpisodeEntry? EpisodeEntry => episode;

    public EpisodeLoadParams? EpisodeLoadParams => null;

    public bool Initialize(object?[]? initData) => true;

    public Task Enter(IHubFlowStateAsync? prevState) => Task.CompletedTask;

    public Task Exit(IHubFlowStateAsync nextState) => Task.CompletedTask;
}
