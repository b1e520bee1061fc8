using Stage;
using Texts = System.Collections.Generic.Dictionary<string, string>;

namespace CVOrmelle.SDKInt._AppsFlyer;

public class CVAppsFlyerAndroidBridgeDelegate : CVAppsFlyerNativeBridgeDelegate
{
    public void updateServerUninstallToken(string token) => Call([token]);

    public void setImeiData(string imei) => Call([imei]);

    public void setAndroidIdData(string androidId) => Call([androidId]);

    public void waitForCustomerUserId(bool wait) => Call([wait]);

    public void setCustomerIdAndStartSDK(string id) => WarnOfDeprecated(
        "Warning: DEPRECATED. An Android version of this method is listed in AppsFlyer docs but does not exist in the SDK.");

    public string? getOutOfStore() => (string?)Call([]);

    public void setOutOfStore(string sourceName) => Call([sourceName]);

    public void setCollectAndroidID(bool isCollect) => Call([isCollect]);

    public void setCollectIMEI(bool isCollect) => Call([isCollect]);

    public void setIsUpdate(bool isUpdate) => Call([isUpdate]);

    public void setPreinstallAttribution(string mediaSource, string campaign, string siteId) => Call([mediaSource, campaign, siteId]);

    public bool isPreInstalledApp() => Call([]) is true;

    public string? getAttributionId() => (string?)Call([]);

    public void validateAndSendInAppPurchase(
        string publicKey, string signature, string purchaseData, string price, string currency, Texts parameters, Component? receiver) =>
        Call([publicKey, signature, purchaseData, price, currency, parameters, receiver]);

    public void setCollectOaid(bool isCollect) => Call([isCollect]);

    public void setDisableAdvertisingIdentifiers(bool disable) => Call([disable]);

    public void setDisableNetworkData(bool disable) => Call([disable]);
}
