using System;
using CV.Core;

namespace CV.Praxel;

/// <remarks>The dialogs that the program itself shows.</remarks>
public partial class UIManager
{
    private const float ConnectingDelay = 3;

    private TitleDialog? _titleDialog;
    private DialogRequest? _showTitleDialogRequest;
    private bool _showTapToPlay, _autoTap;
    private LoadingIndicatorDialog? _loadingIndicator;
    private bool _isIndicatorComing, _showLoadingIndicatorAfterLoad;
    private float _indicatorDelay;

    public bool ShowingTitleDialog => Title is { IsShowing: true };

    /// <summary>Said while the player waits for a server. Null while he doesn't.</summary>
    public string? ConnectingText { get; private set; }

    private TitleDialog? Title => _titleDialog is { IsAlive: true } title ? title : null;

    private LoadingIndicatorDialog? Indicator => _loadingIndicator is { IsAlive: true } indicator ? indicator : null;

    /// <summary>Shows it beside the stack. Of several calls before it has come, the last one counts.</summary>
    public virtual void ShowTitleDialog(bool showTapToPlay_ = false)
    {
        _showTapToPlay = showTapToPlay_;
        if (_showTitleDialogRequest is { IsOver: false }) return;
        if (Title is { } title) Prepare(title);
        else _showTitleDialogRequest = RequestDialog<TitleDialog>(callback_: (dialog, _) => Prepare(dialog));

        void Prepare(TitleDialog dialog)
        {
            (_showTitleDialogRequest, _titleDialog) = (null, dialog);
            dialog.PreShow(() => Show(dialog));
        }

        void Show(TitleDialog dialog)
        {
            if (Title != dialog) return;
            dialog.Show();
            UpdateDialogStack();
            if (!_showTapToPlay)
            {
                dialog.HideTapToPlay();
                return;
            }

            if (_autoTap) dialog.ShowTapToPlay(true);
            else dialog.ShowOptionalLoadingScreenText();
            CVTimers.Stop("TimeTillTapToPlay");
            LoadingBar.Hide();
        }
    }

    public virtual void HideAndUnloadTitleDialog()
    {
        if (Title is { } title)
        {
            _titleDialog = null;
            ReleaseDialog(title, false);
        }
        else
        {
            ReleaseDialogRequest(_showTitleDialogRequest);
            _showTitleDialogRequest = null;
        }
    }

    /// <summary>Covers the screen while a story loads something.</summary>
    public virtual void BeginLoadingScreen() => throw new InvalidOperationException("The program has no loading screens");

    /// <summary>Uncovers it when nothing else loads.</summary>
    public virtual void EndLoadingScreen() => throw new InvalidOperationException("The program has no loading screens");

    /// <summary>Uncovers it in any case.</summary>
    public virtual void ForceCloseLoadingScreen() => throw new InvalidOperationException("The program has no loading screens");

    public void TitleDialogSetCVID(string? cvid_) => Title?.SetCVID(cvid_);

    /// <summary>Whether the title dialog invites the player to tap.</summary>
    public void SetAutoTap(bool autoTap_) => _autoTap = autoTap_;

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

    /// <summary>Has it ready before it is wanted. The first wish to show it does the same.</summary>
    public void CreateLoadingIndicator()
    {
        if (Indicator is not null || _isIndicatorComing || GetDialogTypeInfo<LoadingIndicatorDialog>() is null) return;
        _isIndicatorComing = true;
        PushDialog<LoadingIndicatorDialog>(new SetupStateBase { CleanedUp = () => _isIndicatorComing = false }, indicator =>
        {
            (_loadingIndicator, _isIndicatorComing) = (indicator, false);
            if (_showLoadingIndicatorAfterLoad) ShowLoadingIndicator(ConnectingText, _indicatorDelay);
            else indicator.Hide(false);
        });
    }

    /// <param name="delayUntilShown_">In seconds.</param>
    public void ShowLoadingIndicator(string? message_ = null, float delayUntilShown_ = 1.3f)
    {
        (ConnectingText, _indicatorDelay) = (message_, delayUntilShown_);
        if (Indicator is { } indicator)
        {
            indicator.ShowDelayInSeconds = delayUntilShown_;
            indicator.SetMessage(message_);
            indicator.Show();
            return;
        }

        _showLoadingIndicatorAfterLoad = true;
        CreateLoadingIndicator();
    }

    public void HideLoadingIndicator()
    {
        (ConnectingText, _showLoadingIndicatorAfterLoad) = (null, false);
        Indicator?.Hide(false);
    }

    /// <param name="delayUntilShown_">Not used: it is always the same.</param>
    public void ShowConnectingPopUp(float delayUntilShown_) => ShowLoadingIndicator(BuiltInStrings.Instance.CONNECTING?.ToString(), ConnectingDelay);

    /// <param name="title_">Not shown.</param>
    /// <param name="delayUntilShown_">In seconds.</param>
    public void ShowConnectingPopUp(string? title_, string? body_, float delayUntilShown_) => ShowLoadingIndicator(body_, delayUntilShown_);

    public void HideConnectingPopUp() => HideLoadingIndicator();
}
