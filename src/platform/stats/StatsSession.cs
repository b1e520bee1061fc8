using System;
using System.Collections.Generic;
using System.Text.Json;
using CV.Core;
using CV.Server;

namespace CV.Stats;

/// <summary>A row of numbered events, under an id that the server gives.</summary>
internal sealed class StatsSession(string server)
{
    private readonly ICVHttpClient _client = CVNetworking.CreateHttpClient();

    /// <summary>The server takes events now.</summary>
    public event Action<StatsSession>? SessionAuthorized;

    public SessionState State { get; private set; }

    public string? Sid { get; private set; }

    /// <summary>A secret.</summary>
    public string? Token { get; private set; }

    /// <summary>The number of the next event.</summary>
    public int NextStatId { get; set; }

    public void Start()
    {
        State = SessionState.Starting;
        _client.StartRequest(new CVHttpRequest { Url = $"{server}/auth/create_session", Method = "POST" }, (_, response) => Take(response));
    }

    /// <summary>Transfers end without a word. Events that have no id by now never get one.</summary>
    public void Stop()
    {
        if (State != SessionState.Started) State = SessionState.Failed;
        _client.CancelAllTasks();
    }

    public ICVHttpTask Upload(string body, Action<Exception?> callback) => _client.StartRequest(
        new CVHttpRequest { Url = $"{server}/stat", Method = "POST", Content = body, Headers = { ["Content-Type"] = "application/json" } },
        (_, response) => callback(response.Error));

    private void Take(CVHttpResponse response)
    {
        if (Read(response) is { } problem)
        {
            State = SessionState.Failed;
            Console.WriteLine($"CVStats could not create a new session{problem}");
            return;
        }

        State = SessionState.Started;
        SessionAuthorized?.Invoke(this);
    }

    /// <returns>The fault in the answer; null if it has none.</returns>
    private string? Read(CVHttpResponse response)
    {
        if (response.Error is { } error) return $"\n{error}";
        try
        {
            var data = Json.Read(response.Content) as Dictionary<string, object?>;
            (Sid, Token) = (data.GetOrDefault("sid") as string, data.GetOrDefault("token") as string);
            return string.IsNullOrEmpty(Sid) || string.IsNullOrEmpty(Token) ? " because the server did not return valid session data" : null;
        }
        catch (JsonException)
        {
            return " because the server did not return session data";
        }
    }
}

internal enum SessionState
{
    Created,
    Starting,
    Started,
    Failed,
}

/// <param name="StatId">The event's number in the session.</param>
/// <param name="Timestamp">In milliseconds since 1970, in UTC.</param>
/// <param name="Session">The one that it happened in.</param>
/// <param name="Evt">The caller's own dictionary.</param>
internal readonly record struct AugmentedStatEvent(long StatId, long Timestamp, StatsSession Session, Dictionary<string, object?> Evt)
{
    public override string ToString() => $"{Session.Sid} {StatId}";
}
