namespace CV.Hub.Core.Flow;

/// <summary>A part of the hub's flow: one page or one step of playing an episode. One state is current at a time.</summary>
public interface IHubFlowStateAsync;

public abstract class HubFlowStateEvent(IHubFlowStateAsync? flowState) : HubEvent(nameof(HubFlowStateEvent))
{
    public IHubFlowStateAsync? FlowState { get; } = flowState;
}

public class HubFlowStateEnterEvent(IHubFlowStateAsync? flowState) : HubFlowStateEvent(flowState);

public class HubFlowStateExitEvent(IHubFlowStateAsync? flowState) : HubFlowStateEvent(flowState);
