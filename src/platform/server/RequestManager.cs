using System;
using System.Collections.Generic;
using CV.Config;
using CV.Engine;
using Stage;
using Stage.Device;

namespace CV.Server;

/// <summary>
/// Sends requests to the game server. Blocking ones go one at a time, in order: one that finds no connection or a busy server is sent
/// again, after growing pauses, and always gets an answer in the end. The others run side by side and get the first answer.
/// </summary>
public static class RequestManager
{
    public const int MaxRetries = 3;

    public const float RequestTimeoutDelay = 70;

    /// <summary>How long to wait before a request goes out again, by the number of its failures.</summary>
    public static readonly float[] RetryDelays = [0, 0.1f, 2, 5];

    /// <summary>Sums of frames and pauses differ in their last digits.</summary>
    private const double Tolerance = 1e-4;

    private static readonly List<RequestCallback> _delayedRequests = [];

    /// <summary>The one that is on its way stays at the head.</summary>
    private static readonly Queue<RequestCallback> _requests = [];

    private static RequestCallback? _current;
    private static bool _initialized;
    private static bool _hasSentAgain;

    public delegate void LogDelegate(string format, params object?[] args);

    /// <summary>While set, nothing new is sent.</summary>
    public static bool PauseRequestQueue { get; set; }

    /// <summary>The first request has failed so often that the player should hear of it.</summary>
    public static bool IsWaitingForActiveConnection { get; private set; }

    public static IServerResponseProvider? ResponseProvider { get; set; }

    /// <summary>Gets the errors of callbacks of blocking requests.</summary>
    public static Action<Response, Exception>? ResponseExceptionHandler { get; set; }

    public static LogDelegate? Logger { get; set; }

    public static int RequestCount => _requests.Count;

    /// <summary>The first request waits for its time.</summary>
    public static bool IsDelayingRequestQueue => _current is null && _requests.TryPeek(out RequestCallback? first) && !IsDue(first);

    private static double Now => Clock.GetTimestamp() / (double)Clock.TimestampFrequency;

    private static TimeProvider Clock => Stage.Engine.ForegroundClock;

    public static void Initialize()
    {
        if (_initialized) return;
        _initialized = true;
        CVPluginManager.Register<PumpPlugin>();
        if (Stage.Engine.Running is not { } engine) return;
        engine.Disposing -= Forget;
        engine.Disposing += Forget;
    }

    /// <param name="callback">Gets exactly one answer, unless the queue is cleared.</param>
    public static void QueueRequest(Request request, Action<Response>? callback, bool isBlocking = true)
    {
        if (request.Delay > TimeSpan.Zero)
        {
            DelayRequest(request, callback, isBlocking);
            return;
        }
        Logger?.Invoke("RequestManager.QueueRequest({0})", request.URL);
        _requests.Enqueue(new RequestCallback(request, callback, isBlocking));
    }

    public static void DelayRequest(Request request, Action<Response>? callback, bool isBlocking)
    {
        Logger?.Invoke("RequestManager.DelayRequest({0})", request.URL);
        _delayedRequests.Add(new RequestCallback(request, callback, isBlocking) { StartTime = Now + request.Delay.TotalSeconds });
    }

    /// <summary>Sends a request beside the queue, as soon as its delay and the provider allow that.</summary>
    public static void StartRequest(Request request, Action<Response>? callback)
    {
        if (ResponseProvider is null) QueueRequest(request, callback, isBlocking: false);
        else if (request.Delay > TimeSpan.Zero) DelayRequest(request, callback, isBlocking: false);
        else if (request.CurrentState == Request.State.Pending) PostRequest(request, callback);
        else Logger?.Invoke("{0} not starting {1} request ({2})", nameof(RequestManager), request.CurrentState, request.URL);
    }

    /// <summary>Sends a request at once and only once, with no limit of time.</summary>
    public static void PostRequest(Request request, Action<Response>? callback)
    {
        Logger?.Invoke("RequestManager.PostRequest({0})", request.URL);
        Send(request, response =>
        {
            Logger?.Invoke("RequestManager.PostRequest complete({0})", request.URL);
            callback?.Invoke(response);
        });
    }

    /// <summary>Drops all requests. Their callers get no answer.</summary>
    public static void ClearRequestQueue()
    {
        _current?.Request.Abort();
        _current = null;
        _delayedRequests.Clear();
        _requests.Clear();
    }

    /// <summary>Clears the queue and makes it ready for another start of the program.</summary>
    public static void Reset()
    {
        ClearRequestQueue();
        (PauseRequestQueue, _initialized) = (false, false);
    }

    /// <summary>The server may have time for the request a moment later.</summary>
    public static bool IsRetryCode(int code) => code is 408 or >= 500 and <= 504;

