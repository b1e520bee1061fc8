/*
 * Turns WAV files into 16-bit clips of one or two channels, and writes the header for recordings.
 * The public Read walks through the chunks, remembers the format and passes it with the first data
 * chunk to the private Read, which checks it and converts the samples. Round also serves OggFile
 * and RecordingOutput, so floating-point samples become 16-bit ones by the same rule everywhere.
 */
using System;
using System.Buffers.Binary;
using System.IO;

namespace Stage.Sound;

/// <summary>Reads and begins sound files without compression.</summary>
internal static class WavFile
{
    public const int HeaderLength = 44;

    private const int Whole = 1;
    private const int Float = 3;
    private const int Extended = 0xFFFE;

    public static SoundClip Read(ReadOnlySpan<byte> file)
    {
        if (!file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WAVE"u8)) throw new InvalidDataException("it is no sound file.");
        ReadOnlySpan<byte> format = default, rest = file[12..];
        while (rest.Length >= 8)
        {
            long length = BinaryPrimitives.ReadUInt32LittleEndian(rest[4..]);
            // Also makes the casts to int below hold, since a length that passes fits into the
            // span.
            if (length > rest.Length - 8) throw new InvalidDataException("it is cut off.");
            ReadOnlySpan<byte> chunk = rest.Slice(8, (int)length);
            // Data that comes before its format meets an empty one, and is refused for that.
            if (rest.StartsWith("fmt "u8)) format = chunk;
            else if (rest.StartsWith("data"u8)) return Read(format, chunk);
            // Chunks are padded to an even length: one of 5 bytes takes 8 + 5 + 1 = 14. The
            // minimum allows for a file that ends without the padding.
            rest = rest[(int)Math.Min(rest.Length, 8 + length + length % 2)..];
        }

        throw new InvalidDataException("there is no sound in it.");
    }

    /// <summary>The beginning of a file with two channels of 16 bits, followed by so many bytes of samples.</summary>
    public static void WriteHeader(Span<byte> header, int rate, long length)
    {
        const int frame = 2 * sizeof(short);
        // The size fields have 32 bits. The cap leaves room for the header, so the sum in the next
        // field can't wrap around.
        uint size = (uint)Math.Min(length, uint.MaxValue - HeaderLength);
        "RIFF    WAVEfmt "u8.CopyTo(header);
        BinaryPrimitives.WriteUInt32LittleEndian(header[4..], size + HeaderLength - 8);
        BinaryPrimitives.WriteInt32LittleEndian(header[16..], 16);
        BinaryPrimitives.WriteInt16LittleEndian(header[20..], Whole);
        BinaryPrimitives.WriteInt16LittleEndian(header[22..], 2);
        BinaryPrimitives.WriteInt32LittleEndian(header[24..], rate);
        BinaryPrimitives.WriteInt32LittleEndian(header[28..], rate * frame);
        BinaryPrimitives.WriteInt16LittleEndian(header[32..], frame);
        BinaryPrimitives.WriteInt16LittleEndian(header[34..], 16);
        "data"u8.CopyTo(header[36..]);
        BinaryPrimitives.WriteUInt32LittleEndian(header[40..], size);
    }

    private static SoundClip Read(ReadOnlySpan<byte> format, ReadOnlySpan<byte> data)
    {
        if (format.Length < 16) throw new InvalidDataException("its format is missing.");
        int kind = BinaryPrimitives.ReadUInt16LittleEndian(format);
        // The extended format keeps the real kind at byte 24. If it is too short for that, the
        // kind stays as it is and is refused below.
        if (kind == Extended && format.Length >= 26) kind = BinaryPrimitives.ReadUInt16LittleEndian(format[24..]);
        int channels = BinaryPrimitives.ReadUInt16LittleEndian(format[2..]), rate = BinaryPrimitives.ReadInt32LittleEndian(format[4..]);
        int bits = BinaryPrimitives.ReadUInt16LittleEndian(format[14..]);
        if (channels == 0 || rate is <= 0 or > OggFile.HighestRate || (kind, bits) is not ((Whole, 8 or 16 or 24 or 32) or (Float, 32)))
            throw new InvalidDataException($"samples of this kind can't be read ({kind}, {channels} x {bits} bits, {rate} Hz).");

        int bytes = bits / 8, kept = Math.Min(channels, 2);
        // An unfinished frame at the end is dropped: 100 bytes with 6 channels of 16 bits give 8
        // frames, so 16 kept samples.
        var samples = new short[data.Length / (bytes * channels) * kept];
        for (int i = 0; i < samples.Length; i++)
        {
            // Channels after the second are skipped: with 6 channels of 3 bytes, sample 5 is
            // channel 1 of frame 2, at byte (2 * 6 + 1) * 3 = 39.
            ReadOnlySpan<byte> sample = data[((i / kept * channels + i % kept) * bytes)..];
            // 8-bit samples are unsigned around 128, so 0 becomes -32768 and 255 becomes 32512.
            // Longer whole numbers keep their upper two bytes, which come last.
            samples[i] = (kind, bits) switch
            {
                (Float, _) => Round(BinaryPrimitives.ReadSingleLittleEndian(sample)),
                (_, 8) => (short)(sample[0] - 128 << 8),
                _ => BinaryPrimitives.ReadInt16LittleEndian(sample[(bytes - 2)..]),
            };
        }

        return new SoundClip(rate, kept, samples);
    }

    /// <summary>From the range of -1 to 1.</summary>
    public static short Round(float sample) => (short)Math.Clamp(MathF.Round(sample * 32768), short.MinValue, short.MaxValue);
}
