using System;
using System.IO;
using System.Threading.Tasks;
using Stage.Assets;

namespace Stage.Sound;

/// <summary>A sound from a file or made by the program. Long ones stay packed in memory and are unpacked while they play.</summary>
public sealed class SoundClip : EngineObject
{
    private SoundClip(int rate, int channels, long frames) => (Rate, Channels, Frames) = (rate, channels, frames);

    /// <param name="samples">The channels take turns.</param>
    internal SoundClip(int rate, int channels, short[] samples) : this(rate, channels, samples.Length / channels) => Samples = samples;

    internal SoundClip(int rate, long frames, byte[] packed) : this(rate, 2, frames) => Packed = packed;

    /// <summary>In seconds.</summary>
    public double Length => (double)Frames / Rate;

    internal int Rate { get; }

    /// <summary>One or two.</summary>
    internal int Channels { get; }

    /// <summary>A frame has a sample for each channel.</summary>
    internal long Frames { get; }

    internal short[] Samples { get; } = [];

    /// <summary>The Ogg file of a long sound.</summary>
    internal byte[]? Packed { get; }

    /// <summary>Sounds as assets.</summary>
    internal static void AddTo(AssetLoaders loaders) =>
        loaders.Add(load => Task.FromResult(Read(load.ReadBytes(), load.FileName)), ".wav", ".ogg");

    private static SoundClip Read(byte[] file, string name)
    {
        SoundClip clip = file.AsSpan().StartsWith("OggS"u8) ? OggFile.Read(file) : WavFile.Read(file);
        clip.Name = Path.GetFileNameWithoutExtension(name);
        return clip;
    }
}
