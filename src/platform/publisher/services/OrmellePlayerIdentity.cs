using System.Collections.Generic;
using System.Threading.Tasks;

namespace Ormelle;

/// <summary>Players as others see them.</summary>
public static class OrmellePlayerIdentity
{
    /// <summary>Null while nobody is signed in.</summary>
    public static PlayerIdentity? GetCurrentPlayer() => SdkHolder.Sdk.GetPlayerIdentityApi().GetCurrentPlayer();

    public static Task<GetPlayerIdentitiesResult> GetPlayerIdentities(List<string> playerIds) =>
        SdkHolder.Sdk.GetPlayerIdentityApi().GetPlayerIdentities(playerIds);
}

/// <param name="handle">The name that others see.</param>
public sealed record PlayerIdentity(string? playerId, string? handle);

public enum PlayerIdentityStatus
{
    Ok = 0,
    NotFound = 1,
    Unavailable = 2,
}

public sealed record PlayerIdentityResult(PlayerIdentityStatus status, PlayerIdentity? playerIdentity = null);

public enum RequestStatus
{
    Ok = 0,
    ErrorUnknown = 1000,
    ErrorLimitExceeded = 1002,
    ErrorNetwork = 1003,
    ErrorPlatformNotInitialized = 1004,
}

/// <param name="identities">By player id; null where the platform sent no list.</param>
public sealed record GetPlayerIdentitiesResult(
    RequestStatus status, string? description = null, Dictionary<string, PlayerIdentityResult>? identities = null);
