using System;
using System.Threading.Tasks;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Praxel;
using Stage;
using static Ormelle.OrmelleCloudSave;

namespace CV.Core.SaveService;

/// <summary>The slots of the publisher's cloud. They belong to the signed-in player already, so that keys need no prefix.</summary>
/// <param name="sdk">The platform, looked up at each operation: it changes when the hub starts anew.</param>
/// <param name="publish">Takes telemetry events: their name, scope, and names and values by turns.</param>
public class OrmelleSaveServiceImplementation(Func<IOrmelleSDK> sdk, Action<string, TelemetryScope, object?[]> publish) : ISaveServiceImplementation
{
    public string? GlobalKeyPrefix
    {
        get => null;
        set { }
    }

    public async Task<SaveServiceReadResult> Read(string key)
    {
        ReadSlotResult slot = await sdk().ReadSlot(key);
        Report(key, slot.status);
        SlotInfo? dated = slot.status == CloudSaveStatus.SlotConflict ? slot.conflictResolution?.remote : slot.slotInfo;
        return new SaveServiceReadResult(
            IsSuccess(slot.status), (StatusCode)slot.status, GetStringFromStatus(slot.status), slot.slotInfo?.data, key, dated?.serverSyncTimestamp,
            slot.conflictResolution?.local?.data);
    }

    public async Task<SaveServiceWriteResult> Write(string key, byte[]? data)
    {
        SaveSlotResult slot = await sdk().SaveSlot(key, new SlotInfo(data));
        Report(key, slot.status);
        return new SaveServiceWriteResult(
            IsSuccess(slot.status), (StatusCode)slot.status, GetStringFromStatus(slot.status), key, slot.conflictResolution?.remote?.serverSyncTimestamp);
    }

    public async Task<SaveServiceDeleteResult> Delete(string key)
    {
        DeleteSlotResult slot = await sdk().DeleteSlot(key);
        Report(key, slot.status);
        return new SaveServiceDeleteResult(
            IsSuccess(slot.status), (StatusCode)slot.status, GetStringFromStatus(slot.status), key, slot.conflictResolution?.remote?.serverSyncTimestamp);
    }

    public void ResolveConflict(string key, bool keepLocal) =>
        sdk().ResolveConflict(key, keepLocal ? CloudSaveResolution.KeepLocal : CloudSaveResolution.KeepRemote);

    private static bool IsSuccess(CloudSaveStatus status) => (int)status < 1000;

    private static string GetStringFromStatus(CloudSaveStatus status) => status switch
    {
        CloudSaveStatus.Ok => "Success",
        CloudSaveStatus.SlotConflict => "Slot Conflict",
        CloudSaveStatus.ErrorUnknown => "Unknown Error",
        CloudSaveStatus.ErrorUnknownSlotId => "Unknown Slot ID Error",
        CloudSaveStatus.ErrorSlotLimitExceeded => "Slot Limit Exceeded Error",
        CloudSaveStatus.ErrorNetwork => "Network Error",
        CloudSaveStatus.ErrorPlatformNotInitialized => "Platform Not Initialized Error",
        CloudSaveStatus.ErrorUserProfileNotSelected => "User Profile Not Selected Error",
        CloudSaveStatus.ErrorInterruptedByProfileSwitch => "Interrupted By Profile Switch Error",
        CloudSaveStatus.ErrorSizeLimitExceeded => "Size Limit Exceeded Error",
        CloudSaveStatus.ErrorIO => "IO Error",
        CloudSaveStatus.ErrorInternal => "Internal Error",
        CloudSaveStatus.ErrorValidation => "Validation Error",
        _ => "Error beyond the known results",
    };

    private void Report(string key, CloudSaveStatus status)
    {
        if (status == CloudSaveStatus.Ok) return;
        publish("ormelle_cloud_service_failure", TelemetryScope.Corvane,
            ["ormelle_save_slot_id", key, "ormelle_cloud_save_status", status.ToString()]);
        string text = $"An issue was encountered from the Ormelle Cloud Service, returned code of {status} for slotID {key}";
        // A slot that doesn't exist yet is an answer: every new player and every new story begins without one.
        if (status == CloudSaveStatus.ErrorUnknownSlotId) Log.Info(text);
        else Log.Error(text);
    }
}
