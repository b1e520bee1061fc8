using Stage;
using static CVOrmelle.SDKInt._AppsFlyer.CVAppsFlyerReferenceMixins;

namespace CVOrmelle.SDKInt._AppsFlyer;

/// <summary>Hears which advertisement the player came from.</summary>
public class CVAppsFlyerConversionDataReceiver : ScriptBehaviour
{
    public void onConversionDataSuccess(string conversionData) => WriteDebugLine("didReceiveConversionData", conversionData);

    public void onConversionDataFail(string error) => WriteDebugLine("didReceiveConversionDataWithError", error);

    public void onAppOpenAttribution(string attributionData) => WriteDebugLine("onAppOpenAttribution", attributionData);

    public void onAppOpenAttributionFailure(string error) => WriteDebugLine("onAppOpenAttributionFailure", error);
}
