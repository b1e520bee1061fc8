using CV.Hub.Core.Flow;

namespace CV.Hub.App.FlowStates;

/// <summary>The settings, on top of the page before.</summary>
public class SettingsFlowState : BaseStackedDialogHubFlowState;
