using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.Localization;
using Stage.Tests;
using Stage.Text;
using Xunit;
using static Lyrra.Tests.Hub.CatalogNodes;

namespace Lyrra.Tests.Hub;

public class HubTextTests : ContentTest
{
    private static readonly FontFamily _font = new() { Fonts = [Font.Load(Path.Combine(AppContext.BaseDirectory, "fonts/NotoSans/NotoSans-Regular.ttf"))] };

    public HubTextTests()
    {
        Write("localization/locales.json", """
            { "data": "LocaleSettings", "fields": { "locales": [{ "code": "en-US" }, { "code": "de-DE" }, { "code": "pt-BR" },
                { "code": "long", "pseudo": true, "fallback": "de-DE" }, { "code": "fr-FR" }] } }
            """);
        foreach ((string code, string word) in (ReadOnlySpan<(string, string)>)[("en-US", "Story"), ("de-DE", "Sage"), ("pt-BR", "Conto")])
        {
            Write($"HubStringTable_{code}.json", $$$"""
                { "data": "StringTable", "fields": { "entries": { "story": "{{{word}}}", "other": "{{{word}}} 2", "version": "Version {{story_version}}", "on": "On {{release_month_day}}",
                    "hub_coming_soon": "Soon", "hub_coming_soon_with_date": "Dated",
                    "shared_label_chapter_singular": "chapter", "shared_label_chapter_plural": "chapters", "shared_released_chapters_ongoing": "ongoing",
                    "shared_genre_sci_fi": "Sci-fi", "shared_genre_drama": "Drama" } } }
                """);
        }

        Write("pictures_en.json", """{ "data": "AssetTable", "fields": { "entries": { "hero": "hero_en" } } }""");
        Write("pictures_de.json", """{ "data": "AssetTable" }""");
        Write("hero_en.json", """{ "object": { "name": "hero" } }""");
        Engine.Localizer.InitializeNow();
        Select("en-US");
    }

    public override void Dispose()
    {
        HubContentProgress.Cleanup();
        GameManager.UX = null;
        base.Dispose();
    }

    [Fact]
    public void Words_with_a_value_are_replaced()
    {
        var data = new Dictionary<string, object?> { ["a"] = new Dictionary<string, object?> { ["b"] = 1 }, ["dot"] = "&#x2022;", ["none"] = "" };
        Assert.Equal("1 {{x-y}} {{c}}", HubDynamicLocStringUtil.ReplaceTokens("{{a.b}} {{x-y}} {{c}}", data));
        Assert.Equal("unable to replace c in text {{a.b}} {{x-y}} {{c}}", Assert.Single(TakeLog())["HUB: ".Length..]);
        Assert.Equal("• • {{dot.b}} {{none}}", HubDynamicLocStringUtil.ReplaceTokens("{{dot}} {{dot}} {{dot.b}} {{none}}", data));
        Assert.Equal(2, TakeLog().Count);
    }

    [Theory]
    [InlineData("en-US", "3/1")]
    [InlineData("de-DE", "01.03")]
    [InlineData("pt-BR", "01/03")]
    public void Dates_stand_as_the_player_writes_them(string language, string date)
    {
        Select(language);
        Dictionary<string, object?> episode = Episode("e", 1);
        // Noon where the player is.
        episode["release_date"] = new DateTime(2024, 3, 1, 12, 0, 0, DateTimeKind.Local).ToUniversalTime().ToString("yyyy-MM-ddTHH:mm:ss.fffZ");
        Assert.Equal(date, DetailsUtil.CreateDisplayData(MakeSeries(true, episode))["release_month_day"]);
    }

    [Fact]
    public void An_entry_tells_how_much_of_it_there_is()
    {
        StringTable table = Engine.Assets.Load<StringTable>("HubStringTable_en-US").Wait()!;
        Assert.Equal("1 chapter", Count(MakeSeries(true, Episode("e", 1))));
        Assert.Equal("2 chapters", Count(MakeSeries(true, Episode("e", 1), Episode("f", 2)).Seasons[0].Episodes[1]));
        Assert.Equal("ongoing", Count(MakeSeries(false, Episode("e", 1)).Seasons[0]));

        object? Count(ICatalogProviderEntry entry) => DetailsUtil.CreateDisplayData(entry, table)["total_episodes"];
    }

