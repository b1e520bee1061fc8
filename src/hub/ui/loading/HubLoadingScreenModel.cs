using System;
using CV.Core;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;

namespace CV.Hub.UI;

/// <summary>A loading screen, from the wish for it until its dialog has gone.</summary>
public sealed class HubLoadingScreenModel
{
    private readonly CVTimer _lifetimeTimer = new(Stage.Engine.Clock);
    private DialogRequest? _request;
    private bool _isShown, _processingCleanup;

    public HubLoadingScreenModel(HubLoadingScreenKey loadingKey, HubLoadingScreenParams loadingParams)
    {
        (LoadingKey, LoadingParams, Status, Progress) = (loadingKey, loadingParams, loadingParams.Status ?? "", loadingParams.Progress);
        Publish(new HubLoadingScreenStartEvent(loadingKey));
        _request = UIManager.Instance?.RequestDialog(loadingParams.DialogType!, null, loadingParams.PrefabOverride, (dialog, _) => Show(dialog));
    }

    /// <summary>Runs when the screen ends.</summary>
    public event Action? OnCleanupLoadingScreen;

    public HubLoadingScreenKey LoadingKey { get; }

    public HubLoadingScreenParams LoadingParams { get; }

    public string Status { get; private set; }

    public float Progress { get; private set; }

    public HubLoadingDialog? Dialog { get; private set; }

    /// <summary>The caller, and each asset that loads.</summary>
    public int RefCount { get; private set; } = 1;

    /// <summary>Grows with each change of <see cref="RefCount"/>.</summary>
    public int Turn { get; private set; }

    /// <summary>Whether the caller who began it still counts.</summary>
    public bool IsHeldByCaller
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Count(value ? 1 : -1);
        }
    } = true;

    /// <summary>Whether the dialog is still on its way, or doesn't cover everything yet. False for one that can't come.</summary>
    public bool IsPendingShow => _request is { IsOver: false, dialog: not { IsShowing: true, ShownBefore: true } };

    /// <summary>Whether the dialog has gone, or goes now.</summary>
    internal bool IsOver => _processingCleanup && _request is null;

    public void Count(int difference)
    {
        RefCount += difference;
        Turn++;
    }

    /// <param name="incProgress">Added to what there is.</param>
    public void UpdateProgress(float incProgress, string? status)
    {
        Progress = Math.Clamp(Progress + incProgress, LoadingParams.ProgressMin, LoadingParams.ProgressMax);
        Status = status ?? "";
        if (Dialog is { IsAlive: true } dialog) dialog.UpdateProgress(this);
    }

    /// <summary>Lets the dialog go, once it was seen long enough. One that hasn't come yet never does.</summary>
    public async void Cleanup()
    {
        if (_processingCleanup)
        {
            HubDebug.LogWarning("Attempting to cleanup HubLoadingScreen when it's already processing a Cleanup.");
            return;
        }

        _processingCleanup = true;
        Guarded.Raise(OnCleanupLoadingScreen);
        Publish(new HubLoadingScreenEndEvent(LoadingKey));
        if (_isShown)
        {
            _lifetimeTimer.Stop(TimerConstants.Loading_Screen_Time_Displayed, log: false);
            _lifetimeTimer.Elapsed(TimerConstants.Loading_Screen_Time_Displayed, out double seconds);
            await HubAsyncUtil.Until(static () => false, LoadingParams.MinShowTime - (float)seconds);
        }

        _request?.Release();
        (_request, Dialog) = (null, null);
    }

    private static void Publish(HubLoadingScreenEvent news) => GameManager.UX?.Manager?.Publish(news);

    /// <summary>Errors and questions stay in front of it.</summary>
    private void Show(DialogBase dialog)
    {
        Dialog = dialog as HubLoadingDialog;
        dialog.Transform.SiblingIndex = 0;
        dialog.Setup();
        Dialog?.SetupLoadingScreen(this);
        dialog.PreShow(() =>
        {
            _lifetimeTimer.Start(TimerConstants.Loading_Screen_Time_Displayed);
            // Over the picture of the start, which looks the same, a fade would dim it. Behind the black nobody would see one.
            if (HubUIManager.Instance is { IsAnyDialogShown: false } or { screenFade.IsBlack: true })
                dialog.SceneObject.Get<TransitionManager>()?.RevealImmediate();
            dialog.Show();
            _isShown = true;
        });
    }
}
