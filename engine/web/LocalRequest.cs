using System;
using System.Collections.Generic;
using System.Globalization;
using System.Net.Sockets;
using System.Text;

namespace Stage.Web;

/// <summary>A request that <see cref="LocalServer"/> got.</summary>
public sealed class LocalRequest
{
    private const int LongestHead = 16 * 1024;
    private const int LongestBody = 64 * 1024;

    private readonly Socket _connection;
    private readonly Dictionary<string, string> _headers = new(StringComparer.OrdinalIgnoreCase);

    private LocalRequest(Socket connection, string head)
    {
        _connection = connection;
        Head = head;
        string[] lines = head.Split("\r\n");
        if (lines[0].Split(' ') is not [var method, var target, ['H', 'T', 'T', 'P', '/', '1', '.', ..]]) throw new FormatException(lines[0]);
        int query = target.IndexOf('?');
        (Method, Path, Query) = (method, query < 0 ? target : target[..query], query < 0 ? "" : target[(query + 1)..]);
        foreach (string line in lines.AsSpan(1))
        {
            int colon = line.IndexOf(':');
            if (colon < 1) throw new FormatException(line);
            string name = line[..colon], value = line[(colon + 1)..].Trim();
            // Two hosts or two lengths are none.
            _headers[name] = _headers.TryGetValue(name, out string? first) ? $"{first}, {value}" : value;
        }
    }

    public string Method { get; }

    /// <summary>As it came, with its escapes.</summary>
    public string Path { get; }

    /// <summary>The part of the address behind the question mark, as it came.</summary>
    public string Query { get; }

    /// <summary>All that came before the body, without the empty line.</summary>
    public string Head { get; }

    public byte[] Body { get; private set; } = [];

    public string? Header(string name) => _headers.GetValueOrDefault(name);

    /// <summary>Sends bytes of the answer, which begins with its head.</summary>
    public void Send(ReadOnlySpan<byte> bytes)
    {
        while (!bytes.IsEmpty) bytes = bytes[_connection.Send(bytes)..];
    }

    /// <summary>Null for what is too long, or ends early.</summary>
    internal static LocalRequest? Read(Socket connection)
    {
        byte[] buffer = new byte[LongestHead];
        int length = 0, end;
        while ((end = buffer.AsSpan(0, length).IndexOf("\r\n\r\n"u8)) < 0)
        {
            int read = length < buffer.Length ? connection.Receive(buffer.AsSpan(length)) : 0;
            if (read == 0) return null;
            length += read;
        }

        var request = new LocalRequest(connection, Encoding.UTF8.GetString(buffer, 0, end));
        int bodyLength = request.Header("Content-Length") is { } text ? int.Parse(text, NumberStyles.None, CultureInfo.InvariantCulture) : 0;
        if (bodyLength > LongestBody) return null;
        byte[] body = new byte[bodyLength];
        int filled = Math.Min(length - end - 4, bodyLength);
        buffer.AsSpan(end + 4, filled).CopyTo(body);
        while (filled < bodyLength)
        {
            int read = connection.Receive(body.AsSpan(filled));
            if (read == 0) return null;
            filled += read;
        }

        request.Body = body;
        return request;
    }
}
