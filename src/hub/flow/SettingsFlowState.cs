using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Praxel;
using Stage;

namespace CV.Hub.App.FlowStates;

using Task = System.Threading.Tasks.Task;

/// <summary>The settings, on top of the page before.</summary>
public class SettingsFlowState : BaseStackedDialogHubFlowState, IEventHandler
{
    private IEventDispatcher? _events;

    public override List<IDialogControlFlow> DialogFlowControls { get; } = [new DialogFlowControl<HubSettingsDialog>()];

    public override Task Enter(IHubFlowStateAsync? prevState)
    {
        _events = GameManager.UX?.Manager;
        _events?.AddSubscriber(this);
        // The line at the top is the catalog's.
        Guarded.Run(static () => CVOrmelleManager.SDK.ShowOrmelleAccessButton());
        return base.Enter(prevState);
    }

    public override Task Exit(IHubFlowStateAsync nextState)
    {
        _events?.RemoveHandler(this);
        // What was opened from here lies above all other pages.
        MenuDialogs.Close<HubLocSettingsDialog>();
        MenuDialogs.Close<HubConfirmDialog>();
        MenuDialogs.Close<HubReportABugDialog>();
        return base.Exit(nextState);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is HubNavigateRelativeEvent navigation && NavigateRelative(navigation.NavigateActionType)) navigation.SuccessCallback?.Invoke();
    }

    /// <summary>Back and home both lead to the catalog.</summary>
    /// <returns>False for a way that doesn't exist.</returns>
    public bool NavigateRelative(NavigateRelativeType type)
    {
        if (type is NavigateRelativeType.Back or NavigateRelativeType.Home) HubFlow.Instance.RequestFlowState<CatalogLandingFlowState>();
        return type is NavigateRelativeType.None or NavigateRelativeType.Back or NavigateRelativeType.Home;
    }
}
