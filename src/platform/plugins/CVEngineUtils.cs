using System;
using System.Collections;
using System.Collections.Generic;
using System.Threading;
using CV.Config;
using Stage;

namespace CV.Engine;

/// <summary>The way to the main thread and its frames, for services that are no part of a scene.</summary>
public static class CVEngineUtils
{
    private static readonly PerEngine<Access> _access = new();

    public static bool IsOnEngineThread => Thread.CurrentThread == _access.Known?.Thread;

    private static ScriptBehaviour Host => _access.Known?.Host is { IsAlive: true } host ? host : throw NotInitialized();

    /// <summary>Called on the main thread.</summary>
    /// <param name="host">Runs the routines, which end with it.</param>
    public static void Initialize(ScriptBehaviour host)
    {
        ArgumentNullException.ThrowIfNull(host);
        _access.Known = new Access(Thread.CurrentThread, host, CVPluginManager.Register<EngineMainThreadPlugin>());
    }

    public static Routine StartCoroutine(IEnumerator routine) => Host.StartRoutine(routine);

    public static void StopCoroutine(Routine? handle) => Host.StopRoutine(handle);

    /// <summary>From any thread: at once on the main thread, or else in its next frame, in the order of the calls.</summary>
    public static void CallOnEngineThread(Action action)
    {
        if (_access.Known?.Plugin is not { } plugin) throw NotInitialized();
        if (IsOnEngineThread) action();
        else plugin.QueuePendingCall(action);
    }

    private static InvalidOperationException NotInitialized() => new("Must first call CVEngineUtils.Initialize()");

    private sealed record Access(Thread Thread, ScriptBehaviour Host, EngineMainThreadPlugin Plugin);

    private sealed class EngineMainThreadPlugin : ICVPerFrameUpdatePlugin
    {
        private readonly List<Action> _pendingEngineThreadCalls = [];

        public void Initialize(BuildConfig? config)
        {
        }

        public void QueuePendingCall(Action action)
        {
            lock (_pendingEngineThreadCalls) _pendingEngineThreadCalls.Add(action);
        }

        /// <summary>
        /// Runs the queued calls. Calls that are queued meanwhile wait for the next frame, and so does the rest after an error.
        /// </summary>
        public void OnUpdate()
        {
            Action[] batch;
            lock (_pendingEngineThreadCalls)
            {
                if (_pendingEngineThreadCalls.Count == 0) return;
                batch = [.. _pendingEngineThreadCalls];
                _pendingEngineThreadCalls.Clear();
            }

            int begun = 0;
            try
            {
                while (begun < batch.Length) batch[begun++]();
            }
            finally
            {
                lock (_pendingEngineThreadCalls) _pendingEngineThreadCalls.InsertRange(0, batch[begun..]);
            }
        }
    }
}

/// <summary>Real time from now on, for routines.</summary>
public sealed class WaitForUnscaledSeconds(float seconds) : Wait
{
    private readonly Wait _wait = RealSeconds(seconds);

    public override bool IsOver => _wait.IsOver;
}
