using Ormelle;

namespace CV.Hub.Core.DataProviders.CVOrmelle;

/// <summary>The hub's own side of <see cref="IOrmelleSDK"/>.</summary>
public interface ICVOrmelleSDK : IOrmelleSDK
{
    Event.OrmelleEventReceiver? EventReceiver { get; }

    void Initialize(Event.OrmelleEventReceiver eventReceiver);
}

/// <summary>The publisher's state and the player who is signed in, as far as the hub was told.</summary>
public interface ICVOrmelleSDKState
{
    OrmelleSdk.OrmelleSdkState? LastSDKState { get; }

    /// <summary>Forgets a token that the content server refused, so that the sign-in is checked again.</summary>
    /// <returns>False for a token that isn't the current one.</returns>
    bool RequestInvalidateAccessToken(string? requestedInvalidateToken, bool clearSessionData);

    /// <summary>A player is known, and has an access token.</summary>
    bool IsLoggedIn { get; }

    bool IsOrmelleUIShowing { get; }

    OrmelleSdk.OrmelleProfile? CurrentProfile { get; }
}
