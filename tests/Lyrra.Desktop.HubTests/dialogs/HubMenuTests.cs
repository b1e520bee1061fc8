using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Engine;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.Core.Managers.PlayerLevel;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.Input;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The settings and the menu over a story, as they ship with the program.</summary>
[Collection("Engine")]
public sealed class HubMenuTests : IDisposable
{
    private readonly NullPlatform _platform = new();
    private readonly Engine _engine;
    private readonly HubUIManager _ui;

    public HubMenuTests()
    {
        _engine = new(new EngineSettings { Platform = _platform, Components = [typeof(UIManager).Assembly] });
        _ui = _engine.Assets.LoadBuiltIn<SceneObject>("hub/ui/HubUI.prefab")!.Copy().Get<HubUIManager>()!;
        new LocalizationManager().Initialize(null);
        _engine.Run(frames: 1);
    }

    public void Dispose()
    {
        LocalizationManager.Instance?.Cleanup();
        PlayerLevelManager.Instance?.Cleanup();
        CVAudioManager.ToggleAllAudio(true);
        _engine.Dispose();
    }

    [Fact]
    public void A_language_is_chosen_after_a_question()
    {
        LocalizationManager.Instance!.SetLanguageCode("en-US");
        Open<HubLocSettingsDialog>();
        Until(() => LocalizationManager.Instance.GetLanguage() == "English");
        Press("btn_Settings_Lang_English");
        _engine.Run(frames: 10);
        Assert.Null(_engine.Scenes.Find<HubConfirmDialog>());

        // The second press comes while the question loads.
        Press("btn_Settings_Lang_Deutsch");
        Press("btn_Settings_Lang_Deutsch");
        Until(() => _engine.Scenes.Find<HubConfirmDialog>() is { ShownBefore: true });
        List<HubConfirmDialog> questions = [];
        _engine.Scenes.FindAll(questions);
        List<MeshText> texts = [];
        Assert.Single(questions).SceneObject.GetAllBelow(texts);
        Assert.Contains(texts, static text => text.Text.Contains("Deutsch"));
        Assert.DoesNotContain(texts, static text => text.Text.Contains("{{"));

        // It fades out in the words that were read.
        string[] read = [.. texts.Select(static text => text.Text)];
        questions[0].ConfirmButton!.Press();
        Until(() =>
        {
            if (questions[0].IsAlive) Assert.Equal(read, texts.Select(static text => text.Text));
            return _engine.Localizer.Selected?.Code == "de-DE" && _engine.Scenes.Find<HubConfirmDialog>() is null;
        });
        Assert.Equal(["btn_Settings_Lang_Deutsch"], _engine.Scenes.Find<HubLocSettingsDialog>()!.buttonParent!.Children
            .Where(static row => row.SceneObject.Get<SettingsButtonReferences>()!.SecondaryIcon!.IsActive).Select(static row => row.SceneObject.Name));
    }

    [Fact]
    public void Rows_of_the_settings_show_what_is_on()
    {
        CVAudioManager.SetEffectsVolume(0);
        CVAudioManager.SetMusicVolume(0.5f);
        Open<HubSettingsDialog>();
        Assert.Equal((true, 1, 1), Sound());
        Press("Sound");
        Assert.Equal((false, 0, 0), Sound());
        Press("Sound");
        Assert.Equal((true, 1, 1), Sound());

        Press("Notifications");
        Assert.False(IsOn("Notifications"));
        UIManager.Instance!.ReleaseDialog(_engine.Scenes.Find<HubSettingsDialog>());
        Until(() => _engine.Scenes.Find<HubSettingsDialog>() is null);
        Open<HubSettingsDialog>();
        Assert.False(IsOn("Notifications"));
        Press("Notifications");
        Assert.True(IsOn("Notifications"));

        (bool, float, float) Sound() => (IsOn("Sound"), CVAudioManager.GetEffectsVolume(), CVAudioManager.GetMusicVolume());
        bool IsOn(string row) => _engine.Scenes.Find(row)!.Get<SettingsButtonReferences>()!.OnState!.IsActive;
    }

