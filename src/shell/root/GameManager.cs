using System;
using System.Collections;
using System.Collections.Generic;
using CV.Config;
using CV.Core;
using CV.Engine;

namespace CV.Praxel;

/// <summary>
/// The root of the application: it starts the program, signs the player in, makes the session and drives every frame. Each kind of program
/// has its own.
/// </summary>
public abstract partial class GameManager : CVEngineInterconnectComponent
{
    public const string FIRST_LOGIN = "FIRST_LOGIN";
    public const string PP_CONTENT_DOWNLOAD_COMPLETED = "PP_CONTENT_DOWNLOAD_COMPLETED";
    public const string cChatLanguagePrefsKey = "ChatLanguage";

    /// <summary>In UTC. The clocks of sessions count from here.</summary>
    public static DateTime AppStartTime { get; set; } = DateTime.UtcNow;

    /// <summary>None until the login, and after a reset.</summary>
    public static GameSession? Session { get; set; }

    /// <summary>None while no session runs.</summary>
    public static GameUX? UX { get; set; }

    /// <summary>Raised in each frame.</summary>
    public static WeakEvent OnUpdate { get; } = new();

    public static PraxelBuildConfig CurrentConfig { get; protected set; } = new();

    /// <summary>Whether there is a root.</summary>
    public static bool IsCreated => throw new NotImplementedException("GameManager.IsCreated is missing");

    /// <summary>The speed of what is shown, by the session's own wish.</summary>
    public static float OverrideTimeScale
    {
        get => throw new NotImplementedException("GameManager.OverrideTimeScale is missing");
        set => throw new NotImplementedException("GameManager.OverrideTimeScale is missing");
    }

    /// <summary>The speed by the player's preference.</summary>
    public static float BaseTimeScale
    {
        get => throw new NotImplementedException("GameManager.BaseTimeScale is missing");
        set => throw new NotImplementedException("GameManager.BaseTimeScale is missing");
    }

    public static string ChatLanguage
    {
        get => throw new NotImplementedException("GameManager.ChatLanguage is missing");
        set => throw new NotImplementedException("GameManager.ChatLanguage is missing");
    }

    public static bool FirstTimeLogin
    {
        get => throw new NotImplementedException("GameManager.FirstTimeLogin is missing");
        set => throw new NotImplementedException("GameManager.FirstTimeLogin is missing");
    }

    public static bool DeviceCompletedFirstContentDL => throw new NotImplementedException("GameManager.DeviceCompletedFirstContentDL is missing");

    public static bool EnableAssetBundles => throw new NotImplementedException("GameManager.EnableAssetBundles is missing");

    public static bool IsLowMemoryDevice { get; protected set; }

    public static bool IsLowCPUDevice { get; protected set; }

    /// <summary>The id that the players' statistics have for this run; null without them.</summary>
    public static string? StatsSessionID => throw new NotImplementedException("GameManager.StatsSessionID is missing");

    /// <summary>How many seconds each step of the start took.</summary>
    public static Dictionary<string, string> LoadingStepTracker { get; } = [];

    /// <summary>How many times smaller than the screen the picture is drawn.</summary>
    public int ResolutionDivisor
    {
        get => throw new NotImplementedException("GameManager.ResolutionDivisor is missing");
        set => throw new NotImplementedException("GameManager.ResolutionDivisor is missing");
    }

    /// <param name="lowEnd_">For slow devices.</param>
    public static void SetFrameRate(int highEnd_, int lowEnd_) => throw new NotImplementedException("GameManager.SetFrameRate is missing");

    public static void RefreshTimeScale() => throw new NotImplementedException("GameManager.RefreshTimeScale is missing");

    public static void DisableDeviceSleep() => throw new NotImplementedException("GameManager.DisableDeviceSleep is missing");

    public static void ReEnableDeviceSleep() => throw new NotImplementedException("GameManager.ReEnableDeviceSleep is missing");

    /// <summary>False where the picture has that size already.</summary>
    public bool ChangeToResolutionDivisor(int divisor_) =>
        throw new NotImplementedException("GameManager.ChangeToResolutionDivisor is missing");

    public void LogLoadingStep(string type_, string subType_, bool initialLoad_ = false) =>
        throw new NotImplementedException("GameManager.LogLoadingStep is missing");

    protected override BuildConfig? GetConfig() => CurrentConfig;

    /// <summary>Loads what the first page needs, then calls back.</summary>
    protected abstract void PreloadAssets(Action callback_);

    protected virtual void GameSpecificOnPause()
    {
    }

    protected virtual void GameSpecificOnUnpause()
    {
    }

    /// <summary>Also when the program starts anew.</summary>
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

    /// <summary>Ends all and logs in again.</summary>
    protected virtual void GameSpecificReset() => throw new NotImplementedException("GameManager.GameSpecificReset is missing");

    /// <summary>Each wait goes on in a later frame.</summary>
    protected virtual IEnumerator Login() => throw new NotImplementedException("GameManager.Login is missing");

    protected virtual GameSession CreateSession() => new();

    /// <summary>For variants that keep caches.</summary>
    protected void CleanupContentCache()
    {
    }

    protected void LogSystemInfo()
    {
    }
}
