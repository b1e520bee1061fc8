/*
 * Checks Hold, which keeps a task queue waiting until an answer arrives. A hold is started on a
 * queue or on a group inside it, Release marks it as answered, and the next Update lets the queue
 * go on. The tests also cover releases that come too late, questions that throw, and what
 * AwaitedNow reports for nested groups.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class HoldTests
{
    private readonly TestClock _clock = new();
    private readonly SerialTaskScheduler _queue;
    private readonly List<string> _log = [];

    public HoldTests() => _queue = new SerialTaskScheduler(_clock);

    private string Log => string.Join(' ', _log);

    [Fact]
    public void A_queue_goes_on_when_the_answers_are_there_wherever_they_were_asked_for()
    {
        Hold first = default, second = default;
        _queue.Parallel(group =>
        {
            first = Hold.Start(group, this);
            second = Hold.Start(group, this);
        }, this);
        // Waits behind the group, so "on" is logged only after both holds are released and the
        // queue is updated.
        _queue.Invoke(() => _log.Add("on"), this);
        first.Release();
        _queue.Update();
        Assert.Equal(("", false, true), (Log, first.IsHeld, second.IsHeld));
        second.Release();
        _queue.Update();
        Assert.Equal(("on", false), (Log, second.IsHeld));
    }

    [Fact]
    public void An_answer_that_comes_too_late_frees_nobody_else()
    {
        Hold late = Hold.Start(_queue, this);
        late.Release();
        _queue.Update();
        // With this many new waits, the task of the finished hold is likely to be in use again.
        // The second release must not end the wait that now owns it.
        for (int i = 0; i < 1000; i++) Hold.Start(_queue, this);
        late.Release();
        Assert.All(_queue.Tasks, task => Assert.True(((WaitTask)task).WaitForCallback));

        Hold cancelled = Hold.Start(_queue, this);
        _queue.CancelAll();
        Assert.True(cancelled.IsOver);
    }

    [Fact]
    public void A_question_that_fails_holds_nobody()
    {
        // The exception reaches the caller, but the hold has to be given up first, or the queue
        // would stay blocked by a question nobody can answer.
        Assert.Throws<InvalidOperationException>(() => Hold.Wait(_queue, _ => throw new InvalidOperationException(), this));
        _queue.Update();
        Assert.Equal(0, _queue.Count);
        // Without a queue the question is still asked, with a hold that isn't held.
        Hold.Wait(null, hold => _log.Add($"{hold.IsHeld}"), this);
        Assert.Equal("False", Log);
    }

    [Fact]
    public void Only_what_waits_now_is_awaited_at_any_depth()
    {
        Hold command = default;
        _queue.Serial(block => block.Parallel(group =>
        {
            group.Wait(TimeSpan.FromSeconds(1));
            command = Hold.Start(group, this, Awaited.Command);
        }, this), this);
        // Queued behind the group, so it isn't reported yet. After the command is released, the
        // timed wait still keeps the group active and nothing is awaited; the event shows up once
        // that second has passed.
        Hold.Start(_queue, this, Awaited.Event);
        Assert.Equal(Awaited.Command, _queue.AwaitedNow);
        command.Release();
        _queue.Update();
        Assert.Equal(Awaited.Nothing, _queue.AwaitedNow);
        _clock.Seconds++;
        _queue.Update();
        Assert.Equal(Awaited.Event, _queue.AwaitedNow);
    }
}
