using System;
using System.Collections.Generic;
using System.Linq;
using System.Text.Json;
using System.Threading.Tasks;
using CV.Config;
using CV.Core;
using CV.Server;

namespace CV.Auth;

/// <summary>How the server of the accounts is asked, and how answers are read.</summary>
internal static class AccountServer
{
    /// <param name="config">Names the server and the program.</param>
    /// <param name="missing">The errors for a missing server address and for a missing program id.</param>
    /// <exception cref="InvalidOperationException">One of the two is missing.</exception>
    public static CVHttpRequest Ask(
        BuildConfig config, string command, (string Url, string Client) missing, params IEnumerable<KeyValuePair<string, string>> fields)
    {
        string? Setting(string key) => config.GetValue<string>(key, null);
        string Needed(string key, string problem) =>
            Setting(key) is { Length: > 0 } value ? value : throw new InvalidOperationException(problem);

        string address = Needed("serverUrl", missing.Url), client = Needed("client", missing.Client);
        // The server reads the first two as they are.
        IEnumerable<string> parts = [$"version={Setting("version")}", $"platform={Setting("platform")}",
            .. fields.Select(static field => $"{field.Key}={Uri.EscapeDataString(field.Value)}")];
        return new CVHttpRequest
        {
            Url = $"{address}/account/{command}", Method = "POST", Content = string.Join('&', parts), Headers = { ["cv-client"] = client },
        };
    }

    /// <param name="attempt">The attempt that this request belongs to.</param>
    /// <param name="client">Sends it.</param>
    /// <param name="makeRequest">May fail: that is an answer, too.</param>
    public static Task<(CVHttpResponse? Response, Exception? Error)> Send(Attempt attempt, ICVHttpClient client, Func<CVHttpRequest> makeRequest) =>
        attempt.Ask<CVHttpResponse>(answer => client.StartRequest(makeRequest(), (_, response) => answer(response, null)));

    /// <summary>An empty answer is none. A network that asks for a login of its own answers with a page: that is an error.</summary>
    public static (object? Value, Exception? Error) Read(CVHttpResponse response)
    {
        if (response.Error is { } error) return (null, error);
        try
        {
            return (string.IsNullOrWhiteSpace(response.Content) ? null : Json.Read(response.Content), null);
        }
        catch (JsonException problem)
        {
            return (null, new CVAuthServerConnectionException("The server's answer isn't JSON.", problem));
        }
    }
}
