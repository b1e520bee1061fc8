using System;
using System.Collections.Generic;
using CV.Config;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Server;
using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <summary>Whether the player was told of a failed request.</summary>
public delegate bool SessionRequestErrorHandler(string? message);

/// <summary>
/// The session with the game's server: it knows who plays, sends requests with that, and hands on what the server answers. There is one for
/// each login.
/// </summary>
public partial class GameSession : IRequestFactory, IUserRequestProcessor, ITextModerator, ValueCollection.ISharedValuesRegistry
{
    private const string ServerVersionKey = "DefaultAppServerVersion", LastExceptionKey = "CVLastExceptionHash";

    private readonly string _appUrl = CurrentConfig.appUrl ?? "";

    // The server's time counts from here, by the device's own clock: the player can't turn that back.
    private DateTime _serverSessionStart = DateTime.UtcNow;
    private TimeSpan _clientSessionStartTime;
    private DateTime _localSessionStartTime;
    private TimeSpan _previousSystemUptime;

    public GameSession()
    {
        if (ClearServerVersionOnSessionStart)
        {
            ClearServerVersionOnSessionStart = false;
            Preferences.Delete(ServerVersionKey);
        }

        LastServerVersion = Preferences.GetText(ServerVersionKey) is { Length: > 0 } version ? version : CurrentConfig.defaultServerVersion;
        _clientSessionStartTime = Uptime;
        RegisterResponseInspector("needs_session_update", value => IsNewSessionRequested |= value is true);
        RegisterResponseInspector("reset_server_version", static value => ClearServerVersionOnSessionStart |= value is true);
        RegisterResponseInspector("session_data", value => SetSessionData(value as Dictionary<string, object?>));
    }

    /// <summary>Given by the application's root.</summary>
    public static PraxelBuildConfig CurrentConfig { get; set; } = new();

    /// <summary>Always false: there is no way to play without the server.</summary>
    public static bool RunOffline => false;

    /// <summary>Bound to a preference, as the next one.</summary>
    public static bool DisableSavingPlayerData
    {
        get => Preferences.GetInt("DisableSavingPlayerData") != 0;
        set => Preferences.SetInt("DisableSavingPlayerData", value ? 1 : 0);
    }

    public static bool ClearServerVersionOnSessionStart
    {
        get => Preferences.GetInt("ResetServerVersion") != 0;
        set => Preferences.SetInt("ResetServerVersion", value ? 1 : 0);
    }

    /// <summary>Records nothing until the server asks for it.</summary>
    public TimedMetricTracker TimedMetrics { get; } = new();

    public string? ServerVersion { get; protected set; }

    /// <summary>The code of the player's language.</summary>
    public string? CurrentLanguage { get; set; }

    /// <summary>Of the content that is played.</summary>
    public string? ProtoDataVersion { get; protected set; }

    // Where the server keeps content.
    public string? ProtoDataURLBase { get; protected set; }
    public string? LocalizationURLBase { get; protected set; }
    public string? AssetURLBase { get; protected set; }

    /// <summary>The ids of texts that the player has to read first.</summary>
    public string? SessionWarningTitle { get; protected set; }

    public string? SessionWarningMessage { get; protected set; }

    public bool EnableSessionWarningContinue { get; protected set; }

    /// <summary>Says to the server who the player is.</summary>
    public string? AccessToken { get; protected set; }

    /// <summary>Asked first when a request has failed. If it tells the player, the caller hears nothing.</summary>
    public SessionRequestErrorHandler? OnSessionRequestError { get; set; }

    /// <summary>The player's number.</summary>
    public long CVID { get; protected set; }

    /// <summary>Sent back to the server, so that it can tell whether the program fits it.</summary>
    public string? LastServerVersion { get; protected set; }

    public string? SessionToken { get; protected set; }

    public string? SessionID { get; protected set; }

    /// <summary>The server wants the program to log in again.</summary>
    public bool IsNewSessionRequested { get; protected set; }

    /// <summary>Whether the player's commands have to wait.</summary>
    public bool RequiresSync => __syncObject is not null;

    /// <summary>The object that holds the player's commands back, as long as it is set.</summary>
    public object? __syncObject
    {
        get;
        set => field = value is null || field is null
            ? value
            : throw new InvalidOperationException($"Stomping __syncObject  {field} -> {value}");
    }

    private static TimeSpan Uptime => TimeSpan.FromMicroseconds(CVNativeAppUtility.GetSystemUptime());

    public void UpdateAccessToken(string? token) => AccessToken = token;

    /// <summary>The server's time, in UTC.</summary>
    public DateTime Now()
    {
        TimeSpan uptime = Uptime;
        if (uptime < _previousSystemUptime)
        {
            (double before, double now) = (_previousSystemUptime.TotalMicroseconds, uptime.TotalMicroseconds);
            Log.Exception(new ArgumentOutOfRangeException(null, $"System uptime has decreased from {before} us to {now} us! ({now - before})"));
            uptime = _previousSystemUptime;
        }

        _previousSystemUptime = uptime;
        return _serverSessionStart + uptime - _clientSessionStartTime;
    }

