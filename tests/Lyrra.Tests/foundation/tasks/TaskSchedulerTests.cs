/*
 * Checks the order in which the serial and the parallel scheduler run, cancel and drop their
 * tasks. Each TestTask logs its name per update, so the log is the timeline the assertions read.
 * Adding a task to an idle serial queue, or to a parallel scheduler, already starts and updates it
 * once; the expected logs include that first entry. Errors in a task reach the caller of Add or
 * Update, and the scheduler must remain usable afterwards.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class TaskSchedulerTests
{
    private readonly TestClock _clock = new();
    private readonly SerialTaskScheduler _serial;
    private readonly ParallelTaskScheduler _parallel;
    private readonly List<string> _log = [];

    public TaskSchedulerTests()
    {
        _serial = new SerialTaskScheduler(_clock);
        _parallel = new ParallelTaskScheduler(_clock);
    }

    private TestTask Task(string name, int updates = 1, Action? onUpdate = null)
    {
        var task = new TestTask(name, _log, onUpdate) { Updates = updates };
        task.OnCancel = () => _log.Add($"{name} cancelled");
        return task;
    }

    [Fact]
    public void Tasks_added_by_a_running_one_come_before_those_that_wait()
    {
        // Its first update happens inside Add, when the log has one entry, and adds nothing. The
        // second adds C and D, and completing adds E. These three go before B, which was queued
        // earlier, and all of them finish within one Update.
        TestTask a = Task("A", 2, () =>
        {
            if (_log.Count < 2) return;
            _serial.Add(Task("C"));
            _serial.Add(Task("D"));
        });
        a.OnComplete = () => _serial.Add(Task("E"));
        _serial.Add(a);
        _serial.Add(Task("B"));
        Assert.Equal(2, _serial.Count);

        _serial.Update();
        Assert.Equal(["A", "A", "C", "D", "E", "B"], _log);
        Assert.False(_serial.IsSerial);
        Assert.Equal(0, _serial.Count);
    }

    [Fact]
    public void Cancelling_the_active_task_starts_the_next()
    {
        TestTask a = Task("A", 2), b = Task("B", 2);
        _serial.Add(a);
        _serial.Add(b);
        _serial.Add(Task("C", 2));
        // B hasn't started, so cancelling it leaves A running.
        b.Cancel();
        Assert.Equal(["A", "B cancelled"], _log);
        // Cancelling the active task starts C right away, without an update of the queue.
        a.Cancel();
        Assert.Equal(["A", "B cancelled", "A cancelled", "C"], _log);
        Assert.True(_serial.IsSerial);
    }

    [Fact]
    public void Everything_can_be_cancelled_at_once()
    {
        foreach (ITaskManager manager in (ITaskManager[])[_serial, _parallel])
        {
            _log.Clear();
            TestTask c = Task("C", 2);
            TestTask b = Task("B", 2);
            // B's callback cancels C while CancelAll is under way; C must still be cancelled only
            // once.
            b.OnCancel += c.Cancel;
            foreach (TestTask task in (TestTask[])[Task("A", 2), b, c, Task("D", 2)]) manager.Add(task);

            manager.CancelAll();
            // Updates log a single letter, so the length keeps only the cancellations.
            Assert.Equal(["A cancelled", "B cancelled", "C cancelled", "D cancelled"], _log.FindAll(line => line.Length > 1));
            Assert.Equal(0, manager.Count);
        }
    }

    [Fact]
    public void An_error_of_a_task_leaves_the_serial_queue_in_order()
    {
        // Three updates are needed, but the one that throws isn't counted. A therefore appears
        // four times: once from Add, once with the error, and twice more before B gets its turn.
        TestTask a = Task("A", 3, () =>
        {
            if (_log.Count == 2) throw new FormatException();
        });
        _serial.Add(a);
        Assert.Throws<FormatException>(_serial.Update);
        _serial.Add(Task("B"));
        _serial.Update();
        Assert.Equal(["A", "A", "A"], _log);
        _serial.Update();
        Assert.Equal(["A", "A", "A", "A", "B"], _log);

        TestTask fails = Task("fails", 9);
        fails.OnStart = () => throw new FormatException();
        // The task that failed to start keeps its place at the head of the queue, so C has to wait
        // behind it.
        Assert.Throws<FormatException>(() => _serial.Add(fails));
        _serial.Add(Task("C"));
        Assert.Single(_serial.PendingTasks);
    }

    [Fact]
    public void Parallel_tasks_run_side_by_side_until_one_fails()
    {
        // One update is enough for this task, so it is finished and gone when Add returns.
        _parallel.Add(Task("once"));
        Assert.Empty(_parallel.Tasks);
        _parallel.Add(Task("A", 3));
        _parallel.Add(Task("B", 9, () =>
        {
            if (_log.Count > 4) throw new FormatException();
        }));
        _parallel.Add(Task("C", 9));
        _log.Clear();

        _parallel.Update();
        Assert.Equal(["A", "B", "C"], _log);
        // A logs the fourth entry and completes with its third update. B logs the fifth and
        // throws, so C isn't updated this time, and B and C are the two that remain.
        Assert.Throws<FormatException>(_parallel.Update);
        Assert.Equal(["A", "B", "C", "A", "B"], _log);
        Assert.Equal(2, _parallel.Count);
    }

    [Fact]
    public void A_scheduler_refuses_what_it_cannot_run()
    {
        TestTask pooled = Task("A");
        pooled.Pool();
        foreach ((ITaskManager manager, string kind) in (ValueTuple<ITaskManager, string>[])
            [(_serial, "SerialTaskScheduler"), (_parallel, "ParallelTaskScheduler")])
        {
            Assert.Equal(
                $"Only Pending Tasks can be added to a {kind}.  Task (A) is Pooled.",
                Assert.Throws<InvalidOperationException>(() => manager.Add(pooled)).Message);
            // From here on the scheduler refuses even a pending task, with a message of its own.
            manager.Discard();
            Assert.Equal(
                $"Adding a task (B) to a discarded {kind}",
                Assert.Throws<InvalidOperationException>(() => manager.Add(Task("B"))).Message);
        }
    }

    [Fact]
    public void A_discarded_scheduler_finishes_what_it_holds()
    {
        _serial.Add(Task("A", 2));
        _serial.Add(Task("B", 2));
        _serial.Discard();
        // Ends A and gives B its first update; discarding stops new tasks, not those already held.
        _serial.Update();
        _serial.Update();
        Assert.Equal(["A", "A", "B", "B"], _log);
    }

    /// <summary>
    /// A null stands for a key the scheduler doesn't know: ScriptTryGet returns false and gives
    /// null. ForcedSerial makes is_serial true for an empty queue, which otherwise reports false.
    /// </summary>
    [Theory]
    [InlineData("count", 0, 0)]
    [InlineData("is_serial", true, false)]
    [InlineData("forced_serial", true, null)]
    [InlineData("unknown", null, null)]
    public void Scripts_read_schedulers(string key, object? serial, object? parallel)
    {
        _serial.ForcedSerial = true;
        Assert.Equal(serial is not null, _serial.ScriptTryGet(key, out object? result));
        Assert.Equal(serial, result);
        Assert.Equal(parallel is not null, _parallel.ScriptTryGet(key, out result));
        Assert.Equal(parallel, result);
    }
}
