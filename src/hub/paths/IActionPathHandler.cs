using System.Collections.Generic;
using CV.Hub.Core.ActionPaths.Config;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

namespace CV.Hub.Core.ActionPaths.Handlers;

/// <summary>Knows what to do for some types of paths.</summary>
public interface IActionPathHandler
{
    IReadOnlyList<ActionPathType> ActionPathTypesHandled { get; }

    bool IsInitialized { get; }

    void Initialize(params IReadOnlyList<object?> initParams);

    /// <inheritdoc cref="ActionPathDelegate"/>
    /// <returns>True to leave nothing to other handlers.</returns>
    bool Handler(string actionIdentifier, ActionPathType actionPathType, object? primaryValue, IReadOnlyList<object?> data);
}

/// <summary>A handler that leaves the work to others.</summary>
public interface IActionPathHandlerExtension : IActionPathHandler
{
    void RegisterExtensionHandler(IExtensionHandler handler);
}

public interface IExtensionHandler;

/// <summary>Knows what can be done with an episode.</summary>
public interface IEpisodeExtensionHandler : IExtensionHandler
{
    /// <param name="source">The path.</param>
    /// <param name="id">One of <see cref="ActionPathConstants.EpisodePaths"/>.</param>
    bool EpisodeActionHandler(string source, string? id, ICatalogProviderEpisodeEntry? episodeEntry, ICatalogProviderEpisodeEntry? nextEpisodeEntry);
}
