using System;
using System.Linq;
using CV.Hub.App.FlowStates;
using CV.Hub.Core;
using CV.Hub.Core.ActionPaths;
using CV.Hub.UI;
using CV.Praxel;
using Lyrra.Desktop.Publisher;
using Quorrel.UI;
using Stage;
using Stage.Input;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The settings, with pages and questions above them, in the program as it ships.</summary>
public sealed class HubSettingsTests : ShippedHubTest
{
    /// <summary>The player sees what is behind each way out, and nothing above it.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(450, 900)]
    public void Whatever_lies_above_the_settings_goes_with_them(int width, int height)
    {
        Start("Ann");
        Device.Resize(width, height);
        Profile bo = Platform.Profiles.Add("Bo", "");
        foreach ((Action open, Action leave) in ((Action, Action)[])
        [
            (OpenLanguages, () => ClickOn("Catalog")), (OpenLanguages, PlayAndComeBack), (OpenLanguages, PressEscapes), (OpenLanguages, ChangePlayer),
            (StartOpeningLanguages, FollowLink), (OpenQuestion, FollowLink), (OpenQuestion, PlayAndComeBack), (OpenQuestion, PressEscapes), (OpenHelp, FollowLink),
        ])
        {
            RunUntilCatalog();
            ClickOn("Settings");
            RunUntil<SettingsFlowState>();
            RunUntil(static () => IsShown<HubSettingsDialog>());
            open();
            Engine.Current.Run(frames: 30);
            leave();
            Engine.Current.Run(frames: 30);
            RunUntilCatalog();
        }

        void ChangePlayer() => Wait(Platform.ChangePlayer(bo));

        static void FollowLink() => ActionPathManager.Instance.HandleActionPath("navigate.cataloglanding");

        void PlayAndComeBack()
        {
            Play(FindSeries());
            Leave();
        }

        // One page after the other.
        void PressEscapes()
        {
            for (; Engine.Current.Scenes.Find<HubSettingsDialog>() is { Ending: null }; Engine.Current.Run(frames: 40))
            {
                Send(PlatformEventKind.KeyDown, (long)Key.Escape);
                Send(PlatformEventKind.KeyUp, (long)Key.Escape);
            }
        }
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(450, 900)]
    public void The_languages_lead_back_to_the_settings(int width, int height)
    {
        Start("Ann");
        Device.Resize(width, height);
        RunUntilCatalog();
        ClickOn("Settings");
        RunUntil(static () => IsShown<HubSettingsDialog>());
        OpenLanguages();
        Engine.Current.Run(frames: 30);
        ClickOn("Settings");
        RunUntil(static () => Engine.Current.Scenes.Find<HubLocSettingsDialog>() is null);
        Assert.True(IsShown<HubSettingsDialog>());
    }

    private static void StartOpeningLanguages() => Engine.Current.Scenes.Find<HubSettingsDialog>()!.localizationSettingsButton!.Press();

    private static void OpenLanguages()
    {
        StartOpeningLanguages();
        RunUntil(static () => IsShown<HubLocSettingsDialog>());
    }

    private static void OpenQuestion()
    {
        OpenLanguages();
        Engine.Current.Scenes.Find("btn_Settings_Lang_Deutsch")!.Get<Button>()!.Press();
        RunUntil(static () => IsShown<HubConfirmDialog>());
    }

    private static void OpenHelp()
    {
        // The support desk does it, which only the program itself has.
        UIManager.Instance!.ShowDialog<HubReportABugDialog>();
        RunUntil(static () => IsShown<HubReportABugDialog>());
    }

    private static bool IsShown<T>() where T : DialogBase => Engine.Current.Scenes.Find<T>() is { IsShowing: true, ShownBefore: true };

    /// <summary>With the mouse: nothing may lie over it.</summary>
    private void ClickOn(string label) => Click(FindButtons().Last(button => button.SceneObject.GetBelow<MeshText>()?.Text == label));
}
