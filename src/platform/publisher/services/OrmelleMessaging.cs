namespace Ormelle;

/// <summary>Tells the platform of messages and links that reached the program, so that it can count them.</summary>
public static class OrmelleMessaging
{
    public enum MessagingEventType
    {
        PushNotificationReceived = 0,
        PushNotificationPresented = 1,
        PushNotificationAcknowledged = 2,
        PushNotificationDismissed = 3,
        PushNotificationIgnored = 4,
        LocalNotificationScheduled = 5,
    }

    public static void OnPushToken(string pushDeviceToken)
    {
        OmLog.Log("OnPushToken");
        SdkHolder.Sdk.GetMessagingApi().OnPushToken(pushDeviceToken);
    }

    /// <param name="jsonString">Passed on unread.</param>
    public static void OnMessagingEvent(MessagingEventType eventType, string jsonString)
    {
        OmLog.Log($"onMessagingEvent {eventType}");
        SdkHolder.Sdk.GetMessagingApi().OnMessagingEvent(eventType, jsonString);
    }

    public static void OnDeeplinkReceived(string deepLinkURL, bool processedByGame)
    {
        OmLog.Log($"OnDeeplinkReceived deepLinkURL={OmLog.WithoutQuery(deepLinkURL)} processedByGame={processedByGame}");
        SdkHolder.Sdk.GetMessagingApi().OnDeeplinkReceived(deepLinkURL, processedByGame);
    }
}
