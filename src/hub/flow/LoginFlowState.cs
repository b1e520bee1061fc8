using CV.Hub.Core.Flow;

namespace CV.Hub.App.FlowStates.Auth
{
    /// <summary>Waits until the player has signed in.</summary>
    public class LoginFlowState : BaseDialogHubFlowState;
}

namespace CV.Hub.App.FlowStates
{
    /// <summary>Gets what belongs to the player who has signed in.</summary>
    public class PostLoginFlowState : BaseDialogHubFlowState;
}
