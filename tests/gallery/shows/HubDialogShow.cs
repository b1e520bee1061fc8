/*
 * Steps through a list of actions that open hub screens, error messages or developer tools.
 * WhenStarted prepares the language, the loading dialog and the localization, then runs the action
 * at the authored index. Next clears away what the last action opened, moves the index on and runs
 * the next action. All of this goes through the shared HubUIManager instance, which must exist
 * before this behaviour starts.
 */
using System;
using System.Collections.Generic;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.UI;
using CV.Praxel;
using Stage;

namespace Gallery;

/// <summary>Opens the hub's dialogs one after the other, without a server and a player.</summary>
internal sealed class HubDialogShow : ScriptBehaviour
{
    /// <summary>
    /// Each action is handed the manager; those that use the loading coordinator, the error display
    /// or the developer tools ignore it.
    /// </summary>
    private static readonly Action<HubUIManager>[] _examples =
    [
        static _ => Load(new HubLoadingScreenParams()),
        static _ => Load(new HubLoadingScreenParams { Status = "Looking for your stories", UseProgressBar = true, Progress = 0.4f, AllowCancel = true }),
        static _ => Load(new HubLoadingScreenParams { DialogType = typeof(EpisodeLoadingDialog), UseProgressBar = true, Progress = 0.7f }),
        static ui => Open<HubAuthLandingDialog>(ui),
        static _ => ErrorDisplay.ShowErrorDialog(LyrraErrorCodes.CriticalEpisodeLoadError, isDismissible: true),
        static _ => ErrorDisplay.ShowNonDismissibleErrorDialog(LyrraErrorCodes.FatalNetworkError),
        static ui => Open<HubForceUpdateDialog>(ui),
        static ui => Open<HubSaveConflictDialog>(ui),
        static ui => ui.RequestDialog<HubConfirmDialog>(null, "hub/ui/Dialogs/Menus/Confirm_LanguageSelect.prefab", static (dialog, _) => dialog.PreShow(() =>
        {
            // Done in PreShow's callback and before Show, so the dialog appears with the
            // language's name already in its text.
            dialog.ReplaceTokens(new Dictionary<string, object?> { ["selectedLanguage"] = "Deutsch" });
            dialog.Show();
        })),
        static ui => Open<HubConfirmDialog>(ui, "hub/ui/Dialogs/Menus/GlobalStory/Confirm_ExitStory_ForSetting.prefab"),
        static ui => Open<HubConfirmDialog>(ui, "hub/ui/Dialogs/Menus/GlobalStory/Confirm_RestartStory.prefab"),
        static ui =>
        {
            Open<HubHudDialog>(ui);
            Open<HubBottomBarDialog>(ui);
        },
        static ui => Open<HubSettingsDialog>(ui),
        static ui => Open<HubLocSettingsDialog>(ui),
        static ui => Open<EpisodePlayHudDialog>(ui),
        static ui => Open<GlobalStoryMenuDialog>(ui),
        static ui => Open<GlobalStorySettingsDialog>(ui),
        static ui => Open<GlobalStoryLocSettingsDialog>(ui),
        static ui => Open<SeriesCompleteDialog>(ui),
        static ui => Open<HubReportABugDialog>(ui),
        static _ => HubDeveloperTools.ShowTools(),
        static _ => HubDeveloperTools.ShowLogs(
            [new("The hub starts.", "", LogKind.Log), new("There is no badge.", "   at the top line", LogKind.Warning), new("The chapter can't be read.", "   at the episode", LogKind.Error)]),
    ];

    /// <summary>The one that is shown.</summary>
    [Authored] private int _example = 0;

    /// <summary>
    /// Must be a language that the localizer can find, as WhenStarted has no other to fall back on.
    /// </summary>
    [Authored] private string _language = "en-US";

    /// <summary>How many there are.</summary>
    public static int Count => _examples.Length;

    public void Next()
    {
        // Loading screens are begun through the coordinator, so they are ended there before the
        // layers are emptied.
        HubLoadingScreenCoordinator.Cleanup();
        // For a null layer the count is null, and null > 0 is false, so it is passed over. Taking
        // child 0 again and again ends only because DestroyNow removes it at once.
        foreach (Transform? layer in HubUIManager.Instance!.ManagedTransforms)
        {
            while (layer?.Children.Count > 0) layer.Children[0].SceneObject.DestroyNow();
        }

        while (HubUIManager.Instance!.MenuLayerRoot!.Children.Count > 0) HubUIManager.Instance!.MenuLayerRoot.Children[0].SceneObject.DestroyNow();
        // With 22 examples, index 21 is followed by 0.
        _example = (_example + 1) % _examples.Length;
        Show();
    }

    protected override void WhenStarted()
    {
        Engine.Current.Localizer.Selected = Engine.Current.Localizer.Find(_language)!;
        HubUIManager.Instance!.RegisterHubDialog<HubLoadingDialog>(HubUIManager.Instance.TopLayerRoot, "hub/ui/Dialogs/App/HubLoadingDialog.prefab");
        // Knows the languages.
        new LocalizationManager().Initialize(null);
        Show();
    }

    private static void Load(HubLoadingScreenParams wishes) => HubLoadingScreenCoordinator.Instance.BeginLoading(new(), wishes);

    /// <summary>
    /// Show is passed as PreShow's callback, so the dialog isn't shown before PreShow calls it.
    /// Callers give an address where one dialog type serves several prefabs, as HubConfirmDialog
    /// does.
    /// </summary>
    private static void Open<T>(HubUIManager ui, string? address = null) where T : DialogBase =>
        ui.RequestDialog<T>(null, address, static (dialog, _) => dialog.PreShow(dialog.Show));

    private void Show() => _examples[_example](HubUIManager.Instance!);
}
