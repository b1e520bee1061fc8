using System;
using System.Collections.Generic;
using CVOrmelle.SDKInt._AppsFlyer;

namespace CV.Praxel;

/// <summary>Tells which advertisement a player came from, and what players do first. It gets events before its start, too.</summary>
public interface IAttributionService
{
    bool IsStopped { get; }

    void Initialize(string key, string appId, bool isDebug, CVAppsFlyerConversionDataReceiver? receiver);

    void Start(
        EventHandler<DeepLinkEventArgs> deepLink, EventHandler<RequestEventArgs> requestResponse, EventHandler<RequestEventArgs> inAppResponse);

    void SendEvent(string name, Dictionary<string, string> parameters);

    /// <summary>The token of push messages: one that no longer works tells of an uninstalled program.</summary>
    void SetUninstallToken(string token);

    /// <summary>All further operations, by name.</summary>
    /// <returns>Null where the operation gives nothing.</returns>
    object? Call(string operation, params object?[] arguments);
}

public enum DeepLinkStatus
{
    Found,
    NotFound,
    Error,
}

/// <param name="IsDeferred">The link was opened before the program was installed.</param>
public sealed record DeepLinkEventArgs(DeepLinkStatus Status, bool IsDeferred);

public sealed record RequestEventArgs(int StatusCode);
