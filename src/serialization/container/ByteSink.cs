using System;
using System.Buffers.Binary;
using System.IO;

namespace CV.Core;

/// <summary>Growing bytes in little-endian order, with the face of a stream for values that write themselves.</summary>
internal sealed class ByteSink(int capacity_ = 256) : Stream
{
    private byte[] _bytes = new byte[capacity_];
    private int _count;

    public int Count => _count;

    public ReadOnlySpan<byte> Bytes => _bytes.AsSpan(0, _count);

    public override bool CanRead => false;

    public override bool CanSeek => false;

    public override bool CanWrite => true;

    public override long Length => _count;

    public override long Position { get => _count; set => throw new NotSupportedException(); }

    /// <summary>The bytes without a copy, if there is room for no more.</summary>
    public byte[] ToArray() => _count == _bytes.Length ? _bytes : Bytes.ToArray();

    /// <summary>Room for more bytes at the end, to be filled by the caller.</summary>
    public Span<byte> Add(int count_)
    {
        int start = _count;
        int end = checked(start + count_);
        if (end > _bytes.Length) Array.Resize(ref _bytes, (int)Math.Min(Math.Max(end, 2L * _bytes.Length), Array.MaxLength));
        _count = end;
        return _bytes.AsSpan(start, count_);
    }

    public void WriteUInt16(int value_) => BinaryPrimitives.WriteUInt16LittleEndian(Add(sizeof(ushort)), (ushort)value_);

    public void WriteInt32(int value_) => BinaryPrimitives.WriteInt32LittleEndian(Add(sizeof(int)), value_);

    public void WriteInt64(long value_) => BinaryPrimitives.WriteInt64LittleEndian(Add(sizeof(long)), value_);

    public override void WriteByte(byte value_) => Add(1)[0] = value_;

    public override void Write(ReadOnlySpan<byte> buffer_) => buffer_.CopyTo(Add(buffer_.Length));

    public override void Write(byte[] buffer_, int offset_, int count_) => Write(buffer_.AsSpan(offset_, count_));

    /// <summary>Fills in an id that wasn't known when its place was written.</summary>
    public void SetUInt16(int index_, int value_) => BinaryPrimitives.WriteUInt16LittleEndian(_bytes.AsSpan(index_), (ushort)value_);

    /// <summary>Drops the bytes from that place on.</summary>
    public override void SetLength(long value_) => _count = (int)value_;

    public override void Flush() { }

    public override int Read(byte[] buffer_, int offset_, int count_) => throw new NotSupportedException();

    public override long Seek(long offset_, SeekOrigin origin_) => throw new NotSupportedException();
}
