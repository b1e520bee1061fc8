using System;
using System.Collections.Generic;

namespace CV.Auth;

/// <summary>Signs players in. There are no accounts yet, so that everybody is the same guest.</summary>
public static class CVAuth
{
    private static IReadOnlyDictionary<string, object?> _config = new Dictionary<string, object?>();

    public static void Initialize(Dictionary<string, object?>? config, ILogger logger) => _config = config ?? [];

    /// <summary>Whether the server of the accounts can be asked.</summary>
    public static bool IsConfigValid() =>
        Array.TrueForAll(["client", "version", "platform"], static key => _config.GetValueOrDefault(key) is string { Length: > 0 });

    /// <summary>Forgets who was signed in.</summary>
    public static void Reset()
    {
    }

    /// <param name="callback">Gets the login or an error, on any thread.</param>
    public static void Authenticate(Action<CVLocalAuthData?, Exception?> callback) =>
        callback(new CVLocalAuthData { cvid = "1", token = "guest", provider = "cvguest", providerUUID = "guest" }, null);
}

/// <summary>How a player is known to the server of the accounts.</summary>
public class CVLocalAuthData
{
    public string? cvid { get; init; }

    /// <summary>A secret.</summary>
    public string? token { get; init; }

    public string? provider { get; init; }

    public string? providerUUID { get; init; }
}

public class CVAuthUnauthorizedException(string? message) : Exception(message);
