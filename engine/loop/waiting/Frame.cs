using System;
using System.Runtime.CompilerServices;
using System.Threading;

namespace Stage;

/// <summary>Awaits that end on the main thread in a later frame, in the order in which they began.</summary>
public static class Frame
{
    public static FrameAwait Next() => new(frames: 1);

    public static FrameAwait Count(int frames) => new(frames);

    /// <summary>Waits until everything else of the frame is done, its picture included.</summary>
    public static FrameAwait End() => new(isAtEnd: true);

    /// <summary>Scaled time.</summary>
    public static FrameAwait Seconds(float seconds) => new(seconds: seconds);

    /// <summary>The condition is asked once a frame, from the next frame on.</summary>
    public static FrameAwait Until(Func<bool> condition) => new(condition: condition);

    /// <summary>Goes on in the thread pool.</summary>
    public static ThreadSwitch ToWorker() => new(toMain: false);

    /// <summary>Goes on in the main thread: at once where it runs there already.</summary>
    public static ThreadSwitch ToMain() => new(toMain: true);
}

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
