using System;
using System.Collections;
using System.Globalization;
using CV.Core;
using CV.Engine;
using CV.ICU;
using CV.Ivra;
using CV.Praxel.Data;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Localization;

namespace CV.Praxel;

/// <remarks>From the first frame to the session, step by step. Variants use the steps too.</remarks>
public partial class GameManager
{
    private MultiFrameMetric? _loginMetric;
    private double _lastLoadingStep;

    /// <summary>The steps of the login that wait for an answer. Each calls back when it is done.</summary>
    private (string Name, Action<Action<Error?>> Run)[] LoginSteps =>
    [
        ("CreateSession", Session!.CreateSession),
        ("LoadProtoData", done =>
        {
            LoadingBar.Setup(LoadingBar.LoadingStates.PostLogin);
            LoadProtoData(done);
        }),
        ("ShowSessionWarning", done => ShowSessionWarning(() => done(null))),
        ("PreloadAssets", done => PreloadAssets(() => done(null))),
    ];

    /// <summary>Each wait goes on in a later frame.</summary>
    protected virtual IEnumerator Login()
    {
        LeaveBreadcrumb("Login complete");
        StartRoutine(SendCachedTelemetry());
        LogLoadingStep("Initial", "PreLogin", true);
        Localizer localizer = Stage.Engine.Current.Localizer;
        while (!localizer.IsInitialized) yield return null;

        GameSession session = BeginSession();
        LoadingBar.Setup(LoadingBar.LoadingStates.Login);
        LoadingBar.Show();
        UIManager.Instance?.ShowTitleDialog();
        while (IsTitleDialogComing) yield return null;

        LogLoadingStep("Login", "ShowTitleDialog");
        if (UIManager.Instance?.UICamera is { IsAlive: true, Enabled: false } camera)
        {
            // The camera's first picture stays empty. A camera that draws already goes on, or the title would blink.
            float far = camera.Far;
            camera.Far = 0;
            camera.Enabled = true;
            yield return null;
            camera.Far = far;
        }
        else yield return null;

        SetFrameRate(10, 10);
        RefreshTimeScale();
        LogLoadingStep("Login", "Misc A");
        DisableDeviceSleep();
        TakeLoginStep(session, 0);
    }

    /// <summary>Makes the session as soon as the player's language is known.</summary>
    protected GameSession BeginSession()
    {
        GameSession session = Session = CreateSession();
        Locale language = Stage.Engine.Current.Localizer.Selected ?? throw new InvalidOperationException("The selected locale is null");
        session.CurrentLanguage = language.Code;
        session.OnSessionRequestError = OnSessionRequestError;
        LogLoadingStep("Login", "CreateSession");
        _loginMetric = session.TimedMetrics.StartMultiFrameMetric(LogLevels.Minimal, "LoginTime");
        ChangeToResolutionDivisor(ResolutionDivisor);
        return session;
    }

    /// <param name="callback">Gets what went wrong, or null.</param>
    protected void LoadProtoData(Action<Error?> callback)
    {
        LeaveBreadcrumb("Loging protodata");
        if (Session is not { } session)
        {
            callback(new Error("sSession == null", nameof(LoadProtoData)));
            return;
        }

        CVTimers.Start("LoadProtoData");
        Action remember = ShowUsualTime("LoadProtoDataTime", static () => BuiltInStrings.Instance.LOADING_POSTLOGIN);
        session.LoadProtoData(error =>
        {
            if (error is null) remember();
            LeaveBreadcrumb($"Load protodata error {error?.Message}");
            CVTimers.Stop("LoadProtoData");
            callback(error);
        });
    }

    /// <summary>Fills the loading bar in the time that the same step took before.</summary>
    /// <param name="preference">Where that time is kept, in seconds.</param>
    /// <returns>Run when the step has ended.</returns>
    protected static Action ShowUsualTime(string preference, Func<LocalizedString?> message)
    {
        double start = Time.Live;
        float usual = Preferences.GetFloat(preference, 15);
        LoadingBar.Setup(() => usual > 0 ? (float)(Time.Live - start) / usual : 1, message);
        return () => Preferences.SetFloat(preference, (float)(Time.Live - start));
    }

