using System.Linq;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Hub.App.FlowStates;

using Task = System.Threading.Tasks.Task;

/// <summary>The page of one story, on top of the catalog.</summary>
public class CatalogDetailsFlowState : BaseStackedDialogHubFlowState
{
    private const float FadeTime = 0.25f;

    private ICatalogProviderEntry? _sourceProviderEntry;
    private DialogBase? _dialog;

    /// <summary>The entry on the page: the one that the page was opened for, or the player's place in it.</summary>
    public ICatalogProviderEntry? CurrentEpisodeEntry { get; private set; }

    public override bool Initialize(object?[]? initData)
    {
        base.Initialize([]);
        ICatalogProviderEntry[] entries = [.. (initData ?? []).OfType<ICatalogProviderEntry>()];
        foreach (ICatalogProviderEntry entry in entries) UpdateCurrentEpisode(entry);
        return entries.Length > 0;
    }

    public void UpdateCurrentEpisode(ICatalogProviderEntry? entry)
    {
        _sourceProviderEntry = entry ?? _sourceProviderEntry;
        if (_sourceProviderEntry is not null) CurrentEpisodeEntry = EpisodeDetailsHelper.DetermineWhatToShow(_sourceProviderEntry);
    }

    public override Task Enter(IHubFlowStateAsync? prevState)
    {
        FlowTelemetry.StartTimeSpent();
        ShowPage();
        return base.Enter(prevState);
    }

    public override Task Exit(IHubFlowStateAsync nextState)
    {
        if (_dialog is { IsAlive: true }) UIManager.Instance?.ReleaseDialog(_dialog);
        ToggleHudDisplay(true);
        Guarded.Run(static next => FlowTelemetry.SendTimeSpent(nameof(CatalogDetailsFlowState), next), nextState);
        return base.Exit(nextState);
    }

    /// <summary>The lines of the catalog, which the page covers. They fade while it does.</summary>
    public void ToggleHudDisplay(bool isActive)
    {
        foreach (IDialogControlFlow control in DialogFlowControls)
        {
            if (control is not { CurrentDialog: HubHudDialog or HubBottomBarDialog }) continue;
            SceneObject line = control.CurrentDialog.SceneObject;
            if (isActive) line.SetActive(true);
            if (line.Get<CanvasGroup>() is not { } group)
            {
                line.SetActive(isActive);
                continue;
            }

            Tween.Of(group).Kill();
            group.Interactable = isActive;
            Tween fade = Tween.To(group, Properties.GroupAlpha, isActive ? 1 : 0, FadeTime).InRealTime();
            if (!isActive) fade.WhenCompleted(() => line.SetActive(false));
        }
    }

    private async void ShowPage()
    {
        object hub = HubAsyncUtil.CurrentHub;
        Guarded.Run(() => EpisodeDetailsHelper.ShowEpisodeDetailsDialog(CurrentEpisodeEntry, dialog =>
        {
            if (hub != HubAsyncUtil.CurrentHub || HubFlow.Instance.CurrentFlowState != this)
            {
                // The player is elsewhere by now.
                UIManager.Instance?.ReleaseDialog(dialog);
                return;
            }

            _dialog = dialog;
            ToggleHudDisplay(false);
            this.WhenLeftWithout(dialog, GoBack);
        }));
        if (!await HubAsyncUtil.Until(() => _dialog is not null || HubFlow.Instance.CurrentFlowState != this, HubAsyncUtil.DialogLimit)) GoBack();
    }

    private void GoBack() => this.GoOn(typeof(CatalogLandingFlowState));
}
