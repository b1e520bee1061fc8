using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Login;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Praxel;

namespace CV.Hub.App.FlowStates.Auth;

using Task = System.Threading.Tasks.Task;

/// <summary>Waits until the player has signed in.</summary>
public class LoginFlowState : BaseDialogHubFlowState, IEventHandler
{
    private IEventDispatcher? _events;

    /// <summary>A check that this state has begun is under way.</summary>
    private bool pendingCheckUsr;

    public override List<IDialogControlFlow> DialogFlowControls { get; } = [new DialogFlowControl<HubAuthLandingDialog>()];

    /// <summary>Where a player who has signed in goes.</summary>
    public PendingFlowStateRequest PostLoginFlowStateRequest { get; private set; } = new(typeof(PostLoginFlowState), "postLogin");

    private static bool isLoggedIn => CVOrmelleManager.SDKState is { IsLoggedIn: true };

    private static bool isOrmelleUIShowing => CVOrmelleManager.SDKState is { IsOrmelleUIShowing: true };

    public override bool Initialize(object?[]? initData)
    {
        bool isTaken = base.Initialize(initData);
        if (isTaken && initData?.OfType<PendingFlowStateRequest>().FirstOrDefault() is { } given)
        {
            PostLoginFlowStateRequest = given;
            HubDebug.Log($"LoginFlowState PostLoginFlowStateRequest: {given.GetType().Name}");
        }
        else HubDebug.Log("LoginFlowState: going forward with PostLoginFlowState.");

        return true;
    }

    public override async Task Enter(IHubFlowStateAsync? prevState)
    {
        await base.Enter(prevState);
        if (prevState is InitFlowState && LoginManager.Instance is { } manager && await manager.CheckAuth(true))
        {
            PostLoginFlowStateRequest.ExecuteRequest();
            return;
        }

        _events = GameManager.UX?.Manager;
        _events?.AddSubscription(this, HubScopedSubscription.Instance);
        // A player who has signed in already causes no event.
        if (isLoggedIn && !isOrmelleUIShowing) UpdateUX();
    }

    public override Task Exit(IHubFlowStateAsync nextState)
    {
        _events?.RemoveHandler(this);
        _events = null;
        HubLoadingScreenCoordinator.Instance.BeginLoading(HubLoadingScreenKey.AppLoadingKey);
        return base.Exit(nextState);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is CVOrmelleUIEvent screens) HubDebug.Log($"uiEvent: {screens.IsOrmelleUIShowing}");
        else if (happened is CVOrmelleSDKStateChangeEvent) pendingCheckUsr = false;
        else return;
        UpdateUX();
    }

    private void UpdateUX()
    {
        HubDebug.Log("LoginLanding::UpdateUX");
        HubDebug.Log($"isLoggedIn {isLoggedIn}");
        HubDebug.Log($"isOrmelleUIShowing {isOrmelleUIShowing}");
        if (isLoggedIn)
        {
            if (!isOrmelleUIShowing) PostLoginFlowStateRequest.ExecuteRequest();
        }
        else if (!pendingCheckUsr) CheckUser();
    }

    private async void CheckUser()
    {
        pendingCheckUsr = true;
        if (LoginManager.Instance is { } manager) await manager.CheckAuth(false);
        // The check may have ended without the event that resets this.
        pendingCheckUsr = false;
    }
}
