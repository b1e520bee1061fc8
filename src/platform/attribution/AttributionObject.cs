using System;
using CV.Praxel;
using Stage;

namespace CVOrmelle.SDKInt._AppsFlyer;

/// <summary>The attribution service in the scene: what it is started with.</summary>
public sealed class AttributionObject : Behaviour
{
    public string DevKey = "";
    public string AppId = "";
    public string UwpAppId = "";
    public string MacOSAppId = "";
    public bool IsDebug;
    public bool GetConversionData;

    /// <summary>False as long as the program has no such service.</summary>
    public bool IsInitialized { get; private set; }

    public static bool IsStopped => OutsideServices.Attribution?.IsStopped ?? true;

    public void Initialize(CVAppsFlyerConversionDataReceiver? receiver)
    {
        if (OutsideServices.Attribution is not { } service) return;
        service.Initialize(DevKey, AppId, IsDebug, GetConversionData ? receiver : null);
        IsInitialized = true;
    }

    public static void Start(
        EventHandler<DeepLinkEventArgs> deepLink, EventHandler<RequestEventArgs> requestResponse, EventHandler<RequestEventArgs> inAppResponse) =>
        OutsideServices.Attribution?.Start(deepLink, requestResponse, inAppResponse);

    public void WriteDebugLine(string operation, string? text)
    {
        if (IsDebug) Log.Info($"{operation}: {text}");
    }
}
