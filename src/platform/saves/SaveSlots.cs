using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using System.Threading.Tasks;
using Stage;

namespace CV.Core.SaveService;

using Task = System.Threading.Tasks.Task;

/// <summary>
/// Reads, writes and deletes slots: those of one key one after the other, in the order of their calls. Writes of a key keep a pause
/// between them, and one that a newer write has overtaken is left out. Used on the main thread, where its waits also end.
/// </summary>
public sealed class SaveSlots(ISaveServiceImplementation? backend, TimeProvider clock)
{
    private const string Overtaken =
        "Aborted - a more recent save request for the same slot came in, so this older one is unnecessary.";

    private const string Interrupted = "Aborted - the player has changed.";

    /// <summary>The pause between two writes of one key.</summary>
    private static readonly TimeSpan _normalPause = TimeSpan.FromMilliseconds(10_000);

    private static readonly TimeSpan _nextLook = TimeSpan.FromMilliseconds(25);

    private sealed class Slot(string? prefix)
    {
        /// <summary>The prefix of the player that the slot belongs to.</summary>
        public readonly string? Prefix = prefix;

        /// <summary>Tickets of the operations that have not ended, in the order of their calls.</summary>
        public readonly List<long> Tickets = [];

        public long NewestWrite;

        /// <summary>Writes up to this one belong to a copy that wasn't kept.</summary>
        public long GivenUp;

        /// <summary>The bytes of the newest write, as long as it waits.</summary>
        public byte[]? Waiting;

        /// <summary>
        /// The time of the last write, counted from the beginning of the service. A slot that was never written counts as written then.
        /// </summary>
        public TimeSpan LastWrite;
    }

    private readonly Dictionary<(string? Prefix, string Key), Slot> _slots = [];
    private readonly long _begin = clock.GetTimestamp();
    private TimeSpan _pause = _normalPause;
    private long _lastTicket;
    private int _flushes;

    /// <summary>Slots that have two copies. Nothing begins until one of each is chosen.</summary>
    private readonly HashSet<string> _conflicts = [];

    /// <summary>Cancelled when the player ends whose slots these are.</summary>
    private CancellationTokenSource _player = new();

    /// <summary>
    /// Keeps the slots of several players apart. What still waits when it changes goes to the player it was meant for. After
    /// <see cref="EndPlayer"/>, setting it begins with the next player.
    /// </summary>
    public string? GlobalKeyPrefix
    {
        get => Backend.GlobalKeyPrefix;
        set
        {
            Backend.GlobalKeyPrefix = value;
            if (_player.IsCancellationRequested) _player = new CancellationTokenSource();
        }
    }

    /// <summary>Cancelled when the player ends whose slots are used now.</summary>
    public CancellationToken Player => _player.Token;

    private ISaveServiceImplementation Backend { get; } = backend ?? throw new InvalidOperationException("SaveService Implementation is null");

    private TimeSpan Now => clock.GetElapsedTime(_begin);

    /// <param name="retries">More tries after a first one without success.</param>
    public Task<SaveServiceReadResult> Read(string key, int retries)
    {
        Log.Info($"SaveService: Asking for slot - {key}");
        return InTurn(key, WasInterrupted, async (slot, _, player) =>
        {
            SaveServiceReadResult result = await Try(slot, () => Backend.Read(key), retries, player);
            // The player may have changed meanwhile, and the next one must not get this slot's content.
            player.ThrowIfCancellationRequested();
            if (result.status == StatusCode.SlotConflict) _conflicts.Add(key);
            return result;
        });

        static SaveServiceReadResult WasInterrupted(string key) =>
            new(false, StatusCode.ErrorInterruptedByProfileSwitch, Interrupted, null, key);
    }

    /// <summary>The data are all that the slot holds afterwards.</summary>
    /// <inheritdoc cref="Read"/>
    public Task<SaveServiceWriteResult> Write(string key, byte[]? data, int retries) => InTurn(key,
        static key => new SaveServiceWriteResult(false, StatusCode.ErrorInterruptedByProfileSwitch, Interrupted, key), async (slot, ticket, player) =>
    {
        while (ticket > slot.GivenUp && Now < slot.LastWrite + _pause) await Task.Delay(_nextLook, clock, player);
        if (ticket < slot.NewestWrite) return new SaveServiceWriteResult(true, StatusCode.Ok, Overtaken, key);
        slot.Waiting = null;
        try
        {
            SaveServiceWriteResult result = await Try(slot, () => Backend.Write(key, data), retries, player);
            if (result.status != StatusCode.SlotConflict) return result;
            // The next player can't choose for this one.
            player.ThrowIfCancellationRequested();
            _conflicts.Add(key);
            return result;
        }
        finally
        {
            slot.LastWrite = Now;
        }
    }, isWrite: true, data);

