namespace CV.Hub.Core.Flow;

/// <summary>Tells of a change. Handlers ask for one of the two kinds.</summary>
public abstract class HubFlowStateEvent(IHubFlowStateAsync? flowState) : HubEvent(nameof(HubFlowStateEvent))
{
    public static new string Name => nameof(HubFlowStateEvent);

    public IHubFlowStateAsync? FlowState { get; } = flowState;
}

public class HubFlowStateEnterEvent(IHubFlowStateAsync? flowState) : HubFlowStateEvent(flowState)
{
    public static new string Name => nameof(HubFlowStateEnterEvent);
}

public class HubFlowStateExitEvent(IHubFlowStateAsync? flowState) : HubFlowStateEvent(flowState)
{
    public static new string Name => nameof(HubFlowStateExitEvent);
}
