using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Config;
using CV.Core;
using CV.Engine;
using CV.Hub.Core.Util;
using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <summary>
/// The root of the application: it starts the program, signs the player in, makes the session and drives every frame. Each kind of program
/// has its own.
/// </summary>
[NotByName]
public abstract partial class GameManager : CVEngineInterconnectComponent
{
    public const string FIRST_LOGIN = "FIRST_LOGIN";
    public const string PP_CONTENT_DOWNLOAD_COMPLETED = "PP_CONTENT_DOWNLOAD_COMPLETED";
    public const string cChatLanguagePrefsKey = "ChatLanguage";

    private const float BaseFixedStep = 0.02f;

    private static readonly PerEngine<StrongBox<float>> _overrideTimeScale = new(static () => new StrongBox<float>(1));

    private static GameManager? _instance;

    private int _resolutionDivisor = 1;
    private (int Width, int Height) _fullSize;

    /// <summary>In UTC. The clocks of sessions count from here.</summary>
    public static DateTime AppStartTime { get; set; } = DateTime.UtcNow;

    /// <summary>Null until the login, and after a reset.</summary>
    public static GameSession? Session { get; set; }

    /// <summary>Null while no session runs.</summary>
    public static GameUX? UX
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Guarded.Raise(UXChanged);
        }
    }

    /// <summary>A session has begun to show something, or is over.</summary>
    internal static event Action? UXChanged;

    /// <summary>Raised in each frame.</summary>
    public static WeakEvent OnUpdate { get; private set; } = new();

    public static PraxelBuildConfig CurrentConfig { get; protected set; } = new();

    /// <summary>Whether there is a root.</summary>
    public static bool IsCreated => _instance is { IsAlive: true };

    /// <summary>The speed of what is shown, by the session's own wish.</summary>
    public static float OverrideTimeScale
    {
        get => _overrideTimeScale.Current.Value;
        set
        {
            _overrideTimeScale.Current.Value = value;
            RefreshTimeScale();
        }
    }

    /// <summary>The speed by the player's preference.</summary>
    public static float BaseTimeScale
    {
        get => Preferences.GetFloat("TimeScale", 1);
        set
        {
            Preferences.SetFloat("TimeScale", value);
            RefreshTimeScale();
        }
    }

    /// <summary>The name of a language. An empty one changes nothing.</summary>
    public static string ChatLanguage
    {
        get => Preferences.GetText(cChatLanguagePrefsKey) is { Length: > 0 } language ? language : Application.Language;
        set
        {
            if (!string.IsNullOrEmpty(value)) Preferences.SetText(cChatLanguagePrefsKey, value);
        }
    }

    public static bool FirstTimeLogin
    {
        get => Preferences.GetInt(FIRST_LOGIN) == 0;
        set => Preferences.SetInt(FIRST_LOGIN, value ? 1 : 0);
    }

    public static bool DeviceCompletedFirstContentDL => Preferences.GetInt(PP_CONTENT_DOWNLOAD_COMPLETED) == 1;

    public static bool EnableAssetBundles => CurrentConfig.GetValue("enableAssetBundles", false);

    public static bool IsLowMemoryDevice { get; protected set; }

    public static bool IsLowCPUDevice { get; protected set; }

    /// <summary>The id that the players' statistics have for this run; null without them.</summary>
    public static string? StatsSessionID { get; protected set; }

    /// <summary>How many seconds each step of the start took.</summary>
    public static Dictionary<string, string> LoadingStepTracker { get; } = [];

    /// <summary>How many times smaller than the screen the picture is drawn.</summary>
    public int ResolutionDivisor
    {
        get => Math.Max(1, Preferences.GetInt("resolution_divisor", 1));
        set
        {
            Preferences.SetInt("resolution_divisor", value);
            ChangeToResolutionDivisor(ResolutionDivisor);
        }
    }

    /// <summary>Pictures stay in step with the display: in a window they would tear otherwise.</summary>
    /// <param name="lowEnd">For slow devices.</param>
    public static void SetFrameRate(int highEnd, int lowEnd)
    {
        Stage.Engine engine = Stage.Engine.Current;
        engine.TargetFrameRate = IsLowCPUDevice ? lowEnd : highEnd;
        LeaveBreadcrumb("SetupFrameRate Complete");
    }

    public static void RefreshTimeScale() =>
        (Time.Scale, Time.FixedStep) = (OverrideTimeScale * BaseTimeScale, OverrideTimeScale * BaseFixedStep);

    public static void DisableDeviceSleep() => Screen.StaysAwake = true;

    public static void ReEnableDeviceSleep() => Screen.StaysAwake = false;

    /// <summary>False where the picture has that size already.</summary>
    public bool ChangeToResolutionDivisor(int divisor)
    {
        if (divisor == _resolutionDivisor) return false;
        if (_resolutionDivisor == 1) _fullSize = (Screen.Width, Screen.Height);
        _resolutionDivisor = divisor;
        Screen.SetResolution(_fullSize.Width / divisor, _fullSize.Height / divisor);
        return true;
    }

    protected override BuildConfig? GetConfig() => CurrentConfig;

    /// <summary>Loads what the first page needs, then calls back.</summary>
    protected abstract void PreloadAssets(Action callback);

    protected virtual void GameSpecificOnPause()
    {
    }

    protected virtual void GameSpecificOnUnpause()
    {
    }

    /// <summary>Called when the program ends, and when it starts anew.</summary>
    protected virtual void GameSpecificOnQuit()
    {
    }

    /// <summary>In each frame, before what the session shows.</summary>
    protected virtual void GameSpecificPreUXUpdate()
    {
    }

    protected virtual GameUX CreateUX() => new();

    protected virtual void GameSpecificPreBindStartup()
    {
    }

    protected virtual void GameSpecificPostBindStartup()
    {
    }

    protected virtual GameSession CreateSession() => new();

    /// <summary>Does nothing: the place for variants that keep caches.</summary>
    protected void CleanupContentCache()
    {
    }

    protected void LogSystemInfo()
    {
    }

    /// <summary>For a variant whose reset brings a new root.</summary>
    protected static void ForgetRoot() => (_instance, Session, UX) = (null, null, null);

    private static void LeaveBreadcrumb(string text) => ErrorLoggingUtil.SetErrorLoggingBreadcrumb(text);

    /// <summary>The next engine starts with nothing of this one.</summary>
    private static void ForgetAll()
    {
        ForgetRoot();
        ForgetErrors();
        BuiltInStrings.Forget();
        (OnUpdate, CurrentConfig, GameSession.CurrentConfig) = (new WeakEvent(), new PraxelBuildConfig(), new PraxelBuildConfig());
        (IsLowCPUDevice, IsLowMemoryDevice, StatsSessionID, NotificationLink) = (false, false, null, null);
        LoadingStepTracker.Clear();
    }
}
