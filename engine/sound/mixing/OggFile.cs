using System;
using System.IO;
using NVorbis;

namespace Stage.Sound;

/// <summary>Reads compressed sound files.</summary>
internal static class OggFile
{
    public const int HighestRate = 192_000;

    /// <summary>In seconds. Longer sounds take less room packed than they are worth.</summary>
    private const int LongestUnpacked = 8;

    public static SoundClip Read(byte[] file)
    {
        using VorbisReader reader = Open(file);
        if (IsCutOff(file)) throw new InvalidDataException("it is cut off.");
        (int rate, int channels, long frames) = (reader.SampleRate, reader.Channels, reader.TotalSamples);
        if (rate is <= 0 or > HighestRate) throw new InvalidDataException($"it has {rate} samples a second.");
        if (frames > LongestUnpacked * rate) return new SoundClip(rate, frames, file);

        int kept = Math.Min(channels, 2);
        var samples = new short[frames * kept];
        var read = new float[1024 * channels];
        int at = 0;
        for (int count; at < samples.Length && (count = reader.ReadSamples(read)) > 0;)
        {
            for (int i = 0; i < count && at < samples.Length; i += channels)
            {
                for (int channel = 0; channel < kept; channel++) samples[at++] = WavFile.Round(read[i + channel]);
            }
        }

        return new SoundClip(rate, kept, samples);
    }

    public static VorbisReader Open(byte[] file) => new(new MemoryStream(file, writable: false));

    /// <summary>Whether the last page is missing, or a part of it. The decoder would just stop there.</summary>
    private static bool IsCutOff(ReadOnlySpan<byte> file)
    {
        const int header = 27, last = 4;
        int flags = 0;
        while (file.StartsWith("OggS"u8) && file.Length > header)
        {
            flags = file[5];
            int length = header + file[26];
            if (length > file.Length) return true;
            foreach (byte part in file[header..length]) length += part;
            if (length > file.Length) return true;
            file = file[length..];
        }

        return (flags & last) == 0;
    }
}
