using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using Stage.Bridge;
using static Ormelle.OrmelleCloudSave;

namespace Ormelle;

/// <summary>Slots travel as Base64. The log gets their sizes, never what they hold.</summary>
internal sealed class OrmelleAndroidCloudSaveApi(JavaObject sdk) : SdkApi.ICloudSave
{
    public Task<GetSlotIdsResult> GetSlotIds()
    {
        OmLog.Log("GetSlotIds:");
        var callback = new OrmelleAndroidGetSlotIdsCallback();
        sdk.Call("getSlotIds", callback);
        return callback.Result;
    }

    public Task<SaveSlotResult> SaveSlot(string slotId, SlotInfo slotInfo)
    {
        OmLog.Log($"SaveSlot id: {slotId} size: {slotInfo.data?.Length}");
        string? data = slotInfo.data is { } bytes ? Convert.ToBase64String(bytes) : null;
        return Ask(static answer => new SaveSlotResult(answer.Status, answer.Description, answer.Conflict),
            callback => sdk.Call("saveSlot", slotId, data, callback));
    }

    /// <summary>Reads a slot. Its content comes on the answer's remote side.</summary>
    public Task<ReadSlotResult> ReadSlot(string slotId)
    {
        OmLog.Log($"ReadSlot id: {slotId}");
        return Ask(static answer => answer.Conflict is { } conflict
                ? new ReadSlotResult(answer.Status, answer.Description, new SlotInfo(null), conflict)
                : new ReadSlotResult(answer.Status, answer.Description, answer.Remote),
            callback => sdk.Call("readSlot", slotId, callback));
    }

    public Task<DeleteSlotResult> DeleteSlot(string slotId)
    {
        OmLog.Log($"DeleteSlot id: {slotId}");
        return Ask(static answer => new DeleteSlotResult(answer.Status, answer.Description, answer.Conflict),
            callback => sdk.Call("deleteSlot", slotId, callback));
    }

    public Task<ResolveConflictResult> ResolveConflict(string slotId, CloudSaveResolution resolution)
    {
        OmLog.Log($"ResolveConflict id: {slotId}, resolution: {resolution}");
        return Ask(static answer => new ResolveConflictResult(answer.Status, answer.Description),
            callback => sdk.Call("resolveConflict", slotId, (int)resolution, callback));
    }

    private static Task<T> Ask<T>(Func<SlotAnswer, T> build, Action<JavaProxy> call)
    {
        var callback = new JavaAnswer<T>("com.ormelle.engine.api.cloudsave.CloudSaveCallback", answer => build(SlotAnswer.Of(answer)),
            problem => build(new SlotAnswer(CloudSaveStatus.ErrorUnknown, problem)));
        call(callback);
        return callback.Result;
    }

    /// <summary>The answer to any operation on a slot. A side that didn't come has neither bytes nor a time stamp.</summary>
    private readonly record struct SlotAnswer(CloudSaveStatus Status, string? Description, SlotInfo? LocalSide = null, SlotInfo? RemoteSide = null)
    {
        public SlotInfo Remote => RemoteSide ?? new SlotInfo(null);

        public ConflictResolution? Conflict =>
            Status == CloudSaveStatus.SlotConflict ? new ConflictResolution(LocalSide ?? new SlotInfo(null), Remote) : null;

        public static SlotAnswer Of(JavaObject? answer)
        {
            SlotAnswer result = answer is null
                ? new SlotAnswer(CloudSaveStatus.ErrorUnknown, null)
                : new SlotAnswer(answer.Get<CloudSaveStatus>("status"), answer.Get<string>("description"),
                    ToSlotInfo(answer.Get<JavaObject>("local")), ToSlotInfo(answer.Get<JavaObject>("remote")));
            OmLog.Log($" LogDecoded onResult status : {result.Status}, errorDescription: {result.Description}"
                + $"\n local:: timestamp: {result.LocalSide?.serverSyncTimestamp} size: {result.LocalSide?.data?.Length}"
                + $"\n remote:: timestamp: {result.RemoteSide?.serverSyncTimestamp} size: {result.RemoteSide?.data?.Length}");
            return result;
        }

        private static SlotInfo? ToSlotInfo(JavaObject? side) => side is null
            ? null
            : new SlotInfo(side.Get<string>("data") is { } data ? Convert.FromBase64String(data) : null, side.Get<string>("serverTimestamp"));
    }

    private sealed class OrmelleAndroidGetSlotIdsCallback() : JavaAnswer<GetSlotIdsResult>(
        "com.ormelle.engine.api.cloudsave.GetSlotIdsCallback", static _ => new GetSlotIdsResult(CloudSaveStatus.ErrorUnknown, []),
        static _ => new GetSlotIdsResult(CloudSaveStatus.ErrorUnknown, []))
    {
        public void onResult(int status, JavaObject? slotIds) => Complete(() =>
        {
            var ids = new List<string>();
            for (int i = 0, count = slotIds?.Call<int>("size") ?? 0; i < count; i++) ids.Add(slotIds!.Call<string>("get", i)!);
            OmLog.Log($"onResult status : {status}         slotIds: {string.Join(", ", ids)}");
            return new GetSlotIdsResult((CloudSaveStatus)status, ids);
        });
    }
}
