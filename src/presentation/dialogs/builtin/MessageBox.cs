using System;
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

    public void DoClose(Action? callback_ = null) => throw new NotImplementedException("MessageBox.DoClose is missing");

    public void OnClick_Ok() => throw new NotImplementedException("MessageBox.OnClick_Ok is missing");

    public void OnClick_Cancel() => throw new NotImplementedException("MessageBox.OnClick_Cancel is missing");

    public void OnClick_Close() => throw new NotImplementedException("MessageBox.OnClick_Close is missing");

    public virtual void SetMessageText(string? text_) => throw new NotImplementedException("MessageBox.SetMessageText is missing");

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

        /// <summary>What the button sends to the simulation.</summary>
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

        public override void InitFromScriptSetupState(ScriptSetupState scriptState_) =>
            throw new NotImplementedException("MessageBox.SetupState.InitFromScriptSetupState is missing");
    }
}
