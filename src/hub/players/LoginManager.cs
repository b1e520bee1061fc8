using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.App;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Util;
using CV.Praxel;
using CV.Praxel.Data;
using Lyrra.Source.Hub.Core.Util;
using Ormelle;

namespace CV.Hub.Core.Managers.Login;

/// <summary>Knows whether a player is signed in on the publisher's platform.</summary>
public class LoginManager : Manager<LoginManager>
{
    private const int AuthCheckBufferMinutes = 5;

    private bool _started, _complete, _result;
    private long? _lastAuthCheck;

    public LoginManager() => ManagerType = ManagerTypes.Login;

    public override void Initialize(Action<bool>? onInitialized)
    {
        base.Initialize(onInitialized);
        Initialized = true;
        onInitialized?.Invoke(true);
    }

    /// <summary>Asks the platform, unless it has answered not long ago. Without an answer nobody counts as signed in.</summary>
    /// <param name="force">Ask in any case.</param>
    public async Task<bool> CheckAuth(bool force)
    {
        bool isRecent = _lastAuthCheck is { } last && Stage.Engine.Clock.GetElapsedTime(last) < TimeSpan.FromMinutes(AuthCheckBufferMinutes);
        if (!force && isRecent)
        {
            HubDebug.Log("CheckAuth ignored, not forced or within min delay.");
            return _result;
        }

        CheckLoginState();
        if (await HubAsyncUtil.Until(() => _complete, HubAsyncUtil.ServiceLimit)) return _result;
        // The next check asks again.
        _started = false;
        return false;
    }

    public override void OnEvent(IEventScope?[] scopes, CV.Core.Event happened)
    {
        if (happened is CVOrmelleSDKStateChangeEvent change) HandleLoginState(change);
        else if (happened is CVOrmelleInvalidateAccessTokenEvent) CheckLoginState();
    }

    private void CheckLoginState()
    {
        if (_started)
        {
            HubDebug.Log("CheckAuth already in progress", true);
            return;
        }

        HubDebug.Log("CheckAuth starting", true);
        (_started, _complete) = (true, false);
        CVOrmelleManager.SDK.CheckUserAuth();
    }

    private void HandleLoginState(CVOrmelleSDKStateChangeEvent change)
    {
        if (change.IsLoggedIn && !_complete) SendLoginTelemetry(change.SdkState?.currentProfile);
        (_result, _lastAuthCheck, _started, _complete) = (change.IsLoggedIn, Stage.Engine.Clock.GetTimestamp(), false, true);
        HubDebug.Log($"CheckAuth completed. IsLoggedIn {_result} ", true);
        if (change.WasLoggedOut) CVOrmelleManager.SDK.CheckUserAuth();
    }

    private static void SendLoginTelemetry(OrmelleSdk.OrmelleProfile? profile)
    {
        Telemetry.SaveCommonParameter("app_id", HubManager.StandaloneLyrraConfig.ProductionAppId);
        if (profile is not null) Telemetry.SaveCommonParameter("ormelle_profile_id", profile.playerId);
        Dictionary<string, object?> data = Telemetry.RequestDictionary();
        HubSessionsUtil.AddSessionDataToDictionary(data, profile?.locale);
        Telemetry.Publish("login", data, true, TelemetryScope.Corvane);
    }
}
