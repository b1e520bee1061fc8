/*
 * Checks the helpers that put callbacks, waits and groups of tasks on a scheduler, along with
 * WaitTask, TaskManagerTask and TaskCollection. Callbacks write to a shared log, whose order shows
 * when each of them ran. Time moves only through the test clock, and UpdatesUntil advances clock
 * and queue together to count the updates a callback needs.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class TaskHelperTests
{
    private readonly TestClock _clock = new();
    private readonly SerialTaskScheduler _serial;
    private readonly List<string> _log = [];

    public TaskHelperTests() => _serial = new SerialTaskScheduler(_clock);

    private Action Log(string text) => () => _log.Add(text);

    /// <summary>
    /// Moves the clock by one second before each update and returns how many updates it took until
    /// the text was logged, or 0 if it was there already. The limit of 10 turns a callback that
    /// never comes into a failed assertion instead of an endless loop.
    /// </summary>
    private int UpdatesUntil(string text)
    {
        int updates = 0;
        while (!_log.Contains(text) && updates < 10)
        {
            updates++;
            _clock.Seconds++;
            _serial.Update();
        }
        return updates;
    }

    [Fact]
    public void A_callback_runs_in_its_turn()
    {
        // An idle queue runs the callback within the call, without an update.
        _serial.Invoke(Log("idle"), this);
        Assert.Equal(["idle"], _log);
        _serial.Wait(null, 1, onComplete: Log("waited"));
        _serial.Invoke(Log("queued"), this);
        // A wait of no length completes at once, even though the queue is busy with other tasks.
        _serial.Wait(TimeSpan.Zero, onComplete: Log("nothing to wait for"));
        Assert.Equal(["idle", "nothing to wait for"], _log);
        Assert.Equal(2, UpdatesUntil("waited"));
        // The queued callback follows in the same update that ends the wait.
        Assert.Equal("queued", _log[^1]);

        ((IScriptInspectable?)null).Invoke(Log("no manager"), this);
        Assert.Equal("no manager", _log[^1]);
    }

    [Fact]
    public void A_wait_ends_when_everything_has_come()
    {
        bool done = false;
        // Three conditions have to hold together: three seconds, the update count and the
        // delegate. After four seconds only the delegate is still missing, so the next update
        // after done is set ends the wait.
        _serial.Wait(TimeSpan.FromSeconds(3L), 1, () => done, Log("done"));
        for (int i = 0; i < 4; i++)
        {
            _clock.Seconds++;
            _serial.Update();
        }
        Assert.Empty(_log);
        done = true;
        Assert.Equal(1, UpdatesUntil("done"));

        // The clock moves in whole seconds, so 2.5 seconds are over at the third update.
        _serial.Wait(2.5f, this);
        _serial.Invoke(Log("after"), this);
        Assert.Equal(3, UpdatesUntil("after"));
    }

    [Fact]
    public void A_wait_for_an_event_ends_with_the_update_after_it()
    {
        var dispatcher = new EventDispatcher();
        WaitTask task = WaitTask.Get(this);
        task.WaitForEvent(dispatcher, new NamedSubscription("a"));
        // The event has to be readable while OnComplete runs.
        task.OnComplete = () => _log.Add(task.Event!.Names[0]);
        Assert.Equal(
            "Cannot wait for multiple events",
            Assert.Throws<InvalidOperationException>(() => task.WaitForEvent(dispatcher, new GlobalSubscription())).Message);

        _serial.Add(task);
        _serial.Update();
        // Publishing only stores the event; the task completes with its next update, so the log is
        // still empty after two events.
        dispatcher.Publish(new NamedEvent("a"));
        dispatcher.Publish(new NamedEvent("a"));
        Assert.Empty(_log);
        Assert.Equal(1, UpdatesUntil("a"));
    }

    [Fact]
    public void A_wait_cancelled_during_a_delivery_ignores_the_event()
    {
        var dispatcher = new EventDispatcher();
        WaitTask first = WaitTask.Get(this), second = WaitTask.Get(this);
        var parallel = new ParallelTaskScheduler(_clock);
        foreach (WaitTask task in (WaitTask[])[first, second])
        {
            task.WaitForEvent(dispatcher, new GlobalSubscription());
            parallel.Add(task);
        }
        second.OnCancel = Log("cancelled");
        var canceller = new Canceller(second);
        // Subscribing second again behind the canceller puts its cancellation before its own turn
        // in the same delivery. The event must then pass it by, since the task is already back in
        // the pool and could belong to someone else.
        dispatcher.RemoveHandler(second);
        dispatcher.AddSubscriber(canceller);
        dispatcher.AddSubscriber(second);

        dispatcher.Publish(new NamedEvent("a"));
        Assert.Equal(["cancelled"], _log);
        Assert.Null(second.Event);
        Assert.Equal(TaskState.Pooled, second.State);
    }

    [Fact]
    public void A_late_callback_frees_nobody_else()
    {
        Action release = _serial.WaitForCallback(this)!;
        _serial.Invoke(Log("first"), this);
        _serial.Update();
        Assert.Empty(_log);
        release();
        Assert.Equal(1, UpdatesUntil("first"));

        // All the pooled tasks wait now, the one of the first call among them.
        for (int i = 0; i < 1000; i++) _serial.WaitForCallback(this);
        release();
        Assert.All(_serial.Tasks, task => Assert.True(((WaitTask)task).WaitForCallback));
        // A parallel scheduler has no queue to hold up, and the call returns null instead of a
        // release action.
        Assert.Null(new ParallelTaskScheduler(_clock).WaitForCallback(this));
    }

    [Fact]
    public void Groups_of_tasks_run_inside_one()
    {
        _serial.Parallel(group =>
        {
            group.Wait(null, 1, onComplete: Log("a"));
            group.Wait(null, 2, onComplete: Log("b"));
        }, this);
        // Starts only when the parallel group is over, so c comes after b, although b waits longer
        // than a.
        _serial.Serial(group =>
        {
            group.Wait(null, 1, onComplete: Log("c"));
            group.Wait(null, 1, onComplete: Log("d"));
        }, this);
        _serial.Invoke(Log("end"), this);
        UpdatesUntil("end");
        Assert.Equal(["a", "b", "c", "d", "end"], _log);
    }

    [Fact]
    public void A_persistent_group_lasts_until_it_is_cancelled()
    {
        var nested = new SerialTaskScheduler(_clock);
        // The last argument makes the group persistent: it stays active through the update below
        // with no task in it, so nested can still be filled later.
        TaskManagerTask task = TaskManagerTask.Get(this, nested, true);
        _serial.Add(task);
        _serial.Update();
        nested.Wait(null, 1, onCancel: Log("cancelled"));
        Assert.Same(nested, task.TaskManager);
        Assert.Single(task.Tasks);

        task.Cancel();
        Assert.Equal(["cancelled"], _log);
        // Cancelling the group has also discarded its scheduler, which takes no more tasks.
        Assert.Throws<InvalidOperationException>(() => nested.Wait(null, 1));
        Assert.False(_serial.IsSerial);
    }

    [Fact]
    public void Tasks_are_cancelled_by_their_id()
    {
        var collection = new TaskCollection();
        TestTask Add(string id, bool start)
        {
            // The task writes its updates to a list of its own, so the shared log holds
            // cancellations only.
            var task = new TestTask(id, []) { OnCancel = Log(id) };
            if (start) task.Start(_clock);
            collection.Add(id, task);
            return task;
        }
        Add("a", true);
        TestTask pending = Add("a", false);
        // Adds to the collection while Cancel is going through it. The late entry must neither
        // disturb that pass nor survive it.
        Add("b", true).OnCancel += () => Add("c", false);
        Assert.True(collection.ScriptTryGet("count", out object? count));
        Assert.Equal(3, count);

        // Cancels the started task and keeps the pending one under the same id. The call without
        // an id below drops pending tasks too, but doesn't run their OnCancel, so "a" is logged
        // once.
        collection.Cancel("a");
        Assert.Equal(["a"], _log);
        Assert.Equal([pending], collection.Tasks["a"]);
        collection.Cancel();
        Assert.Equal(["a", "b"], _log);
        Assert.Empty(collection.Tasks);

        pending.Pool();
        Assert.Equal(
            "Only Pending or Active Tasks can be added to a TaskCollection: a (Pooled)",
            Assert.Throws<InvalidOperationException>(() => collection.Add("a", pending)).Message);
        // The task is pooled by now, so this exception shows that the id is checked before the
        // state.
        Assert.Throws<ArgumentNullException>("id_", () => collection.Add("", pending));
    }

    /// <summary>
    /// Cancels its task from inside the delivery of an event.
    /// </summary>
    private class Canceller(Task task) : IEventHandler
    {
        public void OnEvent(IEventScope?[] scopes, Event happened) => task.Cancel();
    }
}
