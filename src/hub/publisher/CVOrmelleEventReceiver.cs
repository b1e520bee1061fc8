using System;
using CV.Core;
using CV.Core.SaveService;
using CV.Hub.Core.Util;
using CV.Praxel;
using Ormelle;

namespace CV.Hub.Core.DataProviders.CVOrmelle;

/// <summary>Remembers who is signed in, tells the hub, and starts the program anew for another player.</summary>
public sealed class CVOrmelleEventReceiver : Ormelle.Event.OrmelleEventReceiver, ICVOrmelleSDKState
{
    /// <summary>From now on the platform's events come here.</summary>
    public CVOrmelleEventReceiver() => Ormelle.Event.RegisterEventReceiver(this);

    /// <summary>Where the hub's events go, looked up for each; none before the hub is there.</summary>
    public Func<IEventDispatcher?> Hub { get; set; } = static () => GameManager.UX?.Manager;

    /// <summary>Ends everything that belongs to the last player, and starts again.</summary>
    public Action Reset { get; set; } = GameManager.Reset;

    public OrmelleSdk.OrmelleSdkState? LastSDKState { get; private set; }

    public bool IsOrmelleUIShowing { get; private set; }

    public OrmelleSdk.OrmelleProfile? CurrentProfile => LastSDKState?.currentProfile;

    public bool IsLoggedIn => !string.IsNullOrEmpty(CurrentProfile?.ormelleAccessToken);

    public void OnOrmelleUIVisible() => SetUIShowing(true);

    public void OnOrmelleUIHidden() => SetUIShowing(false);

    public void OnUserStateChange(OrmelleSdk.OrmelleSdkState sdkState)
    {
        LastSDKState = sdkState;
        var change = new CVOrmelleSDKStateChangeEvent(sdkState);
        // Saves that still wait would end up with the next player.
        if (change.WasLoggedOut || change.ProfileChanged) SaveService.EndPlayer();
        HubDebug.Log($"OnUserStateChange:\nProfile Changed: {change.ProfileChanged}\nWasLoggedIn: {change.WasLoggedIn}"
            + $"\nWasLoggedOut: {change.WasLoggedOut}\nIsLoggedIn: {change.IsLoggedIn}\nPlayerId: {change.PlayerId}");
        NamePlayerInReports();
        Publish(change);
        if (change.ProfileChanged) Telemetry.Publish("player_profile_change", TelemetryScope.Corvane);
        if (change.WasLoggedIn || change.ProfileChanged) Reset();
    }

    public bool RequestInvalidateAccessToken(string? requestedInvalidateToken, bool clearSessionData)
    {
        if (string.IsNullOrEmpty(requestedInvalidateToken) || !IsLoggedIn) return true;
        if (requestedInvalidateToken != CurrentProfile!.ormelleAccessToken) return false;
        LastSDKState = null;
        Publish(new CVOrmelleInvalidateAccessTokenEvent(clearSessionData));
        return true;
    }

    private void SetUIShowing(bool isShowing)
    {
        IsOrmelleUIShowing = isShowing;
        // A page that signs a player in closes while the hub starts anew: the next hub reads the state above.
        Hub()?.Publish(new CVOrmelleUIEvent(isShowing), HubEventScope.Instance);
    }

    private void Publish(HubEvent news)
    {
        if (Hub() is { } hub) hub.Publish(news, HubEventScope.Instance);
        else Stage.Log.Error("CVOrmelleEventReceiver: Requesting HubManager.UX.Manager for eventDispatcher before it's created.");
    }

    private static void NamePlayerInReports()
    {
        const string attribute = "player.id";
        try
        {
            if (CVOrmelleManager.SDK.GetCurrentPlayer() is not { } player) return;
            HubDebug.Log($"IDENT::: {player.playerId}");
            if (CrashReporter.Current is { } reporter)
            {
                reporter[attribute] = player.playerId;
                HubDebug.Log($"{attribute}: {reporter[attribute]}");
            }
            else
            {
                HubDebug.LogWarning("There are no crash reports that could name the player.");
            }
        }
        catch (Exception error)
        {
            HubDebug.LogWarning("The platform doesn't say who plays.");
            HubDebug.LogError(error.ToString());
        }
    }
}
