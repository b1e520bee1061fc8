using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Hub.Core.Util;
using Ormelle;
using static Ormelle.OrmelleCloudSave;

namespace CV.Hub.Core.DataProviders.CVOrmelle;

/// <summary>Plays the platform for tools: it answers within the call, and keeps nothing.</summary>
public class CVMockOrmelleSDK : ICVOrmelleSDK
{
    private static readonly ConflictResolution _noCopies = new(null, null);

    /// <summary>No player is signed in at first.</summary>
    public OrmelleSdk.OrmelleSdkState SdkState { get; } = new();

    public Event.OrmelleEventReceiver? EventReceiver { get; private set; }

    public virtual void Initialize(Event.OrmelleEventReceiver eventReceiver) => EventReceiver = eventReceiver;

    /// <summary>Tells the hub at once who is signed in.</summary>
    public virtual void UserStateChange() => EventReceiver!.OnUserStateChange(SdkState);

    public virtual void ChangeProfile(OrmelleSdk.OrmelleProfile? profile)
    {
        (SdkState.previousProfile, SdkState.currentProfile) = (SdkState.currentProfile, profile);
        UserStateChange();
    }

    public void CheckUserAuth() => UserStateChange();

    public void ShowOrmelleAccessButton()
    {
    }

    public void HideOrmelleAccessButton()
    {
    }

    public void SetLocale(OrmelleSdk.Locale locale)
    {
    }

    public Ormelle.Stats? GetOrmelleStats() => null;

    public void LogHandledException(Exception exception)
    {
    }

    public void LeaveBreadcrumb(string message)
    {
    }

    public void LogInGameEvent(InGameEvent inGameEvent)
    {
    }

    public PlayerIdentity GetCurrentPlayer() => new("123", "handle");

    public Task<GetPlayerIdentitiesResult> GetPlayerIdentities(List<string> playerIds) =>
        Task.FromResult(new GetPlayerIdentitiesResult(RequestStatus.Ok, "description", []));

    public void OnPushToken(string pushDeviceToken) => HubDebug.Log("CVMockOrmelleSDK OnPushToken");

    public void OnMessagingEvent(OrmelleMessaging.MessagingEventType eventType, string jsonString) =>
        HubDebug.Log($"CVMockOrmelleSDK OnMessagingEvent: {eventType}: {jsonString}");

    public void OnDeeplinkReceived(string deepLinkURL, bool processedByGame)
    {
    }

    public Task<GetSlotIdsResult> GetSlotIds() => Task.FromResult(new GetSlotIdsResult(CloudSaveStatus.Ok, ["123"]));

    public Task<SaveSlotResult> SaveSlot(string slotId, SlotInfo slotInfo) =>
        Task.FromResult(new SaveSlotResult(CloudSaveStatus.Ok, null, _noCopies));

    public Task<ReadSlotResult> ReadSlot(string slotId) =>
        Task.FromResult(new ReadSlotResult(CloudSaveStatus.Ok, null, new SlotInfo([]), _noCopies));

    public Task<DeleteSlotResult> DeleteSlot(string slotId) =>
        Task.FromResult(new DeleteSlotResult(CloudSaveStatus.Ok, null, _noCopies));

    public void ResolveConflict(string slotId, CloudSaveResolution resolution)
    {
    }
}

/// <summary>For a hub that runs without the platform: no player ever signs in.</summary>
public sealed class NoAuthMock : CVMockOrmelleSDK;
