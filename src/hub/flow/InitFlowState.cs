using CV.Hub.Core.Flow;

namespace CV.Hub.App.FlowStates;

/// <summary>The first one: it finds out whether the program can go on at all.</summary>
public class InitFlowState : BaseDialogHubFlowState;
