using System;
using System.Collections.Concurrent;
using System.Linq;
using System.Net;
using System.Net.Sockets;
using System.Threading;

namespace Stage.Web;

/// <summary>
/// Takes requests from this machine, and from no other. Each connection has a thread of its own, brings one request and is closed after
/// the answer: the main thread and the thread pool may well be waiting for just that answer.
/// </summary>
public sealed class LocalServer : IDisposable
{
    private const int MillisecondsOfSilence = 10_000;
    private const int MostConnections = 250;
    private const long Asked = long.MaxValue;

    private readonly TcpListener _listener;
    private readonly Action<LocalRequest> _answer;

    /// <summary>With the number of each, in the order in which they came, until its request is there; then with <see cref="Asked"/>.</summary>
    private readonly ConcurrentDictionary<Socket, long> _connections = [];

    private volatile bool _isClosed;

    /// <param name="answer">Called in any thread, and several at a time. An error ends the connection.</param>
    /// <param name="port">Another free one is taken where this one isn't.</param>
    public LocalServer(Action<LocalRequest> answer, int port = 0)
    {
        _answer = answer;
        _listener = Listen(port);
        new Thread(Accept) { IsBackground = true, Name = nameof(LocalServer) }.Start();
    }

    /// <summary>Host and port, as requests name them.</summary>
    public string Host => _listener.LocalEndpoint.ToString()!;

    public string Address => $"http://{Host}";

    /// <summary>Ends the server and all open connections.</summary>
    public void Dispose()
    {
        _isClosed = true;
        _listener.Dispose();
        foreach (Socket connection in _connections.Keys) connection.Dispose();
    }

    private static TcpListener Listen(int port)
    {
        var listener = new TcpListener(IPAddress.Loopback, port);
        try
        {
            listener.Start();
            return listener;
        }
        catch (SocketException) when (port != 0)
        {
            listener.Dispose();
            return Listen(0);
        }
    }

    private void Accept()
    {
        long count = 0;
        while (!_isClosed)
        {
            try
            {
                Socket connection = _listener.AcceptSocket();
                long number = count++;
                _connections.TryAdd(connection, number);
                // Whoever only holds places must not keep the others out.
                if (_connections.Count > MostConnections) End(_connections.MinBy(static one => one.Value).Key);
                if (_isClosed) End(connection);
                else new Thread(() => Serve(connection, number)) { IsBackground = true, Name = nameof(LocalRequest) }.Start();
            }
            catch (Exception)
            {
                // The connection went before it was taken, or the machine has run out of something: there may be more when other
                // connections end.
                if (!_isClosed) Thread.Sleep(10);
            }
        }
    }

    private void Serve(Socket connection, long number)
    {
        try
        {
            (connection.ReceiveTimeout, connection.SendTimeout, connection.NoDelay) = (MillisecondsOfSilence, MillisecondsOfSilence, true);
            if (LocalRequest.Read(connection) is not { } request || !_connections.TryUpdate(connection, Asked, number)) return;
            _answer(request);
            connection.Shutdown(SocketShutdown.Send);
        }
        catch (Exception)
        {
            // No request can end more than its own connection.
        }
        finally
        {
            End(connection);
        }
    }

    private void End(Socket connection)
    {
        _connections.TryRemove(connection, out _);
        connection.Dispose();
    }
}
