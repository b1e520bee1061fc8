using System;
using System.IO;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage.Sound;

/// <summary>
/// Writes what is to be heard into a WAV file, in the time of the frames: it fits to their pictures. An error ends it, and is raised when
/// the file is closed.
/// </summary>
internal sealed class RecordingOutput : FrameOutput
{
    private readonly FileStream _file;
    private short[] _samples = [];
    private Exception? _error;

    public RecordingOutput(Mixer mixer, string file) : base(mixer)
    {
        _file = File.Create(file);
        WriteHeader();
    }

    protected override void Write(ReadOnlySpan<Vector2> frames)
    {
        if (_error is not null) return;
        int count = frames.Length * 2;
        if (_samples.Length < count) _samples = new short[count];
        ReadOnlySpan<float> values = MemoryMarshal.Cast<Vector2, float>(frames);
        for (int i = 0; i < count; i++) _samples[i] = WavFile.Round(values[i]);
        try
        {
            _file.Write(MemoryMarshal.AsBytes(_samples.AsSpan(0, count)));
        }
        catch (Exception error)
        {
            _error = error;
        }
    }

    public override void Dispose()
    {
        try
        {
            using (_file)
            {
                _file.Position = 0;
                WriteHeader();
            }
        }
        catch (Exception error)
        {
            _error ??= error;
        }

        if (_error is not null) throw new IOException($"The sound can't be written to {_file.Name}. {_error.Message}", _error);
    }

    private void WriteHeader()
    {
        Span<byte> header = stackalloc byte[WavFile.HeaderLength];
        WavFile.WriteHeader(header, Mixer.Rate, Math.Max(0, _file.Length - header.Length));
        _file.Write(header);
    }
}
