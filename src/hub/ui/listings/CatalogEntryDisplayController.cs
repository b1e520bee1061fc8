using System;
using System.Collections.Generic;
using System.Linq;
using CV.Hub.App;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Lyrra.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using Stage;
using Stage.UI;
using static CV.Hub.UI.CatalogEntryDisplayStates;

namespace CV.Hub.UI;

/// <summary>States of a catalog entry, and of the player's way through it. Templates know the names.</summary>
public enum CatalogEntryDisplayStates
{
    Init = 0,
    ComingSoon = 2,
    NewRelease = 3,
    InProgress = 4,
    Completed = 5,
    ComingSoon_Episode = 6,
    ComingSoon_Season = 7,
    ComingSoon_Series = 8,
    Completed_Episode = 9,
    Completed_Season = 10,
    Completed_Series = 11,
    NewRelease_Episode = 12,
    NewRelease_Season = 13,
    NewRelease_Series = 14,
    InProgress_Episode = 15,
    InProgress_Season = 16,
    InProgress_Series = 17,
    FullyReleased = 18,
    Default = 20,
    NotFullyReleased = 21,
    NextComingSoon = 24,
    NextComingSoon_Episode = 25,
    NextAvailable = 27,
    NextAvailable_Episode = 28,
    FullyReleased_Season = 30,
    FullyReleased_Series = 31,
    NotFullyReleased_Season = 32,
    NotFullyReleased_Series = 33,
    Preview = 34,
    Preview_Episode = 35,
    Preview_Season = 36,
    Preview_Series = 37,
    StandaloneApp = 38,
    NotStandaloneApp = 39,
}

/// <summary>Shows and hides parts of a tile or page as the state of its entry wants it.</summary>
public class CatalogEntryDisplayController : ScriptBehaviour, IDisplayCatalogEntry, IButtonController
{
    private readonly List<CatalogEntryDisplayStates> _currentStates = [Init];
    private ICatalogProviderEntry? _catalogProviderEntry;
    private HubActionPathButtonHandler? _buttonHandler;

    /// <summary>In order: a later one decides about what an earlier one has shown.</summary>
    [Authored] public List<CatalogEntryDisplayEntry> StateEntries = [];

    /// <summary>Which levels count.</summary>
    [Authored] public bool UseSeries = true, UseSeason, UseEpisode;

    public bool IsInitialized => _catalogProviderEntry is not null && _buttonHandler is not null;

    public ICatalogProviderSeriesEntry? SeriesEntry { get; private set; }

    public ICatalogProviderSeasonEntry? SeasonEntry { get; private set; }

    public ICatalogProviderEpisodeEntry? EpisodeEntry { get; private set; }

    public bool UseSeriesEntry => UseSeries;

    public bool UseSeasonEntry => UseSeason;

    public bool UseEpisodeEntry => UseEpisode;

    public void SetCatalogEntry(ICatalogProviderEntry? entry)
    {
        _catalogProviderEntry = entry;
        switch (entry)
        {
            case ICatalogProviderSeriesEntry series:
                (SeriesEntry, SeasonEntry) = (series, series.GetCurrentSeason());
                EpisodeEntry = SeasonEntry?.GetCurrentEpisode();
                break;
            case ICatalogProviderSeasonEntry season:
                (SeriesEntry, SeasonEntry, EpisodeEntry) = (season.SeriesEntry, season, season.GetCurrentEpisode());
                break;
            case ICatalogProviderEpisodeEntry episode:
                (SeriesEntry, SeasonEntry, EpisodeEntry) = (episode.SeasonEntry?.SeriesEntry, episode.SeasonEntry, episode);
                break;
        }

        if (IsInitialized) UpdateState();
    }

    public void SetButtonHandler(HubActionPathButtonHandler handler)
    {
        _buttonHandler = handler;
        if (IsInitialized) UpdateState();
    }

    /// <returns>Whether that changed anything.</returns>
    public bool SetState(CatalogEntryDisplayStates state, bool on)
    {
        if (on == HasState(state)) return false;
        if (on) _currentStates.Add(state);
        else _currentStates.Remove(state);
        return true;
    }

    public bool HasState(CatalogEntryDisplayStates state) => _currentStates.Contains(state);

    public void UpdateState()
    {
        SetState(Init, true);
        DisplayEntryHelper.UpdateControllerStates(this);
        ExecuteStates();
    }

    public void ExecuteStates()
    {
        (bool IsUsed, ICatalogProviderEntry? Entry)[] levels = [(UseEpisode, EpisodeEntry), (UseSeason, SeasonEntry), (UseSeries, SeriesEntry)];
        foreach (CatalogEntryDisplayEntry display in StateEntries)
        {
            if (!display.IsMatch(_currentStates)) continue;
            foreach ((bool isUsed, ICatalogProviderEntry? entry) in levels)
            {
                if (isUsed) display.Execute(entry, _currentStates, _buttonHandler);
            }
        }
    }
}

public static class DisplayEntryHelper
{
    /// <summary>
    /// For each kind of state: the common one, then those of an episode, a season and a series, with what makes them true. Rules get the
    /// entries in that order, null for a level that doesn't count.
    /// </summary>
    private static readonly (CatalogEntryDisplayStates Any, CatalogEntryDisplayStates[] Levels, Func<object?[], bool>[] Rules)[] _families =
    [
        Family(ComingSoon, [ComingSoon_Episode, ComingSoon_Season, ComingSoon_Series], static entry => entry is IComingSoon { IsComingSoon: true }),
        Family(InProgress, [InProgress_Episode, InProgress_Season, InProgress_Series], static entry => entry is IPlayerState { InProgress: true }),
        Family(Completed, [Completed_Episode, Completed_Season, Completed_Series], static entry => entry is IPlayerState { HasCompleted: true }),
        (NewRelease, [NewRelease_Episode, NewRelease_Season, NewRelease_Series],
        [
            static entries => IsNew(entries[0]) || entries.Any(static entry => entry is INewEpisodes { HasNewEpisodes: true }),
            static entries => IsNew(entries[1]) || entries[2] is INewSeasons { HasNewSeasons: true },
            static entries => IsNew(entries[2]),
        ]),
        Family(Preview, [Preview_Episode, Preview_Season, Preview_Series], static entry => entry is IReleasePreview { IsReleasePreview: true }),
    ];

