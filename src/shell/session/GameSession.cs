using System;
using System.Collections.Generic;
using CV.Config;
using CV.Core;
using CV.Ivra;
using CV.Server;

namespace CV.Praxel;

/// <summary>Whether the player was told of a failed request.</summary>
public delegate bool SessionRequestErrorHandler(string? message_);

/// <summary>
/// The session with the game's server: it knows who plays, sends requests with that, and hands on what the server answers. There is one for
/// each login.
/// </summary>
public partial class GameSession : IRequestFactory, IUserRequestProcessor, ITextModerator, ValueCollection.ISharedValuesRegistry
{
    /// <summary>Given by the application's root.</summary>
    public static PraxelBuildConfig CurrentConfig { get; set; } = new();

    /// <summary>There is no way to play without the server.</summary>
    public static bool RunOffline => false;

    /// <summary>Bound to a preference, as the next one.</summary>
    public static bool DisableSavingPlayerData
    {
        get => throw new NotImplementedException("GameSession.DisableSavingPlayerData is missing");
        set => throw new NotImplementedException("GameSession.DisableSavingPlayerData is missing");
    }

    public static bool ClearServerVersionOnSessionStart
    {
        get => throw new NotImplementedException("GameSession.ClearServerVersionOnSessionStart is missing");
        set => throw new NotImplementedException("GameSession.ClearServerVersionOnSessionStart is missing");
    }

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

    public string? LastServerVersion { get; protected set; }

    public string? SessionToken { get; protected set; }

    public string? SessionID { get; protected set; }

    /// <summary>The server wants the program to log in again.</summary>
    public bool IsNewSessionRequested { get; protected set; }

    /// <summary>Whether the player's commands have to wait.</summary>
    public bool RequiresSync => false;

    public void UpdateAccessToken(string? token_) => AccessToken = token_;

    /// <summary>The server's time, in UTC.</summary>
    public DateTime Now() => throw new NotImplementedException("GameSession.Now is missing");

    /// <summary>The device's time when the session began.</summary>
    public DateTime GetLocalSessionStartTime() => throw new NotImplementedException("GameSession.GetLocalSessionStartTime is missing");

    public virtual Request CreateRequest(
        string? host, string endpoint, Dictionary<string, string>? headers = null, Dictionary<string, string>? fields = null,
        object? body = null, Request.Verb method = Request.Verb.Auto) => throw new NotImplementedException("GameSession.CreateRequest is missing");

    public bool Serves(Uri address) => throw new NotImplementedException("GameSession.Serves is missing");

    public virtual void ProcessUserRequest(UserRequestType type_, Request request_, Action<Response?>? callback_) =>
        throw new NotImplementedException("GameSession.ProcessUserRequest is missing");

    /// <summary>Accepts every text.</summary>
    public virtual void ModerateText(string? text_, Action<bool>? callback_) => callback_?.Invoke(true);

    public void RegisterSharedValues(int key_, ValueCollection values_) =>
        throw new NotImplementedException("GameSession.RegisterSharedValues is missing");

    /// <summary>Sends it at once.</summary>
    public void SendSessionRequest(Request request_, Action<Response>? callback_) =>
        throw new NotImplementedException("GameSession.SendSessionRequest is missing");

    /// <summary>Sends it after those that wait already.</summary>
    public void QueueSessionRequest(Request request_, Action<Response>? callback_) =>
        throw new NotImplementedException("GameSession.QueueSessionRequest is missing");

    /// <summary>Gets what the server says under a key, now and later.</summary>
    public void RegisterResponseInspector(string key_, Action<object?> handler_) =>
        throw new NotImplementedException("GameSession.RegisterResponseInspector is missing");

    public void UnregisterResponseInspector(string key_, Action<object?> handler_) =>
        throw new NotImplementedException("GameSession.UnregisterResponseInspector is missing");

    /// <summary>False where the same error was reported last.</summary>
    /// <param name="visible_">Whether the player has seen it.</param>
    public bool SendClientException(string code_, string exception_, bool visible_) =>
        throw new NotImplementedException("GameSession.SendClientException is missing");

    public void UploadTimerMetrics(bool force_ = false) => throw new NotImplementedException("GameSession.UploadTimerMetrics is missing");

    /// <summary>Adds who the player is.</summary>
    protected virtual void OnRequestCreated(Request? request_) => throw new NotImplementedException("GameSession.OnRequestCreated is missing");

    protected virtual void OnRequestComplete(Response response_, Action<Response>? callback_) =>
        throw new NotImplementedException("GameSession.OnRequestComplete is missing");
}
