using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core;
using Task = System.Threading.Tasks.Task;

namespace CV.Ivra;

/// <summary>How callers make requests and change them. Changes take effect when the batch around them closes.</summary>
public sealed partial class LoadManager
{
    public Request RequestLoadProtoData(string id, string version) => Request.LoadProtoData(this, id, version);

    public Request RequestLoadCatalog(string uri) => Request.LoadCatalog(this, uri);

    public Request RequestLoadStringTable(string tableName) => Request.LoadStringTable(this, tableName);

    public Request RequestLoadGameContent(string dataTag) => Request.LoadGameContent(this, dataTag);

    public Request RequestUnloadProtoData(string id) => Request.UnloadProtoData(this, id);

    public Request RequestUnloadCatalog(string uri) => Request.UnloadCatalog(this, uri);

    public Request RequestUnloadStringTable(string tableName) => Request.UnloadStringTable(this, tableName);

    public Request RequestUnloadGameContent(string dataTag) => Request.UnloadGameContent(this, dataTag);

    /// <summary>Cancels and unloads everything that was started before it.</summary>
    public Request RequestClearData() => Request.ClearData(this);

    /// <summary>A request that others can wait for, done when the task is.</summary>
    public Request RequestAwait(Task task) => Request.Await(this, task);

    /// <summary>Calls back once for each run, with all that it waits for done, or canceled because something wasn't.</summary>
    public Request RequestInvoke(Action action) => Request.Invoke(this, action);

    /// <inheritdoc cref="RequestInvoke(Action)"/>
    public Request RequestInvoke(Action<Request> action) => Request.Invoke(this, action);

    /// <inheritdoc cref="RequestInvoke(Action)"/>
    public Request RequestInvoke<T>(Action<T> action, T param) => Request.Invoke(this, action, param);

    /// <inheritdoc cref="RequestInvoke(Action)"/>
    public Request RequestInvoke<T>(Action<Request, T> action, T param) => Request.Invoke(this, action, param);

    public void Start(Request request) => Change(request, static state => state.Start());

    public void Cancel(Request request) => Change(request, static state => state.Cancel());

    public void AddDependency(Request request, Request dependency)
    {
        lock (_lockObj)
        {
            (RequestState state, RequestState other) = (GetState(request), GetState(dependency));
            _processID++;
            state.AddDependency(other);
        }
    }

    /// <summary>
    /// Changes the settings that are given; null leaves one as it is. Like a new start, this revives a request that was canceled.
    /// </summary>
    public void Set(Request request, uint? loadPriority = null, uint? cachePriority = null, bool? pinnedStatus = null)
    {
        lock (_lockObj)
        {
            RequestState state = GetState(request);
            _processID++;
            state.Set(loadPriority, cachePriority, pinnedStatus);
        }
    }

    public void SetLoadPriority(Request request, uint value) => Set(request, loadPriority: value);

    public void SetCachePriority(Request request, uint value) => Set(request, cachePriority: value);

    public void SetPinnedStatus(Request request, bool pinned) => Set(request, pinnedStatus: pinned);

    public void SetPinned(Request request) => SetPinnedStatus(request, true);

    public void SetUnpinned(Request request) => SetPinnedStatus(request, false);

    /// <summary>Ends with the request's next result.</summary>
    public Task<RequestResult> GetTask(Request request)
    {
        lock (_lockObj) return GetState(request).GetTask();
    }

    private static Request CreateRequest<T>(
        LoadManager manager, Process process, Func<LoadManager, RequestInfo, T, RequestState> create, T param, object? target = null)
    {
        Contract.RequiresNotNull(manager, "manager");
        lock (manager._lockObj) return new Request(manager.GetRequestState(process, create, param, target));
    }

    /// <summary>The living request for this work, or a new one.</summary>
    private RequestState GetRequestState<T>(
        Process process, Func<LoadManager, RequestInfo, T, RequestState> create, T param, object? target)
    {
        Purge(_identifiers);
        Purge(_states);
        RequestInfo info = target is null ? new(process, ++_lastID) : new(process, Identify(target));
        if (TryGetState(info.Key) is { } known) return known;
        RequestState state = create(this, info, param);
        _states[info.Key] = new(state);
        return state;
    }

    private Identifier Identify(object target)
    {
        if (_identifiers.TryGetValue(target, out WeakReference<Identifier>? known) && known.TryGetTarget(out Identifier? identifier))
            return identifier;
        identifier = new Identifier(target, ++_lastID);
        _identifiers[target] = new(identifier);
        return identifier;
    }

    private RequestState? TryGetState(RequestKey key) =>
        _states.TryGetValue(key, out WeakReference<RequestState>? known) && known.TryGetTarget(out RequestState? state) ? state : null;

    private RequestState GetState(Request request) =>
        TryGetState(request.Key) ?? throw new InvalidOperationException($"not a valid request - {request}");

    private void Change(Request request, Action<RequestState> change)
    {
        lock (_lockObj)
        {
            RequestState state = GetState(request);
            _processID++;
            change(state);
        }
    }

    private static void Purge<TKey, T>(Dictionary<TKey, WeakReference<T>> table) where TKey : notnull where T : class
    {
        foreach ((TKey key, WeakReference<T> known) in table)
        {
            if (!known.TryGetTarget(out _)) table.Remove(key);
        }
    }
}