    /// <returns>Always true.</returns>
    public static bool UpdateControllerStates(CatalogEntryDisplayController controller)
    {
        object?[] used =
        [
            controller.UseEpisode ? controller.EpisodeEntry : null, controller.UseSeason ? controller.SeasonEntry : null,
            controller.UseSeries ? controller.SeriesEntry : null,
        ];
        foreach ((CatalogEntryDisplayStates any, CatalogEntryDisplayStates[] levels, Func<object?[], bool>[] rules) in _families)
        {
            // A state that was true once stays: a tile keeps its badge while the player is on the page.
            for (int i = 0; i < levels.Length; i++)
            {
                if (rules[i](used)) controller.SetState(levels[i], true);
            }

            controller.SetState(any, levels.Any(controller.HasState));
        }

        SetReleased(used[1], FullyReleased_Season, NotFullyReleased_Season);
        SetReleased(used[2], FullyReleased_Series, NotFullyReleased_Series);
        controller.SetState(FullyReleased, controller.HasState(FullyReleased_Season) || controller.HasState(FullyReleased_Series));
        controller.SetState(NotFullyReleased, controller.HasState(NotFullyReleased_Season) || controller.HasState(NotFullyReleased_Series));
        SetNext(controller);
        bool isStandAlone = HubManager.StandaloneLyrraConfig.IsStandAlone;
        controller.SetState(StandaloneApp, isStandAlone);
        controller.SetState(NotStandaloneApp, !isStandAlone);
        controller.SetState(Default, true);
        return true;

        void SetReleased(object? entry, CatalogEntryDisplayStates all, CatalogEntryDisplayStates some)
        {
            if (entry is null) return;
            bool isFull = entry is IFullyReleased { IsFullyReleased: true };
            controller.SetState(all, isFull);
            controller.SetState(some, !isFull);
        }
    }

    private static void SetNext(CatalogEntryDisplayController controller)
    {
        if (controller is { SeasonEntry: { } season, EpisodeEntry: { } episode } && (controller.UseSeries || controller.UseSeason || controller.UseEpisode))
        {
            ICatalogProviderEpisodeEntry? next = season.GetNextEpisode(episode);
            bool isComing = next is null ? controller.SeriesEntry is not IFullyReleased { IsFullyReleased: true } : next is IComingSoon { IsComingSoon: true };
            controller.SetState(NextComingSoon_Episode, isComing);
            controller.SetState(NextAvailable_Episode, next is not null && !isComing);
        }

        controller.SetState(NextComingSoon, controller.HasState(NextComingSoon_Episode));
        controller.SetState(NextAvailable, controller.HasState(NextAvailable_Episode));
    }

    private static (CatalogEntryDisplayStates, CatalogEntryDisplayStates[], Func<object?[], bool>[]) Family(
        CatalogEntryDisplayStates any, CatalogEntryDisplayStates[] levels, Func<object?, bool> rule) =>
        (any, levels, [entries => rule(entries[0]), entries => rule(entries[1]), entries => rule(entries[2])]);

    private static bool IsNew(object? entry) => entry is INewRelease { IsNewRelease: true };
}

/// <summary>Actions for some states of an entry, unless other states forbid them.</summary>
[Authored]
public sealed class CatalogEntryDisplayEntry
{
    public List<CatalogEntryDisplayStates> States = [];

    public List<CatalogEntryDisplayStates> ExcludeStates = [];

    public List<ActiveCatalogDisplayAction> ActiveCatalogDisplayActions = [];

    public List<ActiveCatalogDisplayAction> CatalogEntryDisplayActions => [.. ActiveCatalogDisplayActions];

    public bool IsMatch(IReadOnlyList<CatalogEntryDisplayStates> states) => states.Any(States.Contains) && !states.Any(ExcludeStates.Contains);

    public void Execute(ICatalogProviderEntry? entry, IReadOnlyList<CatalogEntryDisplayStates> states, params IReadOnlyList<object?> options)
    {
        foreach (ActiveCatalogDisplayAction action in CatalogEntryDisplayActions)
        {
            if (action.IsValid) action.Execute(entry, states, options);
        }
    }
}

/// <summary>Shows or hides an object, and lets its buttons lead to the entry.</summary>
[Authored]
public sealed class ActiveCatalogDisplayAction
{
    private HubActionPathButtonHandler? _buttonHandler;

    public SceneObject? target;

    public bool visible;

    public bool overrideActionPath;

    public string? actionPathOverride;

    public bool IsValid => target is { IsAlive: true };

    public void Execute(ICatalogProviderEntry? entry, IReadOnlyList<CatalogEntryDisplayStates> states, params IReadOnlyList<object?> options)
    {
        target!.SetActive(visible);
        _buttonHandler = options.OfType<HubActionPathButtonHandler>().LastOrDefault() ?? _buttonHandler;
        List<Button> buttons = [];
        target.GetAllBelow(buttons);
        foreach (Button button in buttons)
        {
            if (DisplayEntryUtil.PathOf(button) is not { } path) continue;
            path.ReInitialize(overrideActionPath ? actionPathOverride : path.actionPath, [entry]);
            _buttonHandler?.AddButton(button);
        }
    }
}
