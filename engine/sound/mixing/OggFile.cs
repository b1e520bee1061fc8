using System;
using System.Buffers.Binary;
using System.IO;
using NVorbis;

namespace Stage.Sound;

/// <summary>Reads compressed sound files.</summary>
internal static class OggFile
{
    public const int HighestRate = 192_000;

    /// <summary>In seconds. Longer sounds take less room packed than they are worth.</summary>
    private const int LongestUnpacked = 8;

    /// <summary>The least length of the first page, in bytes: it describes the format.</summary>
    private const int FormatLength = 30;

    /// <summary>Goes by the pages alone: the decoder takes milliseconds to begin, and a bank brings dozens of sounds.</summary>
    public static SoundClip Read(byte[] file, string name)
    {
        (byte[] first, long frames) = ReadPages(file);
        if (first.Length < FormatLength || !first.AsSpan().StartsWith("\u0001vorbis"u8)) throw new InvalidDataException("its sound can't be read.");
        int channels = first[11], rate = BinaryPrimitives.ReadInt32LittleEndian(first.AsSpan(12));
        if (channels == 0 || rate is <= 0 or > HighestRate) throw new InvalidDataException($"it has {rate} samples a second.");
        if (frames > LongestUnpacked * rate) return new SoundClip(rate, frames, file);
        int kept = Math.Min(channels, 2);
        return new SoundClip(rate, kept, frames, () => Unpack(file, new short[frames * kept], name));
    }

    public static VorbisReader Open(byte[] file) => new(new MemoryStream(file, writable: false));

    /// <summary>Decodes the samples. The part that a broken file doesn't give stays silent.</summary>
    private static short[] Unpack(byte[] file, short[] samples, string name)
    {
        try
        {
            using VorbisReader reader = Open(file);
            int channels = reader.Channels, kept = Math.Min(channels, 2), at = 0;
            var read = new float[1024 * channels];
            for (int count; at < samples.Length && (count = reader.ReadSamples(read)) > 0;)
            {
                for (int i = 0; i < count && at < samples.Length; i += channels)
                {
                    for (int channel = 0; channel < kept; channel++) samples[at++] = WavFile.Round(read[i + channel]);
                }
            }
        }
        catch (Exception error)
        {
            Log.Error($"{name}: {error.Message}");
        }

        return samples;
    }

    /// <summary>
    /// The content of the first page, which says what the file holds, and the length, which the last one says. A file whose end is missing
    /// fails: the decoder would just stop there.
    /// </summary>
    private static (byte[] First, long Frames) ReadPages(ReadOnlySpan<byte> file)
    {
        const int header = 27, last = 4;
        byte[]? first = null;
        long frames = 0;
        int flags = 0;
        while (file.StartsWith("OggS"u8) && file.Length > header)
        {
            flags = file[5];
            int begin = header + file[26], length = begin;
            if (length > file.Length) throw CutOff();
            foreach (byte part in file[header..length]) length += part;
            if (length > file.Length) throw CutOff();
            first ??= file[begin..length].ToArray();
            // A page in which no sound ends has no place in time.
            frames = Math.Max(frames, BinaryPrimitives.ReadInt64LittleEndian(file[6..]));
            file = file[length..];
        }

        return first is not null && (flags & last) != 0 ? (first, frames) : throw CutOff();

        static InvalidDataException CutOff() => new("it is cut off.");
    }
}
