using System;
using System.Collections.Generic;
using System.Linq;
using CV.Hub.UI;
using CV.Praxel;
using CV.UI;
using Stage;
using Stage.Device;
using Stage.Platform;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The hub's user interface, as it ships with the program.</summary>
[Collection("Engine")]
public sealed class HubDialogTests : IDisposable
{
    private readonly Engine _engine = new(new EngineSettings { Platform = new NullPlatform(), Components = [typeof(UIManager).Assembly] });
    private readonly List<string> _problems = [];
    private readonly HubUIManager _ui;

    public HubDialogTests()
    {
        Log.Written += Note;
        _ui = _engine.Assets.LoadBuiltIn<SceneObject>("hub/ui/HubUI.prefab")!.Copy().Get<HubUIManager>()!;
        _engine.Run(frames: 1);
    }

    public void Dispose()
    {
        _engine.Dispose();
        Log.Written -= Note;
        Assert.Empty(_problems);
    }

    [Fact]
    public void Only_what_belongs_to_the_hub_outlives_an_episode()
    {
        string[] kept = ["HubLoadingDialog(Clone)", "series_loading_dialog_1"];
        foreach (string name in (string[])[.. kept, "leaf"])
        {
            var left = new SceneObject(name, rectangle: true);
            left.Transform.SetParent(_ui.TopLayerRoot, keepWorld: false);
        }

        _ui.ToggleEpisodeCameras(true);
        Assert.Equal((false, _ui.episodeUICamera), (_ui.UICamera!.SceneObject.IsActive, _ui.UICanvas!.Camera));
        // Dialogs that still load when the episode ends must not come after that.
        _ui.PushDialog<ScriptedPopup>(new ScriptSetupState());
        _ui.ShowDialog<ScriptedDialog>(new ScriptSetupState());
        _ui.ToggleEpisodeCameras(false);
        _ui.CleanupNonHubContent();
        _engine.Run(frames: 20);
        Assert.Equal((true, _ui.UICamera), (_ui.UICamera!.SceneObject.IsActive, _ui.UICanvas!.Camera));
        Assert.Equal(0, _ui.StackCount);
        Assert.Equal(kept, _ui.TopLayerRoot!.Children.Select(static child => child.SceneObject.Name));
        Assert.Null(_engine.Scenes.Find<ScriptedDialog>());
    }

    [Fact]
    public void A_phone_turns_for_a_wide_story_and_back_for_the_catalog()
    {
        var window = (NullPlatform)_engine.Platform;
        window.Resize(405, 720);
        Screen.Simulated = SimulatedDevices.Find("phone");
        _ui.SetScreenOrientationForStory(playInPortrait: false);
        _engine.Run(frames: 1);
        Assert.Equal((720, 405), (window.Width, window.Height));
        _ui.SetScreenOrientationForHub();
        _engine.Run(frames: 1);
        Assert.Equal((405, 720, 1080), (window.Width, window.Height, Screen.Width));
    }

    /// <summary>The screen fades even while a story has stopped time.</summary>
    [Fact]
    public void The_screen_turns_black_and_clears_again()
    {
        Image black = _ui.screenFade!.FadeOutImage!;
        var happened = new List<string>();
        Time.Scale = 0;
        _ui.FadeInBlackoutScreen(() => happened.Add($"black {black.Colour.A}"));
        _engine.Run(frames: 15);
        Assert.InRange(black.Colour.A, 0.4f, 0.6f);
        _engine.Run(frames: 20);
        Assert.Equal(["black 1"], happened);
        _ui.FadeOutBlackoutScreen();
        _engine.Run(frames: 5);
        // A fade that begins now has the picture for itself.
        _ui.FadeInBlackoutScreen(() => happened.Add("again"));
        _engine.Run(frames: 40);
        Assert.Equal((1f, true, 2), (black.Colour.A, black.SceneObject.IsActive, happened.Count));
        _ui.FadeOutBlackoutScreen();
        _engine.Run(frames: 20);
        Assert.False(black.SceneObject.IsActive);
        _ui.screenFade = null;
        _ui.FadeInBlackoutScreen(() => happened.Add("at once"));
        Assert.Equal(3, happened.Count);
    }

    /// <summary>Nobody would see it fade in there, and the black would last as long.</summary>
    [Fact]
    public void Behind_the_black_a_loading_screen_stands_at_once()
    {
        _ui.RequestDialog<HubAuthLandingDialog>(callback: static (dialog, _) => dialog.PreShow(dialog.Show));
        _engine.Run(frames: 40);
        _ui.FadeInBlackoutScreen(null);
        _engine.Run(frames: 40);
        var screen = new HubLoadingScreenModel("chapter", new HubLoadingScreenParams { DialogType = typeof(EpisodeLoadingDialog) });
        int frames = 0;
        for (; screen.IsPendingShow; frames++) _engine.Run(frames: 1);
        Assert.InRange(frames, 1, 6);
        Assert.Equal(1, Assert.Single(Dialogs<EpisodeLoadingDialog>()).SceneObject.Get<CanvasGroup>()!.Alpha);
    }

