using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Praxel;
using CVOrmelle.SDKInt._AppsFlyer;

namespace Lyrra.Tests.Platform;

/// <summary>Plays both outside services, and writes down what it is asked.</summary>
internal sealed class FakeServices : IAttributionService, ISupportService
{
    private readonly List<string> _asked = [];

    public bool IsStopped { get; set; } = true;

    public ISupportListener? Listener { get; set; }

    /// <summary>The error of the next start.</summary>
    public Exception? StartError { get; set; }

    public (EventHandler<DeepLinkEventArgs> DeepLink, EventHandler<RequestEventArgs> Request) Handlers { get; private set; }

    /// <summary>All since the last call.</summary>
    public string Asked()
    {
        string asked = string.Join('\n', _asked);
        _asked.Clear();
        return asked;
    }

    public void Initialize(string key, string appId, bool isDebug, CVAppsFlyerConversionDataReceiver? receiver) =>
        _asked.Add($"initialize {key} {appId} {isDebug} {receiver is not null}");

    public void Start(
        EventHandler<DeepLinkEventArgs> deepLink, EventHandler<RequestEventArgs> requestResponse, EventHandler<RequestEventArgs> inAppResponse)
    {
        if (StartError is { } error) throw error;
        (Handlers, IsStopped) = ((deepLink, requestResponse), false);
        _asked.Add("start");
    }

    public void SendEvent(string name, Dictionary<string, string> parameters) =>
        _asked.Add($"{name} {string.Join(',', parameters.Where(static pair => pair.Key != "_NOTE_").Select(static pair => $"{pair.Key}={pair.Value}"))}".Trim());

    public void SetUninstallToken(string token) => _asked.Add($"token {token}");

    public object? Call(string operation, params object?[] arguments)
    {
        _asked.Add($"{operation} {Json.Write(arguments)}");
        return operation == "getSdkVersion" ? "6" : null;
    }

    public void Install(string appId, string? domainName, Dictionary<string, object?> configuration) =>
        _asked.Add($"install {appId} {domainName} {Json.Write(configuration)}");

    public void SetLanguage(string code) => _asked.Add($"language {code}");

    public void Login(Dictionary<string, string> userData) => _asked.Add($"login {Json.Write(userData)}");

    public void Logout() => _asked.Add("logout");

    public void ShowFAQs(Dictionary<string, object?> configuration) => _asked.Add($"faqs {Json.Write(configuration)}");

    public void ShowConversation(Dictionary<string, object?> configuration) => _asked.Add($"conversation {Json.Write(configuration)}");
}
