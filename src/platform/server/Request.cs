using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Server;

/// <summary>A call of the game server, and how far it has come.</summary>
public class Request(string host, string endpoint, Request.Verb verb = Request.Verb.Auto)
{
    public enum Verb
    {
        /// <summary>PUT with a body, POST with form fields, or else GET.</summary>
        Auto,
        GET,
        HEAD,
        POST,
        PUT,
        DELETE,
    }

    public enum State
    {
        Pending,
        Started,
        Completed,
        Cancelled,
        Aborted,
    }

    public State CurrentState { get; private set; }

    public string Host { get; } = host;

    public string Endpoint { get; } = endpoint;

    public string URL => Host + Endpoint;

    public Verb Method { get; set; } = verb;

    /// <summary>Holds the request back before it is queued.</summary>
    public TimeSpan Delay { get; set; }

    public bool IsLongPoll { get; set; }

    /// <inheritdoc cref="Stage.Web.WebRequest.Origin"/>
    public Uri? Origin { get; set; }

    /// <summary>Sent as the query of the address, with any verb.</summary>
    public Dictionary<string, string>? FormFields { get; private set; }

    public Dictionary<string, string>? Headers { get; private set; }

    public string? JsonBody { get; private set; }

    public bool Running => CurrentState == State.Started;

    /// <summary>Whether the request got no answer in time. Its caller hears of that.</summary>
    public bool Cancelled => CurrentState == State.Cancelled;

    /// <summary>Whether the caller no longer wants the answer.</summary>
    public bool Aborted => CurrentState == State.Aborted;

    /// <summary>A field without a name or value is left out.</summary>
    public void AddField(string key, string? value)
    {
        if (value is not null && !string.IsNullOrEmpty(key)) (FormFields ??= []).Add(key, value);
    }

    public void AddHeader(string key, string value) => (Headers ??= [])[key] = value;

    public void SetJsonBody(object? body)
    {
        AddHeader("Content-Type", "application/json");
        JsonBody = Json.Write(body);
    }

    public void NotifyStart()
    {
        if (Running) throw new InvalidOperationException($"Request ({URL}) is already running.");
        CurrentState = State.Started;
    }

    public void NotifyComplete()
    {
        if (Running) CurrentState = State.Completed;
    }

    public void Abort()
    {
        if (CurrentState != State.Completed) CurrentState = State.Aborted;
    }

    public void Cancel()
    {
        if (CurrentState != State.Completed) CurrentState = State.Cancelled;
    }

    /// <summary>Makes a completed request pending again: it will be sent once more, and can be given up until then.</summary>
    internal void NotifyRetry()
    {
        if (CurrentState == State.Completed) CurrentState = State.Pending;
    }
}

/// <summary>Makes the requests of scripts, with all that the server has to know of the player.</summary>
public interface IRequestFactory
{
    /// <param name="host">The session's server where there is none.</param>
    Request CreateRequest(
        string? host, string endpoint, Dictionary<string, string>? headers, Dictionary<string, string>? fields, object? body, Request.Verb verb);

    /// <summary>Whether the address is one of the session's own servers: only they may learn who the player is.</summary>
    bool Serves(Uri address);

    /// <summary>The server that stories come from; null where it is unknown.</summary>
    Uri? Origin => null;
}
