/*
 * Passes attribution operations by name to OutsideServices.Attribution. Most methods pack their
 * parameters into an array and hand it to Call, which adds the calling method's name and returns
 * what the service gives. The others forward nothing: they only write a warning through
 * WriteDebugLine, directly or by way of WarnOfDeprecated. The two paths differ when something is
 * absent: without a service Call quietly gives null, while a warning throws if the scene has no
 * live attribution object.
 */
using System.Runtime.CompilerServices;
using CV.Praxel;
using Stage;
using static CVOrmelle.SDKInt._AppsFlyer.CVAppsFlyerReferenceMixins;
using Texts = System.Collections.Generic.Dictionary<string, string>;

namespace CVOrmelle.SDKInt._AppsFlyer;

/// <summary>The operations of the attribution service under their own names. Those that its object alone may call just say so.</summary>
public class CVAppsFlyerNativeBridgeDelegate : DataAsset, ICVAppsFlyerReferenceMixins
{
    private const string OnlyForInterface =
        "We don't really want to call this method, but we need it here to satisfy the interface.";

    [Authored(false)] public bool isInit { get; set; }

    /// <summary>
    /// Only warns, so neither argument has an effect. The session is not started from here.
    /// </summary>
    public void startSDK(bool onRequestResponse, string callbackObjectName) =>
        WriteDebugLine("startSDK", "WARNING: This method only satisfies the interface. It is for the SDK's own object alone.");

    public void sendEvent(string eventName, Texts eventValues, bool onInAppResponse, string callbackObjectName) =>
        WriteDebugLine("sendEvent", $"WARNING: {OnlyForInterface}");

    public void stopSDK(bool isStopped) => Call([isStopped]);

    /// <summary>
    /// The pattern turns null into false, so a missing service reads as "not stopped". A result
    /// that isn't a bool gives false too.
    /// </summary>
    public bool isSDKStopped() => Call([]) is true;

    /// <summary>
    /// The cast lets null through, but any other result that isn't a string throws
    /// InvalidCastException.
    /// </summary>
    public string? getSdkVersion() => (string?)Call([]);

    public void setCustomerUserId(string id) => Call([id]);

    public void setAppInviteOneLinkID(string oneLinkId) => Call([oneLinkId]);

    public void setAdditionalData(Texts customData) => Call([customData]);

    /// <summary>
    /// The brackets matter: two addresses travel as one argument that is a string[2]. Passing urls
    /// itself would compile through array covariance and arrive as two separate arguments.
    /// </summary>
    public void setResolveDeepLinkURLs(params string[] urls) => Call([urls]);

    public void setOneLinkCustomDomain(params string[] domains) => Call([domains]);

    public void setCurrencyCode(string currencyCode) => Call([currencyCode]);

    public void recordLocation(double latitude, double longitude) => Call([latitude, longitude]);

    public void anonymizeUser(bool shouldAnonymize) => Call([shouldAnonymize]);

    public string? getAppsFlyerId() => (string?)Call([]);

    public void setMinTimeBetweenSessions(int seconds) => Call([seconds]);

    public void setHost(string hostPrefix, string hostName) => Call([hostPrefix, hostName]);

    public void setPhoneNumber(string phoneNumber) => Call([phoneNumber]);

    public void setSharingFilterForAllPartners() => WarnOfDeprecated($"Warning: DEPRECATED. {OnlyForInterface}");

    public void setSharingFilter(params string[] partners) => WarnOfDeprecated($"Warning: DEPRECATED. {OnlyForInterface}");

    public void setSharingFilterForPartners(params string[] partners) => Call([partners]);

    /// <summary>
    /// A null name is sent as an empty string, so the service gets a string in either case.
    /// </summary>
    public void getConversionData(string? objectName) => Call([objectName ?? ""]);

    public void attributeAndOpenStore(string appId, string campaign, Texts userParams, Component? receiver) =>
        Call([appId, campaign, userParams, receiver]);

    public void recordCrossPromoteImpression(string appId, string campaign, Texts parameters) => Call([appId, campaign, parameters]);

    public void generateUserInviteLink(Texts parameters, Component? receiver) => Call([parameters, receiver]);

    public void addPushNotificationDeepLinkPath(params string[] paths) => Call([paths]);

    public void setUserEmails(EmailCryptType cryptMethod, params string[] emails) => Call([cryptMethod, emails]);

    public void subscribeForDeepLink(string objectName) => WriteDebugLine("setSharingFilter",
        "We don't really want to call this method outside of AppsFlyer, but we need it here to satisfy the interface.");

    public void setIsDebug(bool shouldEnable) => Call([shouldEnable]);

    public void setPartnerData(string partnerId, Texts partnerInfo) => Call([partnerId, partnerInfo]);

    public void handlePushNotifications() => WarnOfDeprecated("Warning: DEPRECATED. An Android and iOS version of this method are listed "
        + "in AppsFlyer docs but does not exist in the SDK.");

    /// <summary>
    /// The compiler fills in operation with the name of the calling member, so renaming a public
    /// method here also changes the operation that the service is asked for. Leave the argument out
    /// when calling.
    /// </summary>
    private protected static object? Call(object?[] arguments, [CallerMemberName] string operation = "") =>
        OutsideServices.Attribution?.Call(operation, arguments);

    /// <summary>
    /// Takes the caller's name itself and passes it on, so that the debug line names the deprecated
    /// method and not this helper.
    /// </summary>
    private protected static void WarnOfDeprecated(string text, [CallerMemberName] string operation = "") => WriteDebugLine(operation, text);
}

public enum EmailCryptType
{
    None,
    Sha256,
}
