using System;
using System.Collections.Generic;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Ivra;
using Quorrel.UI;
using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>A button that sends a command to the simulations. It shows whether that is possible, and what it costs.</summary>
public class CommandButton : CVWidget
{
    public CVButton? Button;
    public MeshText? FirstErrorText;

    /// <summary>Shows the first cost.</summary>
    public CostItem? CostItem;

    /// <summary>Holds a copy of the template for each cost.</summary>
    public SceneObject? CostsPanel;

    public CostItem? CostItemPrefab;

    public void Setup(SetupState setupState_) => throw new NotImplementedException("CommandButton.Setup is missing");

    public void Refresh() => throw new NotImplementedException("CommandButton.Refresh is missing");

    public void OnClick() => throw new NotImplementedException("CommandButton.OnClick is missing");

    public class SetupState
    {
        /// <summary>On the button, or before the cost.</summary>
        public string? PrefixString;

        /// <summary>On the button while the requirements aren't met.</summary>
        public string? DisabledString;

        /// <summary>Looked up in the loaded content, unless there is a <see cref="Command"/>.</summary>
        public string? CommandName;

        public ProtoSimCommand? Command;
        public Dictionary<string, object?>? Params;

        /// <summary>The scope of requirements and costs: the session's own where there is none.</summary>
        public IScriptInspectable? Context;

        /// <summary>Runs when the command was processed, or on a click where there is no command.</summary>
        public Action? Callback;

        public Action? OnRefresh;

        /// <summary>Takes the place of all that a click does.</summary>
        public Action? OnClick;

        /// <summary>In seconds; 0 for none.</summary>
        public float FixedRefreshInterval;

        public bool EnabledIfRequirementsNotMet;
        public bool ToggleActiveIfRequirementsMet;

        /// <summary>Decides instead whether the button is shown.</summary>
        public Func<bool>? ToggleActiveByExpression;

        /// <summary>Whether the player reads all that is missing, not only the first.</summary>
        public bool ShowAllErrorMessages = true;

        public bool ShowCost = true;

        /// <summary>Goes before <see cref="ShowCost"/> where there is a panel.</summary>
        public bool UseCostPanel = true;

        public CVButton.ButtonColor DefaultButtonColorOverride;

        /// <summary>Instead of the button's own.</summary>
        public string? SoundToPlay;
    }
}
