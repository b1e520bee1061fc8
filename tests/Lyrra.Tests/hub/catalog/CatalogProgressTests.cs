using System;
using System.Collections.Generic;
using System.Linq;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.Special;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.SaveState;
using CV.Lyrra.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using Stage.Tests;
using Xunit;
using static Lyrra.Tests.Hub.CatalogNodes;

namespace Lyrra.Tests.Hub;

public class CatalogProgressTests : EngineTest
{
    public override void Dispose()
    {
        HubContentProgress.Cleanup();
        base.Dispose();
    }

    [Theory]
    [InlineData(false, "released", 2, ReleaseStates.released)]
    [InlineData(false, "coming_soon", 1, ReleaseStates.coming_soon)]
    [InlineData(true, "released", 1, ReleaseStates.released)]
    [InlineData(false, "new_release", 2, ReleaseStates.new_release)]
    public void ASeasonThatGoesOnEndsWithOnePlaceholder(bool isFullyReleased, string state, int count, ReleaseStates expected)
    {
        ICatalogProviderRootEntry root = Build(Root(Series("a", isFullyReleased, Season("s", 1, isFullyReleased, Episode("e", 5, state)))))!;
        for (int i = 0; i < 10; i++) root.TryUpdateReleaseStates();
        IReadOnlyList<ICatalogProviderEpisodeEntry> episodes = root.Seasons[0].Episodes;
        Assert.Equal((count, expected, expected), (episodes.Count, StateOf(root.Seasons[0]), StateOf(root.Series[0])));
        if (count == 1) return;
        Assert.Equal((6, ReleaseStates.coming_soon, false), (((ISort)episodes[1]).Sort, StateOf(episodes[1]), ((IPlayOrientation)episodes[1]).PlayInPortrait));
        Assert.Same(episodes[1], root.GetEntryFromIdentifier(episodes[1].Identifier));
        Assert.Null(episodes[1].GetNextEpisode());
    }

    /// <summary>An empty season has a placeholder, which can't be played but answers all questions.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnEmptySeasonIsComingSoon(bool isFullyReleased)
    {
        ICatalogProviderRootEntry root = Build(Root(Series("a", true, Season("s", 1, isFullyReleased)), Series("b", false)))!;
        ICatalogProviderEpisodeEntry placeholder = Assert.Single(root.Seasons[0].Episodes);
        Assert.Equal((1, true), (((ISort)placeholder).Sort, ((IPlayOrientation)placeholder).PlayInPortrait));
        Assert.All(root.Series, series => Assert.Equal(ReleaseStates.coming_soon, StateOf(series)));
        Assert.Equal(default, ((IReleaseDate)root.Series[1]).ReleaseDate);
        Assert.Equal(["HUB: s has no episodes.", "HUB: b has no seasons."], TakeLog());
    }

    [Fact]
    public void EpisodesCountUpAndLeadOn()
    {
        ICatalogProviderRootEntry root = Build(Root(Series("a", false, Season("s", 1, false, Episode("e", 1), Episode("f", 2, "new_release")))))!;
        ICatalogProviderSeriesEntry series = root.Series[0];
        var first = (ICatalogProviderEpisodeEntry)root.GetEntryFromIdentifier("e")!;
        Assert.Equal((ReleaseStates.released, true), (StateOf(series), ((INewEpisodes)series).HasNewEpisodes));
        Start(first);
        string? run = StateOfPlayer(first).PlayThroughId;
        Start(first);
        Assert.Equal((run, true, 1, 0), (StateOfPlayer(first).PlayThroughId, StateOfPlayer(first).InProgress, StateOfPlayer(first).StartsCount, StateOfPlayer(first).CompletesCount));
        End(first);
        End(first);
        Assert.Equal((true, 1, 1), (StateOfPlayer(first).HasCompleted, StateOfPlayer(first).StartsCount, StateOfPlayer(first).CompletesCount));
        Assert.Equal("f", first.GetNextEpisode()!.Identifier);
        Assert.Same(first, first.GetPreviousEpisode());

        Read(series);
        Assert.Equal((ReleaseStates.coming_soon, false), (StateOf(series), ((INewEpisodes)series).HasNewEpisodes));
        Assert.Equal((true, false), (StateOfPlayer(series).InProgress, StateOfPlayer(series).HasCompleted));
        Assert.Equal(("f", "e"), (Current(series).GetPreviousEpisode()!.Identifier, root.Episodes[1].GetPreviousEpisode()!.Identifier));
        Start(first);
        Assert.Equal((2, 1), (StateOfPlayer(first).StartsCount, StateOfPlayer(first).CompletesCount));
    }

    [Fact]
    public void ALaterSeasonOpensWhenItComes()
    {
        Dictionary<string, object?> one = Season("one", 1, true, Episode("a", 1), Episode("b", 2));
        ICatalogProviderSeriesEntry series = Build(Root(Series("x", false, one)))!.Series[0];
        Assert.Equal("a b", Read(series));
        Assert.Equal(ReleaseStates.coming_soon, StateOf(series));

        Dictionary<string, object?> two = Season("two", 2, true, Episode("c", 1, "new_release"), Episode("d", 2, "new_release"));
        series = Build(Root(Series("x", true, one, two)))!.Series[0];
        Assert.Equal((ReleaseStates.released, true, "c"), (StateOf(series), ((INewSeasons)series).HasNewSeasons, Current(series).Identifier));
        Assert.Equal("c d", Read(series));
        Assert.Equal((true, "b"), (StateOfPlayer(series).HasCompleted, Current(series).Identifier));

        Restart(series);
        Assert.Equal((false, "a"), (StateOfPlayer(series.Seasons[1].Episodes[0]).HasCompleted, Current(series).Identifier));
        Assert.Equal("a b c d", Read(series));
    }

