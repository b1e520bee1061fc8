using System;
using System.Collections.Generic;

namespace CV.Ivra;

/// <summary>The order in which requests fetch bytes, and the limit for those that run at once.</summary>
public sealed partial class LoadManager
{
    /// <summary>Of packaged files, in bytes. Downloads and files have no limit.</summary>
    private const long _maxConcurrentBytesFromJar = 10_000_000;

    /// <summary>How requests for bytes are made: tests answer them themselves.</summary>
    internal Func<LoadManager, RequestInfo, DataResource, RequestState> CreateDataRequest { get; init; } = DataRequest.Create;

    internal DataRequest GetDataRequest(string uri, long expectedSize) =>
        (DataRequest)GetRequestState(Process.FetchData, CreateDataRequest, new DataResource(uri, expectedSize), uri);

    private static long GetDataRequestThreshold(DataSource source) => source == DataSource.JarFile ? _maxConcurrentBytesFromJar : 0;

    /// <summary>Whether the request may start: more important ones leave room for it, and less important ones make room.</summary>
    private bool PrioritizeRequest(DataRequest request)
    {
        long limit = GetDataRequestThreshold(request.Source);
        if (limit <= 0) return true;
        long total = request.LimitValue, higher = total;
        List<DataRequest> lower = [];
        foreach (RequestState state in _stack)
        {
            if (state == request || state is not DataRequest { CurrentState: DataRequest.State.InProgress } other
                || other.Source != request.Source) continue;
            total += other.LimitValue;
            if (other.RequestPriority < request.RequestPriority) lower.Add(other);
            else if ((higher += other.LimitValue) > limit) return false;
        }

        foreach (DataRequest other in lower)
        {
            if (total <= limit) break;
            other.Stop();
            total -= other.LimitValue;
        }

        return true;
    }

    private void Forget(DataRequest request)
    {
        _stack.Remove(request);
        _unload.Remove(request);
        if (TryGetState(request.Info.Key) == request) _states.Remove(request.Info.Key);
    }
}
