/*
 * Tests the queue that SaveSlots keeps in front of a save service: pauses between writes, retries,
 * conflicts and a change of player. Most tests use MemorySlots, which lists the calls that reach
 * it in Calls and is steered through Next, Error and Hold. The slots take their time from the
 * engine's clock, so a write in its pause can't go on until a test runs frames. The last two tests
 * use the file service instead, one of them through the static SaveService and a quit.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Threading.Tasks;
using CV.Core.SaveService;
using Stage.Device;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Serialization;

public class SaveSlotsTests : EngineTest
{
    /// <summary>
    /// Frames in a second, the unit that Engine.Run counts in.
    /// </summary>
    private const int Second = 60;

    private readonly MemorySlots _memory = new();
    private readonly SaveSlots _slots;

    public SaveSlotsTests() => _slots = new SaveSlots(_memory, Stage.Engine.Clock);

    [Fact]
    public void A_newer_write_replaces_one_that_still_waits()
    {
        // Even a first write has to sit out a pause, counted from the start. After 11 seconds it
        // is over, and the write goes through at once.
        Engine.Run(11 * Second);
        Assert.True(_slots.Write("player", [1], 0).IsCompletedSuccessfully);
        // The slot has just been written, so both wait, and 3 takes the place of 2.
        Task<SaveServiceWriteResult> second = _slots.Write("player", [2], 0), third = _slots.Write("player", [3], 0);
        Task<SaveServiceReadResult> read = _slots.Read("player", 0);
        // The pause belongs to the key: series is written at once while player waits.
        Assert.True(_slots.Write("series", [4], 0).IsCompletedSuccessfully);
        Engine.Run(9 * Second);
        Assert.False(second.IsCompleted);
        Engine.Run(3 * Second);
        // The replaced write still reports success and Ok; the message alone tells that its bytes
        // were dropped.
        Assert.Equal((true, StatusCode.Ok), (Outcome(second).success, Outcome(second).status));
        Assert.StartsWith("Aborted", Outcome(second).message);
        // 2 never reaches the service, and the read keeps its place behind the write of 3, so it
        // sees the newest bytes.
        Assert.Equal(["write player 1", "write series 4", "write player 3", "read player"], _memory.Calls);
        Assert.True(Outcome(third).success && Outcome(read).success && _slots.QueueIsEmpty());
    }

    [Fact]
    public void Failures_are_tried_again_and_an_error_doesn_t_block_the_slot()
    {
        _memory.Next = StatusCode.ErrorNetwork;
        // Three retries on top of the first attempt make four calls, and the last error is the
        // result.
        Task<SaveServiceReadResult> read = _slots.Read("player", 3);
        Engine.Run(Second);
        Assert.Equal((StatusCode.ErrorNetwork, 4), (Outcome(read).status, _memory.Calls.Count));

        _memory.Error = new IOException("broken");
        // A service that throws makes the task fail with that same exception instead of giving a
        // status. The slot is free again right after, as the next read shows.
        Assert.Same(_memory.Error, _slots.Read("player", 0).Exception!.InnerException);
        _memory.Error = null;
        _memory.Next = StatusCode.Ok;
        Assert.True(Outcome(_slots.Read("player", 0)).success);
        Assert.True(_slots.FlushQueues().IsCompletedSuccessfully);
    }

    /// <summary>A player who closes the window, or gives way to another one, waits for this.</summary>
    [Fact]
    public void A_flush_cuts_the_pause_of_a_write_short()
    {
        Task<SaveServiceWriteResult> write = _slots.Write("player", [1], 0);
        Engine.Run(Second / 2);
        Assert.False(write.IsCompleted);
        // Called within the pause, the flush sends the write off without its remaining seconds:
        // six frames are enough.
        Task flush = _slots.FlushQueues();
        Engine.Run(Second / 10);
        Assert.True(flush.IsCompletedSuccessfully && Outcome(write).success);
        Assert.Equal(["write player 1"], _memory.Calls);
    }

    [Fact]
    public void A_write_that_waits_stays_with_its_player()
    {
        _slots.GlobalKeyPrefix = "ann_";
        Task<SaveServiceWriteResult> ann = _slots.Write("player", [1], 0);
        // The prefix is taken when Write is called, not when the pause ends, so these are two
        // slots and the second write doesn't replace the first.
        _slots.GlobalKeyPrefix = "bob_";
        Task<SaveServiceWriteResult> bob = _slots.Write("player", [2], 0);
        Engine.Run(11 * Second);
        Assert.Equal(["write ann_player 1", "write bob_player 2"], _memory.Calls);
        Assert.True(Outcome(ann).success && Outcome(bob).success);
        // Carrying out ann's write later must leave the current prefix as it was.
        Assert.Equal("bob_", _slots.GlobalKeyPrefix);
    }

    [Fact]
    public void Nothing_begins_between_a_conflict_and_the_player_s_choice()
    {
        _memory.Next = StatusCode.SlotConflict;
        // A conflict from a delete doesn't stop the slots: the read after it still runs. The
        // read's conflict does, even for another key, until ResolveConflict is called.
        Assert.Equal(StatusCode.SlotConflict, Outcome(_slots.Delete("series")).status);
        Assert.Equal(StatusCode.SlotConflict, Outcome(_slots.Read("player", 0)).status);
        Task<SaveServiceReadResult> waiting = _slots.Read("series", 0);
        Engine.Run(Second);
        Assert.False(waiting.IsCompleted);
        _memory.Next = StatusCode.Ok;
        _slots.ResolveConflict("player", keepLocal: true);
        Engine.Run(Second);
        Assert.True(Outcome(waiting).success);
    }

    [Fact]
    public void Writes_of_a_copy_that_was_given_up_are_left_out()
    {
        Engine.Run(11 * Second);
        _memory.Next = StatusCode.SlotConflict;
        Assert.Equal(StatusCode.SlotConflict, Outcome(_slots.Write("player", [1], 0)).status);
        Task<SaveServiceWriteResult> older = _slots.Write("player", [2], 0), newest = _slots.Write("player", [3], 0), other = _slots.Write("series", [4], 0);
        Task<SaveServiceReadResult> read = _slots.Read("player", 0);
        _memory.Next = StatusCode.Ok;
        // 3 never reached the service: these bytes come from the newest waiting write, the latest
        // local copy that is now given up.
        Assert.Equal([3], _slots.ResolveConflict("player", keepLocal: false)!);
        Engine.Run(3 * Second);
        // The two abandoned writes still report success, so their callers aren't left waiting; the
        // write to the other key and the read are carried out.
        Assert.True(Outcome(older).success && Outcome(newest).success && Outcome(other).success && Outcome(read).success);
        Task<SaveServiceWriteResult> later = _slots.Write("player", [5], 0);
        Engine.Run(11 * Second);
        Assert.True(Outcome(later).success);
        Assert.Equal(["write player 1", "resolve player False", "write series 4", "read player", "write player 5"], _memory.Calls);
    }

    [Fact]
    public void What_a_player_leaves_behind_never_reaches_the_next_one()
    {
        Engine.Run(11 * Second);
        // The running read keeps this source, and clearing Hold lets later calls answer at once.
        // Three more requests then wait for different reasons: behind the running read, in the
        // pause after a write, and after a conflict.
        TaskCompletionSource hold = _memory.Hold = new();
        Task<SaveServiceReadResult> running = _slots.Read("player", 0);
        _memory.Hold = null;
        Task<SaveServiceReadResult> behind = _slots.Read("player", 0);
        Assert.True(Outcome(_slots.Write("series", [1], 0)).success);
        Task<SaveServiceWriteResult> paused = _slots.Write("series", [2], 0);
        _memory.Next = StatusCode.SlotConflict;
        Assert.Equal(StatusCode.SlotConflict, Outcome(_slots.Read("other", 0)).status);
        Task<SaveServiceDeleteResult> held = _slots.Delete("third");

        // From here until the prefix is assigned there is no player: even a new read is refused
        // with the same status, and the choice for other isn't passed to the service.
        _slots.EndPlayer();
        Task<SaveServiceReadResult> early = _slots.Read("player", 0);
        _slots.ResolveConflict("other", keepLocal: true);
        Engine.Run(1);
        Assert.All<ISaveServiceResult>([Outcome(behind), Outcome(paused), Outcome(held), Outcome(early)],
            result => Assert.Equal((false, StatusCode.ErrorInterruptedByProfileSwitch), (result.success, result.status)));

        // Assigning null counts as naming the next player too, and requests are taken again.
        _slots.GlobalKeyPrefix = null;
        _memory.Next = StatusCode.Ok;
        Task<SaveServiceReadResult> next = _slots.Read("player", 0);
        Engine.Run(Second);
        // The slot is still busy with the old read, so the new one waits instead of running beside
        // it.
        Assert.False(next.IsCompleted);
        // The old read now ends in a conflict. It must not stop the slots for the new player, and
        // its caller hears of the switch, not of the conflict.
        _memory.Next = StatusCode.SlotConflict;
        hold.SetResult();
        Engine.Run(1);
        _memory.Next = StatusCode.Ok;
        Engine.Run(Second);
        Assert.Equal(StatusCode.ErrorInterruptedByProfileSwitch, Outcome(running).status);
        Assert.Equal(StatusCode.Ok, Outcome(next).status);
        Assert.DoesNotContain("write series 2", _memory.Calls);
        Assert.DoesNotContain("resolve other True", _memory.Calls);
    }

    [Fact]
    public void A_write_that_waits_is_done_before_the_program_ends()
    {
        var files = new FileSaveServiceImplementation();
        SaveService.Start(Engine, files);
        SaveService.GlobalKeyPrefix = "../a.b/ü_";
        Task<SaveServiceWriteResult> write = SaveService.Write("player", [1, 2], 0);
        Engine.Run(Second);
        Assert.False(write.IsCompleted);
        // The write is still in its pause, and the frames after Quit have to finish it.
        Engine.Quit();
        Engine.Run();
        Assert.True(Outcome(write).success);
        // The key is escaped as in a URL: slashes become %2F and ü becomes %C3%BC, while dots
        // stay. The whole key is thus a single file name in Saves.
        Assert.Equal([1, 2], File.ReadAllBytes(Path.Combine(Application.PersistentFolder, "Saves", "..%2Fa.b%2F%C3%BC_player.cvsave")));
    }

    [Fact]
    public async Task Only_a_missing_file_is_an_unknown_slot()
    {
        var files = new FileSaveServiceImplementation();
        Assert.Equal(StatusCode.ErrorUnknownSlotId, (await Finish(files.Read("player"))).status);

        Assert.True((await Finish(files.Write("player", [7]))).success);
        string path = Path.Combine(Application.PersistentFolder, "Saves", "player.cvsave");
        // The handle shares nothing, so the read fails though the save exists. It gets ErrorIO,
        // not the unknown slot of a missing file, and the bytes are still there afterwards.
        using (File.Open(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            SaveServiceReadResult locked = await Finish(files.Read("player"));
            Assert.Equal((false, StatusCode.ErrorIO), (locked.success, locked.status));
        }

        Assert.Equal([7], (await Finish(files.Read("player"))).result!);
        // An empty array is a save like any other; null is refused through the result, not by an
        // exception.
        Assert.True((await Finish(files.Write("player", []))).success);
        SaveServiceWriteResult again = await Finish(files.Write("player", null));
        Assert.Equal((false, StatusCode.ErrorUnknown, "No save found at key player"), (again.success, again.status, again.message));
    }

    /// <summary>
    /// Checks before reading Result, which would block on an unfinished task: this thread runs the
    /// frames, so the wait might never end.
    /// </summary>
    private static T Outcome<T>(Task<T> task)
    {
        Assert.True(task.IsCompleted);
        return task.Result;
    }

    /// <summary>Files are read on other threads: frames go on until they answer.</summary>
    private async Task<T> Finish<T>(Task<T> task)
    {
        while (!task.IsCompleted) Engine.Run(1);
        // Awaiting rethrows a failure as itself, where Result would wrap it in an
        // AggregateException.
        return await task;
    }
}
