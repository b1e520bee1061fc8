using System;
using System.IO;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage.Sound;

/// <summary>Writes what is to be heard into a WAV file, in the time of the frames: it fits to their pictures.</summary>
internal sealed class RecordingOutput : FrameOutput
{
    private readonly FileStream _file;
    private short[] _samples = [];

    public RecordingOutput(Mixer mixer, string file) : base(mixer)
    {
        _file = File.Create(file);
        WriteHeader();
    }

    protected override void Write(ReadOnlySpan<Vector2> frames)
    {
        if (_samples.Length < frames.Length * 2) _samples = new short[frames.Length * 2];
        Span<short> samples = _samples.AsSpan(0, frames.Length * 2);
        ReadOnlySpan<float> values = MemoryMarshal.Cast<Vector2, float>(frames);
        for (int i = 0; i < samples.Length; i++) samples[i] = WavFile.Round(values[i]);
        _file.Write(MemoryMarshal.AsBytes(samples));
    }

    public override void Dispose()
    {
        _file.Position = 0;
        WriteHeader();
        _file.Dispose();
    }

    private void WriteHeader()
    {
        Span<byte> header = stackalloc byte[WavFile.HeaderLength];
        WavFile.WriteHeader(header, Mixer.Rate, Math.Max(0, _file.Length - header.Length));
        _file.Write(header);
    }
}
