using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Text.RegularExpressions;
using CV.Core;

namespace CV.Server;

/// <summary>The outcome of a request, with exactly one <see cref="ErrorType"/>.</summary>
public partial class Response
{
    private static readonly string[] _connectionErrors = ["resolve host", "connect to host", "hostname", "offline", "resolving"];

    public enum ErrorType
    {
        None,
        /// <summary>No answer came.</summary>
        Connection,
        /// <summary>No answer came in time.</summary>
        Cancelled,
        /// <summary>The answer is no, or came only in part.</summary>
        Transport,
        /// <summary>The server's answer has an "error".</summary>
        Server,
    }

    /// <param name="headers">Without any there was no answer.</param>
    /// <param name="error">The transport's words for what went wrong.</param>
    public Response(Request? request, string? text, IReadOnlyDictionary<string, string>? headers, string? error)
    {
        (Request, Text, ErrorMessage) = (request, text, error);
        Error = request is { Cancelled: true } ? ErrorType.Cancelled
            : headers is not { Count: > 0 } ? ErrorType.Connection
            : string.IsNullOrEmpty(error) ? ErrorType.None
            : _connectionErrors.Any(word => error.Contains(word, StringComparison.OrdinalIgnoreCase)) ? ErrorType.Connection
            : ErrorType.Transport;
        foreach ((string name, string value) in headers ?? new Dictionary<string, string>()) Headers[name.ToLowerInvariant()] = value;
        if (Error != ErrorType.None) ErrorCode = CodeOf(error);
        else if (!string.IsNullOrEmpty(text)) ReadData(text);
    }

    public ErrorType Error { get; private set; }

    public string? ErrorMessage { get; private set; }

    /// <summary>The HTTP status of a refusal, or 0.</summary>
    public int ErrorCode { get; }

    public Request? Request { get; }

    public string? Text { get; }

    /// <summary>The text read as JSON; null where it is none.</summary>
    public object? Data { get; private set; }

    public byte[]? Bytes { get; internal init; }

    public Dictionary<string, object?>? JSONObject => Data as Dictionary<string, object?>;

    /// <summary>The headers' names are in lower case.</summary>
    public Dictionary<string, string> Headers { get; } = [];

    public bool IsError => Error != ErrorType.None;

    public string? GetResponseHeader(string key, string? defaultValue) => Headers.GetValueOrDefault(key.ToLowerInvariant(), defaultValue!);

    public override string ToString() => IsError
        ? $"[Response]: {(Request is null ? "" : $"'{Request.URL}' ")} {Error} Error: {ErrorMessage}"
        : $"[Response]: {Text}";

    /// <summary>For a request that couldn't even be sent. To try again doesn't help, as it does after a lost connection.</summary>
    internal static Response Unsent(Request request, string? error)
    {
        var response = new Response(request, null, null, error);
        if (!request.Cancelled) response.Error = ErrorType.Transport;
        return response;
    }

    private static int CodeOf(string? error) =>
        StatusCode().Match(error ?? "") is { Success: true } code ? int.Parse(code.ValueSpan, CultureInfo.InvariantCulture) : 0;

    private void ReadData(string text)
    {
        try
        {
            Data = Json.Read(text);
        }
        catch (Exception)
        {
            // Not every answer is JSON.
            return;
        }

        if (JSONObject?.TryGetValue("error", out object? error) != true) return;
        ErrorMessage = error as string ?? Json.Write(error);
        Error = ErrorType.Server;
    }

    [GeneratedRegex("^[345][0-9][0-9]")]
    private static partial Regex StatusCode();
}
