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

    public override void Setup(SetupStateBase? setup)
    {
        _inputState = setup as SetupState;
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

        base.Setup(setup);
    }

    /// <summary>Colours the text, until the player changes it.</summary>
    public void SetInputTextValid(bool valid)
    {
        if (_isInputValid == valid) return;
        _isInputValid = valid;
        ColorUtils.SetColor(InputField?.TextLabel, valid ? _validInputColor : InvalidInputColor);
    }

    public void OnValueChanged(string text)
    {
        SetInputTextValid(true);
        _inputState?.OnValueChanged?.Invoke(text, this);
    }

    public void OnEndEdit(string text) => _inputState?.OnEndEdit?.Invoke(text, this);

    public void OnCommandButtonClicked()
    {
        if (IsAnswered) return;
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
