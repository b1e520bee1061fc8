using CV.Config;
using CV.Hub.App;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.UI;
using Stage;
using Stage.Tests;
using Xunit;
using static CV.Hub.UI.CatalogEntryDisplayStates;
using static Lyrra.Tests.Hub.CatalogNodes;

namespace Lyrra.Tests.Hub;

/// <summary>What tiles and pages say about their entry.</summary>
public class ListingTests : EngineTest
{
    public ListingTests()
    {
        var config = new PraxelBuildConfig();
        config.LoadFromJson("""{ "lyrra": { "standalone": false } }""");
        HubManager.StandaloneConfig = new StandaloneConfigModel(config);
    }

    public override void Dispose()
    {
        HubContentProgress.Cleanup();
        HubManager.StandaloneConfig = null;
        base.Dispose();
    }

    [Fact]
    public void A_page_shows_where_the_player_is()
    {
        ICatalogProviderSeriesEntry series = TwoSeasons("released");
        (ICatalogProviderSeasonEntry first, ICatalogProviderEpisodeEntry episode) = (series.Seasons[0], series.Seasons[0].Episodes[0]);
        foreach (ICatalogProviderEntry entry in (ICatalogProviderEntry[])[series, first, episode]) Assert.Equal(first, EpisodeDetailsHelper.DetermineWhatToShow(entry));
        Assert.Equal(PlayButtonType.Play, PlayButtonUtil.GetPlayButtonType(episode));
        ((IPlayThroughActions)episode).StartNewPlayThrough(restarting: false, children: false);
        foreach (ICatalogProviderEntry entry in (ICatalogProviderEntry[])[series, first, episode]) Assert.Equal(episode, EpisodeDetailsHelper.DetermineWhatToShow(entry));
        Assert.Equal(PlayButtonType.Resume, PlayButtonUtil.GetPlayButtonType(episode));
        Assert.Null(EpisodeDetailsHelper.DetermineWhatToShow(null));
    }

    [Theory]
    [InlineData("a1", "comingsoon_dialog_s")]
    [InlineData("a2", "comingsoon_dialog_a2 comingsoon_all_episodes_dialog_s comingsoon_dialog_a comingsoon_dialog_s")]
    [InlineData("b1", "comingsoon_dialog_b comingsoon_dialog_s")]
    [InlineData("s", "comingsoon_dialog_s")]
    public void The_page_that_fits_best_comes_first(string id, string names)
    {
        ICatalogProviderSeriesEntry series = TwoSeasons("coming_soon");
        Assert.Equal(names, string.Join(' ', EpisodeDetailsHelper.GetComingSoonDialogNames(series.RootEntry!.GetEntryFromIdentifier(id))));
    }

    /// <summary>A tile keeps what was true once, but not what follows from the series as a whole.</summary>
    [Fact]
    public void States_decide_what_a_tile_shows()
    {
        var tile = new SceneObject("tile");
        SceneObject badge = new("badge"), other = new("other");
        badge.SetActive(false);
        var display = tile.Add<CatalogEntryDisplayController>();
        display.StateEntries =
        [
            new() { States = [ComingSoon], ActiveCatalogDisplayActions = [new() { target = badge, visible = true }] },
            new() { States = [Default], ExcludeStates = [FullyReleased], ActiveCatalogDisplayActions = [new() { target = other, visible = false }] },
            new() { ActiveCatalogDisplayActions = [new() { target = badge, visible = false }] },
        ];
        var handler = new HubActionPathButtonHandler();
        DisplayEntryUtil.SetEntryAndButtonHandler(tile, handler, TwoSeasons("coming_soon"));
        Assert.Equal((true, false), (badge.IsActive, other.IsActive));
        Assert.True(display.HasState(ComingSoon_Series) && display.HasState(NotFullyReleased) && !display.HasState(InProgress));
        DisplayEntryUtil.SetEntryAndButtonHandler(tile, handler, TwoSeasons("released", isFullyReleased: true));
        Assert.True(display.HasState(ComingSoon) && display.HasState(FullyReleased_Series) && !display.HasState(NotFullyReleased));
    }

    [Fact]
    public void A_tile_that_shows_only_the_series_tells_of_new_episodes()
    {
        var display = new SceneObject("tile").Add<CatalogEntryDisplayController>();
        display.SetButtonHandler(new HubActionPathButtonHandler());
        display.SetCatalogEntry(Build(Root(Series("s", false, Season("a", 1, false, Episode("a1", 1), Episode("a2", 2, "new_release")))))!.Series[0]);
        Assert.True(display.HasState(NewRelease) && !display.HasState(NewRelease_Series));
    }

    [Fact]
    public void An_id_that_stands_twice_costs_only_itself()
    {
        var meta = new HubMetaAssetsCatalogEntry
        {
            entries = [new() { id = "Picture", address = "a" }, new() { id = "picture", address = "b" }, new() { id = "title", address = "c" }],
        };
        Assert.Null(meta.GetAddress("title"));
        meta.Initialize();
        Assert.Equal(("a", "c", null), (meta.GetAddress("PICTURE"), meta.GetAddress("title"), meta.GetAddress("line")));
        Assert.Equal(2, TakeLog().Count);
    }

    private static ICatalogProviderSeriesEntry TwoSeasons(string state, bool isFullyReleased = false) => Build(Root(Series("s", isFullyReleased,
        Season("a", 1, isFullyReleased, Episode("a1", 1, state), Episode("a2", 2, state)), Season("b", 2, isFullyReleased, Episode("b1", 1, state)))))!.Series[0];
}
