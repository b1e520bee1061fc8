using System;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Asks whether the player wants notifications.</summary>
public class NotificationPromptDialog : DialogBase<NotificationPromptDialog.SetupState>
{
    private const string Speaker = "UI/Base/Sprites/FTUE_FTUEChar_Intro";

    [LocalizedText("notification_prompt_title", "")] public MeshText? TitleLabel;
    [LocalizedText("notification_prompt_reward_label", "")] public MeshText? RewardLabel;
    [LocalizedText("notification_prompt_ok_button", "")] public MeshText? AcceptButtonLabel;
    [LocalizedText("notification_prompt_cancel_button", "")] public MeshText? CancelButtonLabel;
    public MeshText? RewardAmount, MessageLabel;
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
        // Content that doesn't name the buttons has them say yes and no.
        if (AcceptButtonLabel is { Text: "" }) GuiHelper.SetTextSafe(AcceptButtonLabel, BuiltInStrings.Instance.BUTTON_YES);
        if (CancelButtonLabel is { Text: "" }) GuiHelper.SetTextSafe(CancelButtonLabel, BuiltInStrings.Instance.BUTTON_NO);
    }

    /// <summary>Empty, so that the prompt comes without a sound, and without music of its own.</summary>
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
        if (IsAnswered) return;
        UIManager.Instance?.ReleaseDialog(this);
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
