using System;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using Stage.Assets;

namespace Stage.Sound;

/// <summary>A sound from a file or made by the program. Long ones stay packed in memory and are unpacked while they play.</summary>
public sealed class SoundClip : EngineObject
{
    /// <summary>Unpacks one sound after the other: assets that are being loaded meanwhile need the other cores.</summary>
    private static readonly TaskScheduler _unpacking = new ConcurrentExclusiveSchedulerPair().ExclusiveScheduler;

    private readonly Lazy<short[]>? _samples;

    private SoundClip(int rate, int channels, long frames) => (Rate, Channels, Frames) = (rate, channels, frames);

    /// <param name="samples">The channels take turns.</param>
    internal SoundClip(int rate, int channels, short[] samples) : this(rate, channels, samples.Length / channels) => _samples = new(samples);

    /// <summary>
    /// Has its samples soon, also without being played: a bank brings dozens of sounds, and most of them aren't heard before there was time.
    /// </summary>
    internal SoundClip(int rate, int channels, long frames, Func<short[]> unpack) : this(rate, channels, frames)
    {
        Lazy<short[]> samples = _samples = new(unpack);
        Task.Factory.StartNew(() => samples.Value, CancellationToken.None, TaskCreationOptions.None, _unpacking);
    }

    internal SoundClip(int rate, long frames, byte[] packed) : this(rate, 2, frames) => Packed = packed;

    /// <summary>In seconds.</summary>
    public double Length => (double)Frames / Rate;

    internal int Rate { get; }

    /// <summary>One or two.</summary>
    internal int Channels { get; }

    /// <summary>A frame has a sample for each channel.</summary>
    internal long Frames { get; }

    /// <summary>
    /// The samples of a short sound. Where it is played right after it was loaded, the first call stands still for them, some milliseconds.
    /// </summary>
    internal short[] Samples => _samples?.Value ?? [];

    /// <summary>The Ogg file of a long sound.</summary>
    internal byte[]? Packed { get; }

    /// <summary>Sounds as assets.</summary>
    internal static void AddTo(AssetLoaders loaders) =>
        loaders.Add(load => Task.FromResult(Read(load.ReadBytes(), load.FileName)), ".wav", ".ogg");

    private static SoundClip Read(byte[] file, string name)
    {
        SoundClip clip = file.AsSpan().StartsWith("OggS"u8) ? OggFile.Read(file, name) : WavFile.Read(file);
        clip.Name = Path.GetFileNameWithoutExtension(name);
        return clip;
    }
}
