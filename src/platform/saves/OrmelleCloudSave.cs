namespace CV.Hub.Core.DataProviders.CVOrmelle;

/// <summary>The player's saved data in the publisher's cloud, by slots.</summary>
public static partial class OrmelleCloudSave
{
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

    /// <param name="serverSyncTimestamp">When the cloud got the data; none for new ones.</param>
    public sealed record SlotInfo(byte[]? data, string? serverSyncTimestamp = null);

    /// <summary>The device's copy and the cloud's.</summary>
    public sealed record ConflictResolution(SlotInfo? local, SlotInfo? remote);

    public sealed record ReadSlotResult(
        CloudSaveStatus status, string? errorDescription = null, SlotInfo? slotInfo = null, ConflictResolution? conflictResolution = null);

    public sealed record SaveSlotResult(CloudSaveStatus status, string? errorDescription = null, ConflictResolution? conflictResolution = null);

    public sealed record DeleteSlotResult(CloudSaveStatus status, string? errorDescription = null, ConflictResolution? conflictResolution = null);
}
