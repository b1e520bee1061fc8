using System.Threading.Tasks;

namespace CV.Hub.Core.DataProviders.CVOrmelle;

/// <summary>The publisher's platform, as the program sees it. Failures are statuses, and tasks may end on any thread.</summary>
public partial interface IOrmelleSDK
{
    Task<OrmelleCloudSave.SaveSlotResult> SaveSlot(string slotId, OrmelleCloudSave.SlotInfo slotInfo);

    Task<OrmelleCloudSave.ReadSlotResult> ReadSlot(string slotId);

    Task<OrmelleCloudSave.DeleteSlotResult> DeleteSlot(string slotId);

    /// <summary>Hands over the player's choice; nothing comes back.</summary>
    void ResolveConflict(string slotId, OrmelleCloudSave.CloudSaveResolution resolution);

    /// <summary>A note for the next crash report.</summary>
    void LeaveBreadcrumb(string message);
}

public static class CVOrmelleManager
{
    /// <summary>Null while the program runs without the publisher's platform.</summary>
    public static IOrmelleSDK? SDK { get; set; }
}
