using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using System.Threading.Tasks;
using CV.Core.Collections;
using Stage;

namespace CV.Ivra;

/// <summary>
/// Brings the content of stories into memory and out of it again. Callers make requests, let them wait for each other, and start the
/// last one; each frame's <see cref="Update"/> does what is due. Callbacks and data sets belong to the main thread.
/// </summary>
public sealed partial class LoadManager
{
    private const int _mostPasses = 6;

    private static readonly PerEngine<LoadManager> _instance = new(static () => new LoadManager());

    private readonly Lock _lockObj = new();
    private readonly Dictionary<object, WeakReference<Identifier>> _identifiers = [];
    private readonly Dictionary<RequestKey, WeakReference<RequestState>> _states = [];

    /// <summary>Started requests that aren't done. Those that come first stand at the end.</summary>
    private readonly List<RequestState> _stack = [];

    /// <summary>Started requests whose work stays when they are done.</summary>
    private readonly HashSet<RequestState> _cached = [];

    /// <summary>Canceled requests that wait for their unload, which goes by the order of entry.</summary>
    private readonly List<RequestState> _unload = [];

    /// <summary>Results for waiting callers, kept until they can be delivered without the lock.</summary>
    private readonly List<RequestTask> _results = [];

    private uint _lockCount;
    private uint _lastPID;
    private uint _lastID;
    private uint _lastRequest;
    private bool _requestFrameUpdate;
    private bool _processingUpdate;

    /// <summary>The generation: every change from outside begins another.</summary>
    private uint _processID;

    public static LoadManager Instance => _instance.Current;

    /// <summary>Sent with every download.</summary>
    public static IReadOnlyList<(string Name, string Value)>? AuthHeaders { get; set; }

    /// <summary>Started requests that have neither ended nor been unloaded.</summary>
    internal IEnumerable<Request> Unfinished => _stack.Concat(_unload).Select(state => new Request(state));

    /// <summary>The number of bytes that the running downloads have received.</summary>
    internal long ReceivedBytes
    {
        get
        {
            long sum = 0;
            lock (_lockObj)
            {
                foreach (RequestState state in _stack) sum += (state as DownloadRequest)?.ReceivedBytes ?? 0;
            }

            return sum;
        }
    }

    /// <summary>Grows with every data set that its server doesn't have.</summary>
    internal int MissingFiles { get; private set; }

    /// <summary>Does the work that is due. Called once a frame.</summary>
    public void Update() => TryUpdate(UpdateRequestType.FrameUpdate);

    /// <summary>Opens a batch. When the last one closes, the changes take effect at once.</summary>
    public UpdateLock StartUpdate() => new(this);

    /// <summary>Forgets all requests. Callers that wait for a result hear that it was canceled; callbacks aren't called.</summary>
    public void Cleanup()
    {
        lock (_lockObj)
        {
            foreach (WeakReference<RequestState> known in _states.Values)
            {
                if (known.TryGetTarget(out RequestState? state)) Collect(state, RequestResult.Canceled);
            }

            _stack.Clear();
            _cached.Clear();
            _unload.Clear();
            _identifiers.Clear();
            _states.Clear();
            _lockCount = _processID = _lastPID = _lastID = _lastRequest = 0;
            _requestFrameUpdate = _processingUpdate = false;
            if (_instance.Known == this) _instance.Known = null;
        }

        DeliverResults();
    }

    /// <summary>Never: loaded content may take as much memory as it needs.</summary>
    internal static bool CacheExceeded() => false;

    /// <summary>Asks for an update in the next frame, in which everything is looked at afresh.</summary>
    internal void RequestFrameUpdate()
    {
        _requestFrameUpdate = true;
        _processID++;
    }

    private void TryUpdate(UpdateRequestType type)
    {
        uint generation;
        lock (_lockObj)
        {
            bool closesBatch = type == UpdateRequestType.ReleaseLock;
            if (_lockCount > 0 && (!closesBatch || --_lockCount > 0)) return;
            if (closesBatch && (_processingUpdate || !MainThread.IsCurrent))
            {
                RequestFrameUpdate();
                return;
            }

            if (_processingUpdate || !closesBatch && !_requestFrameUpdate) return;
            generation = _processID;
            _requestFrameUpdate = false;
            _processingUpdate = true;
        }

        bool isDone = false;
        try
        {
            for (int pass = 1; !isDone; pass++)
            {
                lock (_lockObj)
                {
                    Update(generation);
                    if (_results.Count == 0 || pass == _mostPasses)
                    {
                        FinishUnload(generation);
                        isDone = true;
                    }
                }

                DeliverResults();
            }
        }
        finally
        {
            lock (_lockObj)
            {
                _processingUpdate = false;
                if (!isDone || _results.Count > 0) RequestFrameUpdate();
            }
        }
    }

