using System;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>Asks the player for something that may have its price. Each of its buttons closes it.</summary>
public class PopupDialog : DialogBase<PopupDialog.SetupState>
{
    public MeshText? Title, Description;
    public CommandButton? CommandButton, CommandButton2;
    public SceneObject? CostsPanel;
    public Image? Image;

    internal override bool IsAnswered => base.IsAnswered || CommandButton is { IsSending: true } || CommandButton2 is { IsSending: true };

    public override void Setup(SetupStateBase? setup)
    {
        if (setup is SetupState state)
        {
            if (state.Title is not null) GuiHelper.SetTextSafe(Title, state.Title);
            if (state.Description is not null) GuiHelper.SetTextSafe(Description, state.Description);
            if (!string.IsNullOrEmpty(state.Image))
            {
                GuiHelper.SetSprite(Image, state.Image);
                Image.SetGameObjectActive(true);
            }

            CostsPanel.SetGameObjectActive(state.ShowCostsPanel);
            // A popup without a command still has a button that lets the player go on.
            SetupButton(CommandButton, state, state.CommandSetupState ?? new CommandButton.SetupState
            {
                PrefixString = CommandButton?.Button?.Text is { Text.Length: > 0 } label ? label.Text : BuiltInStrings.Instance.BUTTON_OK?.ToString(),
            });
            if (GuiHelper.ActivateIf(CommandButton2, state.CommandSetupState2 is not null)) SetupButton(CommandButton2, state, state.CommandSetupState2!);
        }

        base.Setup(setup);
    }

    public override void OnShow()
    {
        base.OnShow();
        CommandButton?.Refresh();
    }

    private void SetupButton(CommandButton? button, SetupState question, CommandButton.SetupState state)
    {
        Action? callback = state.Callback;
        state.Callback = () =>
        {
            try
            {
                callback?.Invoke();
            }
            finally
            {
                // What the callback has opened lies above it, and stays. It may also have set the next question up in here.
                if (TypedSetupState == question) UIManager.Instance?.ReleaseDialog(this);
            }
        };
        state.ShowAllErrorMessages = false;
        button?.Setup(state);
    }

    public class SetupState : SetupStateBase
    {
        public bool ShowCostsPanel;

        /// <summary>Without a text the template keeps its own.</summary>
        public string? Title, Description;

        /// <summary>The address of a sprite.</summary>
        public string? Image;

        public CommandButton.SetupState? CommandSetupState;

        /// <summary>Without it there is one button.</summary>
        public CommandButton.SetupState? CommandSetupState2;

        public override void InitFromScriptSetupState(ScriptSetupState scriptState)
        {
            Title = scriptState.Param<LocalizedString>("title")?.ToString();
            Description = scriptState.Param<LocalizedString>("description")?.ToString();
            Image = scriptState.Param<string>("image");
            CommandSetupState = ReadButton(scriptState, "button1_");
            CommandSetupState2 = ReadButton(scriptState, "button2_");
        }

        private static CommandButton.SetupState? ReadButton(ScriptSetupState script, string prefix)
        {
            if (!script.HasCallback(prefix + "callback")) return null;
            var state = new CommandButton.SetupState
            {
                Callback = script.Callback(prefix + "callback"),
                OnRefresh = script.Callback(prefix + "on_refresh"),
                OnClick = script.Callback(prefix + "on_click"),
                PrefixString = script.Param<LocalizedString>(prefix + "text")?.ToString(),
            };
            script.Set(ref state.CommandName, prefix + "command_name");
            script.Set(ref state.Command, prefix + "proto_command");
            script.Set(ref state.Params, prefix + "params");
            script.Set(ref state.Context, prefix + "context");
            // Content knows this field by a name that says the opposite.
            script.Set(ref state.EnabledIfRequirementsNotMet, prefix + "enabled_if_requirements_met");
            script.Set(ref state.ToggleActiveIfRequirementsMet, prefix + "toggle_active_if_requirements_met");
            script.Set(ref state.ShowAllErrorMessages, prefix + "show_all_error_messages");
            script.Set(ref state.ShowCost, prefix + "show_costs");
            script.Set(ref state.UseCostPanel, prefix + "use_cost_panel");
            script.Set(ref state.DefaultButtonColorOverride, prefix + "color");
            script.Set(ref state.SoundToPlay, prefix + "sound_to_play");
            script.Set(ref state.FixedRefreshInterval, prefix + "fixed_refresh_interval");
            return state;
        }
    }
}
