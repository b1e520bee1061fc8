using CV.Core.SaveService;

namespace CV.Hub.Core;

/// <summary>A record couldn't be written. It is published without a scope, as all that follow.</summary>
public class SaveErrorEvent(StatusCode errorCode, string? errorMessage, string? key) : SaveLoadErrorEvent(errorCode, errorMessage, key);

/// <summary>A record couldn't be read.</summary>
public class LoadErrorEvent(StatusCode errorCode, string? errorMessage, string? key) : SaveLoadErrorEvent(errorCode, errorMessage, key);

/// <summary>A slot couldn't be deleted.</summary>
public class DeleteErrorEvent(StatusCode errorCode, string? errorMessage) : SaveLoadErrorEvent(errorCode, errorMessage, null);

/// <summary>A write has found another copy in the cloud.</summary>
public class SaveConflictEvent(StatusCode errorCode, string? errorMessage, string? key, string? remoteServerSyncTimestamp)
    : SlotEvent(EventName, errorCode, errorMessage, key)
{
    public const string EventName = "SaveConflictEvent";

    /// <summary>When the cloud got its copy.</summary>
    public string? RemoteServerSyncTimestamp { get; } = remoteServerSyncTimestamp;
}

/// <summary>Such a conflict is settled.</summary>
public class SaveConflictResolutionEvent(StatusCode errorCode, string? errorMessage, string? key)
    : SlotEvent(SaveConflictEvent.EventName, errorCode, errorMessage, key)
{
    public const string EventName = SaveConflictEvent.EventName;
}

/// <summary>A read has found two copies.</summary>
public class LoadConflictEvent(StatusCode errorCode, string? errorMessage, string? key, string? remoteServerSyncTimestamp)
    : SlotEvent(EventName, errorCode, errorMessage, key)
{
    public const string EventName = "LoadConflictEvent";

    /// <inheritdoc cref="SaveConflictEvent.RemoteServerSyncTimestamp"/>
    public string? RemoteServerSyncTimestamp { get; } = remoteServerSyncTimestamp;
}

public abstract class SaveLoadErrorEvent(StatusCode errorCode, string? errorMessage, string? key) : SlotEvent(EventName, errorCode, errorMessage, key)
{
    public const string EventName = "SaveLoadErrorEvent";
}

/// <summary>An event about a save slot.</summary>
public abstract class SlotEvent(string source, StatusCode errorCode, string? errorMessage, string? key) : HubEvent(source)
{
    public StatusCode ErrorCode { get; } = errorCode;

    public string? ErrorMessage { get; } = errorMessage;

    public string? Key { get; } = key;
}
