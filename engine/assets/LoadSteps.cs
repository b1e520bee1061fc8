using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Threading;

namespace Stage.Assets;

/// <summary>
/// The steps that loads take on the main thread. They have a queue of their own, so that a call that stands still for an asset can run its
/// steps without running anything else.
/// </summary>
internal sealed class LoadSteps : SynchronizationContext
{
    private readonly Queue<(SendOrPostCallback Run, object? State)> _steps = [];

    public bool AreRunning => Current == this;

    public override void Post(SendOrPostCallback d, object? state)
    {
        lock (_steps)
        {
            _steps.Enqueue((d, state));
            Monitor.Pulse(_steps);
        }
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Runs what is there. A step that began in time is finished.</summary>
    public void Run(int milliseconds)
    {
        long start = Stopwatch.GetTimestamp();
        while (TryRun(TimeSpan.Zero) && Stopwatch.GetElapsedTime(start).TotalMilliseconds < milliseconds)
        {
        }
    }

    /// <summary>Runs steps as they come, while more are expected, for a time in which there is nothing else to do.</summary>
    public void RunFor(TimeSpan time, Func<bool> areExpected)
    {
        long start = Stopwatch.GetTimestamp();
        while (areExpected() && time - Stopwatch.GetElapsedTime(start) is { Ticks: > 0 } left) TryRun(left);
    }

    /// <summary>Runs steps as they come, until the condition holds.</summary>
    public void RunUntil(Func<bool> condition)
    {
        RequireMainThread();
        while (!condition()) TryRun(Timeout.InfiniteTimeSpan);
    }

    public static void RequireMainThread()
    {
        if (!MainThread.IsCurrent) throw new InvalidOperationException("Assets are loaded on the main thread.");
    }

    /// <summary>Awaited to go on in these steps, where all later awaits stay.</summary>
    public MainStep Enter() => new(this);

    /// <param name="wait">How long it stands still for a step where there is none.</param>
    private bool TryRun(TimeSpan wait)
    {
        (SendOrPostCallback Run, object? State) step;
        lock (_steps)
        {
            if (_steps.Count == 0 && wait != TimeSpan.Zero) Monitor.Wait(_steps, wait);
            if (!_steps.TryDequeue(out step)) return false;
        }

        SynchronizationContext? before = Current;
        SetSynchronizationContext(this);
        try
        {
            step.Run(step.State);
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
        finally
        {
            SetSynchronizationContext(before);
        }

        return true;
    }
}

/// <summary>Awaited by a load to go on in the main thread.</summary>
public readonly struct MainStep : ICriticalNotifyCompletion
{
    private readonly LoadSteps _steps;

    internal MainStep(LoadSteps steps) => _steps = steps;

    public MainStep GetAwaiter() => this;

    public bool IsCompleted => _steps.AreRunning;

    public void GetResult()
    {
    }

    public void OnCompleted(Action continuation) => _steps.Post(static next => ((Action)next!)(), continuation);

    public void UnsafeOnCompleted(Action continuation) => OnCompleted(continuation);
}
