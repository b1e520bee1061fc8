namespace CV.Core.SaveService;

/// <summary>What every outcome tells.</summary>
public interface ISaveServiceResult
{
    bool success { get; }

    StatusCode status { get; }

    /// <summary>For logs and error dialogs.</summary>
    string? message { get; }

    string? key { get; }
}

/// <param name="remoteServerSyncTimestamp">When the cloud got the slot or, in a conflict, its own copy of it.</param>
public readonly record struct SaveServiceReadResult(
    bool success, StatusCode status, string? message, byte[]? result, string? key, string? remoteServerSyncTimestamp = null) : ISaveServiceResult;

/// <param name="conflictRemoteServerSyncTimestamp">When the cloud got the copy that stands against this one.</param>
public readonly record struct SaveServiceWriteResult(
    bool success, StatusCode status, string? message, string? key, string? conflictRemoteServerSyncTimestamp = null) : ISaveServiceResult;

/// <inheritdoc cref="SaveServiceWriteResult"/>
public readonly record struct SaveServiceDeleteResult(
    bool success, StatusCode status, string? message, string? key, string? conflictRemoteServerSyncTimestamp = null) : ISaveServiceResult;
