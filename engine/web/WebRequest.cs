using System;
using System.Collections.Generic;
using System.IO;
using System.Threading.Tasks;
using Stage.Device;

namespace Stage.Web;

/// <summary>
/// Fetches or sends something over http and https, or reads a local file (<c>file:</c>) or an entry of a zip file
/// (<c>jar:file:…!/entry</c>). Used on the main thread; how it ends is told there. No failure throws.
/// </summary>
public sealed class WebRequest(string url, string method = "GET") : Operation, IDisposable
{
    private readonly Dictionary<string, string> _headers = new(StringComparer.OrdinalIgnoreCase)
    {
        // A compressed answer couldn't be resumed in its middle.
        ["Accept-Encoding"] = "identity",
    };

    private Answer _answer = new();
    private Transfer? _transfer;
    private byte[]? _bytes;

    public string Url { get; } = url;

    public string Method { get; } = method;

    public byte[]? Body { get; set; }

    /// <summary>The longest silence of the other side, in real time.</summary>
    public TimeSpan TimeOut { get; set; } = TimeSpan.FromSeconds(100);

    /// <summary>
    /// Where the one who asks comes from, if not from this program. Who comes from the internet reaches nothing on this machine or in the
    /// networks around it.
    /// </summary>
    public Uri? Origin { get; set; }

    /// <summary>0 until an answer begins.</summary>
    public int StatusCode => _answer.StatusCode;

    /// <summary>Empty until an answer begins. Names are found in any case.</summary>
    public IReadOnlyDictionary<string, string> AnswerHeaders => _answer.Headers;

    public long ReceivedBytes => _answer.Length;

    /// <summary>The answer's body as far as it has come; while the request runs, a copy of that.</summary>
    public byte[] Bytes => _bytes ?? _answer.CopyBody();

    /// <summary><see cref="Bytes"/> as UTF-8.</summary>
    public string Text => new StreamReader(new MemoryStream(Bytes)).ReadToEnd();

    public override object UntypedResult => Bytes;

    public override float Progress => IsDone ? 1 : _answer.Progress;

    public WebFailure Failure => (Error as WebRequestException)?.Failure ?? WebFailure.None;

    /// <summary>Null after a success.</summary>
    public string? ErrorText => Error?.Message;

    /// <summary>The header of that name that will be sent, if any.</summary>
    public string? GetHeader(string name) => _headers.GetValueOrDefault(name);

    public void SetHeader(string name, string value) => _headers[name] = value;

    public WebRequest Send()
    {
        if (_transfer is not null) throw new InvalidOperationException("A request is sent only once.");
        _transfer = NewTransfer(_answer);
        Engine engine = Engine.Current;
        Task.Run(async () =>
        {
            WebRequestException? error = await _transfer.Run();
            engine.PostCompletion(() =>
            {
                _bytes = _answer.CopyBody();
                End(error);
            });
        });
        return this;
    }

    /// <summary>Ends the request early. What has come of the answer stays.</summary>
    public void Abort() => _transfer?.Abort();

    public void Dispose() => Release();

    /// <summary>
    /// For large files: sends the request in any thread, and hands on what comes, part by part. Gives what went wrong, if anything.
    /// </summary>
    internal Task<WebRequestException?> Fetch(Action<ReadOnlySpan<byte>> take) => (_transfer = NewTransfer(_answer = new Answer(take))).Run();

    protected override void OnRelease() => Abort();

    private Transfer NewTransfer(Answer answer) =>
        new(Url, Method, Body, new(_headers, _headers.Comparer), TimeOut, !Application.IsReachable, Origin, answer);
}

/// <summary>Why a request failed. The message is one of a fixed set of texts, or begins with the status code of the answer.</summary>
public sealed class WebRequestException(WebFailure failure, string message, Exception? cause = null) : Exception(message, cause)
{
    public WebFailure Failure { get; } = failure;

    /// <summary>The server says that there is nothing at the address, or that it has gone.</summary>
    public bool IsMissing { get; init; }
}

/// <summary>How far a request came that didn't succeed.</summary>
public enum WebFailure
{
    None,
    /// <summary>The request can never be sent: the address or a header is wrong. Trying again doesn't help.</summary>
    NeverSent,
    /// <summary>No server answered: there are no headers.</summary>
    NoAnswer,
    /// <summary>An answer came, with headers and perhaps a body, but it says no.</summary>
    Refused,
    /// <summary>Headers and a part of the body came.</summary>
    BrokenOff,
    Aborted,
}
