using System;
using System.Collections.Generic;
using CV.Engine;
using CV.Praxel;
using CVOrmelle.SDKInt._AppsFlyer;

namespace Lyrra.Desktop;

/// <summary>
/// Writes down what an attribution service would have been told. Only players in approved countries get it started, so that others leave
/// no trace.
/// </summary>
internal sealed class AttributionRecorder : IAttributionService
{
    private readonly ServiceRecord _record = new("attribution.jsonl");
    private string _appId = "";

    public bool IsStopped { get; private set; } = true;

    public void Initialize(string key, string appId, bool isDebug, CVAppsFlyerConversionDataReceiver? receiver) => _appId = appId;

    public void Start(
        EventHandler<DeepLinkEventArgs> deepLink, EventHandler<RequestEventArgs> requestResponse, EventHandler<RequestEventArgs> inAppResponse)
    {
        IsStopped = false;
        _record.Write("start", ("appId", _appId));
    }

    public void SendEvent(string name, Dictionary<string, string> parameters)
    {
        if (!IsStopped) _record.Write("sendEvent", ("name", name), ("parameters", parameters));
    }

    public void SetUninstallToken(string token)
    {
        if (!IsStopped) _record.Write("updateServerUninstallToken", ("token", Utils.FirstAndLast(token, 4)));
    }

    public object? Call(string operation, params object?[] arguments)
    {
        if (operation == "isSDKStopped") return IsStopped;
        if (!IsStopped) _record.Write(operation, ("arguments", arguments));
        if (operation == "stopSDK") IsStopped = arguments is [true];
        return null;
    }
}
