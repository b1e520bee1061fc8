using System;
using Stage;
using Texts = System.Collections.Generic.Dictionary<string, string>;

namespace CVOrmelle.SDKInt._AppsFlyer;

/// <summary>
/// The attribution in the scene, put together from its parts. Its operations come as values to call, which go to the delegate that is set
/// at that time.
/// </summary>
public class CVAppsFlyerAPI : ScriptBehaviour, ICVAppsFlyerReferenceMixins
{
    private static CVAppsFlyerAPI? _api;

    [Authored] private CVAppsFlyerNativeBridgeDelegate? _CVAppsFlyerNativeBridgeDelegate = null;
    [Authored] private CVAppsFlyerAndroidBridgeDelegate? _CVAppsFlyerAndroidBridgeDelegate = null;
    [Authored] private CVAppsFlyerIOSBridgeDelegate? _CVAppsFlyerIOSBridgeDelegate = null;
    [Authored] private CVAppsFlyerConversionDataReceiver? _CVAppsFlyerConversionDataReceiver = null;
    [Authored] private CVAppsFlyerUserInviteReceiver? _CVAppsFlyerUserInviteReceiver = null;
    [Authored] private CVAppsFlyerValidateReceiptReceiver? _CVAppsFlyerValidateReceiptReceiver = null;
    [Authored] private AttributionObject? _AFObjectScript = null;

    /// <summary>The one that woke last.</summary>
    public static CVAppsFlyerAPI? API => _api is { IsAlive: true } ? _api : null;

    public static bool OverrideCallbackReceivers { get; set; }

    public AttributionObject? AFObjectScript => _AFObjectScript;

    public CVAppsFlyerConversionDataReceiver? ConversionDataReceiver => _CVAppsFlyerConversionDataReceiver;

    public bool DelegatesDefined =>
        _CVAppsFlyerNativeBridgeDelegate != null && _CVAppsFlyerAndroidBridgeDelegate != null && _CVAppsFlyerIOSBridgeDelegate != null;

    public bool ReceiversDefined => _CVAppsFlyerConversionDataReceiver != null && _CVAppsFlyerUserInviteReceiver != null
        && _CVAppsFlyerValidateReceiptReceiver != null;

    private CVAppsFlyerNativeBridgeDelegate Native => _CVAppsFlyerNativeBridgeDelegate ?? throw Missing("native");

    private CVAppsFlyerAndroidBridgeDelegate Android => _CVAppsFlyerAndroidBridgeDelegate ?? throw Missing("Android");

    public void OverwriteInstance() => this.OverwriteInstance(ref _api);

    protected override void WhenWoken() => OverwriteInstance();

    private static NullReferenceException Missing(string kind) => new($"The attribution in the scene has no {kind} delegate");

    public Action<bool> stopSDK => isStopped => Native.stopSDK(isStopped);

    public Func<bool> isSDKStopped => () => Native.isSDKStopped();

    public Func<string?> getSdkVersion => () => Native.getSdkVersion();

    public Action<string> setCustomerUserId => id => Native.setCustomerUserId(id);

    public Action<string> setAppInviteOneLinkID => id => Native.setAppInviteOneLinkID(id);

    public Action<Texts> setAdditionalData => data => Native.setAdditionalData(data);

    public Action<string[]> setResolveDeepLinkURLs => urls => Native.setResolveDeepLinkURLs(urls);

    public Action<string[]> setOneLinkCustomDomain => domains => Native.setOneLinkCustomDomain(domains);

    public Action<string> setCurrencyCode => code => Native.setCurrencyCode(code);

    public Action<double, double> recordLocation => (latitude, longitude) => Native.recordLocation(latitude, longitude);

    public Action<bool> anonymizeUser => anonymize => Native.anonymizeUser(anonymize);

    public Func<string?> getAppsFlyerId => () => Native.getAppsFlyerId();

    public Action<int> setMinTimeBetweenSessions => seconds => Native.setMinTimeBetweenSessions(seconds);

    public Action<string, string> setHost => (prefix, name) => Native.setHost(prefix, name);

    public Action<string> setPhoneNumber => number => Native.setPhoneNumber(number);

    public Action<string?> getConversionData => objectName => Native.getConversionData(objectName);

    public Action<string, string, Texts, Component?> attributeAndOpenStore =>
        (appId, campaign, parameters, receiver) => Native.attributeAndOpenStore(appId, campaign, parameters, receiver);

    public Action<string, string, Texts> recordCrossPromoteImpression =>
        (appId, campaign, parameters) => Native.recordCrossPromoteImpression(appId, campaign, parameters);

    public Action<Texts, Component?> generateUserInviteLink => (parameters, receiver) => Native.generateUserInviteLink(parameters, receiver);

    public Action<string[]> addPushNotificationDeepLinkPath => paths => Native.addPushNotificationDeepLinkPath(paths);

    public Action<EmailCryptType, string[]> setUserEmails => (method, emails) => Native.setUserEmails(method, emails);

    public Action<bool> setIsDebug => enable => Native.setIsDebug(enable);

    public Action<string, Texts> setPartnerData => (partnerId, data) => Native.setPartnerData(partnerId, data);

    public Action<string> setImeiData => imei => Android.setImeiData(imei);

    public Action<string> setAndroidIdData => id => Android.setAndroidIdData(id);

    public Action<bool> waitForCustomerUserId => wait => Android.waitForCustomerUserId(wait);

    public Func<string?> getOutOfStore => () => Android.getOutOfStore();

    public Action<string> setOutOfStore => source => Android.setOutOfStore(source);

    public Action<bool> setCollectAndroidID => collect => Android.setCollectAndroidID(collect);

    public Action<bool> setCollectIMEI => collect => Android.setCollectIMEI(collect);

    public Action<bool> setIsUpdate => isUpdate => Android.setIsUpdate(isUpdate);

    public Action<string, string, string> setPreinstallAttribution =>
        (mediaSource, campaign, siteId) => Android.setPreinstallAttribution(mediaSource, campaign, siteId);

    public Func<bool> isPreInstalledApp => () => Android.isPreInstalledApp();

    public Func<string?> getAttributionId => () => Android.getAttributionId();

    public Action<string, string, string, string, string, Texts, Component?> validateAndSendInAppPurchase =>
        (publicKey, signature, data, price, currency, parameters, receiver) =>
            Android.validateAndSendInAppPurchase(publicKey, signature, data, price, currency, parameters, receiver);

    public Action<bool> setCollectOaid => collect => Android.setCollectOaid(collect);

    public Action<bool> setDisableAdvertisingIdentifiers => disable => Android.setDisableAdvertisingIdentifiers(disable);

    public Action<bool> setDisableNetworkData => disable => Android.setDisableNetworkData(disable);
}
