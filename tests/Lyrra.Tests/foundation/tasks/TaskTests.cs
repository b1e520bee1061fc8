/*
 * Checks the life of a single task, from Pending through Active to its end and back to Pending, or
 * on to Pooled. Start runs the first update itself, so a task of two updates needs just one more
 * call. An ended task clears its callbacks, timeout and clock, and can then be started again.
 * TestTask, which the scheduler tests use as well, is a task with a log and a countdown of
 * updates.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class TaskTests
{
    private readonly TestClock _clock = new();
    private readonly List<string> _log = [];
    private readonly TestTask _task;

    public TaskTests() => _task = new TestTask("task", _log);

    [Fact]
    public void A_task_that_ends_is_ready_to_start_again()
    {
        _task.OnStart = () => _log.Add($"start {_task.State}");
        _task.OnComplete = () => _log.Add($"complete {_task.State}");
        // Runs in the middle of the reset: the state is still Complete and the clock still set, so
        // cleanup code can read both.
        _task.ResetToken.OnInvoke(() => _log.Add($"reset {_task.State} {_task.Clock == _clock}"));
        _task.Timeout = TimeSpan.FromSeconds(5L);
        _task.Updates = 2;

        _task.Start(_clock);
        _clock.Seconds = 1;
        Assert.Equal(1, _task.Elapsed.TotalSeconds);
        Assert.Equal("Task is not Pending", Assert.Throws<ArgumentException>(() => _task.Start(_clock)).Message);
        _task.Update();
        Assert.Equal(["start Active", "task", "task", "complete Complete", "reset Complete True"], _log);
        Assert.Equal((TaskState.Pending, TimeSpan.Zero, -1), (_task.State, _task.Timeout, _task.Elapsed.TotalSeconds));
        // The chain gives null only if all four callbacks were cleared.
        Assert.Null(_task.OnStart ?? _task.OnComplete ?? _task.OnCancel ?? _task.OnExpire);

        // The refused start must leave the task Pending, as the message of the next line shows.
        Assert.Equal("No TimeProvider for Task", Assert.Throws<InvalidOperationException>(() => _task.Start(null)).Message);
        Assert.Equal("Updating a Task (task) that is not Active (Pending)", Assert.Throws<InvalidOperationException>(_task.Update).Message);
    }

    [Theory]
    [InlineData(false, 4, TaskState.Active)]
    [InlineData(false, 5, TaskState.Pending)]
    [InlineData(true, 0.5, TaskState.Pending)]
    public void A_task_expires_by_its_clock(bool realTime, double seconds, TaskState expected)
    {
        _task.Timeout = TimeSpan.FromSeconds(5L);
        _task.RealTime = realTime;
        _task.OnExpire = () => _log.Add("expired");
        _task.Start(_clock);
        _clock.Seconds = seconds;
        _task.Update();
        Assert.Equal(expected, _task.State);
        Assert.Equal(expected == TaskState.Pending, _log.Contains("expired"));
    }

    [Fact]
    public void A_task_cancelled_by_its_own_start_stays_so()
    {
        // Start has to notice the cancellation and skip its first update, or "task" would be in
        // the log too.
        _task.OnStart = _task.Cancel;
        _task.OnCancel = () => _log.Add("cancelled");
        _task.Start(_clock);
        Assert.Equal(["cancelled"], _log);
        Assert.Equal(TaskState.Pending, _task.State);
    }

    [Fact]
    public void Only_a_task_that_rests_can_be_pooled()
    {
        _task.Start(_clock);
        Assert.Equal(
            "Invalid Task State (task): Active -> Pooled", Assert.Throws<InvalidOperationException>(_task.Pool).Message);
        _task.Cancel();
        _task.Pool();
        // Cancelling a pooled task does nothing; it must not bring the task back to Pending.
        _task.Cancel();
        Assert.Equal(TaskState.Pooled, _task.State);
        Assert.Throws<ArgumentException>(() => _task.Start(_clock));
    }
}

/// <summary>Logs its updates and completes with the last of them.</summary>
public class TestTask(string name, List<string> log, Action? onUpdate = null) : Task(null, null)
{
    /// <summary>
    /// Counts down to 0; with the default a task practically runs until it is cancelled or expires.
    /// </summary>
    public int Updates = int.MaxValue;

    public ITimeProvider? Clock => Time;

    /// <summary>
    /// The state setter refuses this for an active task.
    /// </summary>
    public void Pool() => State = TaskState.Pooled;

    public override void Update()
    {
        base.Update();
        // The base update may have expired the task, which then must not log or count any more.
        if (State != TaskState.Active) return;
        log.Add(name);
        onUpdate?.Invoke();
        // Reached only if onUpdate didn't throw, so a failed update isn't counted. The callback
        // may also have cancelled the task, and then it must not be completed on top.
        if (--Updates == 0 && State == TaskState.Active) State = TaskState.Complete;
    }

    public override string ToString() => name;
}
