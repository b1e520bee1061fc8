using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core.SaveService;
using Ormelle;
using Stage;
using static Ormelle.OrmelleCloudSave;

namespace CV.Hub.Core.DataProviders.CVOrmelle;

/// <summary>Passes on what the hub asks of the platform, at a time when it is safe.</summary>
public sealed class CVOrmelleSdk : ICVOrmelleSDK
{
    /// <summary>The last one of each slot.</summary>
    private readonly ConcurrentDictionary<string, Task> _resolutions = new();

    private volatile bool pendingShowOrmelleButton;

    public Event.OrmelleEventReceiver? EventReceiver { get; private set; }

    public void Initialize(Event.OrmelleEventReceiver eventReceiver) => EventReceiver = eventReceiver;

    public void CheckUserAuth() => OrmelleSdk.CheckUserAuth();

    /// <summary>
    /// Shows the publisher's button, which can lead to a change of the player: first all saves have to be where they belong.
    /// </summary>
    public void ShowOrmelleAccessButton()
    {
        if (pendingShowOrmelleButton) return;
        pendingShowOrmelleButton = true;
        ShowOrmelleButtonWorker();
    }

    public void HideOrmelleAccessButton()
    {
        OrmelleSdk.HideOrmelleAccessButton();
        pendingShowOrmelleButton = false;
    }

    public void SetLocale(OrmelleSdk.Locale locale) => OrmelleSdk.SetLocale(locale);

    public Ormelle.Stats GetOrmelleStats() => OrmelleSdk.GetOrmelleStats();

    public void LogHandledException(Exception exception) => OrmelleSdk.LogHandledException(exception);

    public void LeaveBreadcrumb(string message) => OrmelleSdk.LeaveBreadcrumb(message);

    public void LogInGameEvent(InGameEvent inGameEvent) => OrmelleSdk.LogInGameEvent(inGameEvent);

    public PlayerIdentity? GetCurrentPlayer() => OrmellePlayerIdentity.GetCurrentPlayer();

    public Task<GetPlayerIdentitiesResult> GetPlayerIdentities(List<string> playerIds) => OrmellePlayerIdentity.GetPlayerIdentities(playerIds);

    public void OnPushToken(string pushDeviceToken) => OrmelleMessaging.OnPushToken(pushDeviceToken);

    public void OnMessagingEvent(OrmelleMessaging.MessagingEventType eventType, string jsonString) =>
        OrmelleMessaging.OnMessagingEvent(eventType, jsonString);

    public void OnDeeplinkReceived(string deepLinkURL, bool processedByGame) => OrmelleMessaging.OnDeeplinkReceived(deepLinkURL, processedByGame);

    public Task<GetSlotIdsResult> GetSlotIds() => OrmelleCloudSave.GetSlotIds();

    public Task<SaveSlotResult> SaveSlot(string slotId, SlotInfo slotInfo) =>
        WhenResolved(slotId, () => OrmelleCloudSave.SaveSlot(slotId, slotInfo));

    public Task<ReadSlotResult> ReadSlot(string slotId) => WhenResolved(slotId, () => OrmelleCloudSave.ReadSlot(slotId));

    public Task<DeleteSlotResult> DeleteSlot(string slotId) => WhenResolved(slotId, () => OrmelleCloudSave.DeleteSlot(slotId));

    public void ResolveConflict(string slotId, CloudSaveResolution resolution) =>
        _resolutions[slotId] = WhenResolved(slotId, () => OrmelleCloudSave.ResolveConflict(slotId, resolution));

    /// <summary>
    /// Until the platform has settled a slot's conflict it answers with that conflict, and without any bytes: the hub would take that for an
    /// empty record, and save it over the real one.
    /// </summary>
    private Task<T> WhenResolved<T>(string slotId, Func<Task<T>> use)
    {
        return _resolutions.TryGetValue(slotId, out Task? running) && !running.IsCompleted ? Wait(running) : use();

        async Task<T> Wait(Task running)
        {
            await running.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            return await use().ConfigureAwait(false);
        }
    }

    private async void ShowOrmelleButtonWorker()
    {
        try
        {
            while (pendingShowOrmelleButton)
            {
                await Frame.Next();
                if (!pendingShowOrmelleButton || !SaveService.QueueIsEmpty()) continue;
                OrmelleSdk.ShowOrmelleAccessButton();
                return;
            }
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
        finally
        {
            pendingShowOrmelleButton = false;
        }
    }
}
