namespace CV.Hub.Core;

/// <summary>Tells which of two copies of a slot was chosen. It is published without a scope.</summary>
/// <param name="keptLocal">False for the copy of the cloud: what is in memory doesn't count any more.</param>
public class SaveLoadConflictResolutionEvent(string? key, bool keptLocal) : HubEvent(nameof(SaveLoadConflictResolutionEvent))
{
    public string? Key { get; } = key;

    public bool KeptLocal { get; } = keptLocal;
}
