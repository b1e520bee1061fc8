using System;
using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Praxel;
using CV.Praxel.Data;

namespace Lyrra.Tests.Platform;

internal sealed class FakeHub : IHubFacts
{
    public List<string> Sent { get; } = [];

    public string SessionId => "hub";

    public string StorySessionId => "story";

    public double SecondsPlayed => 1.5;

    public ICatalogProviderEpisodeEntry? Episode { get; set; }

    public int PlayerLevel { get; set; } = 1;

    public string Language => "en";

    public string ProfileId => "me";

    public (string Id, string? Handle)? Player { get; set; }

    public int CompletionCount(string episode) => 1;

    public void SendInGameEvent(string name, string json) => Sent.Add($"{name} {json}");
}

/// <summary>Keeps the events of one scope.</summary>
internal sealed class FakeProvider(TelemetryScope scope) : CVNullTelemetryProvider
{
    public override TelemetryScope Scope => scope;

    public List<string> Events { get; } = [];

    public override void Publish(string name, Dictionary<string, object?>? data, Dictionary<string, object?> commonParameters) =>
        Events.Add($"{name} {Json.Write(data)}");
}

/// <summary>Any entry of the catalog, alone: nothing leads from one to the next.</summary>
internal sealed class FakeEntry : ICatalogProviderRootEntry, ICatalogProviderSeriesEntry, ICatalogProviderSeasonEntry,
    ICatalogProviderEpisodeEntry, IAssetCatalog, IProjectName, IPlayerState
{
    public string Identifier { get; set; } = "id";

    public ICatalogProviderEntry? Parent => null;

    public DateTime RetrievalTime => default;

    public IReadOnlyList<ICatalogProviderSeriesEntry> Series { get; set; } = [];

    public IReadOnlyList<ICatalogProviderSeasonEntry> Seasons { get; set; } = [];

    public IReadOnlyList<ICatalogProviderEpisodeEntry> Episodes { get; set; } = [];

    public ICatalogProviderRootEntry? RootEntry { get; set; }

    public ICatalogProviderSeriesEntry? SeriesEntry { get; set; }

    public ICatalogProviderSeasonEntry? SeasonEntry => null;

    public string? AssetCatalog { get; set; }

    public string? ProjectName { get; set; }

    public string? PlayThroughId { get; set; }

    public int CompletesCount { get; set; }

    public bool HasCompleted => CompletesCount > 0;

    public bool InProgress => false;

    public int PlayThroughCount => CompletesCount;

    public int StartsCount => CompletesCount;

    public ICatalogProviderEntry? GetEntryFromIdentifier(string? id) => null;

    public ICatalogProviderSeasonEntry? GetFirstSeason() => null;

    public ICatalogProviderSeasonEntry? GetPreviousSeason(ICatalogProviderSeasonEntry? source) => null;

    public ICatalogProviderSeasonEntry? GetCurrentSeason() => null;

    public ICatalogProviderSeasonEntry? GetNextSeason(ICatalogProviderSeasonEntry? source) => null;

    public ICatalogProviderSeasonEntry? GetPreviousSeason() => null;

    public ICatalogProviderSeasonEntry? GetNextSeason() => null;

    public ICatalogProviderEpisodeEntry? GetFirstEpisode() => null;

    public ICatalogProviderEpisodeEntry? GetPreviousEpisode(ICatalogProviderEpisodeEntry? source) => null;

    public ICatalogProviderEpisodeEntry? GetCurrentEpisode() => null;

    public ICatalogProviderEpisodeEntry? GetNextEpisode(ICatalogProviderEpisodeEntry? source) => null;

    public ICatalogProviderEpisodeEntry? GetPreviousEpisode() => null;

    public ICatalogProviderEpisodeEntry? GetNextEpisode() => null;

    public void TryUpdateReleaseStates() { }

    public void Cleanup() { }
}
