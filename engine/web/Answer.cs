using System;
using System.Collections.Frozen;
using System.Collections.Generic;
using System.IO;
using System.Threading;

namespace Stage.Web;

/// <summary>The answer as far as it has come: written by the transfer, read by the main thread.</summary>
/// <param name="take">Gets the body of a good answer in place of this.</param>
internal sealed class Answer(Action<ReadOnlySpan<byte>>? take = null)
{
    private readonly Lock _lock = new();
    private readonly MemoryStream _body = new();
    private long? _expected;

    public int StatusCode { get; private set; }

    public IReadOnlyDictionary<string, string> Headers { get; private set; } = FrozenDictionary<string, string>.Empty;

    public long Length
    {
        get
        {
            lock (_lock) return _body.Length;
        }
    }

    public float Progress => _expected > 0 ? Math.Min(1, (float)Length / _expected.Value) : 0;

    public byte[] CopyBody()
    {
        lock (_lock) return _body.ToArray();
    }

    public void Begin(int statusCode, IEnumerable<(string Name, string Value)> headers, long? length)
    {
        Headers = headers.ToFrozenDictionary(header => header.Name, header => header.Value, StringComparer.OrdinalIgnoreCase);
        (_expected, StatusCode) = (length, statusCode);
    }

    public void Add(ReadOnlySpan<byte> part)
    {
        if (take is not null && StatusCode is >= 200 and < 300)
        {
            take(part);
            return;
        }

        lock (_lock) _body.Write(part);
    }
}
