using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Quorrel.UI;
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

    public override void Setup(SetupStateBase? state_)
    {
        if (state_ is SetupState state)
        {
            if (state.Title is not null) GuiHelper.SetTextSafe(Title, state.Title);
            if (state.Description is not null) GuiHelper.SetTextSafe(Description, state.Description);
            if (!string.IsNullOrEmpty(state.Image))
            {
                GuiHelper.SetSprite(Image, state.Image);
                Image.SetGameObjectActive(true);
            }

            CostsPanel.SetGameObjectActive(state.ShowCostsPanel);
            // One that was asked for nothing still lets the player go on.
            SetupButton(CommandButton, state.CommandSetupState ?? new CommandButton.SetupState
            {
                PrefixString = CommandButton?.Button?.Text is { Text.Length: > 0 } label ? label.Text : BuiltInStrings.Instance.BUTTON_OK?.ToString(),
            });
            if (GuiHelper.ActivateIf(CommandButton2, state.CommandSetupState2 is not null)) SetupButton(CommandButton2, state.CommandSetupState2!);
        }

        base.Setup(state_);
    }

    public override void OnShow()
    {
        base.OnShow();
        CommandButton?.Refresh();
    }

    private void SetupButton(CommandButton? button, CommandButton.SetupState state)
    {
        Action? callback = state.Callback;
        state.Callback = () =>
        {
            callback?.Invoke();
            Close();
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

        public override void InitFromScriptSetupState(ScriptSetupState scriptState_)
        {
            Title = scriptState_.Param<LocalizedString>("title")?.ToString();
            Description = scriptState_.Param<LocalizedString>("description")?.ToString();
            Image = scriptState_.Param<string>("image");
            CommandSetupState = ReadButton(scriptState_, "button1_");
            CommandSetupState2 = ReadButton(scriptState_, "button2_");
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

/// <summary>A pop-up in which the player writes something.</summary>
public class InputPopupDialog : PopupDialog
{
    public InputField? InputField;
    public Colour InvalidInputColor;
    public MeshText? PlaceHolderText;

    /// <summary>Only there with a description.</summary>
    public SceneObject? DescriptionHolder;

    private SetupState? _inputState;
    private Colour _validInputColor;
    private bool _isInputValid = true;

    public override SetupStateBase CreateSetupState() => new SetupState();

    public override void Setup(SetupStateBase? state_)
    {
        _inputState = state_ as SetupState;
        if (_inputState is { } state)
        {
            if (string.IsNullOrEmpty(state.InitialSuggestion)) GuiHelper.SetTextSafe(PlaceHolderText, state.PlaceholderText);
            if (InputField is { IsAlive: true } field)
            {
                field.CharacterLimit = state.InputCapacity;
                if (!string.IsNullOrEmpty(state.InitialSuggestion)) field.Text = state.InitialSuggestion;
                _validInputColor = field.TextLabel?.Colour ?? Colour.White;
            }

            state.CommandSetupState ??= new CommandButton.SetupState();
            state.CommandSetupState.PrefixString = state.ButtonText ?? state.CommandSetupState.PrefixString;
            DescriptionHolder.SetGameObjectActive(!string.IsNullOrEmpty(state.Description));
        }

        base.Setup(state_);
    }

    /// <summary>Colours the text, until the player changes it.</summary>
    public void SetInputTextValid(bool valid_)
    {
        if (_isInputValid == valid_) return;
        _isInputValid = valid_;
        ColorUtils.SetColor(InputField?.TextLabel, valid_ ? _validInputColor : InvalidInputColor);
    }

    public void OnValueChanged(string text_)
    {
        SetInputTextValid(true);
        _inputState?.OnValueChanged?.Invoke(text_, this);
    }

    public void OnEndEdit(string text_) => _inputState?.OnEndEdit?.Invoke(text_, this);

    public void OnCommandButtonClicked()
    {
        if (_inputState?.OnSubmit is { } submit) submit(InputField?.Text ?? "", this);
        else CommandButton?.OnClick();
    }

    public new class SetupState : PopupDialog.SetupState
    {
        /// <summary>In characters; 0 for no limit.</summary>
        public int InputCapacity;

        /// <summary>Seen while nothing is written.</summary>
        public string? PlaceholderText;

        /// <summary>Written already.</summary>
        public string? InitialSuggestion;

        public string? ButtonText;
        public Action<string, InputPopupDialog>? OnEndEdit, OnValueChanged;

        /// <summary>Takes the place of what the first button does.</summary>
        public Action<string, InputPopupDialog>? OnSubmit;
    }
}