    public Task<SaveServiceDeleteResult> Delete(string key) => InTurn(key,
        static key => new SaveServiceDeleteResult(false, StatusCode.ErrorInterruptedByProfileSwitch, Interrupted, key),
        (slot, _, _) => Ask(slot, () => Backend.Delete(key)));

    /// <summary>
    /// After a conflict nothing begins until the player has chosen. When that isn't the local copy, writes that wait for the slot come from
    /// what was given up, and are left out.
    /// </summary>
    /// <returns>The content of the newest write that was left out.</returns>
    public byte[]? ResolveConflict(string key, bool keepLocal)
    {
        if (_player.IsCancellationRequested) return null;
        _conflicts.Remove(key);
        Backend.ResolveConflict(key, keepLocal);
        if (keepLocal || !_slots.TryGetValue((GlobalKeyPrefix, key), out Slot? slot)) return null;
        slot.NewestWrite = slot.GivenUp = ++_lastTicket;
        byte[]? waiting = slot.Waiting;
        slot.Waiting = null;
        return waiting;
    }

    /// <summary>Goes on without a choice. The slot keeps both copies, and its next operation meets them again.</summary>
    public void LeaveConflict(string key) => _conflicts.Remove(key);

    /// <summary>
    /// Ends the player's part: operations that haven't reached a slot end at once, and so do new ones until the next <see
    /// cref="GlobalKeyPrefix"/> is set. The backend's slots may be the next player's already.
    /// </summary>
    public void EndPlayer()
    {
        _conflicts.Clear();
        _player.Cancel();
    }

    public bool QueueIsEmpty() => _slots.Values.All(slot => slot.Tickets.Count == 0);

    /// <summary>Ends when nothing waits any more. Writes make no pauses meanwhile.</summary>
    public async Task FlushQueues()
    {
        _pause = TimeSpan.Zero;
        _flushes++;
        while (!QueueIsEmpty()) await Task.Delay(_nextLook, clock);
        if (--_flushes == 0) _pause = _normalPause;
        foreach (Slot slot in _slots.Values) slot.LastWrite = TimeSpan.Zero;
    }

    /// <summary>Runs an operation when all earlier ones of its key have ended, whether they failed or not.</summary>
    /// <param name="wasInterrupted">The result when the player ends before.</param>
    private async Task<T> InTurn<T>(
        string key, Func<string, T> wasInterrupted, Func<Slot, long, CancellationToken, Task<T>> operation, bool isWrite = false, byte[]? written = null)
    {
        CancellationToken player = _player.Token;
        if (player.IsCancellationRequested) return wasInterrupted(key);
        Slot slot = _slots.GetOrCreate((GlobalKeyPrefix, key), static id => new Slot(id.Item1));
        long ticket = ++_lastTicket;
        slot.Tickets.Add(ticket);
        if (isWrite) (slot.NewestWrite, slot.Waiting) = (ticket, written);
        try
        {
            while (slot.Tickets[0] != ticket || _conflicts.Count > 0) await Task.Delay(_nextLook, clock, player);
            return await operation(slot, ticket, player);
        }
        catch (OperationCanceledException) when (player.IsCancellationRequested)
        {
            return wasInterrupted(key);
        }
        finally
        {
            slot.Tickets.Remove(ticket);
        }
    }

    private async Task<T> Try<T>(Slot slot, Func<Task<T>> operation, int retries, CancellationToken player) where T : ISaveServiceResult
    {
        T result = await Ask(slot, operation);
        for (; !result.success && retries > 0; retries--)
        {
            await Task.Delay(_nextLook, clock, player);
            result = await Ask(slot, operation);
        }

        return result;
    }

    /// <summary>Begins an operation of the backend under the slot's own prefix.</summary>
    private Task<T> Ask<T>(Slot slot, Func<Task<T>> operation)
    {
        string? current = Backend.GlobalKeyPrefix;
        Backend.GlobalKeyPrefix = slot.Prefix;
        try
        {
            return operation();
        }
        finally
        {
            Backend.GlobalKeyPrefix = current;
        }
    }
}
