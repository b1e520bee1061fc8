using System;
using System.Buffers.Binary;
using System.IO;

namespace CV.Core;

/// <summary>
/// Little-endian bytes that are read up to an end, with the face of a stream for values that read themselves. A read of more
/// than there is fails before it takes any memory.
/// </summary>
internal sealed class ByteSource(byte[] bytes, int count) : Stream
{
    private int _index;
    private int _end = count;
    private long _claimed;

    public int Remaining => _end - _index;

    public override bool CanRead => true;

    public override bool CanSeek => true;

    public override bool CanWrite => false;

    public override long Length => _end;

    public override long Position { get => _index; set => _index = (int)Math.Clamp(value, 0, _end); }

    /// <summary>Goes to a part of the bytes and stays within it.</summary>
    public void Enter(Range part)
    {
        _index = part.Start.Value;
        _end = part.End.Value;
    }

    public ReadOnlySpan<byte> Take(int count)
    {
        if ((uint)count > (uint)Remaining)
            throw new EndOfStreamException($"The data ask for {count} bytes where {Remaining} are left.");
        _index += count;
        return bytes.AsSpan(_index - count, count);
    }

    /// <summary>
    /// Refuses a number of entries that can't be there, given the fewest bytes that each takes, and given what was claimed before.
    /// </summary>
    public int CheckCount(int count, int entrySize = 1)
    {
        if ((uint)count > (uint)(Remaining / entrySize) || (_claimed += count) > bytes.Length)
            throw new EndOfStreamException($"The data claim {count} entries where {Remaining} bytes are left.");
        return count;
    }

    public ushort ReadUInt16() => BinaryPrimitives.ReadUInt16LittleEndian(Take(sizeof(ushort)));

    public int ReadInt32() => BinaryPrimitives.ReadInt32LittleEndian(Take(sizeof(int)));

    public long ReadInt64() => BinaryPrimitives.ReadInt64LittleEndian(Take(sizeof(long)));

    public override int ReadByte() => Remaining > 0 ? Take(1)[0] : -1;

    public override int Read(Span<byte> buffer)
    {
        int count = Math.Min(buffer.Length, Remaining);
        Take(count).CopyTo(buffer);
        return count;
    }

    public override int Read(byte[] buffer, int offset, int count) => Read(buffer.AsSpan(offset, count));

    public override long Seek(long offset, SeekOrigin origin) => Position = offset + origin switch
    {
        SeekOrigin.Begin => 0,
        SeekOrigin.Current => _index,
        _ => _end,
    };

    public override void Flush() { }

    public override void SetLength(long value) => throw new NotSupportedException();

    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
}
