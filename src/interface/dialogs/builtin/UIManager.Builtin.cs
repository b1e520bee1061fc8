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
    public virtual void ShowTitleDialog(bool showTapToPlay = false)
    {
        _showTapToPlay = showTapToPlay;
        if (_showTitleDialogRequest is { IsOver: false }) return;
        if (Title is { } title) Prepare(title);
        else _showTitleDialogRequest = RequestDialog<TitleDialog>(callback: (dialog, _) => Prepare(dialog));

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

    public void TitleDialogSetCVID(string? cvid) => Title?.SetCVID(cvid);

    /// <summary>Whether the title dialog invites the player to tap.</summary>
    public void SetAutoTap(bool autoTap) => _autoTap = autoTap;

    public void ShowMessageBox(MessageBox.SetupState state, Action<MessageBox>? callback = null) => PushDialog(state, callback);

    public void ShowMessageBox(
        MessageBox.ButtonState btnState, LocalizedString? title, LocalizedString? message, Action? okCb = null, Action? cancelCb = null) =>
        ShowMessageBox(btnState, title, message, null, okCb, cancelCb);

    public void ShowMessageBox(
        MessageBox.ButtonState btnState, LocalizedString? title, LocalizedString? message, Action<MessageBox>? pushCb, Action? okCb,
        Action? cancelCb) => ShowMessageBox(
            new MessageBox.SetupState
            {
                ButtonState = btnState, TitleString = title?.ToString(), MessageString = message?.ToString(), OkCallback = okCb,
                CancelCallback = cancelCb,
            },
            pushCb);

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

    /// <param name="delayUntilShown">In seconds.</param>
    public void ShowLoadingIndicator(string? message = null, float delayUntilShown = 1.3f)
    {
        (ConnectingText, _indicatorDelay) = (message, delayUntilShown);
        if (Indicator is { } indicator)
        {
            indicator.ShowDelayInSeconds = delayUntilShown;
            indicator.SetMessage(message);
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

    /// <param name="delayUntilShown">Not used: it is always the same.</param>
    public void ShowConnectingPopUp(float delayUntilShown) => ShowLoadingIndicator(BuiltInStrings.Instance.CONNECTING?.ToString(), ConnectingDelay);

    /// <param name="title">Not shown.</param>
    /// <param name="delayUntilShown">In seconds.</param>
    public void ShowConnectingPopUp(string? title, string? body, float delayUntilShown) => ShowLoadingIndicator(body, delayUntilShown);

    public void HideConnectingPopUp() => HideLoadingIndicator();
}
