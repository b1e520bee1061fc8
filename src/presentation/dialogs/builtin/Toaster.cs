using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>Shows short notices, one at a time.</summary>
public class Toaster : DialogBase<Toaster.SetupState>
{
    public MeshText? TitleLabel, MessageLabel;
    public ProtoActionButton? TravelButton;

    /// <summary>Holds what is seen of a notice.</summary>
    public SceneObject? contents;

    /// <summary>Active while no notice is shown.</summary>
    public SceneObject? interactionBlocker;

    /// <summary>Those that wait.</summary>
    public List<ScriptSetupState> GetQueuedToasters { get; } = [];

    public void PushToaster(ScriptSetupState scriptSetupState_) => GetQueuedToasters.Add(scriptSetupState_);

    public enum ToasterState
    {
        Ready = 0,
        Busy = 1,
        Off = 2,
        On = 3,
    }

    public enum ButtonState
    {
        None = 0,
        Travel = 1,
    }

    public class SetupState : SetupStateBase
    {
        public bool hidden;
        public LocalizedString? TravelLabel, TitleString, MessageString;
        public Action? TravelCallback, CloseCallback;
        public ButtonState ButtonState;

        /// <summary>The keys of assets.</summary>
        public string? SpriteIcon, TextureIcon;

        /// <summary>In seconds; 0 for the usual time.</summary>
        public FixedPointNumber Duration;

        public string? UniqueID;

        /// <summary>The notice is hidden where they aren't met.</summary>
        public Requirement? DisplayRequirements;

        public ProtoActionButton.State? TravelButtonProtoActionState;

        public override void InitFromScriptSetupState(ScriptSetupState scriptState_) =>
            throw new NotImplementedException("Toaster.SetupState.InitFromScriptSetupState is missing");
    }
}
