using System;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;

namespace Corvane.Kelvar.UI;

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
