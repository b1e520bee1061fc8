using System;
using System.Collections.Generic;
using CV.Auth;
using CV.Config;
using Stage;

namespace CVOrmelle.SDKInt._AppsFlyer;

/// <summary>Starts the attribution, once the scene with its parts is there. Its errors never reach the program.</summary>
public class CVAppsFlyerInitializer : ScriptBehaviour, ICVAppsFlyerReferenceMixins
{
    private const float _DEFAULT_CHECK_POST_INIT_CONDITIONS_TIMEOUT = 3;
    private const float _DEFAULT_REEVALUATE_INTERVAL = 0.1f;

    private static readonly PerEngine<Start> _start = new(static () => new Start());

    private bool _isInitialized;
    [Authored] private AttributionObject? _AFObjectScript = null;
    [Authored] private CVAppsFlyerEvents? _CVAppsFlyerEvents = null;

    /// <summary>Whether a start was tried, well or not.</summary>
    public bool IsInitialized => _isInitialized;

    /// <summary>The object in the scene; its absence is an error of the start, which ends in the log.</summary>
    private AttributionObject SdkObject =>
        _AFObjectScript != null ? _AFObjectScript : throw new NullReferenceException("The scene has no attribution object");

    public static CVAppsFlyerInitializer? GetInstance() => _start.Current.Instance is { IsAlive: true } ? _start.Current.Instance : null;

    /// <param name="config">The settings of the attribution. Those of the first call stay, and so does its logger.</param>
    public static void Initialize(Dictionary<string, object?> config, ILogger? logger)
    {
        if (_start.Current.Logger is null && _start.Current.Config is null) (_start.Current.Logger, _start.Current.Config) = (logger, new BuildConfig(config));
        if (GetInstance() is not { } instance)
        {
            Log(LogSeverity.Error, "CVAppsFlyerInitializer instance was not set. AppsFlyer SDK will not be initialized.", both: false);
            return;
        }

        Guard(() =>
        {
            instance.TakeSettings();
            instance.InitializeObject();
            PostInitialize();
        });
    }

    public static bool CheckPostInitializeConditions() =>
        GetInstance() is { _AFObjectScript: { IsAlive: true, IsInitialized: true }, _CVAppsFlyerEvents.IsAlive: true }
        && _start.Current.Logger is not null && _start.Current.Config is not null;

    /// <summary>For developers: what of the attribution is in its place. The key itself is never written.</summary>
    public static void VerifySDKInitialization()
    {
        CVAppsFlyerInitializer? instance = GetInstance();
        AttributionObject? sdk = instance?._AFObjectScript;
        if (sdk is { IsDebug: false } || _start.Current.Logger is null) return;
        CVAppsFlyerAPI? api = CVAppsFlyerAPI.API;
        bool isComplete = sdk is not null && api is not null;
        foreach ((string text, bool isTrue, string more) in new[]
        {
            ("Main scene loaded", Engine.Current.Scenes.FindScene("Main") is not null, ""),
            ("CVAppsFlyerInitializer instantiated", instance is not null, ""),
            ("CVAppsFlyerInitializer instance initialized", instance?._isInitialized == true, ""),
            ("CVAppsFlyerInitializer post initialization conditions met", CheckPostInitializeConditions(), ""),
            ("CVAppsFlyerAPI instantiated", api is not null, ""),
            ("AppsFlyer dev key correct", isComplete && sdk!.DevKey == Setting("appsflyer_dev_key"), ""),
            ("AppsFlyer ID correct", isComplete && sdk!.AppId == Setting("apple_app_id"), $" | {sdk?.AppId}"),
            ("AppsFlyer conversion data enabled", isComplete && sdk!.GetConversionData, ""),
            ("UWP App ID is null (as expected)", sdk is not null && string.IsNullOrEmpty(sdk.UwpAppId), ""),
            ("MacOS App ID is null (as expected)", sdk is not null && string.IsNullOrEmpty(sdk.MacOSAppId), ""),
            ("API callback receivers hooked up", api?.ReceiversDefined == true, ""),
            ("API call delegates defined", api?.DelegatesDefined == true, ""),
            ("API event handlers registered", CVAppsFlyerEvents.GetInstance() is not null, ""),
            ("AppsFlyer SDK is running", !AttributionObject.IsStopped, ""),
        }) Log(LogSeverity.Normal, $"APPS_FLYER_DEBUG :: {text} ?? {isTrue}{more}", both: true);
    }