    /// <summary>The key presses only a button that a click would reach.</summary>
    [Fact]
    public void Escape_leads_out_of_the_settings_but_not_from_below_the_languages()
    {
        int presses = 0;
        Open<HubSettingsDialog>().SceneObject.GetBelow<HubActionPathBehaviour>()!.SceneObject.Get<Button>()!.OnClick.Add(() => presses++);
        Open<HubLocSettingsDialog>();
        PressEscape();
        Assert.Equal(0, presses);
        Until(() => _engine.Scenes.Find<HubLocSettingsDialog>() is null);
        PressEscape();
        Assert.Equal(1, presses);
    }

    [Fact]
    public void Escape_closes_one_card_after_the_other()
    {
        List<DialogBase> cards = [Open<GlobalStoryMenuDialog>(), Open<GlobalStorySettingsDialog>()];
        Press("Language");
        Until(() => _engine.Scenes.Find<HubConfirmDialog>() is { ShownBefore: true });
        cards.AddRange(_engine.Scenes.Find<HubConfirmDialog>()!, Open<GlobalStoryLocSettingsDialog>(), Open<HubReportABugDialog>());
        while (cards.Count > 0)
        {
            _engine.Run(frames: 40);
            PressEscape();
            _engine.Run(frames: 40);
            cards.RemoveAt(cards.Count - 1);
            List<DialogBase> left = [];
            _engine.Scenes.FindAll(left);
            Assert.Equal(cards.Select(static card => card.SceneObject.Name).Order(), left.Select(static card => card.SceneObject.Name).Order());
        }
    }

    [Fact]
    public void The_menu_comes_once_and_goes_with_a_click_beside_it()
    {
        Button opener = Open<EpisodePlayHudDialog>().menuButton!;
        opener.Press();
        opener.Press();
        Until(() => _engine.Scenes.Find<GlobalStoryMenuDialog>() is { ShownBefore: true });
        List<GlobalStoryMenuDialog> menus = [];
        _engine.Scenes.FindAll(menus);
        Assert.Single(menus).backgroundButton!.Press();
        Until(() => _engine.Scenes.Find<GlobalStoryMenuDialog>() is null);
        opener.Press();
        Until(() => _engine.Scenes.Find<GlobalStoryMenuDialog>() is { ShownBefore: true });
        PressEscape();
        Until(() => _engine.Scenes.Find<GlobalStoryMenuDialog>() is null);
        PressEscape();
        Until(() => _engine.Scenes.Find<GlobalStoryMenuDialog>() is { ShownBefore: true });
    }

    /// <summary>In the settings, the switch of the sound lies where the menu's button was.</summary>
    [Fact]
    public void The_second_click_of_a_double_click_presses_nothing_in_the_dialog_that_the_first_one_has_brought()
    {
        Vector2 place = Clicks.MiddleOf(Open<GlobalStoryMenuDialog>().settingsButton!);
        _engine.Run(frames: 30);
        _platform.Click(place);
        Until(() => _engine.Scenes.Find<GlobalStorySettingsDialog>() is { IsShowing: true });
        _engine.Run(frames: 12);
        _platform.Click(place);
        _engine.Run(frames: 20);
        Assert.Equal(1, CVAudioManager.GetEffectsVolume());
        _platform.Click(place);
        _engine.Run(frames: 3);
        Assert.Equal(0, CVAudioManager.GetEffectsVolume());
    }

    /// <summary>The settings have their button where the languages have it.</summary>
    [Fact]
    public void The_second_click_of_a_double_click_presses_nothing_that_the_first_one_has_uncovered()
    {
        int presses = 0;
        Open<HubSettingsDialog>().SceneObject.GetBelow<HubActionPathBehaviour>()!.SceneObject.Get<Button>()!.OnClick.Add(() => presses++);
        Vector2 place = Clicks.MiddleOf(Open<HubLocSettingsDialog>().cancelButton!);
        _engine.Run(frames: 30);
        _platform.Click(place);
        _engine.Run(frames: 22);
        Assert.Null(_engine.Scenes.Find<HubLocSettingsDialog>());
        _platform.Click(place);
        _engine.Run(frames: 8);
        Assert.Equal(0, presses);
        _platform.Click(place);
        _engine.Run(frames: 3);
        Assert.Equal(1, presses);
    }

    /// <summary>A player who reads fast must not lose a click.</summary>
    [Fact]
    public void Dialogs_of_stories_take_clicks_at_once()
    {
        Open<EpisodePlayHudDialog>();
        Open<ScriptedPopup>();
        Assert.True(EventSystem.TakesPresses);
    }

