using System;
using System.Threading;
using System.Threading.Tasks;

namespace CV.Core.SaveService;

using Task = System.Threading.Tasks.Task;

/// <summary>The program's one door to its save slots: named blobs of bytes, read and written without holding up a frame.</summary>
public static class SaveService
{
    private static SaveSlots? _slots;

    /// <summary>Set once at program start. Without it every operation fails.</summary>
    private static SaveSlots Slots => _slots ?? throw new InvalidOperationException("SaveService Implementation is null");

    /// <inheritdoc cref="SaveSlots.GlobalKeyPrefix"/>
    public static string? GlobalKeyPrefix { get => Slots.GlobalKeyPrefix; set => Slots.GlobalKeyPrefix = value; }

    /// <summary>Keeps slots in a backend for as long as the engine lives, which doesn't end before the last one is written.</summary>
    public static void Start(Stage.Engine engine, ISaveServiceImplementation backend)
    {
        var slots = _slots = new SaveSlots(backend, Stage.Engine.Clock);
        engine.AddLastWork(slots.FlushQueues);
        engine.Disposing += () => _slots = null;
    }

    /// <inheritdoc cref="SaveSlots.Read"/>
    public static Task<SaveServiceReadResult> Read(string key, int retries) => Slots.Read(key, retries);

    /// <inheritdoc cref="SaveSlots.Write"/>
    public static Task<SaveServiceWriteResult> Write(string key, byte[]? data, int retries) => Slots.Write(key, data, retries);

    public static Task<SaveServiceDeleteResult> Delete(string key) => Slots.Delete(key);

    /// <inheritdoc cref="SaveSlots.ResolveConflict"/>
    public static byte[]? ResolveConflict(string key, bool keepLocal) => Slots.ResolveConflict(key, keepLocal);

    /// <inheritdoc cref="SaveSlots.LeaveConflict"/>
    public static void LeaveConflict(string key) => Slots.LeaveConflict(key);

    /// <inheritdoc cref="SaveSlots.Player"/>
    public static CancellationToken Player => Slots.Player;

    /// <inheritdoc cref="SaveSlots.EndPlayer"/>
    public static void EndPlayer() => _slots?.EndPlayer();

    public static bool QueueIsEmpty() => _slots?.QueueIsEmpty() != false;

    /// <inheritdoc cref="SaveSlots.FlushQueues"/>
    public static Task FlushQueues() => Slots.FlushQueues();
}

/// <summary>The storage behind the slots. Order, pauses between writes and second tries are the service's work.</summary>
public interface ISaveServiceImplementation
{
    Task<SaveServiceReadResult> Read(string key);

    Task<SaveServiceWriteResult> Write(string key, byte[]? data);

    Task<SaveServiceDeleteResult> Delete(string key);

    void ResolveConflict(string key, bool keepLocal);

    /// <summary>Keeps the slots of several players apart. An operation goes by what it is when the operation is called.</summary>
    string? GlobalKeyPrefix { get; set; }
}
