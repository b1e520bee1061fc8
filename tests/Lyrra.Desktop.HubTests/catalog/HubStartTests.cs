using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Config;
using CV.Core;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Auth;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.Core.Managers.Player;
using CV.Hub.UI;
using CV.Praxel;
using Lyrra.Source.Hub.Behaviours;
using Stage;
using Stage.Input;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The program with its catalog, as it ships, on the real platform and with the real content server.</summary>
public sealed class HubStartTests : ShippedHubTest
{
    private readonly List<string> _gaps = [];

    [Fact]
    public void A_new_player_sees_one_start()
    {
        Start();
        EngineTest.RunUntil(() => Buttons.Contains("Play"));
        Assert.IsType<LoginFlowState>(HubFlow.Instance.CurrentFlowState);
        SignIn("Ann");
        // A player who signs in by hand gets a new hub.
        EngineTest.RunUntil(static () => HubManager.HasReset && !HubBoot.Restarting && HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState);
        Assert.Empty(_gaps);
        Assert.Equal("Main", Scenes);
    }

    [Fact]
    public void Two_resets_bring_one_hub()
    {
        Start("Ann");
        EngineTest.RunUntil(static () => HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState);
        GameManager.OverrideTimeScale = 0;
        GameManager.Reset();
        GameManager.Reset();
        EngineTest.RunUntil(static () => !HubBoot.Restarting && HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState);
        Assert.Equal(("Main", 1f), (Scenes, GameManager.OverrideTimeScale));
        Assert.Empty(_gaps);
    }

    /// <summary>Each start is cut off a little later than the one before. Nothing of it stays.</summary>
    [Fact]
    public void A_reset_may_come_at_any_time()
    {
        Start("Ann");
        List<WeakReference> hubs = [];
        for (int frames = 1; frames < 60; frames++)
        {
            Engine.Current.Run(frames);
            End(hubs);
        }

        EngineTest.RunUntil(static () => !HubBoot.Restarting && HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState);
        Assert.Equal("Main", Scenes);
        Assert.Empty(_gaps);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.DoesNotContain(hubs, static hub => hub.IsAlive);
    }

    /// <summary>Over real sockets, with the slots of the real platform.</summary>
    [Fact]
    public void What_was_read_is_read_in_the_next_hub_too()
    {
        Start("Ann");
        ICatalogProviderEpisodeEntry first = FindFirstEpisode();
        Assert.Equal((false, 1, "en-US"), (((IPlayerState)first).HasCompleted, PlayerManager.Instance!.Player.Level, LocalizationManager.Instance!.LanguageCode));
        Play(first);
        PlayToItsEnd();
        RunUntil<CompletedEpisodeFlowState>();
        Assert.Equal("es-MX", Wait(LangLocMappingCollection.Load())!.MapUserLangLocCodeToLangLocCode("es-AR"));
        LocalizationManager.Instance.UpdateLanguageCode("Deutsch");
        Assert.True(Wait(HubContentProgress.Instance.Save()));

        GameManager.Reset();
        ICatalogProviderEpisodeEntry again = FindFirstEpisode();
        Assert.NotSame(first, again);
        Assert.Equal((true, 1), (((IPlayerState)again).HasCompleted, ((IPlayerState)again).CompletesCount));
        Assert.Equal(("de-DE", "de-DE"), (PlayerManager.Instance.Player.LanguageCode, Engine.Current.Localizer.Selected!.Code));
        Assert.Equal("hub.sound", CVAudioManager.GetProjectName());
    }

    /// <summary>The page of a story and back, the settings, another language, and back to the same catalog in it.</summary>
    [Fact]
    public void A_player_looks_around()
    {
        Start("Ann");
        RunUntilCatalog();
        EngineTest.RunUntil(() => Labels.Contains("Details"));
        ListingsDialog catalog = Find<ListingsDialog>()!;
        ClickOn("Details");
        EngineTest.RunUntil(static () => Find<EpisodeDetailsDialog>() is { IsShowing: true });
        // The line at the top goes while the page comes, not before it.
        Assert.NotNull(Find<HubHudDialog>());
        EngineTest.RunUntil(static () => Find<HubHudDialog>() is null);
        EngineTest.RunUntil(static () => IsAt<CatalogDetailsFlowState, EpisodeDetailsDialog>());
        Assert.Contains("The Marrowfen Weather Office", Labels);
        PressKey(Key.Escape);
        RunUntilCatalog();
        EngineTest.RunUntil(() => Labels.Contains("Details"));
        Assert.Same(catalog, Find<ListingsDialog>());

        // The player's badge stays there, also while something waits to be saved.
        EngineTest.RunUntil(static () => Badge is not null);
        _ = HubContentProgress.Instance.Save();
        ClickOn("Settings");
        EngineTest.RunUntil(static () => IsAt<SettingsFlowState, HubSettingsDialog>());
        Engine.Current.Run(frames: 20);
        Assert.NotNull(Badge);
        Engine.Current.Scenes.Find<HubSettingsDialog>()!.localizationSettingsButton!.Press();
        EngineTest.RunUntil(static () => Find<HubLocSettingsDialog>() is { ShownBefore: true });
        Engine.Current.Scenes.Find("btn_Settings_Lang_Deutsch")!.Get<Button>()!.Press();
        EngineTest.RunUntil(static () => Find<HubConfirmDialog>() is { ShownBefore: true });
        Find<HubConfirmDialog>()!.ConfirmButton!.Press();
        EngineTest.RunUntil(() => Labels.Contains("Einstellungen") && Find<HubConfirmDialog>() is null);
        Find<HubLocSettingsDialog>()!.cancelButton!.Press();
        EngineTest.RunUntil(static () => Find<HubLocSettingsDialog>() is null);
        PressKey(Key.Escape);
        RunUntilCatalog();
        EngineTest.RunUntil(() => Labels.Contains("Das Wetteramt von Marrowfen") && Labels.Contains("Katalog"));
        Assert.Empty(_gaps);
    }

