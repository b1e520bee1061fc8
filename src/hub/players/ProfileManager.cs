using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Managers.Player;
using CV.Praxel;
using CVOrmelle.SDKInt._AppsFlyer;
using Ormelle;

namespace CV.Hub.Core.Managers.Profile;

/// <summary>Follows who is signed in on the publisher's platform, and lets attribution begin where the player's country allows it.</summary>
public class ProfileManager : Manager<ProfileManager>
{
    private const int AttributionLogChannel = 7;

    public ProfileManager() => ManagerType = ManagerTypes.Profile;

    public string? PlayerId { get; private set; }

    /// <summary>The last one that was known: it stays after a sign-out.</summary>
    public OrmelleSdk.Locale? Locale { get; private set; }

    /// <summary>The access token, for developers. It is never written anywhere.</summary>
    public string? GAT { get; private set; }

    public override void Initialize(Action<bool>? onInitialized)
    {
        base.Initialize(onInitialized);
        Initialized = true;
        onInitialized?.Invoke(true);
    }

    public override void OnEvent(IEventScope?[] scopes, CV.Core.Event happened)
    {
        if (happened is not CVOrmelleSDKStateChangeEvent change) return;
        OrmelleSdk.OrmelleProfile? profile = change.SdkState?.currentProfile;
        if (profile is not null) Locale = profile.locale;
        if ((change.ProfileChanged || change.WasLoggedIn) && PlayerId != change.PlayerId)
        {
            ManagerLog("Profile changed or Logged In! Start Profile Change Flow State.");
            (PlayerId, GAT) = (profile?.playerId, profile?.ormelleAccessToken);
            ManagerLog($"PlayerId: {PlayerId}");
            ManagerLog($"Locale: {Locale?.language}-{Locale?.country}");
            ManagerLog("Publishing ProfileChangeEvent with HubLoadingDialog scope.");
            Publish(new ProfileChangeEvent(PlayerId, Locale));
        }
        else
        {
            // A player who was signed in before the hub started is remembered without an event.
            if (PlayerId is null) (PlayerId, GAT) = (profile?.playerId, profile?.ormelleAccessToken);
            ManagerLog($"evt.IsLoggedIn: {change.IsLoggedIn}");
            ManagerLog($"Received CVOrmelleSDKStateChangeEvent but the Profile hadn't changed ({change.ProfileChanged}), they weren't logged in "
                + $"({change.WasLoggedIn})  or local PlayerId was the same as the evt PlayerId: {change.PlayerId}");
        }

        StartAttribution();
    }

    private void StartAttribution()
    {
        if (Locale?.country is not { } country || CVAppsFlyerInitializer.GetInstance() is not { IsInitialized: false }) return;
        if (GameSession.CurrentConfig.GetValue("appsflyer", null) is not Dictionary<string, object?> settings) return;
        if (settings.GetValueOrDefault("approvedLocales") is IList approved && approved.Contains(country))
            CVAppsFlyerInitializer.Initialize(settings, new CVDebugWrapper(AttributionLogChannel));
    }
}