    /// <summary>A dialog that goes keeps the input off, and the loading screen is one.</summary>
    [Fact]
    public void A_press_of_the_menu_button_counts_while_the_loading_screen_fades()
    {
        Vector2 place = Clicks.MiddleOf(Open<EpisodePlayHudDialog>().menuButton!);
        EpisodeLoadingDialog screen = Open<EpisodeLoadingDialog>();
        Click();
        UIManager.Instance!.ReleaseDialog(screen);
        _engine.Run(frames: 3);
        Assert.False(MenuDialogs.IsOpen<GlobalStoryMenuDialog>());
        Click();
        Until(() => _engine.Scenes.Find<GlobalStoryMenuDialog>() is { ShownBefore: true });

        // The second click comes while the menu goes, and doesn't bring it back.
        _engine.Run(frames: 30);
        Click();
        Click();
        _engine.Run(frames: 60);
        Assert.False(MenuDialogs.IsOpen<GlobalStoryMenuDialog>());

        void Click() => _platform.Click(place, () => _engine.Run(frames: 1));
    }

    [Fact]
    public void Nothing_is_written_behind_the_menu()
    {
        var line = new SceneObject("line", rectangle: true);
        line.Add<MeshTextUI>();
        CVTypewriter typewriter = line.Add<CVTypewriter>();
        typewriter.StartTyping(new string('a', 10_000));
        _engine.Run(frames: 10);
        Assert.False(typewriter.Done);
        Open<GlobalStoryMenuDialog>();
        Assert.True(typewriter.Done);
    }

    [Fact]
    public void One_card_is_seen_at_a_time_on_one_veil()
    {
        DialogBase[] cards = [Open<GlobalStoryMenuDialog>(), Open<GlobalStorySettingsDialog>(), Open<HubReportABugDialog>()];
        Assert.Equal(["0 0.65", "0 0", "1 0"], Shown());
        UIManager.Instance!.ReleaseDialog(cards[2]);
        Assert.Equal(["0 0.65", "1 0"], Shown());
        UIManager.Instance.ReleaseDialog(cards[0]);
        Assert.Equal(["1 0.65"], Shown());

        // How much is seen of each card, and of the veil that it brings.
        IEnumerable<string> Shown()
        {
            _engine.Run(frames: 60);
            return cards.Where(static card => card.IsAlive).Select(static card =>
                $"{card.SceneObject.GetBelow<DialogTransitionPop>()!.SceneObject.Get<CanvasGroup>()!.Alpha:0.##} {card.SceneObject.Get<Image>()!.Colour.A:0.##}");
        }
    }

    [Fact]
    public void The_top_line_shows_the_level()
    {
        var levels = new PlayerLevelManager();
        bool isReady = false;
        levels.Initialize(_ => isReady = true);
        Until(() => isReady);
        levels.DebugUpdateLevel(3);
        PlayerLevelTopBar bar = Open<HubHudDialog>().playerLevelTopBar!;
        Assert.Equal(("3", 100, 450, 250, "playerLevelBadge_3"), Shown());
        levels.DebugUpdateLevel(7);
        bar.UpdatePlayerLevelInfo();
        Assert.Equal(("10", 0, 1, 1, "playerLevelBadge_10"), Shown());

        (string, float, float, float, string) Shown() => (bar.playerLevelText!.Text, bar.playerExperienceSlider!.Min, bar.playerExperienceSlider.Max,
            bar.playerExperienceSlider.Value, bar.playerBadgeImage!.Sprite!.Name);
    }

    private T Open<T>() where T : DialogBase
    {
        _ui.RequestDialog<T>(null, null, static (dialog, _) => dialog.PreShow(dialog.Show));
        Until(() => _engine.Scenes.Find<T>() is { ShownBefore: true });
        return _engine.Scenes.Find<T>()!;
    }

    private void PressEscape()
    {
        _platform.Send(new PlatformEvent(PlatformEventKind.KeyDown, (long)Key.Escape));
        _engine.Run(frames: 2);
        _platform.Send(new PlatformEvent(PlatformEventKind.KeyUp, (long)Key.Escape));
        _engine.Run(frames: 2);
    }

    private void Press(string name) => _engine.Scenes.Find(name)!.Get<Button>()!.Press();

    private static void Until(Func<bool> hasHappened) => EngineTest.RunUntil(hasHappened);
}
