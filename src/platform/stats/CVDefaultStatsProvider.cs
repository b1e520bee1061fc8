using System;
using System.Collections;
using System.Collections.Generic;
using System.Threading;
using CV.Config;
using CV.Engine;
using CV.Server;
using Stage;

namespace CV.Stats;

/// <summary>
/// Sends events to the server of the statistics, in batches and a few batches at a time. A failed one isn't sent again. Used on the main
/// thread, but for <see cref="LogEvent"/>.
/// </summary>
public class CVDefaultStatsProvider : ICVStatsProvider
{
    private readonly Lock _lock = new();
    private readonly Queue<AugmentedStatEvent> _queue = [];
    private readonly List<PendingStatUpload> _uploads = [];
    private readonly List<AugmentedStatEvent> _batch = [];
    private readonly StatsBody _body = new();
    private readonly Action _pump;

    private Func<DateTime>? _getTime;
    private string? _server;
    private int _maxConnections, _maxQueuedStats, _threshold, _timeoutMs;
    private bool _paused, _destroyed, _enableDebugLogging;
    private StatsSession? _currentSession, _authorizedSession;
    private Routine? _forcedUpload;

    public CVDefaultStatsProvider() => _pump = PumpQueue;

    public Func<DateTime>? GetTime { set => _getTime = value; }

    public bool Ready => _currentSession is { State: SessionState.Started or SessionState.Failed };

    public string? CurrentSessionID => _currentSession?.Sid;

    public void Initialize(Dictionary<string, object?>? config)
    {
        var settings = new BuildConfig(config);
        _server = settings.GetValue<string>("serverUrl", null);
        _maxConnections = settings.GetValue("maxConnections", 4);
        _maxQueuedStats = settings.GetValue("maxQueuedStats", 100);
        _threshold = Math.Min(settings.GetValue("batchSubmitThreshold", 1), _maxQueuedStats);
        _timeoutMs = settings.GetValue("batchSubmitTimeoutMs", 10_000);
        _enableDebugLogging = settings.GetValue("debug", false);
    }

    /// <summary>Without a server there is no session, and events go nowhere.</summary>
    public void StartSession()
    {
        if (_currentSession is not null) throw new InvalidOperationException("Stat session is already started");
        if (string.IsNullOrEmpty(_server)) return;
        var session = new StatsSession(_server);
        session.SessionAuthorized += Authorize;
        lock (_lock) _currentSession = session;
        session.Start();
    }

    /// <summary>
    /// Stops the session and cuts off its uploads. Events that still wait go with the next session, under the id of their own.
    /// </summary>
    public void StopSession()
    {
        if (_currentSession is not { } session) return;
        lock (_lock) _currentSession = null;
        session.Stop();
        if (_authorizedSession != session) return;
        _authorizedSession = null;
        _uploads.Clear();
    }

    public void LogEvent(Dictionary<string, object?> evt)
    {
        long now = ((_getTime?.Invoke() ?? DateTime.UtcNow) - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;
        lock (_lock)
        {
            if (_currentSession is not { } session) return;
            int id = session.NextStatId++;
            if (_destroyed || _queue.Count >= _maxQueuedStats) return;
            _queue.Enqueue(new AugmentedStatEvent(id, now, session, evt));
        }

        CVEngineUtils.CallOnEngineThread(_pump);
    }

    public void Flush() => PumpQueue(1);

    public void Pause()
    {
        Flush();
        _paused = true;
    }

    public void Resume()
    {
        _paused = false;
        PumpQueue();
    }

    public void Cleanup()
    {
        lock (_lock)
        {
            _destroyed = true;
            _queue.Clear();
        }

        if (_forcedUpload is not null) CVEngineUtils.StopCoroutine(_forcedUpload);
        _forcedUpload = null;
        foreach (PendingStatUpload upload in _uploads) upload.UploadTask?.Abort();
        _uploads.Clear();
    }

    private void PumpQueue() => PumpQueue(_threshold);

    /// <param name="threshold">How many events are worth a batch.</param>
    private void PumpQueue(int threshold)
    {
        while (_authorizedSession is { } session && _uploads.Count < _maxConnections)
        {
            if (!TakeBatch(threshold))
            {
                if (!_paused && !_destroyed) _forcedUpload ??= CVEngineUtils.StartCoroutine(UploadFromTimeToTime());
                return;
            }

            if (_batch.Count == 0) return;
            BeginUpload(session);
        }
    }

    /// <summary>False while there isn't enough to send, or nothing may be sent.</summary>
    private bool TakeBatch(int threshold)
    {
        _batch.Clear();
        lock (_lock)
        {
            if (_paused || _destroyed || _queue.Count < threshold) return false;
            for (int left = _queue.Count; left > 0; left--)
            {
                AugmentedStatEvent stat = _queue.Dequeue();
                if (stat.Session.State == SessionState.Started) _batch.Add(stat);
                else if (stat.Session.State != SessionState.Failed) _queue.Enqueue(stat);
            }
        }

        return true;
    }

    private void BeginUpload(StatsSession session)
    {
        var upload = new PendingStatUpload(_enableDebugLogging ? [.. _batch] : []);
        try
        {
            if (_body.Write(_batch, session, Report) is not { } body) return;
            _uploads.Add(upload);
            upload.UploadTask = session.Upload(body, error => EndUpload(upload, error));
        }
        catch (Exception error)
        {
            Report(error);
            _uploads.Remove(upload);
        }
    }

    private void EndUpload(PendingStatUpload upload, Exception? error)
    {
        _uploads.Remove(upload);
        foreach (AugmentedStatEvent stat in upload.Events) Console.WriteLine($"CVStat upload {(error is null ? "succeeded" : "failed")} for '{stat}'");
        if (error is not null) Report(error);
        PumpQueue();
    }

    private void Report(Exception error)
    {
        if (_enableDebugLogging) Console.WriteLine(error);
    }

    /// <summary>The first session that the server takes vouches for all events, until it stops.</summary>
    private void Authorize(StatsSession session)
    {
        _authorizedSession ??= session;
        PumpQueue();
    }

    /// <summary>Uploads a few events from time to time, which would else wait for ever for more of them.</summary>
    private IEnumerator UploadFromTimeToTime()
    {
        while (true)
        {
            yield return new WaitForUnscaledSeconds(_timeoutMs / 1000f);
            PumpQueue(1);
        }
    }

    /// <param name="events">The events in this upload.</param>
    private sealed class PendingStatUpload(AugmentedStatEvent[] events)
    {
        public AugmentedStatEvent[] Events { get; } = events;

        public ICVHttpTask? UploadTask { get; set; }
    }
}
