using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Hub.Core.ActionPaths.Config;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Praxel;

namespace CV.Hub.Core.ActionPaths.Handlers;

/// <summary>A handler of one type.</summary>
public abstract class BaseActionPathHandler(ActionPathType type) : IActionPathHandler
{
    public IReadOnlyList<ActionPathType> ActionPathTypesHandled { get; } = [type];

    public bool IsInitialized { get; private set; }

    public virtual void Initialize(params IReadOnlyList<object?> initParams) => IsInitialized = true;

    public abstract bool Handler(string actionIdentifier, ActionPathType actionPathType, object? primaryValue, IReadOnlyList<object?> data);
}

/// <summary>Goes to a state of the hub, unless the player is there.</summary>
public sealed class NavigateFlowHandler() : BaseActionPathHandler(ActionPathType.NavigateFlow)
{
    public override bool Handler(string actionIdentifier, ActionPathType actionPathType, object? primaryValue, IReadOnlyList<object?> data)
    {
        if (primaryValue is Type state)
        {
            HubDebug.Log($"NavigateFlowHandler: {actionIdentifier}");
            HubFlow.Navigate(state, [.. data]);
        }
        else
        {
            HubDebug.LogWarning("NavigateFlowHandler failed");
        }

        return false;
    }
}

/// <summary>Tells the page on display that the player wants to go back, or home.</summary>
public sealed class NavigateRelativeHandler() : BaseActionPathHandler(ActionPathType.NavigateRelative)
{
    private IEventDispatcher? _events;

    public override void Initialize(params IReadOnlyList<object?> initParams)
    {
        _events = initParams.OfType<IEventDispatcher>().FirstOrDefault()
            ?? throw new InvalidOperationException("NavigateRelativeHandler needs an event dispatcher.");
        base.Initialize(initParams);
    }

    public override bool Handler(string actionIdentifier, ActionPathType actionPathType, object? primaryValue, IReadOnlyList<object?> data)
    {
        if (Enum.TryParse(primaryValue as string, ignoreCase: true, out NavigateRelativeType direction) && Enum.IsDefined(direction))
        {
            HubDebug.Log($"NavigateRelativeHandler: {actionIdentifier}");
            var navigation = new HubNavigateRelativeEvent(actionIdentifier, direction) { SuccessCallback = static () => { } };
            _events?.Publish(navigation, HubEventScope.Instance);
        }
        else
        {
            HubDebug.LogWarning($"NavigateRelativeHandler failed: {actionIdentifier}");
        }

        return false;
    }
}

/// <summary>Begins an episode, or goes on with a story.</summary>
public sealed class NavigatePlayEpisodeHandler() : BaseActionPathHandler(ActionPathType.NavigatePlayEpisode)
{
    public override bool Handler(string actionIdentifier, ActionPathType actionPathType, object? primaryValue, IReadOnlyList<object?> data)
    {
        if (data.FirstOrDefault() is not ICatalogProviderEntry entry) return false;
        HubDebug.Log($"NavigatePlayEpisodeHandler: {actionIdentifier}");
        var loadParams = new EpisodeLoadParams(entry, EpisodeLoadParams.SourceAction.StartEpisode)
        {
            UsePrologueEntryPoint = actionIdentifier.Contains(ActionPathConstants.NavigatePaths.PlayPrologueEpisode),
        };
        GameManager.UX?.Manager?.Publish(new NamedEvent(ActionPathConstants.NavigatePaths.PlayEpisode));
        EpisodeFlowStateHelper.LoadEpisode(loadParams);
        return true;
    }
}

/// <summary>Finds out which episode a path is about. The hub's extension does the rest.</summary>
public sealed class EpisodeHandler() : BaseActionPathHandler(ActionPathType.EpisodeAction), IActionPathHandlerExtension
{
    private IEpisodeExtensionHandler? _extension;

    public void RegisterExtensionHandler(IExtensionHandler handler) => _extension = handler as IEpisodeExtensionHandler ?? _extension;

    /// <param name="data">An episode and the next one. By default it is about the episode that is played.</param>
    public override bool Handler(string actionIdentifier, ActionPathType actionPathType, object? primaryValue, IReadOnlyList<object?> data)
    {
        ICatalogProviderEpisodeEntry? episode = null, next = null;
        if (data.Count >= 2)
        {
            episode = data[0] switch
            {
                ICatalogProviderEpisodeEntry entry => entry,
                ICatalogProviderSeasonEntry season => season.GetCurrentEpisode(),
                ICatalogProviderSeriesEntry series => series.GetCurrentSeason()?.GetCurrentEpisode(),
                _ => null,
            };
            next = data[1] as ICatalogProviderEpisodeEntry;
        }

        episode ??= EpisodeFlowStateHelper.CurrentEpisode;
        return _extension?.EpisodeActionHandler(actionIdentifier, primaryValue as string, episode, next) == true;
    }
}

/// <summary>Takes paths that do nothing.</summary>
public sealed class DefaultHandler() : BaseActionPathHandler(ActionPathType.None)
{
    public override bool Handler(string actionIdentifier, ActionPathType actionPathType, object? primaryValue, IReadOnlyList<object?> data) => true;
}
