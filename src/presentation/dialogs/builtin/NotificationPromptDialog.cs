using System;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Asks whether the player wants notifications.</summary>
public class NotificationPromptDialog : DialogBase<NotificationPromptDialog.SetupState>
{
    private const string Speaker = "UI/Base/Sprites/FTUE_FTUEChar_Intro";

    public MeshText? TitleLabel, RewardAmount, RewardLabel, MessageLabel, AcceptButtonLabel, CancelButtonLabel;
    public SceneObject? RewardContainer;
    public Image? RewardIcon, FTUECharImage;

    public override void Setup()
    {
        SetupState state = TypedSetupState ?? new SetupState();
        if (GuiHelper.ActivateIf(RewardContainer, state.ShowReward))
        {
            GuiHelper.SetSprite(RewardIcon, state.RewardIcon);
            GuiHelper.SetTextSafe(RewardAmount, state.RewardAmount);
        }

        GuiHelper.SetSprite(FTUECharImage, Speaker);
        GuiHelper.SetTextSafe(MessageLabel, state.MessageText);
        base.Setup();
    }

    /// <summary>It comes without a sound, and without music of its own.</summary>
    public override void OnShow()
    {
    }

    public void OnClick_Ok() => Close(TypedSetupState?.OkCallback);

    public void OnClick_Cancel() => Close(TypedSetupState?.CancelCallback);

    public override bool OnHardwareBackButtonClicked()
    {
        OnClick_Cancel();
        return true;
    }

    private void Close(Action? callback)
    {
        UIManager.Instance?.PopDialog(this);
        callback?.Invoke();
    }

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
