/*
 * Builds small catalogs from nested dictionaries and checks the tree that the catalog code makes
 * of them: order, inheritance between levels, defaults, what is left out and what is logged. The
 * node helpers (Root, Series, Season, Episode) give complete nodes, and a test then removes or
 * overwrites single keys before it calls Build. The log is compared as well as the tree, in
 * several tests line for line, so a changed message or a changed order of reading shows up here.
 * Request headers that a catalog brings end up in static fields, which are cleared after each
 * test.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Engine;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.Special;
using CV.Hub.Core.DataProviders.Progression;
using CV.Ivra;
using Stage.Tests;
using Xunit;
using static Lyrra.Tests.Hub.CatalogNodes;

namespace Lyrra.Tests.Hub;

/// <summary>
/// Ids and Script turn entries into plain values, so that one assertion covers membership and
/// order, or a value and its absence.
/// </summary>
public class CatalogTreeTests : EngineTest
{
    public override void Dispose()
    {
        // The headers below are static and would outlive the test, so a catalog with headers would
        // leave them to whichever test runs next. They are reset before the base class takes the
        // engine down.
        HubContentProgress.Cleanup();
        (AddressablesManager.AuthHeaders, LoadManager.AuthHeaders) = (null, null);
        base.Dispose();
    }

    [Fact]
    public void AWholeCatalogIsReadWithoutALine()
    {
        // Seasons and episodes are given out of order on purpose, and two episodes share the
        // number 1, so that sorting and ties can both be seen.
        ICatalogProviderRootEntry root = Build(Root(
            Series("a", true, Season("a2", 2, true, Episode("a2e1", 1)), Season("a1", 1, true, Episode("x", 3), Episode("y", 1), Episode("z", 2), Episode("w", 1))),
            Series("b", true, Season("b1", 1, true, Episode("b1e1", 1)))))!;
        Assert.Equal("a b", Ids(root.Series));
        // Within a series the number decides: a1 has 1 and comes before a2 with 2, although a2 was
        // given first.
        Assert.Equal("a1 a2", Ids(root.Series[0].Seasons));
        // The numbers are x 3, y 1, z 2, w 1. The sort has to be stable: y and w tie, and y stays
        // first because it was given first.
        Assert.Equal("y w z x", Ids(root.Series[0].Seasons[0].Episodes));
        // The root's own list of seasons isn't sorted by number; it keeps the order of the input,
        // a2 before a1.
        Assert.Equal("a2 a1 b1", Ids(root.Seasons));

        var episode = (ICatalogProviderEpisodeEntry)root.GetEntryFromIdentifier("y")!;
        Assert.Equal(("a1", "a", root), (episode.SeasonEntry!.Identifier, episode.SeriesEntry!.Identifier, episode.RootEntry));
        Assert.Equal("lantern-1", ((IProtoDataSources)episode).ProtoDataSources!["lantern"]["data"]);
        Assert.Equal(["lantern"], ((IStrings)episode).Strings!);
        // The date is handed out in local time, so the test converts it to UTC before comparing
        // and passes in whatever time zone it runs. The kind is checked too, since comparing two
        // DateTime values ignores it.
        DateTime date = ((IReleaseDate)episode).ReleaseDate;
        Assert.Equal((new DateTime(2024, 3, 1, 17, 0, 0), DateTimeKind.Local), (date.ToUniversalTime(), date.Kind));
        // The episode implements the interface itself, so the search ends at the episode; the root
        // has no implementor to offer and gives null.
        Assert.Same(episode, ProviderModelUtil.FindFirstImplementor<IHubMetaAssetId>(episode));
        Assert.Null(ProviderModelUtil.FindFirstImplementor<IHubMetaAssetId>(root));
        Assert.Equal(("lantern", true), (Script(episode, "project_name"), Script(episode, "season_entry") == episode.SeasonEntry));
        Assert.Empty(TakeLog());
    }

    [Fact]
    public void MissingKeysHaveTheirDefaults()
    {
        // The three nodes are kept in variables because the keys are removed after nesting. The
        // parents hold the same dictionaries, so the removals reach the finished tree.
        Dictionary<string, object?> episode = Episode("e", 1), season = Season("s", 1, true, episode), series = Series("a", true, season);
        foreach (string key in (string[])["protodata_prologue_entrypoint", "project_name", "hub_meta_asset_id", "sort", "play_in_portrait",
            "release_state", "release_date", "build_version", "p4_revision", "auto_play_next_chapter"]) episode.Remove(key);
        foreach (string key in (string[])["project_name", "hub_meta_asset_id", "sort", "fully_released"]) season.Remove(key);
        foreach (string key in (string[])["hub_meta_asset_id", "billboard", "fully_released", "release_schedule", "cdn", "preview"]) series.Remove(key);
        // Only the series has a project name now. The season between has none either, so the
        // episode's "dunmoor" must have come down two levels.
        series["project_name"] = "dunmoor";
        var found = (ICatalogProviderEpisodeEntry)Build(Root(series))!.GetEntryFromIdentifier("e")!;
        // The asset path is built from the series' id, "a", and reaches the episode in the same
        // way as the project name.
        Assert.Equal(
            ("dunmoor", "Assets/GameData/HUB_assets/a_hub_meta_catalog_asset.asset", "lantern/begin", 0, false),
            (((IProjectName)found).ProjectName, ((IHubMetaAssetId)found).HubMetaAssetId, ((IProtoDataEntryPoint)found).ProtoDataPrologueEntryPoint,
                ((ISort)found).Sort, ((IPlayOrientation)found).PlayInPortrait));
        Assert.Equal((ReleaseStates.unknown, default(DateTime)), (((IReleaseState)found).ReleaseState, ((IReleaseDate)found).ReleaseDate));
        // The list is exact: parents are read before children, and keys missing here, such as
        // play_in_portrait or release_date, take their defaults silently. A missing fully_released
        // is reported for the season but not for the series.
        Assert.Equal(
        [
            "HUB: a is missing hub_meta_asset_id using Assets/GameData/HUB_assets/a_hub_meta_catalog_asset.asset",
            "HUB: a is missing billboard using False",
            "HUB: a is missing cdn.",
            "HUB: a is missing preview.",
            "HUB: s is missing sort",
            "HUB: s is missing fully_released",
            "HUB: e is missing protodata_prologue_entrypoint or its value is null, using lantern/begin",
            "HUB: e is missing sort",
            "HUB: e is missing build_version",
            "HUB: e is missing p4_revision",
        ], TakeLog());
    }

    /// <summary>
    /// Letter case is ignored, but a number and a comma-separated list are refused, though
    /// Enum.TryParse would take both. The last row gives a date in a form that isn't accepted: it
    /// falls back to the default and leaves the state alone.
    /// </summary>
    [Theory]
    [InlineData("release_state", "NEW_release", ReleaseStates.new_release)]
    [InlineData("release_state", "2", ReleaseStates.unknown)]
    [InlineData("release_state", "released, coming_soon", ReleaseStates.unknown)]
    [InlineData("release_date", "2024-03-01T17:00:00Z", ReleaseStates.released)]
    public void TextsMustBeExact(string key, string text, ReleaseStates state)
    {
        Dictionary<string, object?> episode = Episode("e", 1);
        episode[key] = text;
        ICatalogProviderEntry found = Build(Root(Series("a", true, Season("s", 1, true, episode))))!.GetEntryFromIdentifier("e")!;
        // The second value says whether the date is expected to be the default: true only in the
        // row that spoils the date, so the other rows also prove that a bad state doesn't harm the
        // date.
        Assert.Equal((state, key == "release_date"), (((IReleaseState)found).ReleaseState, ((IReleaseDate)found).ReleaseDate == default));
    }

    /// <summary>A mistake costs its own node, and never the rest.</summary>
    [Fact]
    public void ABadNodeIsLeftOut()
    {
        Dictionary<string, object?> good = Series("good", true, Season("good1", 1, true, Episode("goode", 1)));
        // The series nameless loses its project name below, but n1 keeps its own. So n1 stays
        // while heir, which has nothing to inherit, goes.
        Dictionary<string, object?> nameless = Series("nameless", true, Season("n1", 1, true, Episode("ne", 1))), bad = Series("bad", true);
        Dictionary<string, object?> heir = Season("heir", 2, true, Episode("he", 1)), anonymous = Episode("", 3), unplayable = Episode("unplayable", 1);
        nameless.Remove("project_name");
        heir.Remove("project_name");
        unplayable.Remove("strings");
        ((List<object?>)nameless["children"]!).Add(heir);
        ((List<object?>)((Dictionary<string, object?>)((List<object?>)good["children"]!)[0]!)["children"]!).AddRange(
            [5, null, "e", new List<object?>(), anonymous, unplayable, Season("nested", 1, true, Episode("nestede", 1)), new Dictionary<string, object?> { ["type"] = 7 }]);
        // An unknown type directly under the root is dropped, and so is an episode there, since it
        // has no season around it.
        bad["type"] = "book";
        ICatalogProviderRootEntry root = Build(Root(bad, nameless, Episode("stray", 1), good))!;
        Assert.Equal(("nameless good", "n1 good1"), (Ids(root.Series), Ids(root.Seasons)));
        Assert.Equal("goode", Ids(root.Series[1].Seasons[0].Episodes));
        // The series stays in the tree for the sake of n1, but isn't initialized. In the same way
        // unplayable can still be found by its identifier, though it is missing from its season's
        // episodes.
        Assert.False(((ICatalogEntryInternal)root.Series[0]).IsInitialized);
        Assert.False(((ICatalogEntryInternal)root.GetEntryFromIdentifier("unplayable")!).IsInitialized);
        List<string> log = TakeLog();
        Assert.Contains("HUB: heir is left out of the catalog. It is missing project_name, and has none to inherit.", log);
        // One line for each of the eight items added to good1: a number, a null, a text, a list,
        // an episode without an id, one without strings, a season inside a season and a node whose
        // type is a number.
        Assert.Equal(8, log.Count(line => line == "HUB: Failed to create child of good1"));
    }

    /// <summary>
    /// A list or an object gives a root even when there is nothing in it; a bare text or number
    /// gives null. A list takes the fallback id passed to CreateRoot, while an object without an id
    /// becomes "root". The expected log lines are separated by '|'.
    /// </summary>
    [Theory]
    [InlineData("[]", "default_catalog", "HUB: No series in CMS catalog.")]
    [InlineData("{}", "root", "HUB: Catalog root missing id|HUB: root has no children, this may be expected.|HUB: No series in CMS catalog.")]
    [InlineData("\"oops\"", null, "HUB: Failed to create root default_catalog")]
    [InlineData("7", null, "HUB: Failed to create root default_catalog")]
    public void AnEmptyCatalogIsOne(string text, string? id, string log)
    {
        Assert.Equal(id, CatalogDataModelFactory.CreateRoot(Json.Read(text), "default_catalog")?.Identifier);
        Assert.Equal(log.Split('|'), TakeLog());
    }

    [Fact]
    public void TheLastHeadersGoWithDownloads()
    {
        // Of b's four headers only X-Key can be sent: one name has a space, one value has a line
        // break and one value isn't text. Each of the three costs one log line.
        Dictionary<string, object?> first = WithHeaders("a", ("X-Key", "1")), second = WithHeaders("b", ("X-Key", "2"), ("Bad Name", "3"), ("X-Line", "a\nb"), ("X-Number", 4));
        ICatalogProviderRootEntry root = Build(Root(first, second))!;
        // Every series keeps its own headers, but the downloads take those of the last one read,
        // so b's "2" stands where a's "1" was.
        Assert.Equal([new("X-Key", "1")], ((IHeaders)root.Series[0]).Headers);
        Assert.Equal([new("X-Key", "2")], AddressablesManager.AuthHeaders!);
        Assert.Equal([("X-Key", "2")], LoadManager.AuthHeaders!);
        Assert.Equal(3, TakeLog().Count(line => line == "HUB: b has a header that can't be sent."));

        // The value is an object, not a string, so that a header with a number can be written as
        // well.
        static Dictionary<string, object?> WithHeaders(string id, params (string Name, object Value)[] headers)
        {
            Dictionary<string, object?> series = Series(id, true, Season($"{id}1", 1, true, Episode($"{id}e", 1)));
            series["cdn"] = new Dictionary<string, object?>
            {
                ["headers"] = headers.Select(header => new Dictionary<string, object?> { ["name"] = header.Name, ["value"] = header.Value }).ToList(),
            };
            return series;
        }
    }

    private static string Ids(IEnumerable<ICatalogProviderEntry> entries) => string.Join(' ', entries.Select(entry => entry.Identifier));

    /// <summary>
    /// A missing key gives "nothing", which keeps it apart from a key that is there with the value
    /// null.
    /// </summary>
    private static object? Script(object entry, string key) => ((IScriptInspectable)entry).ScriptTryGet(key, out object? value) ? value : "nothing";
}