    /// <summary>The device's time when the server told its own.</summary>
    public DateTime GetLocalSessionStartTime() => _localSessionStartTime;

    public virtual Request CreateRequest(
        string? host, string endpoint, Dictionary<string, string>? headers = null, Dictionary<string, string>? fields = null,
        object? body = null, Request.Verb method = Request.Verb.Auto)
    {
        var request = new Request(host ?? _appUrl, endpoint, method);
        OnRequestCreated(request);
        foreach ((string name, string value) in headers ?? []) request.AddHeader(name, value);
        foreach ((string name, string value) in fields ?? []) request.AddField(name, value);
        if (body is not null) request.SetJsonBody(body);
        return request;
    }

    public virtual bool Serves(Uri address) => IsSameServer(_appUrl, address);

    public virtual Uri? Origin => ServerOf(_appUrl);

    public virtual void ProcessUserRequest(UserRequestType type, Request request, Action<Response?>? callback)
    {
        if (type == UserRequestType.Send) SendSessionRequest(request, callback);
        else if (type == UserRequestType.Queue) QueueSessionRequest(request, callback);
    }

    /// <summary>Accepts every text.</summary>
    public virtual void ModerateText(string? text, Action<bool>? callback) => callback?.Invoke(true);

    /// <summary>Sends it at once.</summary>
    public void SendSessionRequest(Request request, Action<Response>? callback) =>
        RequestManager.StartRequest(request, response => OnRequestComplete(response, callback));

    /// <summary>Sends a request after those that wait already.</summary>
    public void QueueSessionRequest(Request request, Action<Response>? callback) =>
        RequestManager.QueueRequest(request, response => OnRequestComplete(response, callback));

    /// <summary>False where the same error was reported last.</summary>
    /// <param name="visible">Whether the player has seen it.</param>
    public bool SendClientException(string code, string exception, bool visible)
    {
        int hash = exception.GetReportHashCode();
        bool isRepeated = Preferences.Has(LastExceptionKey) && Preferences.GetInt(LastExceptionKey) == hash;
        if (string.IsNullOrEmpty(SessionID) || isRepeated) return false;
        Preferences.SetInt(LastExceptionKey, hash);
        Request request = CreateRequest(null, "/game/client_exception");
        AddDeviceInfo(request);
        request.AddField("exception", exception);
        request.AddField("cor", code);
        request.AddField("shown", visible ? "true" : "false");
        request.AddField("editor", "false");
        request.AddField("mono_heap_used", CVNativeAppUtility.GetMonoHeapUsedSize().ToString());
        request.AddField("mono_heap_reserved", CVNativeAppUtility.GetMonoHeapReservedSize().ToString());
        RequestManager.StartRequest(request, static response =>
        {
            if (response.IsError) Log.Warning(new Error(response, nameof(SendClientException)).ToString());
        });
        return true;
    }

    public void AddDeviceInfo(Request request)
    {
        request.AddField("device_id", Machine.Id);
        request.AddField("device_model", Machine.Model);
        request.AddField("device_os", Machine.OperatingSystem);
    }

    /// <summary>Hands on the metrics when it is time for that.</summary>
    /// <param name="force">Now, in any case.</param>
    public void UploadTimerMetrics(bool force = false)
    {
        if (TimedMetrics.LogLevel == LogLevels.None) return;
        DateTime now = DateTime.UtcNow;
        if (!force && now <= TimedMetrics.ClientMetricsNextUploadTime) return;
        TimedMetrics.ClientMetricsNextUploadTime = now + TimedMetrics.ClientMetricsUploadInterval;
        TimedMetrics.PerformActionOnMetrics(PublishTimedMetricTelemetry, resetMetricsAfterAction: true);
    }

    /// <summary>Does nothing yet.</summary>
    public void PublishTimedMetricTelemetry(TimedMetric metric)
    {
    }

    protected static bool IsSameServer(string? server, Uri address) =>
        ServerOf(server) is { } own && (own.Scheme, own.IdnHost, own.Port) == (address.Scheme, address.IdnHost, address.Port);

    /// <summary>Null for what isn't on the net.</summary>
    protected static Uri? ServerOf(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out Uri? server) && server.Scheme is "http" or "https" ? server : null;

    /// <summary>Adds who the player is.</summary>
    protected virtual void OnRequestCreated(Request? request)
    {
        if (request is null) return;
        request.AddField("access_token", AccessToken);
        request.AddField("session_token", SessionToken);
        request.AddField("bundle_id", CurrentConfig.bundleIdentifier);
        request.AddField("version", CurrentConfig.bundleVersion);
        request.AddField("platform", "google");
        request.AddHeader("cv-client", $"{CurrentConfig.assetPlatform}-{CurrentConfig.bundleVersion}");
        if (!string.IsNullOrEmpty(LastServerVersion)) request.AddHeader("cv-version", LastServerVersion);
    }
}
