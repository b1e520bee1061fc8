using System;
using System.Runtime.ExceptionServices;
using System.Threading;

namespace Stage;

/// <summary>
/// The thread that runs the frames. What any thread posts runs there in order, near the beginning of the next frame; what that
/// posts runs in the same frame.
/// </summary>
public static class MainThread
{
    private static readonly PostedWork s_work = new();
    private static Thread? s_thread;
    private static SynchronizationContext? s_contextBefore;

    /// <summary>Without an engine every thread is its own main thread.</summary>
    public static bool IsCurrent => s_thread is null || s_thread == Thread.CurrentThread;

    /// <summary>Current on the main thread: whoever awaits something there goes on there.</summary>
    public static SynchronizationContext Context { get; } = new PostingContext();

    public static void Post(Action action) => s_work.Post(static state => ((Action)state!)(), action);

    public static void Post(SendOrPostCallback action, object? state) => s_work.Post(action, state);

    /// <summary>Whatever an earlier engine's threads posted since its end is dropped.</summary>
    internal static void Attach()
    {
        s_work.Clear();
        s_thread = Thread.CurrentThread;
        s_contextBefore = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(Context);
    }

    internal static void Detach()
    {
        if (SynchronizationContext.Current == Context) SynchronizationContext.SetSynchronizationContext(s_contextBefore);
        (s_thread, s_contextBefore) = (null, null);
    }

    internal static void RunPosted() => s_work.Run();

    private sealed class PostingContext : SynchronizationContext
    {
        public override void Post(SendOrPostCallback d, object? state) => s_work.Post(d, state);

        public override void Send(SendOrPostCallback d, object? state)
        {
            if (IsCurrent)
            {
                d(state);
                return;
            }

            using var done = new ManualResetEventSlim();
            ExceptionDispatchInfo? failure = null;
            s_work.Post(_ =>
            {
                try
                {
                    d(state);
                }
                catch (Exception error)
                {
                    failure = ExceptionDispatchInfo.Capture(error);
                }

                done.Set();
            }, null);
            done.Wait();
            failure?.Throw();
        }

        public override SynchronizationContext CreateCopy() => this;
    }
}
