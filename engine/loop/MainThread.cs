using System;
using System.Threading;
using System.Threading.Tasks;

namespace Stage;

/// <summary>
/// The thread that runs the frames. What any thread posts runs there in order, near the beginning of the next frame; what that
/// posts runs in the same frame.
/// </summary>
public static class MainThread
{
    private static readonly PostedWork _work = new();
    private static Thread? _thread;
    private static SynchronizationContext? _contextBefore;
    private static CancellationTokenSource _end = new();

    /// <summary>Without an engine every thread is its own main thread.</summary>
    public static bool IsCurrent => _thread is null || _thread == Thread.CurrentThread;

    /// <summary>Current on the main thread: what awaits something there goes on there.</summary>
    public static SynchronizationContext Context { get; } = new PostingContext();

    public static void Post(Action action) => _work.Post(static state => ((Action)state!)(), action);

    public static void Post(SendOrPostCallback action, object? state) => _work.Post(action, state);

    /// <summary>Begins for a new engine. Work that an earlier engine's threads posted since its end is dropped.</summary>
    internal static void Attach()
    {
        _work.Clear();
        _end = new CancellationTokenSource();
        Take();
    }

    /// <summary>Makes this thread the main thread. The one that was it before does nothing for the engine any more.</summary>
    internal static void Take()
    {
        (_thread, _contextBefore) = (Thread.CurrentThread, SynchronizationContext.Current);
        SynchronizationContext.SetSynchronizationContext(Context);
    }

    internal static void Detach()
    {
        if (SynchronizationContext.Current == Context) SynchronizationContext.SetSynchronizationContext(_contextBefore);
        (_thread, _contextBefore) = (null, null);
        _end.Cancel();
    }

    internal static void RunPosted() => _work.Run();

    private sealed class PostingContext : SynchronizationContext
    {
        public override void Post(SendOrPostCallback d, object? state) => _work.Post(d, state);

        /// <exception cref="InvalidOperationException">The engine has ended, and the main thread with it.</exception>
        public override void Send(SendOrPostCallback d, object? state)
        {
            CancellationToken end = _end.Token;
            if (IsCurrent)
            {
                d(state);
                return;
            }

            var work = new Task(() => d(state));
            _work.Post(static work => ((Task)work!).RunSynchronously(TaskScheduler.Default), work);
            try
            {
                Task.WaitAny([work], end);
            }
            catch (OperationCanceledException) when (end.IsCancellationRequested)
            {
                throw new InvalidOperationException("The engine has ended: nothing can be sent to its thread.");
            }

            work.GetAwaiter().GetResult();
        }

        public override SynchronizationContext CreateCopy() => this;
    }
}
