using System;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;

namespace Stage.Tests;

/// <summary>Answers each request with exactly the bytes that a test wants, and closes the connection.</summary>
internal sealed class LoopbackServer : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly bool _canFallSilent;
    private readonly Func<string, byte[]> _answer;

    /// <summary>Held here, or the next garbage collection would close them.</summary>
    private readonly ConcurrentQueue<TcpClient> _silent = [];

    /// <param name="answer">From a request to the whole answer. At a <c>|</c> the server falls silent.</param>
    public LoopbackServer(Func<string, string> answer) : this(request => Encoding.UTF8.GetBytes(answer(request))) => _canFallSilent = true;

    /// <param name="answer">From a request to the whole answer.</param>
    public LoopbackServer(Func<string, byte[]> answer)
    {
        _answer = answer;
        _listener.Start();
        Accept().Forget();
    }

    public string Address => $"http://127.0.0.1:{((IPEndPoint)_listener.LocalEndpoint).Port}";

    /// <summary>Heads and bodies, as they came.</summary>
    public ConcurrentQueue<string> Requests { get; } = [];

    /// <summary>A whole answer.</summary>
    /// <param name="headers">Each ends with a line break.</param>
    public static byte[] Answer(ReadOnlySpan<byte> body, int status = 200, string headers = "") =>
        [.. Encoding.UTF8.GetBytes($"HTTP/1.1 {status} \r\n{headers}Content-Length: {body.Length}\r\n\r\n"), .. body];

    public void Dispose()
    {
        _listener.Dispose();
        foreach (TcpClient client in _silent) client.Dispose();
    }

    private async Task Accept()
    {
        while (true)
        {
            TcpClient client;
            try
            {
                client = await _listener.AcceptTcpClientAsync().ConfigureAwait(false);
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException)
            {
                return;
            }

            Serve(client).Forget();
        }
    }

    private async Task Serve(TcpClient client)
    {
        NetworkStream stream = client.GetStream();
        byte[] buffer = new byte[65536];
        int length = 0, read;
        do
        {
            read = await stream.ReadAsync(buffer.AsMemory(length)).ConfigureAwait(false);
            length += read;
        }
        while (read > 0 && !IsWhole(buffer.AsSpan(0, length)));
        string request = Encoding.UTF8.GetString(buffer, 0, length);
        Requests.Enqueue(request);
        byte[] answer = SayingThatItCloses(_answer(request));
        int end = _canFallSilent ? answer.AsSpan().IndexOf((byte)'|') : -1;
        await stream.WriteAsync(end < 0 ? answer : answer.AsMemory(0, end)).ConfigureAwait(false);
        if (end < 0) client.Close();
        else _silent.Enqueue(client);
    }

    /// <summary>Each connection is closed after its answer. Unless that is said, the next request may go out on one that is just ending.</summary>
    private static byte[] SayingThatItCloses(byte[] answer)
    {
        int headers = answer.AsSpan().IndexOf("\r\n"u8) + 2;
        return headers < 2 ? answer : [.. answer.AsSpan(0, headers), .. "Connection: close\r\n"u8, .. answer.AsSpan(headers)];
    }

    /// <summary>A body can come after its head. Closing the connection before that would take the answer away from the client.</summary>
    private static bool IsWhole(ReadOnlySpan<byte> request)
    {
        const string lengthName = "Content-Length: ";
        int end = request.IndexOf("\r\n\r\n"u8);
        if (end < 0) return false;
        string head = Encoding.UTF8.GetString(request[..end]);
        int start = head.IndexOf(lengthName, StringComparison.OrdinalIgnoreCase);
        int body = start < 0 ? 0 : int.Parse(head[(start + lengthName.Length)..].Split('\r')[0]);
        return request.Length >= end + 4 + body;
    }
}
