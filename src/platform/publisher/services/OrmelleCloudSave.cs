using System.Collections.Generic;
using System.Threading.Tasks;

namespace Ormelle;

/// <summary>The player's saved data in the publisher's cloud, by slots.</summary>
public static class OrmelleCloudSave
{
    /// <summary>Below 1000 nothing failed. The platform may send others.</summary>
    public enum CloudSaveStatus
    {
        Ok = 0,
        SlotConflict = 1,
        ErrorUnknown = 1000,
        ErrorUnknownSlotId = 1001,
        ErrorSlotLimitExceeded = 1002,
        ErrorNetwork = 1003,
        ErrorPlatformNotInitialized = 1004,
        ErrorUserProfileNotSelected = 1005,
        ErrorInterruptedByProfileSwitch = 1006,
        ErrorSizeLimitExceeded = 1007,
        ErrorIO = 1008,
        ErrorInternal = 1009,
        ErrorValidation = 1010,
    }

    public enum CloudSaveResolution
    {
        KeepLocal = 0,
        KeepRemote = 1,
    }

    public static Task<GetSlotIdsResult> GetSlotIds() => SdkHolder.Sdk.GetCloudSaveApi().GetSlotIds();

    public static Task<SaveSlotResult> SaveSlot(string slotId, SlotInfo slotInfo) => SdkHolder.Sdk.GetCloudSaveApi().SaveSlot(slotId, slotInfo);

    public static Task<ReadSlotResult> ReadSlot(string slotId) => SdkHolder.Sdk.GetCloudSaveApi().ReadSlot(slotId);

    public static Task<DeleteSlotResult> DeleteSlot(string slotId) => SdkHolder.Sdk.GetCloudSaveApi().DeleteSlot(slotId);

    /// <summary>Keeps one of the two copies of a slot. The result comes when the slot can be used again.</summary>
    public static Task<ResolveConflictResult> ResolveConflict(string slotId, CloudSaveResolution resolution) =>
        SdkHolder.Sdk.GetCloudSaveApi().ResolveConflict(slotId, resolution);

    /// <param name="serverSyncTimestamp">When the cloud got the data; none for new ones.</param>
    public sealed record SlotInfo(byte[]? data, string? serverSyncTimestamp = null)
    {
        public string? serverSyncTimestamp { get; private set; } = serverSyncTimestamp;

        public byte[]? GetDataBytes() => data;

        public string? GetServerSyncTimestamp() => serverSyncTimestamp;

        public void SetServerSyncTimestamp(string? timestamp) => serverSyncTimestamp = timestamp;
    }

    /// <summary>The device's copy and the cloud's.</summary>
    public sealed record ConflictResolution(SlotInfo? local, SlotInfo? remote);

    public sealed record GetSlotIdsResult(CloudSaveStatus status, List<string> slotIds);

    public sealed record SaveSlotResult(CloudSaveStatus status, string? errorDescription = null, ConflictResolution? conflictResolution = null);

    public sealed record ReadSlotResult(
        CloudSaveStatus status, string? errorDescription = null, SlotInfo? slotInfo = null, ConflictResolution? conflictResolution = null);

    public sealed record DeleteSlotResult(CloudSaveStatus status, string? errorDescription = null, ConflictResolution? conflictResolution = null);

    public sealed record ResolveConflictResult(CloudSaveStatus status, string? errorDescription = null);
}
