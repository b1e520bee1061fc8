using System;
using System.Threading.Tasks;
using CV.Core.SaveService;
using CV.Hub.Core;
using CV.Hub.Core.Util;
using CV.Praxel;
using CV.UI;

namespace CV.Hub.App;

/// <summary>
/// The hub's one road to its save slots. Where a slot has two copies, one is chosen on the way, and the result tells how that ended. Each
/// call runs to its end, also when its hub doesn't.
/// </summary>
internal static class SaveRoad
{
    /// <summary>The most conflicts in a row at one slot. With more of them there would be no end.</summary>
    private const int MostConflicts = 3;

    public static async Task<SaveServiceReadResult> Read(string key, int retries)
    {
        for (int conflicts = 1; ; conflicts++)
        {
            SaveServiceReadResult result = await Ask(
                () => SaveService.Read(key, retries), error => new SaveServiceReadResult(false, StatusCode.ErrorUnknown, error, null, key));
            if (result.status != StatusCode.SlotConflict) return result;
            if (conflicts == MostConflicts)
            {
                SaveService.LeaveConflict(key);
                return result with { success = false };
            }

            if (result.conflictLocal is { Length: > 0 } local) DamagedSaves.Keep(key, local);
            var conflict = new LoadConflictEvent(result.status, result.message, key, result.remoteServerSyncTimestamp);
            if (await FileErrorManager.Settle(conflict) is null)
                return result with { success = false, status = StatusCode.ErrorInterruptedByProfileSwitch };
            retries = 0;
        }
    }

    /// <returns>A success only if the slot holds the data now.</returns>
    public static async Task<SaveServiceWriteResult> Write(string key, byte[]? data, int retries)
    {
        SaveServiceWriteResult result = await Ask(
            () => SaveService.Write(key, data, retries), error => new SaveServiceWriteResult(false, StatusCode.ErrorUnknown, error, key));
        if (result.status != StatusCode.SlotConflict) return result;
        var conflict = new SaveConflictEvent(result.status, result.message, key, result.conflictRemoteServerSyncTimestamp);
        return result with { success = await FileErrorManager.Settle(conflict) == true };
    }

    public static async Task<SaveServiceDeleteResult> Delete(string key)
    {
        for (int conflicts = 1; ; conflicts++)
        {
            SaveServiceDeleteResult result = await Ask(
                () => SaveService.Delete(key), error => new SaveServiceDeleteResult(false, StatusCode.ErrorUnknown, error, key));
            if (result.status != StatusCode.SlotConflict) return result;
            // Only a read settles the conflict.
            if (conflicts == MostConflicts || await Read(key, 0) is { success: false, status: not StatusCode.ErrorUnknownSlotId })
                return result with { success = false };
        }
    }

    private static async Task<T> Ask<T>(Func<Task<T>> ask, Func<string, T> fail)
    {
        try
        {
            return await ask();
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
            return fail(error.Message);
        }
    }
}
