/*
 * Stands in for the server in shell tests: PostRequest records the request and calls back with a
 * prepared answer before it returns. Tests set Answers and headers beforehand, then look at
 * Requests or Asked.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Server;

namespace Lyrra.Tests.Shell;

/// <summary>Answers at once, and remembers what it was asked.</summary>
internal sealed class CannedServer : IServerResponseProvider
{
    private readonly Dictionary<string, string> _headers = new() { ["STATUS"] = "HTTP/1.1 200 OK" };

    /// <summary>The answer that a login needs.</summary>
    public static Dictionary<string, object?> Session => new()
    {
        ["now_ticks"] = new DateTime(2030, 1, 1).Ticks, ["session_token"] = "token", ["sid"] = "sid", ["cvid"] = 7L,
        ["asset_url_base"] = "http://a", ["protodata_url_base"] = "http://data", ["protodata_version"] = "v1",
    };

    /// <summary>By endpoint: a dictionary, or a text for the transport's error.</summary>
    public Dictionary<string, object> Answers { get; } = new() { ["/game/create_session"] = Session };

    public List<Request> Requests { get; } = [];

    /// <summary>
    /// The endpoints in the order they were asked, with a space between them, for comparison with
    /// one text.
    /// </summary>
    public string Asked => string.Join(' ', Requests.Select(static request => request.Endpoint));

    /// <summary>
    /// Adds or replaces a header for later answers and returns the server, so that calls can be
    /// chained.
    /// </summary>
    public CannedServer With(string header, string value)
    {
        _headers[header] = value;
        return this;
    }

    public void PostRequest(Request request, Action<Response>? callback)
    {
        request.NotifyStart();
        // Recorded before the callback runs, so a request sent from within it comes later in the
        // list.
        Requests.Add(request);
        request.NotifyComplete();
        // An endpoint without an answer gets an empty dictionary, which counts as success.
        object answer = Answers.GetValueOrDefault(request.Endpoint, new Dictionary<string, object?>());
        callback?.Invoke(answer is string error ? new Response(request, null, _headers, error) : new Response(request, Json.Write(answer), _headers, null));
    }
}
