/*
 * Turns Base64 text into bytes while reading, or bytes into text while writing, by running a
 * CryptoStream over another stream. The factory methods choose the direction, which then stays
 * fixed for the life of the object. To encode, create a write stream, write the bytes and call
 * GetBase64EncodedData last, since that ends the encoding. StringReaderStream lets a string serve
 * as the source for decoding.
 */
using System;
using System.IO;
using System.Security.Cryptography;
using System.Text;
using CV.Core;

namespace CV.Serialization;

/// <summary>Decodes Base64 text as it is read, or encodes bytes as Base64 text as they are written.</summary>
public sealed class Base64Stream : CryptoStream
{
    /// <summary>
    /// Counts on the side of the plain bytes, not of the text: writing 3 bytes adds 3, though they
    /// become 4 characters.
    /// </summary>
    private int _position;

    private Base64Stream(Stream inner, ICryptoTransform transform, CryptoStreamMode mode) : base(inner, transform, mode) =>
        BaseStream = inner;

    /// <summary>The stream of the text: read from, or written to.</summary>
    public Stream BaseStream { get; }

    /// <summary>How many bytes have passed through so far.</summary>
    public override long Position { get => _position; set => throw new NotSupportedException("stream does not support seeking."); }

    /// <summary>Decodes a stream of text. White space in it is skipped.</summary>
    public static Base64Stream CreateReadStream(Stream stream)
    {
        Contract.RequiresNotNull(stream, nameof(stream));
        Contract.Requires<NotSupportedException>(stream.CanRead);
        return new Base64Stream(stream, new FromBase64Transform(), CryptoStreamMode.Read);
    }

    public static Base64Stream CreateReadStream(string data)
    {
        Contract.RequiresNotNull(data, nameof(data));
        return CreateReadStream(new StringReaderStream(data));
    }

    /// <summary>
    /// A MemoryStream can be rewound and read again, which GetBase64EncodedData relies on.
    /// </summary>
    public static Base64Stream CreateWriteStream() => CreateWriteStream(new MemoryStream());

    public static Base64Stream CreateWriteStream(Stream stream)
    {
        Contract.RequiresNotNull(stream, nameof(stream));
        Contract.Requires<NotSupportedException>(stream.CanWrite);
        return new Base64Stream(stream, new ToBase64Transform(), CryptoStreamMode.Write);
    }

    /// <summary>Ends the encoding and returns all the text that the stream beneath holds.</summary>
    public string GetBase64EncodedData()
    {
        // The encoder works on groups of three bytes, so one or two left at the end appear, with
        // their padding, only after this: the bytes 77 and 97 give "TWE=". The final block can be
        // flushed only once, hence the check, which also lets this method be called again.
        if (!HasFlushedFinalBlock) FlushFinalBlock();
        // Writing has left the position at the end, and reading from there would give nothing.
        BaseStream.Position = 0;
        return new StreamReader(BaseStream, Encoding.ASCII).ReadToEnd();
    }

    public override int Read(byte[] buffer, int offset, int count)
    {
        int read = base.Read(buffer, offset, count);
        // Adds what really came, which may be less than count and is 0 at the end.
        _position += read;
        return read;
    }

    public override int ReadByte()
    {
        // Goes through Read so that the byte is counted in Position.
        var buffer = new byte[1];
        return Read(buffer, 0, 1) == 0 ? -1 : buffer[0];
    }

    public override void Write(byte[] buffer, int offset, int count)
    {
        base.Write(buffer, offset, count);
        // Counted after the write, so that one that throws leaves the position as it was.
        _position += count;
    }

    public override void WriteByte(byte value) => Write([value], 0, 1);

    /// <summary>The characters of a text as bytes.</summary>
    public sealed class StringReaderStream(string data) : Stream
    {
        private int _pos;

        public override bool CanRead => true;

        public override bool CanSeek => true;

        public override bool CanWrite => false;

        public override long Length => data.Length;

        public override long Position
        {
            get => _pos;
            set => _pos = value >= 0 && value < data.Length ? (int)value : throw new IndexOutOfRangeException();
        }

        public override int Read(byte[] buffer, int offset, int count)
        {
            // Never more than what is left, and a negative count is taken as 0: at position 8 of
            // 10 characters, a request for 5 gives 2. At the end it gives 0, which tells the
            // reader to stop.
            count = Math.Min(data.Length - _pos, Math.Max(count, 0));
            // Base64 characters are all ASCII, so each fits into one byte.
            for (int i = 0; i < count; i++) buffer[offset + i] = (byte)data[_pos++];
            return count;
        }

        public override int ReadByte() => _pos < data.Length ? (byte)data[_pos++] : -1;

        /// <summary>
        /// Each known origin assigns through Position, so its range check applies here too.
        /// </summary>
        public override long Seek(long offset, SeekOrigin origin) => origin switch
        {
            SeekOrigin.Begin => Position = offset,
            SeekOrigin.Current => Position = offset + _pos,
            SeekOrigin.End => Position = offset + data.Length,
            _ => _pos,
        };

        public override void Flush() { }

        public override void SetLength(long value) => throw new NotSupportedException();

        public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    }
}
