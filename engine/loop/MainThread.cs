using System;
using System.Collections.Generic;
using System.Threading;

namespace Stage;

/// <summary>
/// The thread that runs the frames. What other threads post runs there in order, near the beginning of the next frame.
/// </summary>
public static class MainThread
{
    /// <summary>Work that posts work goes on in the same frame, but not for ever.</summary>
    private const int MostRounds = 32;

    private static readonly Lock s_lock = new();
    private static List<(SendOrPostCallback Run, object? State)> s_posted = [];
    private static List<(SendOrPostCallback Run, object? State)> s_running = [];
    private static Thread? s_thread;

    /// <summary>Without an engine every thread is its own main thread.</summary>
    public static bool IsCurrent => s_thread is null || s_thread == Thread.CurrentThread;

    public static SynchronizationContext Context { get; } = new PostingContext();

    public static void Post(Action action) => Post(static state => ((Action)state!)(), action);

    public static void Post(SendOrPostCallback action, object? state)
    {
        lock (s_lock) s_posted.Add((action, state));
    }

    internal static void Attach()
    {
        s_thread = Thread.CurrentThread;
        SynchronizationContext.SetSynchronizationContext(Context);
    }

    internal static void Detach()
    {
        if (SynchronizationContext.Current == Context) SynchronizationContext.SetSynchronizationContext(null);
        s_thread = null;
        lock (s_lock) s_posted.Clear();
    }

    internal static void RunPosted()
    {
        for (int round = 0; round < MostRounds; round++)
        {
            lock (s_lock)
            {
                if (s_posted.Count == 0) return;
                (s_posted, s_running) = (s_running, s_posted);
            }

            foreach ((SendOrPostCallback run, object? state) in s_running)
            {
                try
                {
                    run(state);
                }
                catch (Exception error)
                {
                    Log.Exception(error);
                }
            }

            s_running.Clear();
        }
    }

    private sealed class PostingContext : SynchronizationContext
    {
        public override void Post(SendOrPostCallback d, object? state) => MainThread.Post(d, state);

        public override void Send(SendOrPostCallback d, object? state)
        {
            if (IsCurrent)
            {
                d(state);
                return;
            }

            using var done = new ManualResetEventSlim();
            Exception? failure = null;
            MainThread.Post(_ =>
            {
                try
                {
                    d(state);
                }
                catch (Exception error)
                {
                    failure = error;
                }
                finally
                {
                    done.Set();
                }
            }, null);
            done.Wait();
            if (failure is not null) throw failure;
        }

        public override SynchronizationContext CreateCopy() => this;
    }
}
