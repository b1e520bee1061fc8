using System;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Asks whether the player wants notifications.</summary>
public class NotificationPromptDialog : DialogBase<NotificationPromptDialog.SetupState>
{
    public MeshText? TitleLabel, RewardAmount, RewardLabel, MessageLabel, AcceptButtonLabel, CancelButtonLabel;
    public SceneObject? RewardContainer;
    public Image? RewardIcon, FTUECharImage;

    public void OnClick_Ok() => throw new NotImplementedException("NotificationPromptDialog.OnClick_Ok is missing");

    public void OnClick_Cancel() => throw new NotImplementedException("NotificationPromptDialog.OnClick_Cancel is missing");

    public class SetupState : SetupStateBase
    {
        public Action? OkCallback, CancelCallback;
        public string? MessageText;
        public bool ShowReward;
        public int RewardAmount;

        /// <summary>The address of a sprite.</summary>
        public string? RewardIcon;
    }
}
