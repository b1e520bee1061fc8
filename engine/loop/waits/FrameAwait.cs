using System;
using System.Runtime.CompilerServices;

namespace Stage;

/// <summary>What the methods of <see cref="Frame"/> give to await.</summary>
public readonly struct FrameAwait(Func<bool>? condition) : ICriticalNotifyCompletion
{
    public FrameAwait GetAwaiter() => this;

    public bool IsCompleted => false;

    public void GetResult()
    {
    }

    public void OnCompleted(Action continuation)
    {
        Func<bool>? until = condition;
        MainThread.Post(Ask);

        void Ask()
        {
            if (until?.Invoke() ?? true) continuation();
            else MainThread.Post(Ask);
        }
    }

    public void UnsafeOnCompleted(Action continuation) => OnCompleted(continuation);
}
