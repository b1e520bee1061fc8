using System;
using System.IO;
using System.Threading.Tasks;
using CV.Core.SaveService;
using CV.Hub.Core;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.SaveState;
using CV.Praxel;

namespace Lyrra.Tests.Hub;

using Task = System.Threading.Tasks.Task;

/// <summary>The hub's root with nothing but its road to the save slots. Conflicts are settled at once.</summary>
internal sealed class RehearsalRecords : GameUX, IHubRecords
{
    private readonly SaveSlots _slots;

    public RehearsalRecords(ISaveServiceImplementation memory)
    {
        Manager = new UXManager(null);
        _slots = new SaveSlots(memory, Stage.Engine.Clock);
        GameManager.UX = this;
    }

    public string? PlayerId { get; set; } = "ann";

    /// <summary>What the player chooses when a save meets another copy.</summary>
    public bool KeepsLocal { get; set; }

    /// <summary>A conflict is about to be settled.</summary>
    public Action? Settling { get; set; }

    public Task Flush() => _slots.FlushQueues();

    public Task<ContentHubSummaries?> ReadSummaries() => Read("content_hub_summaries", ContentHubSummaries.FromByteArray);

    public Task WriteSummaries(ContentHubSummaries summaries) => Write("content_hub_summaries", ContentHubSummaries.ToByteArray(summaries));

    public Task<Player?> ReadPlayer() => Read("player", Player.FromByteArray);

    public Task WritePlayer(Player player) => Write("player", Player.ToByteArray(player));

    public Task<ContentProjectState?> ReadStates(string key) => Read(key, ContentProjectState.FromByteArray);

    public Task WriteStates(string key, ContentProjectState states) => Write(key, ContentProjectState.ToByteArray(states));

    public async Task<bool> DeletePlayer() => (await _slots.Delete("player")).success;

    private async Task<T?> Read<T>(string key, Func<byte[]?, T?> decode) where T : class
    {
        while (true)
        {
            SaveServiceReadResult result = await _slots.Read(key, 0);
            if (result.status == StatusCode.SlotConflict) Settle(key, keepLocal: false);
            else if (result.success || result.status == StatusCode.ErrorUnknownSlotId) return decode(result.result);
            else throw new IOException($"{result.status}");
        }
    }

    private async Task Write(string key, byte[]? bytes)
    {
        SaveServiceWriteResult result = await _slots.Write(key, bytes, 0);
        if (result.status == StatusCode.SlotConflict) Settle(key, KeepsLocal);
        if (!result.success || result.status == StatusCode.SlotConflict && !KeepsLocal) throw new IOException($"{result.status}");
    }

    private void Settle(string key, bool keepLocal)
    {
        Settling?.Invoke();
        _slots.ResolveConflict(key, keepLocal);
        Manager.Publish(new SaveLoadConflictResolutionEvent(key, keepLocal));
    }
}
