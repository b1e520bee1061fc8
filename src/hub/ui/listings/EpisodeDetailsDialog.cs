using CV.Core;
using CV.Hub.App.FlowStates;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Praxel;

namespace CV.Hub.UI;

/// <summary>The page of one story.</summary>
public class EpisodeDetailsDialog : ScriptedDialog, IHubNavigableView, IEventHandler
{
    private ICatalogProviderEntry? _providerEntry;
    private HubActionPathButtonHandler? _hubActionPathButtonHandler;

    public override void Setup(SetupStateBase? setup)
    {
        base.Setup(setup);
        // The player may have gone back before the page came: it goes again, and must not hear what is meant for others.
        if (HubFlow.Instance.CurrentFlowState is not CatalogDetailsFlowState state) return;
        GameManager.UX?.Manager?.AddSubscription(this, HubScopedSubscription.Instance);
        _providerEntry = state.CurrentEpisodeEntry;
        if (_providerEntry is null) HubDebug.LogError("No episode entry found.", true);
        else ShowEntry(_providerEntry);
    }

    public override void Cleanup()
    {
        GameManager.UX?.Manager?.RemoveHandler(this);
        _hubActionPathButtonHandler?.Cleanup();
        _providerEntry = null;
        base.Cleanup();
    }

    public bool NavigateRelative(NavigateRelativeType type)
    {
        if (DisplayEntryUtil.NavigateBelow(SceneObject, this, type)) return true;
        switch (type)
        {
            case NavigateRelativeType.None:
                return true;
            case NavigateRelativeType.Back:
                // Never to another page: from there, the way back would lead here.
                int pages = 0;
                while (HubFlow.Instance.GetPreviousFlowStateRequest(pages)?.FlowStateType == typeof(CatalogDetailsFlowState)) pages++;
                HubFlow.Instance.RequestPreviousFlowState(pages, new HubFlowStateRequest(typeof(CatalogLandingFlowState), null));
                break;
            case NavigateRelativeType.Home:
                HubFlow.Instance.RequestFlowState<CatalogLandingFlowState>();
                break;
            default:
                return false;
        }

        UIManager.Instance?.ReleaseDialog(this);
        return true;
    }

    public virtual void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is HubNavigateRelativeEvent way && NavigateRelative(way.NavigateActionType)) way.SuccessCallback?.Invoke();
    }

    /// <summary>Fills the page.</summary>
    public void ShowEntry(ICatalogProviderEntry entry)
    {
        _providerEntry = EpisodeDetailsHelper.DetermineWhatToShow(entry);
        _hubActionPathButtonHandler = new HubActionPathButtonHandler(SceneObject);
        DisplayEntryUtil.SetEntryAndButtonHandler(SceneObject, _hubActionPathButtonHandler, _providerEntry);
    }
}
