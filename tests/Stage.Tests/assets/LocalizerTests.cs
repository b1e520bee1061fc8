using System;
using System.Collections.Generic;
using System.IO;
using Stage.Localization;
using Xunit;

namespace Stage.Tests.Localization;

public class LocalizerTests : ContentTest
{
    public LocalizerTests()
    {
        Write("localization/locales.json", """
            { "data": "LocaleSettings", "fields": { "locales": [
                { "code": "en-US" }, { "code": "de-DE", "fallback": "en-US" }, { "code": "de-AT", "fallback": "de-DE" },
                { "code": "fr-FR", "fallback": "fr-FR" },
                { "code": "xx", "pseudo": true, "fallback": "en-US" } ] } }
            """);
        Write("hub_en-US.json", """
            { "data": "StringTable", "fields": { "entries": {
                "hello": "Hello", "only": "English {0}", "price": "{{{0:N2}}} {1} x{7}y }", "pattern": "{name} {{token}}",
                "rich": "<b class='a'>Buy</b> {0:N2} {{a{b}}} now < {open" } } }
            """);
        Write("hub_de-DE.json", """{ "data": "StringTable", "fields": { "entries": { "hello": "Hallo", "price": "{0:N2} €" } } }""");
    }

    [Fact]
    public void A_text_is_there_in_the_call_that_begins_to_load_its_table()
    {
        Operation<StringTable> load = Engine.Localizer.Preload("hub");
        Assert.False(load.IsDone);
        Assert.Equal("Hello", Engine.Localizer.GetText("hub", "hello"));
        Assert.True(Engine.Localizer.IsLoaded("hub"));
        Engine.Localizer.Release("hub");
        Assert.False(Engine.Localizer.IsLoaded("hub"));
    }

    [Theory]
    [InlineData("de-AT", "hello", "Hallo")]
    [InlineData("de-AT", "only", "English {0}")]
    [InlineData("de-DE", "price", "1.234,50 €", 1234.5)]
    [InlineData("en-US", "price", "{1,234.50} 2 xy ", 1234.5, 2)]
    [InlineData("en-US", "pattern", "{name} {{token}}")]
    [InlineData("xx", "hello", "Ĥééļļôô")]
    [InlineData("xx", "price", "{1,234.50} 2 xý ", 1234.5, 2)]
    [InlineData("xx", "rich", "<b class='a'>Ƀûûý</b> {0:N2} {{a{b}}} ñôôŵ < {ôôþééñ")]
    [InlineData("fr-FR", "hello", "No translation found for 'hello' in hub")]
    [InlineData("en-US", "none", "No translation found for 'none' in hub")]
    public void Texts_come_from_the_selected_locale_or_those_that_help_out(string locale, string id, string text, params object[] arguments)
    {
        Engine.Localizer.InitializeNow();
        Engine.Localizer.Selected = Engine.Localizer.Find(locale)!;
        Assert.Equal(text, Engine.Localizer.GetText("hub", id, arguments));
    }

    [Fact]
    public void A_pseudo_locale_is_chosen_by_hand_and_shows_the_tables_of_another()
    {
        Write("localization/locales.json", """
            { "data": "LocaleSettings", "fields": { "locales": [ { "code": "xx", "pseudo": true, "culture": "en-US" }, { "code": "en-US" } ] } }
            """);
        Engine.Run(frames: 1);
        Assert.Equal("en-US", Engine.Localizer.Selected!.Code);
        Engine.Localizer.Selected = Engine.Localizer.Find("xx")!;
        Engine.Localizer.Preload("hub");
        Engine.Run(frames: 1);
        Assert.True(Engine.Localizer.IsLoaded("hub"));
    }

    [Fact]
    public void A_missing_table_has_failed_and_has_no_texts()
    {
        Assert.Equal(OperationStatus.Failed, Engine.Localizer.Preload("nowhere").Status);
        Assert.False(Engine.Localizer.TryGetText("nowhere", "hello", null, out _));
    }

    [Theory]
    [InlineData(null, null)]
    [InlineData("{ \"data\": \"LocaleSettings\", \"fields\": {\n \"locales\": [ { \"code\": \"de-DE\" } ] }", "localization/locales.json, line 2: ")]
    [InlineData("""{ "date": "LocaleSettings" """, "localization/locales.json, line 1: ")]
    [InlineData("""{ "data": "LocaleSettings", "fields": { } }""", "there is no locale")]
    public void A_program_without_sound_settings_has_one_locale(string? settings, string? reason)
    {
        if (settings is null) File.Delete(Path.Combine(Folder, "content", "localization", "locales.json"));
        else Write("localization/locales.json", settings);
        Engine.Run(frames: 2);
        Assert.Equal(("en-US", "en-US"), (Engine.Localizer.Selected?.Code, Engine.Localizer.Culture.Name));
        Assert.Equal("Hello", Engine.Localizer.GetText("hub", "hello"));
        if (reason is null) Assert.Empty(TakeLog());
        else Assert.Contains(reason, Assert.Single(TakeLog()), StringComparison.Ordinal);
    }

    [Fact]
    public void A_broken_table_is_said_once()
    {
        Write("hub_en-US.json", """{ "data": "StringTable", "fields": { """);
        Engine.Localizer.InitializeNow();
        for (int i = 0; i < 3; i++) Assert.StartsWith("No translation", Engine.Localizer.GetText("hub", "hello"), StringComparison.Ordinal);
        Assert.Contains("hub_en-US.json, line 1: ", Assert.Single(TakeLog()), StringComparison.Ordinal);
    }

    [Fact]
    public void A_localized_text_follows_the_language()
    {
        List<string> shown = [];
        SceneObject caption = Engine.Scenes.Create("caption");
        var text = caption.Add<LocalizedText>();
        text.Changed.Add(shown.Add);
        text.Point("hub", "hello");
        Engine.Localizer.Selected = Engine.Localizer.Find("de-DE")!;
        caption.DestroyNow();
        Engine.Localizer.Selected = Engine.Localizer.Find("en-US")!;
        Assert.Equal(["Hello", "Hallo"], shown);
    }
}