    public static void PumpQueue()
    {
        if (IsWaitingForActiveConnection && Application.IsReachable)
        {
            // The request goes out again now, but the application only looks at the flag after this.
            IsWaitingForActiveConnection = !_hasSentAgain;
            _hasSentAgain = !_hasSentAgain;
        }

        while (_requests.TryPeek(out RequestCallback? first) && first.Request.Aborted)
        {
            _requests.Dequeue();
            if (first == _current) _current = null;
        }

        if (_current is not null && Now > _current.StartTime + RequestTimeoutDelay) _current.Request.Cancel();
        TakeDueRequests();
        if (_current is not null || IsWaitingForActiveConnection && !Application.IsReachable || IsDelayingRequestQueue) return;
        if (PauseRequestQueue || ResponseProvider is null || !_requests.TryPeek(out RequestCallback? next)) return;
        if (next.IsBlocking)
        {
            SendBlocking(next);
            return;
        }
        _requests.Dequeue();
        PostRequest(next.Request, next.Callback);
    }

    private static void SendBlocking(RequestCallback entry)
    {
        (_current, entry.StartTime) = (entry, Now);
        Logger?.Invoke("RequestManager.PumpQueue({0})", entry.Request.URL);
        Send(entry.Request, response => RequestComplete(entry, response));
    }

    /// <summary>
    /// Takes out all delayed requests that are due. The last one of the list fills the gap, so the walk goes from the end to the beginning.
    /// </summary>
    private static void TakeDueRequests()
    {
        for (int i = _delayedRequests.Count - 1; i >= 0; i--)
        {
            if (i >= _delayedRequests.Count || _delayedRequests[i] is var entry && !IsDue(entry)) continue;
            _delayedRequests[i] = _delayedRequests[^1];
            _delayedRequests.RemoveAt(_delayedRequests.Count - 1);
            if (!entry.IsBlocking && ResponseProvider is not null) PostRequest(entry.Request, entry.Callback);
            else _requests.Enqueue(entry);
        }
    }

    private static bool IsDue(RequestCallback entry) => entry.StartTime <= Now + Tolerance;

    /// <summary>A provider that fails before it has answered must not hold up the queue.</summary>
    private static void Send(Request request, Action<Response> answer)
    {
        bool isAnswered = false;
        try
        {
            ResponseProvider!.PostRequest(request, response =>
            {
                isAnswered = true;
                answer(response);
            });
        }
        catch (Exception error) when (!isAnswered)
        {
            answer(Response.Unsent(request, error.Message));
        }
    }

    private static void RequestComplete(RequestCallback entry, Response response)
    {
        // The queue was cleared, or the answer comes twice.
        if (entry != _current) return;
        _current = null;
        Request request = entry.Request;
        bool isLost = response.Error == Response.ErrorType.Connection
            || !Application.IsReachable && response is { Error: Response.ErrorType.Transport, ErrorCode: 0 };
        if (isLost && entry.ErrorCount >= MaxRetries)
        {
            entry.ErrorCount = 0;
            // The player is only told of the connection. It can be the address that is wrong.
            Log.Warning($"{request.URL} doesn't answer: {response.ErrorMessage}");
            (IsWaitingForActiveConnection, _hasSentAgain) = (true, false);
            request.NotifyRetry();
        }
        else if (isLost)
        {
            Retry();
            Logger?.Invoke("RequestManager is waiting for a connection. The current request will be retried.");
        }
        else if (response.Error == Response.ErrorType.Transport && IsRetryCode(response.ErrorCode) && entry.ErrorCount < MaxRetries)
        {
            Retry();
            Logger?.Invoke("{0}.{1}({2}) -- Retry Queued in {3}s\n{4}",
                nameof(RequestManager), nameof(RequestComplete), request.URL, RetryDelays[entry.ErrorCount], response.ErrorMessage);
        }
        else
        {
            Logger?.Invoke("RequestManager.RequestComplete({0})", request.URL);
            _requests.Dequeue();
            Answer(entry, response);
        }

        void Retry()
        {
            entry.StartTime = Now + RetryDelays[++entry.ErrorCount];
            request.NotifyRetry();
        }
    }

    private static void Answer(RequestCallback entry, Response response)
    {
        try
        {
            entry.Callback?.Invoke(response);
        }
        catch (Exception error)
        {
            if (ResponseExceptionHandler is { } handler) handler(response, error);
            else Log.Exception(error);
        }
    }

    private static void Forget()
    {
        Reset();
        (ResponseProvider, ResponseExceptionHandler, Logger, IsWaitingForActiveConnection) = (null, null, null, false);
    }

    private sealed class RequestCallback(Request request, Action<Response>? callback, bool isBlocking)
    {
        public Request Request => request;

        public Action<Response>? Callback => callback;

        public bool IsBlocking => isBlocking;

        public int ErrorCount { get; set; }

        /// <summary>When it was sent, or the earliest time for that.</summary>
        public double StartTime { get; set; }
    }

    private sealed class PumpPlugin : ICVPerFrameUpdatePlugin
    {
        public void Initialize(BuildConfig? config)
        {
        }

        public void OnUpdate() => PumpQueue();
    }
}
