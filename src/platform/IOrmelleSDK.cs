using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using Ormelle;

namespace CV.Hub.Core.DataProviders.CVOrmelle;

/// <summary>The publisher's platform, as the program sees it. Failures are statuses, and tasks may end on any thread.</summary>
public interface IOrmelleSDK
{
    /// <summary>The answer comes as an event.</summary>
    void CheckUserAuth();

    /// <summary>Shows the button once no save is waiting any more.</summary>
    void ShowOrmelleAccessButton();

    void HideOrmelleAccessButton();

    void SetLocale(OrmelleSdk.Locale locale);

    Ormelle.Stats? GetOrmelleStats();

    void LogHandledException(Exception exception);

    /// <summary>A note for the next crash report.</summary>
    void LeaveBreadcrumb(string message);

    void LogInGameEvent(InGameEvent inGameEvent);

    /// <summary>Null while nobody is signed in.</summary>
    PlayerIdentity? GetCurrentPlayer();

    Task<GetPlayerIdentitiesResult> GetPlayerIdentities(List<string> playerIds);

    void OnPushToken(string pushDeviceToken);

    void OnMessagingEvent(OrmelleMessaging.MessagingEventType eventType, string jsonString);

    void OnDeeplinkReceived(string deepLinkURL, bool processedByGame);

    Task<OrmelleCloudSave.GetSlotIdsResult> GetSlotIds();

    Task<OrmelleCloudSave.SaveSlotResult> SaveSlot(string slotId, OrmelleCloudSave.SlotInfo slotInfo);

    Task<OrmelleCloudSave.ReadSlotResult> ReadSlot(string slotId);

    Task<OrmelleCloudSave.DeleteSlotResult> DeleteSlot(string slotId);

    /// <summary>Hands over the player's choice; nothing comes back.</summary>
    void ResolveConflict(string slotId, OrmelleCloudSave.CloudSaveResolution resolution);
}