    /// <summary>
    /// Series grow while a player reads all there is each time, restarts the program and now and then a series. Every episode comes in its
    /// turn, and none comes twice.
    /// </summary>
    [Fact]
    public void EveryEpisodeComesInItsTurn()
    {
        for (int seed = 0; seed < 200; seed++)
        {
            HubContentProgress.Cleanup();
            var random = new System.Random(seed);
            int[] lengths = [.. Enumerable.Range(0, random.Next(1, 5)).Select(_ => random.Next(1, 5))];
            string[] all = [.. lengths.SelectMany((length, season) => Enumerable.Range(0, length).Select(episode => $"s{season}e{episode}"))];
            List<string> read = [];
            for (int isOut = 0; isOut <= all.Length; isOut += random.Next(3)) Next(isOut, isWhole: random.Next(2) == 0);
            Next(all.Length, isWhole: true);
            TakeLog();

            void Next(int isOut, bool isWhole)
            {
                HubContentProgress.Instance.HubSummaries =
                    ContentHubSummaries.FromByteArray(ContentHubSummaries.ToByteArray(HubContentProgress.Instance.HubSummaries));
                ICatalogProviderSeriesEntry series = Build(Root(Grow(random, lengths, isOut, isWhole)))!.Series[0];
                if (read.Count > 0 && random.Next(8) == 0)
                {
                    Restart(series);
                    read.Clear();
                }
                if (Read(series) is { Length: > 0 } more) read.AddRange(more.Split(' '));
                Assert.True(all.Take(isWhole ? isOut : read.Count).SequenceEqual(read), $"{seed}, {isOut} out: {string.Join(' ', read)}");
            }
        }
    }

    /// <param name="isWhole">Nothing is wrong or late.</param>
    private static Dictionary<string, object?> Grow(System.Random random, int[] lengths, int isOut, bool isWhole)
    {
        var seasons = new List<object?>();
        int left = isOut;
        for (int i = 0; i < lengths.Length && (left > 0 || i == 0 || Happens()); i++)
        {
            Dictionary<string, object?>[] episodes = [.. Enumerable.Range(0, Math.Min(left, lengths[i])).Select(place => Episode($"s{i}e{place}", place + 1))];
            Dictionary<string, object?> season = Season($"s{i}", i + 1, left >= lengths[i] && !Happens(), episodes);
            var children = (List<object?>)season["children"]!;
            if (episodes.Length > 0 && episodes.Length < lengths[i] && Happens())
                children.Add(Episode($"s{i}e{episodes.Length}", episodes.Length + 1, "coming_soon"));
            if (Happens()) season.Remove("fully_released");
            if (Happens()) children.Insert(0, Season("nested", 1, true, Episode("nestede", 1)));
            if (Happens()) children.Add("nothing");
            if (Happens())
            {
                Dictionary<string, object?> broken = Episode($"broken{i}", random.Next(5));
                broken.Remove("platform");
                children.Add(broken);
            }
            seasons.Insert(random.Next(seasons.Count + 1), season);
            left -= episodes.Length;
        }
        Dictionary<string, object?> series = Series("a", isOut == lengths.Sum() && !Happens());
        if (Happens()) seasons.Add(Episode("stray", 1));
        if (Happens()) series.Remove("fully_released");
        series["children"] = seasons;
        return series;

        bool Happens() => !isWhole && random.Next(6) == 0;
    }

    /// <summary>Reads as long as there is something, as a player who always presses Play and then goes on.</summary>
    private static string Read(ICatalogProviderSeriesEntry series)
    {
        var read = new List<string>();
        while (StateOf(series) != ReleaseStates.coming_soon && !StateOfPlayer(series).HasCompleted && read.Count < 100)
        {
            for (ICatalogProviderEpisodeEntry? episode = Current(series); episode is not null && StateOf(episode) != ReleaseStates.coming_soon && read.Count < 100;)
            {
                Start(episode);
                End(episode);
                read.Add(episode.Identifier);
                episode = episode.GetNextEpisode();
            }
            series.RootEntry!.TryUpdateReleaseStates();
        }
        return string.Join(' ', read);
    }

    private static void Restart(ICatalogProviderSeriesEntry series)
    {
        ((IPlayThroughActions)series).EndCurrentPlayThrough(true, true);
        ((IPlayThroughActions)series).StartNewPlayThrough(true, true);
    }

    private static void Start(ICatalogProviderEntry entry) => ((IPlayThroughActions)entry).StartNewPlayThrough(false, false);

    private static void End(ICatalogProviderEntry entry) => ((IPlayThroughActions)entry).EndCurrentPlayThrough(false, false);

    private static ICatalogProviderEpisodeEntry Current(ICatalogProviderSeriesEntry series) => series.GetCurrentSeason()!.GetCurrentEpisode()!;

    private static ReleaseStates StateOf(ICatalogProviderEntry entry) => ((IReleaseState)entry).ReleaseState;

    private static IPlayerState StateOfPlayer(ICatalogProviderEntry entry) => (IPlayerState)entry;
}
