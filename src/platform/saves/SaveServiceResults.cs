namespace CV.Core.SaveService;

/// <summary>The facts that every outcome has.</summary>
public interface ISaveServiceResult
{
    bool success { get; }

    StatusCode status { get; }

    /// <summary>For logs and error dialogs.</summary>
    string? message { get; }

    string? key { get; }
}

/// <param name="remoteServerSyncTimestamp">When the cloud got the slot or, in a conflict, its own copy of it.</param>
/// <param name="conflictLocal">The device's copy, in a conflict.</param>
public readonly record struct SaveServiceReadResult(
    bool success, StatusCode status, string? message, byte[]? result, string? key, string? remoteServerSyncTimestamp = null,
    byte[]? conflictLocal = null) : ISaveServiceResult;

/// <param name="conflictRemoteServerSyncTimestamp">When the cloud got the copy that stands against this one.</param>
public readonly record struct SaveServiceWriteResult(
    bool success, StatusCode status, string? message, string? key, string? conflictRemoteServerSyncTimestamp = null) : ISaveServiceResult;

/// <inheritdoc cref="SaveServiceWriteResult"/>
public readonly record struct SaveServiceDeleteResult(
    bool success, StatusCode status, string? message, string? key, string? conflictRemoteServerSyncTimestamp = null) : ISaveServiceResult;

/// <summary>How an operation on a slot ended. Below 1000 is success. The numbers are those of the publisher's cloud saves.</summary>
public enum StatusCode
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
    ErrorNotInThisList = 9999,
}
