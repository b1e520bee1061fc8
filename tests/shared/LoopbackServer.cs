using System;
using System.Collections.Concurrent;
using System.Text;
using System.Threading;
using Stage.Web;

namespace Stage.Tests;

/// <summary>Answers each request with exactly the bytes that a test wants, and closes the connection.</summary>
internal sealed class LoopbackServer : IDisposable
{
    private readonly LocalServer _server;
    private readonly ManualResetEventSlim _end = new();

    /// <param name="answer">From a request to the whole answer. At a <c>|</c> the server falls silent.</param>
    public LoopbackServer(Func<string, string> answer) : this(request => Encoding.UTF8.GetBytes(answer(request)), canFallSilent: true) { }

    /// <param name="answer">From a request to the whole answer.</param>
    public LoopbackServer(Func<string, byte[]> answer, bool canFallSilent = false) => _server = new LocalServer(request =>
    {
        string text = $"{request.Head}\r\n\r\n{Encoding.UTF8.GetString(request.Body)}";
        Requests.Enqueue(text);
        byte[] bytes = SayingThatItCloses(answer(text));
        int end = canFallSilent ? bytes.AsSpan().IndexOf((byte)'|') : -1;
        request.Send(end < 0 ? bytes : bytes.AsSpan(0, end));
        if (end >= 0) _end.Wait();
    });

    public string Address => _server.Address;

    /// <summary>Heads and bodies, as they came.</summary>
    public ConcurrentQueue<string> Requests { get; } = [];

    /// <summary>A whole answer.</summary>
    /// <param name="headers">Each ends with a line break.</param>
    public static byte[] Answer(ReadOnlySpan<byte> body, int status = 200, string headers = "") =>
        [.. Encoding.UTF8.GetBytes($"HTTP/1.1 {status} \r\n{headers}Content-Length: {body.Length}\r\n\r\n"), .. body];

    public void Dispose()
    {
        _server.Dispose();
        _end.Set();
    }

    /// <summary>Each connection is closed after its answer. Unless that is said, the next request may go out on one that is just ending.</summary>
    private static byte[] SayingThatItCloses(byte[] answer)
    {
        int headers = answer.AsSpan().IndexOf("\r\n"u8) + 2;
        return headers < 2 ? answer : [.. answer.AsSpan(0, headers), .. "Connection: close\r\n"u8, .. answer.AsSpan(headers)];
    }
}
