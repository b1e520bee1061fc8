using Ormelle;

namespace CV.Hub.Core.DataProviders.CVOrmelle;

/// <summary>Tells who is signed in on the publisher's platform.</summary>
public class CVOrmelleSDKStateChangeEvent(OrmelleSdk.OrmelleSdkState? sdkState) : HubEvent("CVOrmelleSDKStateChangeEvent")
{
    public OrmelleSdk.OrmelleSdkState? SdkState { get; } = sdkState;

    public string? PlayerId => SdkState?.currentProfile?.playerId;

    public string? AccessToken => SdkState?.currentProfile?.ormelleAccessToken;

    public bool IsLoggedIn => SdkState?.currentProfile is not null;

    public bool WasLoggedIn => OrmelleEventSenderImpl.WasLoggedIn(SdkState);

    public bool WasLoggedOut => OrmelleEventSenderImpl.WasLoggedOut(SdkState);

    /// <inheritdoc cref="OrmelleEventSenderImpl.ProfileChanged"/>
    public bool ProfileChanged => OrmelleEventSenderImpl.ProfileChanged(SdkState);
}

/// <summary>The platform's own screens cover the program, or are gone again.</summary>
public class CVOrmelleUIEvent(bool isOrmelleUIShowing) : HubEvent(Name)
{
    public static new string Name => "HubOrmelleUIEvent";

    public bool IsOrmelleUIShowing { get; } = isOrmelleUIShowing;
}

/// <summary>The access token was refused, and the sign-in has to be checked again.</summary>
public class CVOrmelleInvalidateAccessTokenEvent(bool clearSessionData) : HubEvent("CVOrmelleInvalidateAccessTokenEvent")
{
    public bool ClearSessionData { get; } = clearSessionData;
}
