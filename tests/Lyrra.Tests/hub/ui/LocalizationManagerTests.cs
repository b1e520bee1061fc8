using System.Collections.Generic;
using CV.Core;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.Core;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.Core.Managers.Player;
using CV.Praxel;
using Ormelle;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Hub;

using Event = CV.Core.Event;

public class LocalizationManagerTests : ContentTest, IEventHandler
{
    private const string Mapping = "hub/configs/LangLocMapping.asset.json";

    private readonly LocalizationManager _manager = new();
    private readonly List<string?> _announced = [];

    public LocalizationManagerTests()
    {
        Write("localization/locales.json", """
            { "data": "LocaleSettings", "fields": { "locales": [
                { "code": "en-US" }, { "code": "es-ES" }, { "code": "es-MX" }, { "code": "fr-FR" }, { "code": "de-DE" }, { "code": "ja-JP" } ] } }
            """);
        Write(Mapping, """
            { "data": "LangRows", "fields": { "mappings": [["(", "fr-FR"], ["^es-(?!ES)", "xx-XX"], ["^es-(?!ES)", "es-MX"], ["nn", "fr-FR", false]],
                "defaultTargetLangLocCode": "de-DE" } }
            """);
        AddressablesManager.EnableLog = false;
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        GameManager.UX.Manager.AddSubscription(this, HubScopedSubscription.Instance);
    }

    /// <summary>Data files of a test find its own classes.</summary>
    public sealed class LangRows : LangLocMappingCollection;

    public override void Dispose()
    {
        _manager.Cleanup();
        GameManager.UX = null;
        base.Dispose();
    }

    void IEventHandler.OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is LanguageChangeEvent change) _announced.Add(change.LanguageCode);
    }

    [Theory]
    [InlineData("es-AR", "es-MX")]
    [InlineData("ES-es", "es-ES")]
    [InlineData("NN", "fr-FR")]
    [InlineData("nn-NO", "de-DE")]
    [InlineData("ja-JP", "en-US")]
    [InlineData(null, "en-US")]
    public void Every_player_gets_a_language_of_the_program(string? code, string expected)
    {
        Start();
        _manager.SetLanguageCode(code);
        Assert.Equal((expected, expected), (_manager.LanguageCode, Engine.Localizer.Selected!.Code));
        Assert.Equal(code is "ja-JP" or null ? 2 : 0, TakeLog().Count);
    }

    /// <summary>The end of a hub ends its loads.</summary>
    [Fact]
    public void The_next_hub_does_not_wait_for_what_the_last_one_was_loading()
    {
        _manager.Initialize(null);
        _manager.Cleanup();
        AddressablesManager.Cleanup();
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        Start();
        _manager.SetLanguageCode("es-AR");
        Assert.Equal("es-MX", _manager.LanguageCode);
    }

    [Fact]
    public void The_players_choice_is_announced_once_it_holds()
    {
        _manager.Initialize(null);
        Assert.Equal("English", _manager.GetLanguage());
        // The mapping still loads.
        _manager.UpdateLanguageCode("Deutsch");
        _manager.UpdateLanguageCode("Français");
        Assert.Empty(_announced);
        RunUntil(() => _announced.Count == 2);
        Assert.Equal(("fr-FR", "Français", "fr-FR"), (_announced[1], _manager.GetLanguage(), Engine.Localizer.Selected!.Code));
        _manager.UpdateLanguageCode("German");
        Assert.Equal((2, "fr-FR"), (_announced.Count, new HubFacts().Language));
        Assert.Equal(["HUB: [LocalizationManager]: Unsupported language: German"], TakeLog());
    }

    [Fact]
    public void A_record_tells_its_language_or_gets_one()
    {
        Start();
        Publish(new ProfileChangeEvent("ann", new OrmelleSdk.Locale { language = "ES", country = "mx" }));
        Assert.Equal("es-MX", _manager.LanguageCode);
        Publish(new PlayerLoadedEvent(new Player()));
        Assert.Equal(["es-MX"], _announced);
        Publish(new PlayerLoadedEvent(new Player { LanguageCode = "fr-FR" }));
        Assert.Equal(("fr-FR", 1), (_manager.LanguageCode, _announced.Count));
    }

    [Fact]
    public void Without_a_mapping_a_code_stands_for_itself()
    {
        System.IO.File.Delete(System.IO.Path.Combine(Folder, "content", Mapping));
        Start();
        _manager.SetLanguageCode("fr-FR");
        Assert.Equal("fr-FR", _manager.LanguageCode);
        TakeLog();
    }

    [Fact]
    public void Codes_are_led_back_to_what_is_supported()
    {
        Assert.Equal(("fr-FR", "en-EN", null), (_manager.CoerceLanguageCode("fr-CA"), _manager.CoerceLanguageCode("en-GB"), _manager.CoerceLanguageCode("no such")));
        Assert.Equal("de-DE", _manager.DeriveLanguageCode(new OrmelleSdk.Locale { language = "de", country = "at" }));
        OrmelleSdk.Locale locale = _manager.ConvertLanguageCodeToLocale("pt-BR")!;
        Assert.Equal(("pt", "BR"), (locale.language, locale.country));
        TakeLog();
    }

    private void Start()
    {
        bool isReady = false;
        _manager.Initialize(ready => isReady = ready);
        RunUntil(() => isReady && LangLocMappingCollection.Load().IsCompleted);
        TakeLog();
    }

    private static void Publish(Event news) => GameManager.UX!.Manager.Publish(news, HubEventScope.Instance);
}