    private void Update(uint generation)
    {
        if (generation != _lastPID)
        {
            foreach (RequestState state in _stack)
            {
                UpdateCache(state);
                state.ResetHierarchy();
            }

            foreach (RequestState state in _stack) state.UpdateHierarchy();
            _stack.Sort();
            _lastPID = generation;
        }

        for (int i = _stack.Count - 1; i >= 0; i--)
        {
            // A callback may have started or dropped others.
            if (i >= _stack.Count) continue;
            RequestState state = _stack[i];
            if (state.IsNewerThan(generation))
            {
                RequestFrameUpdate();
                continue;
            }

            switch (state.GetStatus(generation))
            {
                case Status.Processing:
                    state.UpdateProcessing();
                    break;
                case Status.Ready:
                    state.TryStartProcessing();
                    break;
            }
        }

        CleanStack(generation);
        CleanCache(generation);
    }

    private void CleanStack(uint generation)
    {
        int kept = 0;
        for (int i = 0; i < _stack.Count; i++)
        {
            RequestState state = _stack[i];
            switch (state.GetStatus(generation))
            {
                case Status.Completed:
                    state.RemoveDependency(generation);
                    Collect(state, RequestResult.Completed);
                    continue;
                case Status.Canceled:
                    HandleCanceled(state);
                    continue;
                case Status.Queued:
                    state.Stop();
                    break;
            }

            _stack[kept++] = state;
        }

        _stack.RemoveRange(kept, _stack.Count - kept);
    }

    private void CleanCache(uint generation)
    {
        using ScratchList<RequestState> canceled = default;
        foreach (RequestState state in _cached)
        {
            if (state.GetStatus(generation) == Status.Canceled) canceled.Add(state);
        }

        foreach (RequestState state in canceled) HandleCanceled(state);
    }

    private void HandleCanceled(RequestState state)
    {
        // The request stays canceled, even if a callback revives those that it waited for.
        state.MarkCanceled();
        if (!_unload.Contains(state)) _unload.Add(state);
        _cached.Remove(state);
        Collect(state, RequestResult.Canceled);
    }

    /// <summary>Callbacks that run here may start again what waits for its unload, themselves included: that is left alone.</summary>
    private void FinishUnload(uint generation)
    {
        while (_unload.Count > 0)
        {
            RequestState state = _unload[0];
            try
            {
                state.StopAndUnload();
            }
            finally
            {
                if (_unload.Remove(state))
                {
                    state.SetStatus(Status.NotStarted);
                    state.RemoveDependency(generation);
                }
            }
        }
    }

    private void AddRequest(RequestState state)
    {
        _unload.Remove(state);
        if (!_stack.Contains(state)) _stack.Add(state);
        UpdateCache(state);
    }

    private void UpdateCache(RequestState state)
    {
        if (state.Cached) _cached.Add(state);
    }

    private uint NextRequest() => ++_lastRequest;

    private void Collect(RequestState state, RequestResult result)
    {
        if (state.TakeTaskSource() is { } source) _results.Add(new RequestTask(source, result));
    }

    /// <summary>Tells callers their results, without the lock: they go on here, and may call the manager at once.</summary>
    private void DeliverResults()
    {
        RequestTask[] results;
        lock (_lockObj)
        {
            results = [.. _results];
            _results.Clear();
        }

        foreach (RequestTask task in results) task.Source.SetResult(task.Result);
    }

    /// <summary>An open batch.</summary>
    public struct UpdateLock : IDisposable
    {
        private LoadManager? _manager;

        internal UpdateLock(LoadManager manager)
        {
            _manager = manager;
            lock (manager._lockObj) manager._lockCount++;
        }

        public void Dispose()
        {
            LoadManager? manager = _manager;
            _manager = null;
            manager?.TryUpdate(UpdateRequestType.ReleaseLock);
        }
    }

    private enum UpdateRequestType
    {
        ReleaseLock,
        FrameUpdate,
    }

    private readonly record struct RequestTask(TaskCompletionSource<RequestResult> Source, RequestResult Result);
}
