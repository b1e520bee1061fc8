/*
 * Keeps simulated time that stands still until Advance moves it. Commands and scheduled keys wait
 * in one queue; Advance takes them out by time, sets Now to the time of each and runs it. A key
 * leads to its action through a separate table, so scheduling and registering are independent of
 * each other.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;

namespace Lyrra.Tests.Simulation;

/// <summary>The time of a simulation that a test moves on, with the calls that are scheduled in it.</summary>
internal sealed class SimClock(DateTime now) : ITimeProvider, ISimCommandQueue, IDelayedInvokeScheduler
{
    private readonly Dictionary<InvokableKey, Action<object?[]?>?> _invokables = [];
    /// <summary>
    /// What is either a SimCommand or an InvokableKey; Advance tells them apart by type.
    /// </summary>
    private readonly List<(DateTime Time, object What)> _queue = [];
    private InvokableKey _key = InvokableKey.GenerateTimeBasedKey();

    public SimClock() : this(DateTime.UnixEpoch)
    {
    }

    public DateTime Now { get; private set; } = now;

    public DateTime RealTime => Now;

    /// <summary>When the next thing happens.</summary>
    public DateTime? Next => _queue.Count == 0 ? null : _queue.Min(entry => entry.Time);

    public int Count => _queue.Count;

    /// <summary>Calls all that is due within these seconds.</summary>
    public void Advance(double seconds)
    {
        // Next is read anew in each round, so calls queued by a running call are run too if they
        // are due by the end. An empty queue gives null, which compares as false and ends the
        // loop.
        DateTime end = Now + TimeSpan.FromSeconds(seconds);
        while (Next <= end)
        {
            (DateTime time, object what) = _queue.MinBy(entry => entry.Time);
            // Taken out before it runs, so that a call may queue itself again.
            _queue.Remove((time, what));
            Now = time;
            if (what is SimCommand command) command.OnProcess(this);
            else _invokables.GetValueOrDefault((InvokableKey)what)?.Invoke(null);
        }
        Now = end;
    }

    public void QueueCommand(SimCommand command_, DateTime time) => _queue.Add((time, command_));

    public bool IsQueued(SimCommand command_) => _queue.Exists(entry => entry.What == command_);

    public bool RemoveQueuedCommand(SimCommand command_) => Withdraw(command_);

    public bool Withdraw(SimCommand command_) => _queue.RemoveAll(entry => entry.What == command_) > 0;

    public InvokableKey GenerateInvokableKey() => _key = _key.Next();

    public void RegisterInvokable(InvokableKey key, Action<object?[]?>? action) => _invokables[key] = action;

    public void UnregisterInvokable(InvokableKey key) => _invokables.Remove(key);

    public bool AnyInvokesScheduled(InvokableKey wanted) => _queue.Exists(entry => entry.What is InvokableKey key && key == wanted);

    /// <summary>
    /// The parameters aren't kept: Advance invokes the action with null.
    /// </summary>
    public void ScheduleInvoke(DateTime callAt, InvokableKey key, object?[]? parameters) => _queue.Add((callAt, key));

    public void CancelAllInvokes(InvokableKey cancelled) => _queue.RemoveAll(entry => entry.What is InvokableKey key && key == cancelled);
}
