/*
 * Queues the rest of an awaiting method in its LoadSteps, which runs it as a step.
 */
using System;
using System.Runtime.CompilerServices;

namespace Stage.Assets;

/// <summary>Awaited by a load to go on in the main thread.</summary>
public readonly struct MainStep : ICriticalNotifyCompletion
{
    private readonly LoadSteps _steps;

    internal MainStep(LoadSteps steps) => _steps = steps;

    public MainStep GetAwaiter() => this;

    /// <summary>
    /// False even on the main thread outside a step, so the continuation is queued there too.
    /// </summary>
    public bool IsCompleted => _steps.AreRunning;

    public void GetResult()
    {
    }

    public void OnCompleted(Action continuation) => _steps.Post(static next => ((Action)next!)(), continuation);

    public void UnsafeOnCompleted(Action continuation) => OnCompleted(continuation);
}
