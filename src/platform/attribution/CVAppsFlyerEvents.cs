using CV.Praxel;
using Stage;
using static CVOrmelle.SDKInt._AppsFlyer.CVAppsFlyerReferenceMixins;

namespace CVOrmelle.SDKInt._AppsFlyer;

/// <summary>Hears what the attribution service answers while it runs. Developers read it in the log.</summary>
public class CVAppsFlyerEvents : ScriptBehaviour, ICVAppsFlyerReferenceMixins
{
    private static CVAppsFlyerEvents? _instance;

    public static CVAppsFlyerEvents? GetInstance() => _instance is { IsAlive: true } ? _instance : null;

    public void OverwriteInstance() => this.OverwriteInstance(ref _instance);

    public void OnDeepLink(object? sender, DeepLinkEventArgs link)
    {
        WriteDebugLine("AppsFlyer_OnDeepLinkReceived", $"status: {link.Status}");
        WriteDebugLine("OnDeepLink", link.Status switch
        {
            DeepLinkStatus.Found => link.IsDeferred ? "This is a deferred deep link" : "This is a direct deep link",
            DeepLinkStatus.NotFound => "Deep link not found",
            _ => "Deep link error",
        });
    }

    public void OnRequestResponse(object? sender, RequestEventArgs response) =>
        WriteDebugLine("AppsFlyer_OnRequestResponse", $"status code{response.StatusCode}");

    public void OnInAppResponse(object? sender, RequestEventArgs response) =>
        WriteDebugLine("AppsFlyer_OnInAppResponse", $"status code{response.StatusCode}");

    protected override void WhenWoken()
    {
        if (GetInstance() is null) _instance = this;
    }
}
