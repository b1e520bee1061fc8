using System;
using System.Runtime.CompilerServices;
using System.Threading;

namespace Stage;

/// <summary>Awaited to go on in another thread.</summary>
public readonly struct ThreadSwitch(bool toMain) : ICriticalNotifyCompletion
{
    public ThreadSwitch GetAwaiter() => this;

    public bool IsCompleted => toMain && MainThread.IsCurrent;

    public void GetResult()
    {
    }

    public void OnCompleted(Action continuation)
    {
        if (toMain) MainThread.Post(continuation);
        else ThreadPool.QueueUserWorkItem(static next => next(), continuation, false);
    }

    public void UnsafeOnCompleted(Action continuation) => OnCompleted(continuation);
}