    [Fact]
    public void Errors_say_what_to_do_and_let_the_player_go_on()
    {
        var happened = new List<string>();
        ErrorDisplay.ShowNonDismissibleErrorDialog(LyrraErrorCodes.FatalNetworkError);
        ErrorDisplay.ShowErrorDialogWithActionButton(LyrraErrorCodes.FatalError, () => happened.Add($"{Dialogs<HubErrorDialog>().Count} open"), "<b>Lost</b>");
        ErrorDisplay.ShowErrorDialog(LyrraErrorCodes.AddressablesLoadError, isDismissible: true, messageOverride: "");
        _engine.Run(frames: 10);
        Assert.Equal(3, TakeProblems());
        List<HubErrorDialog> shown = Dialogs<HubErrorDialog>();
        Assert.Equal(
            ["No connection|Lyrra can’t reach its server. Please check your internet connection.|False", "Something went wrong|<b>Lost</b>|True",
                "Something went wrong|Your progress is safe. Press OK to try again. If that doesn’t help, close Lyrra and start it again.|True"],
            shown.Select(static dialog => $"{dialog.LocTitleText!.TargetTextObject!.Text}|{dialog.LocDescriptionText!.TargetTextObject!.Text}|{dialog.OkButton!.SceneObject.IsActive}"));
        shown[1].OkButton!.Press();
        _engine.Run(frames: 40);
        Assert.Equal(["3 open"], happened);
        Assert.Equal([shown[0], shown[2]], Dialogs<HubErrorDialog>());
    }

    [Fact]
    public void Saves_that_go_on_failing_show_one_message()
    {
        foreach (string failure in (string[])["first", "second"]) FileErrorManager.ShowErrorWithMessage(failure);
        _engine.Run(frames: 10);
        FileErrorManager.ShowErrorWithMessage("third");
        _engine.Run(frames: 10);
        HubErrorDialog shown = Assert.Single(Dialogs<HubErrorDialog>());
        shown.OkButton!.Press();
        _engine.Run(frames: 40);
        FileErrorManager.ShowErrorWithMessage("fourth");
        _engine.Run(frames: 10);
        Assert.Equal("fourth", Assert.Single(Dialogs<HubErrorDialog>()).LocDescriptionText!.TargetTextObject!.Text);
        Assert.Equal(6, TakeProblems());
    }

    [Fact]
    public void A_question_runs_what_its_answer_stands_for_and_closes()
    {
        var said = new List<string>();
        foreach (string answer in (string[])["yes", "no", "none"])
        {
            HubConfirmDialog? dialog = null;
            var setup = answer == "none" ? new HubConfirmDialogSetup() : new HubConfirmDialogSetup
            {
                Message_LocalizationKey = "hub_fatal_ui_error_desc", Confirm = () => said.Add($"yes {dialog!.IsAlive}"), Cancel = () => said.Add("no"),
            };
            _ui.RequestDialog<HubConfirmDialog>(null, "hub/ui/Dialogs/Menus/GlobalStory/Confirm_RestartStory.prefab", (made, _) => made.PreShow(() =>
            {
                made.SetupFromObject(setup, made.Show);
                // A second set-up takes the place of the first.
                made.SetupFromObject(setup, null);
                dialog = made;
            }));
            _engine.Run(frames: 20);
            Assert.Equal("Start again from the beginning?", dialog!.Title_LocEvent!.TargetTextObject!.Text);
            Assert.Equal(answer != "none", dialog.Message_LocEvent!.TargetTextObject!.Text == "Please close Lyrra and start it again.");
            (answer == "no" ? dialog.CancelButton : dialog.ConfirmButton)!.Press();
            (answer == "no" ? dialog.ConfirmButton : dialog.CancelButton)!.Press();
            _engine.Run(frames: 40);
            Assert.False(dialog.IsAlive);
        }

        Assert.Equal(["yes True", "no"], said);
    }

    private List<T> Dialogs<T>() where T : DialogBase
    {
        var found = new List<T>();
        _engine.Scenes.FindAll(found);
        return found;
    }

    private int TakeProblems()
    {
        int count = _problems.Count;
        _problems.Clear();
        return count;
    }

    private void Note(LogEntry entry)
    {
        if (entry.Kind != LogKind.Log) _problems.Add(entry.Text);
    }
}
