using CV.Hub.Core.Flow;

namespace CV.Hub.App.FlowStates;

/// <summary>The player looks through the catalog.</summary>
public class CatalogLandingFlowState : BaseDialogHubFlowState;
