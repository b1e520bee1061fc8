using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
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

/// <summary>Any entry of the catalog.</summary>
internal sealed class FakeEntry : ICatalogProviderRootEntry, ICatalogProviderSeriesEntry, ICatalogProviderSeasonEntry,
    ICatalogProviderEpisodeEntry, IAssetCatalog, IProjectName, IPlayerState
{
    public string Identifier { get; set; } = "id";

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
}
