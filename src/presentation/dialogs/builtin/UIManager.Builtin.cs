using System;
using CV.Core;

namespace CV.Praxel;

/// <remarks>The dialogs that the program itself shows.</remarks>
public partial class UIManager
{
    public bool ShowingTitleDialog => false;

    /// <summary>Said while the player waits for a server. Null while he doesn't.</summary>
    public string? ConnectingText { get; private set; }

    public virtual void ShowTitleDialog(bool showTapToPlay_ = false) => throw new NotImplementedException("UIManager.ShowTitleDialog is missing");

    public virtual void HideAndUnloadTitleDialog() => throw new NotImplementedException("UIManager.HideAndUnloadTitleDialog is missing");

    public void TitleDialogSetCVID(string? cvid_) => throw new NotImplementedException("UIManager.TitleDialogSetCVID is missing");

    /// <summary>Whether the title dialog invites the player to tap.</summary>
    public void SetAutoTap(bool autoTap_) => throw new NotImplementedException("UIManager.SetAutoTap is missing");

    public void ShowMessageBox(MessageBox.SetupState state_, Action<MessageBox>? callback_ = null) => PushDialog(state_, callback_);

    public void ShowMessageBox(
        MessageBox.ButtonState btnState_, LocalizedString? title_, LocalizedString? message_, Action? okCb_ = null, Action? cancelCb_ = null) =>
        ShowMessageBox(btnState_, title_, message_, null, okCb_, cancelCb_);

    public void ShowMessageBox(
        MessageBox.ButtonState btnState_, LocalizedString? title_, LocalizedString? message_, Action<MessageBox>? pushCb_, Action? okCb_,
        Action? cancelCb_) => ShowMessageBox(
            new MessageBox.SetupState
            {
                ButtonState = btnState_, TitleString = title_?.ToString(), MessageString = message_?.ToString(), OkCallback = okCb_,
                CancelCallback = cancelCb_,
            },
            pushCb_);

    public void CreateLoadingIndicator() => throw new NotImplementedException("UIManager.CreateLoadingIndicator is missing");

    /// <param name="delayUntilShown_">In seconds.</param>
    public void ShowLoadingIndicator(string? message_ = null, float delayUntilShown_ = 1.3f) => ConnectingText = message_;

    public void HideLoadingIndicator() => ConnectingText = null;

    public void ShowConnectingPopUp(float delayUntilShown_) => ShowLoadingIndicator(BuiltInStrings.Instance.CONNECTING?.ToString(), 3);

    /// <param name="title_">Not shown.</param>
    /// <param name="delayUntilShown_">In seconds.</param>
    public void ShowConnectingPopUp(string? title_, string? body_, float delayUntilShown_) => ShowLoadingIndicator(body_, delayUntilShown_);

    public void HideConnectingPopUp() => HideLoadingIndicator();
}