    public void OverwriteInstance() => this.OverwriteInstance(ref _start.Current.Instance);

    protected override void WhenWoken()
    {
        if (GetInstance() is null) _start.Current.Instance = this;
    }

    protected static void PostInitialize()
    {
        if (!CheckPostInitializeConditions())
        {
            StartReevaluatingPostInitializeConditions();
            return;
        }

        CVAppsFlyerInitializer instance = GetInstance()!;
        instance.CancelCalls(nameof(ReevaluatePostInitializeConditions));
        Guard(() =>
        {
            AttributionObject sdk = instance.SdkObject;
            bool hasChanged = instance.TakeSettings();
            if (!sdk.IsDebug && _start.Current.Config!.GetValue("debugging", false)) sdk.IsDebug = hasChanged = true;
            if (hasChanged) instance.InitializeObject();
            CVAppsFlyerEvents events = instance._CVAppsFlyerEvents!;
            AttributionObject.Start(events.OnDeepLink, events.OnRequestResponse, events.OnInAppResponse);
        });
        instance._isInitialized = true;
    }

    protected static void Log(LogSeverity severity, string message, bool both)
    {
        _start.Current.Logger?.Log(severity, message);
        if (_start.Current.Logger is not null && !both) return;
        switch (severity)
        {
            case LogSeverity.Error: Stage.Log.Error(message); break;
            case LogSeverity.Warning: Stage.Log.Warning(message); break;
            default: Stage.Log.Info(message); break;
        }
    }

    private static void StartReevaluatingPostInitializeConditions()
    {
        const string Check = nameof(ReevaluatePostInitializeConditions);
        if (GetInstance() is not { } instance) return;
        if (_start.Current.ElapsedTime < _DEFAULT_CHECK_POST_INIT_CONDITIONS_TIMEOUT && !instance.HasCalls(Check))
            instance.CallEvery(Check, 0, _DEFAULT_REEVALUATE_INTERVAL);
        if (_start.Current.ElapsedTime <= _DEFAULT_CHECK_POST_INIT_CONDITIONS_TIMEOUT) return;
        instance.CancelCalls(Check);
        Log(LogSeverity.Error, "Post initialization conditions have not been met, AppsFlyer SDK will not start. Either the reference to the "
            + "SDK object in CVOrmelle.SDKInt._AppsFlyer.CVAppsFlyerInitializer is missing or not initialized, or the reference to "
            + "CVAppsFlyerEvents is missing.", both: false);
    }

    private static void Guard(Action step)
    {
        try
        {
            step();
        }
        catch (Exception error)
        {
            Log(LogSeverity.Error, $"AppsFlyer SDK initialization failed due to the following exception:\n{error.Message}", both: false);
        }
    }

    private static string? Setting(string key) => _start.Current.Config?.GetValue<string>(key, null);

    /// <summary>Empty settings leave what the scene says.</summary>
    private bool TakeSettings()
    {
        AttributionObject sdk = SdkObject;
        return Take("appsflyer_dev_key", ref sdk.DevKey) | Take("apple_app_id", ref sdk.AppId);
    }

    private static bool Take(string key, ref string value)
    {
        if (Setting(key) is not { Length: > 0 } setting || setting == value) return false;
        value = setting;
        return true;
    }

    private void InitializeObject()
    {
        CVAppsFlyerAPI api = CVAppsFlyerAPI.API ?? throw new NullReferenceException("The scene has no CVAppsFlyerAPI");
        SdkObject.Initialize(api.ConversionDataReceiver);
    }

    private void ReevaluatePostInitializeConditions()
    {
        _start.Current.ElapsedTime += Time.Delta;
        PostInitialize();
    }

    private sealed class Start
    {
        public BuildConfig? Config;
        public ILogger? Logger;
        public CVAppsFlyerInitializer? Instance;

        /// <summary>Counted over all starts: a later one has no new time to wait.</summary>
        public float ElapsedTime;
    }
}