    /// <summary>Calls back when the player may go on, which he may not after some warnings.</summary>
    protected void ShowSessionWarning(Action callback)
    {
        if (Session?.SessionWarningMessage is not { Length: > 0 } key)
        {
            callback();
            return;
        }

        LocalizedString title = GameProtoData.LocString(Session.SessionWarningTitle), message = GameProtoData.LocString(key);
        bool isEmpty = LocalizedString.IsNullOrEmpty(message);
        if (!Session.EnableSessionWarningContinue) ShowLastMessage(title, isEmpty ? BuiltInStrings.Instance.ERROR : message);
        else if (isEmpty || UIManager.Instance is not { } ui)
        {
            Log.Warning($"The session's warning '{key}' can't be shown.");
            callback();
        }
        else
        {
            ui.ShowMessageBox(new MessageBox.SetupState
            {
                ButtonState = MessageBox.ButtonState.Ok, OkLabel = BuiltInStrings.Instance.BUTTON_OK, TitleString = title,
                MessageString = message, OkCallback = callback, CloseCallback = callback,
            });
        }
    }

    protected void StartSession()
    {
        LeaveBreadcrumb("Starting session");
        CVTimers.Start("StartSession");
        SetFrameRate(30, 30);
        LoadingBar.Setup(LoadingBar.LoadingStates.Finished);

        LeaveBreadcrumb("Starting game ux");
        CVTimers.Start("CreateUX");
        GameUX ux = UX = CreateUX();
        CVTimers.Stop("CreateUX");
        GameSpecificPreBindStartup();

        LeaveBreadcrumb("Bind game ux to session");
        CVTimers.Start("BindToSession");
        ux.BindToSession(Session!);
        TapFXManager.Instance.SetEventDispatcher(ux.Manager);
        ux.Context.SetNamedEffect("quit_to_title", Reset);
        AddReviewEffects(ux.Context);
        CVTimers.Stop("BindToSession");
        GameSpecificPostBindStartup();
        CVTimers.Stop("StartSession");
        _loginMetric?.Finish();
        _loginMetric = null;
        ux.Execute("game_loaded");
    }

    /// <summary>Writes down how long a step of the start took.</summary>
    /// <param name="initialLoad">Counts from the start of the program.</param>
    protected void LogLoadingStep(string type, string subType, bool initialLoad = false)
    {
        double now = Time.Live, seconds = initialLoad ? now : now - _lastLoadingStep;
        _lastLoadingStep = now;
        LoadingStepTracker[$"{type}: {subType}"] = seconds.ToString("N3", CultureInfo.InvariantCulture);
        Log.Info($"Loading Step: {type} - {subType}");
    }

    /// <summary>A dialog that can't be loaded is over soon, and then the login goes on without one.</summary>
    private static bool IsTitleDialogComing =>
        UIManager.Instance is { ShowingTitleDialog: false } ui && ui.GetDialogTypeInfo<TitleDialog>() is { requests.Count: > 0 };

    protected static IEnumerator SendCachedTelemetry()
    {
        while (true)
        {
            yield return Wait.Seconds(30);
            Telemetry.PublishCachedEvents();
        }
    }

    private void TakeLoginStep(GameSession session, int index)
    {
        if (index == LoginSteps.Length)
        {
            FinishLogin();
            return;
        }

        (string name, Action<Action<Error?>> run) = LoginSteps[index];
        CVTimers.Start(name);
        run(error =>
        {
            CVTimers.Stop(name);
            // After a reset another login is under way.
            if (Session != session) return;
            LogLoadingStep("Login", name);
            if (error is null) TakeLoginStep(session, index + 1);
            else OnCreateSessionFailed(error);
        });
    }

    private void FinishLogin()
    {
        ReEnableDeviceSleep();
        BootstrapICU.Init();
        StartSession();
        LogLoadingStep("Login", "StartSession");
        Telemetry.PublishCachedEvents();
    }
}
