using System;
using System.Buffers.Binary;
using System.IO;

namespace CV.Core;

/// <summary>Growing bytes in little-endian order, with the face of a stream for values that write themselves.</summary>
internal sealed class ByteSink(int capacity = 256) : Stream
{
    private byte[] _bytes = new byte[capacity];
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
    public Span<byte> Add(int count)
    {
        int start = _count;
        int end = checked(start + count);
        if (end > _bytes.Length) Array.Resize(ref _bytes, (int)Math.Min(Math.Max(end, 2L * _bytes.Length), Array.MaxLength));
        _count = end;
        return _bytes.AsSpan(start, count);
    }

    public void WriteUInt16(int value) => BinaryPrimitives.WriteUInt16LittleEndian(Add(sizeof(ushort)), (ushort)value);

    public void WriteInt32(int value) => BinaryPrimitives.WriteInt32LittleEndian(Add(sizeof(int)), value);

    public void WriteInt64(long value) => BinaryPrimitives.WriteInt64LittleEndian(Add(sizeof(long)), value);

    public override void WriteByte(byte value) => Add(1)[0] = value;

    public override void Write(ReadOnlySpan<byte> buffer) => buffer.CopyTo(Add(buffer.Length));

    public override void Write(byte[] buffer, int offset, int count) => Write(buffer.AsSpan(offset, count));

    /// <summary>Fills in an id that wasn't known when its place was written.</summary>
    public void SetUInt16(int index, int value) => BinaryPrimitives.WriteUInt16LittleEndian(_bytes.AsSpan(index), (ushort)value);

    /// <summary>Drops the bytes from that place on.</summary>
    public override void SetLength(long value) => _count = (int)value;

    public override void Flush() { }

    public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();

    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
}
