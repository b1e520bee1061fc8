using Stage;
using Texts = System.Collections.Generic.Dictionary<string, string>;

namespace CVOrmelle.SDKInt._AppsFlyer;

public class CVAppsFlyerIOSBridgeDelegate : CVAppsFlyerNativeBridgeDelegate
{
    public void setDisableCollectAppleAdSupport(bool disable) => Call([disable]);

    public void setShouldCollectDeviceName(bool shouldCollect) => Call([shouldCollect]);

    public void setDisableCollectIAd(bool disable) => Call([disable]);

    public void setUseReceiptValidationSandbox(bool useSandbox) => Call([useSandbox]);

    public void setUseUninstallSandbox(bool useSandbox) => Call([useSandbox]);

    public void validateAndSendInAppPurchase(
        string productId, string price, string currency, string transactionId, Texts parameters, Component? receiver) =>
        Call([productId, price, currency, transactionId, parameters, receiver]);

    /// <summary>The token of push messages goes to the service by another way.</summary>
    public void registerUninstall(byte[] deviceToken)
    {
    }

    public void handleOpenUrl(string url, string sourceApplication, string annotation) => Call([url, sourceApplication, annotation]);

    public void waitForATTUserAuthorizationWithTimeoutInterval(int seconds) => Call([seconds]);

    public void setCurrentDeviceLanguage(string language) => Call([language]);

    public void disableSKAdNetwork(bool disable) => Call([disable]);
}