    [Fact]
    public void Texts_follow_the_language()
    {
        (MeshText label, HubStringLocalizationEvent text) = MakeText("story");
        (MeshText free, _) = MakeText("");
        (MeshText lost, _) = MakeText("nowhere");
        free.Text = "mine";
        RunUntil(() => label.Text == "Story");
        // The table is there: the next text stands in the first picture.
        (MeshText second, _) = MakeText("other");
        Engine.Run(frames: 1);
        Assert.Equal(("Story 2", "mine", "No translation found"), (second.Text, free.Text, lost.Text));

        Select("de-DE");
        text.ManuallyLocalize("other");
        // The load that runs takes the entry as it is at its end, but no other language.
        Select("pt-BR");
        Assert.Equal("HUB: Loading in progress, ignoring locale change.", TakeLog()[0]);
        RunUntil(() => label.Text == "Sage 2");

        Select("long");
        RunUntil(() => label.Text.StartsWith('Š'));
        Select("fr-FR");
        Engine.Run(frames: 1);
        Assert.Equal("No translation found", label.Text);
    }

    [Fact]
    public void Only_a_near_date_is_named()
    {
        foreach ((double days, string expected) in (ReadOnlySpan<(double, string)>)[(-1, "Soon"), (0.5, "Dated"), (359, "Dated"), (361, "Soon")])
        {
            Dictionary<string, object?> episode = Episode("e", 1);
            episode["release_date"] = DateTime.UtcNow.AddDays(days).ToString("yyyy-MM-ddTHH:mm:ss.fffZ");
            (MeshText label, HubStringLocalizationEvent text) = MakeText("");
            text.SceneObject.Add<ComingSoonFormatter>().SetCatalogEntry(MakeSeries(true, episode).Seasons[0].Episodes[0]);
            RunUntil(() => label.Text.Length > 0);
            Assert.Equal(expected, label.Text);
        }
    }

    /// <summary>Even where the table has no text around the version.</summary>
    [Theory]
    [InlineData("version", "Version 4_7")]
    [InlineData("nowhere", "4_7")]
    public void The_version_of_the_episode_that_plays_is_shown(string entry, string expected)
    {
        (MeshText label, HubStringLocalizationEvent text) = MakeText(entry);
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        text.SceneObject.Add<StoryVersionInformationDisplay>();
        Engine.Run(frames: 2);
        Dictionary<string, object?> episode = Episode("e", 1);
        (episode["build_version"], episode["p4_revision"]) = ("4", "7");
        GameManager.UX.Manager!.Publish(new HubFlowStateEnterEvent(new PlayingState(MakeSeries(true, episode).Seasons[0].Episodes[0])));
        RunUntil(() => label.Text == expected);
        TakeLog();
    }

    [Fact]
    public void Genres_stand_behind_their_label()
    {
        (MeshText label, HubStringLocalizationEvent text) = MakeText("story");
        var tags = text.SceneObject.Add<EpisodeTagSelector>();
        (tags.SelectedTags, tags.LabelLocKey) = (["lost", "drama", "sci-fi"], "story");
        RunUntil(() => label.Text.Length > 0);
        Assert.Equal("<color=#CCCCCC>Story: </color>Drama • Sci-fi", label.Text);
        Assert.Contains("shared_genre_lost", Assert.Single(TakeLog()));
    }

    /// <summary>The language's own picture takes the place of the general one, which comes back where there is none.</summary>
    [Fact]
    public void A_language_has_pictures_of_its_own()
    {
        var place = new SceneObject("place");
        place.SetActive(false);
        var picture = place.Add<HubAssetLocalizationEvent>();
        picture.DefaultAsset = new SceneObject("general");
        picture.entryName = "hero";
        picture.tableRefs.Add("en-US", "pictures_en");
        picture.tableRefs.Add("de-DE", "pictures_de");
        place.SetActive(true);
        Assert.Equal("general", Shown());
        RunUntil(() => Shown() == "hero(Clone)");
        Select("de-DE");
        RunUntil(() => Shown() == "general");

        string? Shown() => place.Transform.Children.SingleOrDefault(static child => child.SceneObject.IsActive)?.SceneObject.Name;
    }

    private static ICatalogProviderSeriesEntry MakeSeries(bool isFullyReleased, params Dictionary<string, object?>[] episodes) =>
        Build(Root(Series("a", isFullyReleased, Season("s", 1, isFullyReleased, episodes))))!.Series[0];

    private static (MeshText, HubStringLocalizationEvent) MakeText(string entry)
    {
        var made = new SceneObject("text", rectangle: true);
        var label = made.Add<MeshTextUI>();
        label.Font = _font;
        var text = made.Add<HubStringLocalizationEvent>();
        text.entryName = entry;
        return (label, text);
    }

    private void Select(string code) => Engine.Localizer.Selected = Engine.Localizer.Find(code)!;
}