    /// <summary>Its page says no more than that, and leads back.</summary>
    [Fact]
    public void A_series_may_be_announced_before_it_has_seasons()
    {
        Start("Ann");
        RunUntilCatalog();
        object? announced = Json.Read("""{ "id": "all", "children": [{ "type": "series", "id": "soon", "children": [] }] }""");
        HubFlow.Instance.RequestFlowState<CatalogDetailsFlowState>(CatalogDataModelFactory.CreateRoot(announced, "all")!.Series[0]);
        EngineTest.RunUntil(static () => IsAt<CatalogDetailsFlowState, EpisodeDetailsDialog>());
        // The catalog behind the page may have stories that go on.
        List<MeshText> texts = [];
        Find<EpisodeDetailsDialog>()!.SceneObject.GetAllBelow(texts);
        Assert.Contains(texts, static text => text.Text == "Coming soon");
        Assert.DoesNotContain(texts, static text => text.Text.Contains("Ongoing"));
        PressKey(Key.Escape);
        RunUntilCatalog();
    }

    [Fact]
    public void A_program_for_one_series_begins_with_it()
    {
        var config = new PraxelBuildConfig();
        config.LoadFromJson("""{ "lyrra": { "standalone": true, "seriesId": "lantern", "excludeSeriesIds": [], "prod-app-id": "lyrra" } }""");
        HubManager.StandaloneConfig = new StandaloneConfigModel(config);
        Start("Ann");
        RunUntilPlaying();
        Assert.Equal("lantern", EpisodeFlowStateHelper.CurrentEpisode!.SeriesEntry!.Identifier);
        Leave();
    }

    /// <summary>On its own, so that no local variable holds a hub.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void End(List<WeakReference> hubs)
    {
        foreach (object? part in (object?[])[Engine.Current.Scenes.Find<HubManager>(), GameManager.UX, UIManager.Instance])
        {
            if (part is not null) hubs.Add(new WeakReference(part));
        }

        GameManager.Reset();
    }

    private ICatalogProviderEpisodeEntry FindFirstEpisode()
    {
        EngineTest.RunUntil(static () => !HubBoot.Restarting && HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState);
        EngineTest.RunUntil(static () => HubContentProgress.Instance is { IsInitialized: true, IsRequestingUpdate: false });
        return FindSeries().GetFirstSeason()!.GetFirstEpisode()!;
    }

    private static bool IsAt<TState, TDialog>() where TDialog : DialogBase =>
        HubFlow.Instance.CurrentFlowState is TState && Find<TDialog>() is { IsShowing: true, ShownBefore: true };

    private static T? Find<T>() where T : class => Engine.Current.Scenes.Find<T>();

    private static SceneObject? Badge => Engine.Current.Scenes.Find("Publisher access(Clone)");

    private static List<string> Labels
    {
        get
        {
            List<MeshText> labels = [];
            Engine.Current.Scenes.FindAll(labels);
            return [.. labels.Select(static label => label.Text)];
        }
    }

    /// <summary>With the mouse: nothing may lie over it.</summary>
    private void ClickOn(string label) => Click(FindButtons().First(button => button.SceneObject.GetBelow<MeshText>()?.Text == label));

    private void PressKey(Key key)
    {
        Send(PlatformEventKind.KeyDown, (long)key);
        Send(PlatformEventKind.KeyUp, (long)key);
    }

    private static string Scenes => string.Join(' ', Engine.Current.Scenes.Loaded.Select(static scene => scene.Name).Where(static name => name.Length > 0));

    private protected override void StartHub(Engine engine)
    {
        base.StartHub(engine);
        Boot.Completed += _ => engine.Steps.Add(FrameSlot.End, int.MaxValue, () =>
        {
            if (!IsFilled(engine)) _gaps.Add($"{Time.Frame}: {HubFlow.Instance.CurrentFlowState}");
        });
    }

    /// <summary>The picture of the start, or a dialog in full.</summary>
    private static bool IsFilled(Engine engine)
    {
        var dialogs = new List<DialogBase>();
        engine.Scenes.FindAll(dialogs);
        return engine.Scenes.Find("Start picture") is not null || dialogs.Exists(static dialog => dialog is { IsShowing: true, ShownBefore: true });
    }
}
