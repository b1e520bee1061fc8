using System;
using System.Collections.Generic;
using CV.Core;
using Quorrel.UI;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Tells the player something, and may ask him yes or no.</summary>
public class MessageBox : DialogBase<MessageBox.SetupState>
{
    /// <summary>Holds the message.</summary>
    public SceneObject? TextBody;

    public MeshText? TitleLabel, MessageLabel;
    public Image? Image;
    public CommandButton? OkButton, CancelButton;
    public Button? CloseButton;
    public CVSlideAndFade? Slide;

    internal override bool IsAnswered => base.IsAnswered || OkButton is { IsSending: true } || CancelButton is { IsSending: true };

    private SetupState State => TypedSetupState ?? new SetupState();

    public override void Setup()
    {
        SetupState state = State;
        CloseButton.SetGameObjectActive(state.CloseButton);
        GuiHelper.SetTextSafe(TitleLabel, state.TitleString);
        SetMessageText(state.MessageString);
        SetupButton(
            OkButton, state.ButtonState != ButtonState.None, state.OkCommandState, TextOf(state.OkButtonText, state.OkLabel),
            state.OkCallback, OnClick_Ok);
        SetupButton(
            CancelButton, state.ButtonState == ButtonState.OkCancel, state.CancelCommandState,
            TextOf(state.CancelButtonText, state.CancelLabel), state.CancelCallback, OnClick_Cancel);
        if (!string.IsNullOrEmpty(state.Image))
        {
            GuiHelper.SetSprite(Image, state.Image);
            TextBody.SetGameObjectActive(!string.IsNullOrEmpty(state.MessageString));
        }

        base.Setup();
    }

    /// <summary>Closes the box alone: what was opened above it stays.</summary>
    public void DoClose(Action? callback = null)
    {
        if (IsAnswered) return;
        UIManager.Instance?.ReleaseDialog(this);
        callback?.Invoke();
    }

    public void OnClick_Ok() => Answer(State.OkCallback);

    public void OnClick_Cancel() => Answer(State.CancelCallback);

    public void OnClick_Close()
    {
        if (State.CloseButton) DoClose(State.CloseCallback ?? State.CancelCallback);
    }

    public virtual void SetMessageText(string? text) => GuiHelper.SetTextSafe(MessageLabel, text);

    /// <summary>The key means no, or yes where nothing else can be said.</summary>
    public override bool OnHardwareBackButtonClicked()
    {
        if (!State.DisableHardwareBackButton) DoClose(State.ButtonState == ButtonState.Ok ? State.OkCallback : State.CancelCallback);
        return true;
    }

    private static string? TextOf(string? text, LocalizedString? label) => string.IsNullOrEmpty(text) ? label?.ToString() : text;

    private void Answer(Action? callback)
    {
        if (State.CloseAfterButtonPress) DoClose(callback);
        else callback?.Invoke();
    }

    private void SetupButton(CommandButton? button, bool isShown, CommandButton.SetupState? command, string? text, Action? callback, Action onClick)
    {
        if (!GuiHelper.ActivateIf(button, isShown)) return;
        if (command is not null)
        {
            Action? processed = command.Callback;
            command.Callback = () =>
            {
                UIManager.Instance?.ReleaseDialog(this);
                callback?.Invoke();
                processed?.Invoke();
            };
            command.PrefixString = text;
            button!.Setup(command);
            return;
        }

        button!.Setup(new CommandButton.SetupState { PrefixString = text, Callback = onClick });
    }

    public enum ButtonState
    {
        None = 0,
        Ok = 1,
        OkCancel = 2,
    }

    public class SetupState : SetupStateBase
    {
        public ButtonState ButtonState;
        public string? TitleString, MessageString;

        /// <summary>The address of a sprite. With one the box has another template.</summary>
        public string? Image;

        /// <summary>Takes the place of <see cref="OkLabel"/>.</summary>
        public string? OkButtonText;

        public Action? OkCallback;

        /// <summary>The command that the button sends to the simulation.</summary>
        public CommandButton.SetupState? OkCommandState;

        public LocalizedString? OkLabel = BuiltInStrings.Instance.BUTTON_OK;

        /// <summary>Takes the place of <see cref="CancelLabel"/>.</summary>
        public string? CancelButtonText;

        public Action? CancelCallback;
        public CommandButton.SetupState? CancelCommandState;
        public LocalizedString? CancelLabel = BuiltInStrings.Instance.BUTTON_CANCEL;
        public bool CloseAfterButtonPress = true;
        public bool DisableHardwareBackButton;

        /// <summary>Whether the box has one.</summary>
        public bool CloseButton = true;

        public Action? CloseCallback;

        public override void InitFromScriptSetupState(ScriptSetupState scriptState)
        {
            OkLabel = scriptState.Param("ok", BuiltInStrings.Instance.BUTTON_OK);
            CancelLabel = scriptState.Param("cancel", BuiltInStrings.Instance.BUTTON_CANCEL);
            TitleString = scriptState.Param<LocalizedString>("title")?.ToString();
            MessageString = scriptState.Param<LocalizedString>("message")?.ToString();
            Image = scriptState.Param<string>("image");
            (OkCallback, CancelCallback, CloseCallback) = (scriptState.Callback("ok"), scriptState.Callback("cancel"), scriptState.Callback("close"));
            if (scriptState.HasParam("ok_command_name"))
            {
                OkCommandState = new CommandButton.SetupState
                {
                    CommandName = scriptState.Param<string>("ok_command_name"),
                    Params = scriptState.Param<Dictionary<string, object?>>("ok_command_params"),
                    UseCostPanel = scriptState.Param("ok_command_cost_panel", false),
                };
                scriptState.Set(ref OkCommandState.FixedRefreshInterval, "ok_button_refresh_interval");
            }

            ButtonState = Has("cancel") ? ButtonState.OkCancel : Has("ok") ? ButtonState.Ok : ButtonState.None;

            bool Has(string name) => scriptState.HasCallback(name) || scriptState.HasParam(name);
        }
    }
}
