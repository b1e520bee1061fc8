using System;
using System.Buffers.Binary;
using System.IO;

namespace CV.Core;

/// <summary>
/// Little-endian bytes that are read up to an end, with the face of a stream for values that read themselves. A read of more
/// than there is fails before it takes any memory.
/// </summary>
internal sealed class ByteSource(byte[] bytes_, int count_) : Stream
{
    private int _index;
    private int _end = count_;
    private long _claimed;

    public int Remaining => _end - _index;

    public override bool CanRead => true;

    public override bool CanSeek => true;

    public override bool CanWrite => false;

    public override long Length => _end;

    public override long Position { get => _index; set => _index = (int)Math.Clamp(value, 0, _end); }

    /// <summary>Goes to a part of the bytes and stays within it.</summary>
    public void Enter(Range part_)
    {
        _index = part_.Start.Value;
        _end = part_.End.Value;
    }

    public ReadOnlySpan<byte> Take(int count_)
    {
        if ((uint)count_ > (uint)Remaining)
            throw new EndOfStreamException($"The data ask for {count_} bytes where {Remaining} are left.");
        _index += count_;
        return bytes_.AsSpan(_index - count_, count_);
    }

    /// <summary>
    /// Refuses a number of entries that can't be there, given the fewest bytes that each takes, and given what was claimed before.
    /// </summary>
    public int CheckCount(int count_, int entrySize_ = 1)
    {
        if ((uint)count_ > (uint)(Remaining / entrySize_) || (_claimed += count_) > bytes_.Length)
            throw new EndOfStreamException($"The data claim {count_} entries where {Remaining} bytes are left.");
        return count_;
    }

    public ushort ReadUInt16() => BinaryPrimitives.ReadUInt16LittleEndian(Take(sizeof(ushort)));

    public int ReadInt32() => BinaryPrimitives.ReadInt32LittleEndian(Take(sizeof(int)));

    public long ReadInt64() => BinaryPrimitives.ReadInt64LittleEndian(Take(sizeof(long)));

    public override int ReadByte() => Remaining > 0 ? Take(1)[0] : -1;

    public override int Read(Span<byte> buffer_)
    {
        int count = Math.Min(buffer_.Length, Remaining);
        Take(count).CopyTo(buffer_);
        return count;
    }

    public override int Read(byte[] buffer_, int offset_, int count_) => Read(buffer_.AsSpan(offset_, count_));

    public override long Seek(long offset_, SeekOrigin origin_) => Position = offset_ + origin_ switch
    {
        SeekOrigin.Begin => 0,
        SeekOrigin.Current => _index,
        _ => _end,
    };

    public override void Flush() { }

    public override void SetLength(long value_) => throw new NotSupportedException();

    public override void Write(byte[] buffer_, int offset_, int count_) => throw new NotSupportedException();
}
