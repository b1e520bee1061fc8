using System;
using System.Numerics;
using System.Threading;
using NVorbis;

namespace Stage.Sound;

/// <summary>Unpacks a long clip ahead of the mixer, in a thread of its own: that takes too long for the mixer and for a frame.</summary>
internal sealed class PackedReader : SampleReader
{
    /// <summary>More than half a second; a power of two.</summary>
    private const int Capacity = 1 << 15;

    private const int Chunk = 1024;

    private readonly Vector2[] _ring = new Vector2[Capacity];
    private readonly AutoResetEvent _wanted = new(false);
    private readonly SoundClip _clip;
    private readonly bool _loops;
    private readonly bool _waits;
    private long _read;
    private long _written;
    private volatile bool _isWhole;
    private volatile bool _isLeft;

    /// <param name="waits">Whether the mixer can wait for what it needs: it can't while a sound card plays.</param>
    public PackedReader(SoundClip clip, bool loops, bool waits)
    {
        (_clip, _loops, _waits) = (clip, loops, waits);
        new Thread(Unpack) { Name = "Sound", IsBackground = true }.Start();
    }

    public override int Read(Span<Vector2> frames)
    {
        bool isWhole;
        long there;
        while (true)
        {
            isWhole = _isWhole;
            there = Volatile.Read(ref _written) - _read;
            if (!_waits || isWhole || there >= frames.Length) break;
            _wanted.Set();
            Thread.Yield();
        }

        int count = (int)Math.Min(there, frames.Length), start = (int)(_read % Capacity), first = Math.Min(count, Capacity - start);
        _ring.AsSpan(start, first).CopyTo(frames);
        _ring.AsSpan(0, count - first).CopyTo(frames[first..]);
        Volatile.Write(ref _read, _read + count);
        HasEnded = isWhole && count == there;
        return count;
    }

    /// <summary>The voice doesn't read on.</summary>
    public void Leave()
    {
        _isLeft = true;
        _wanted.Set();
    }

    private void Unpack()
    {
        try
        {
            // Each pass has a reader of its own: going back in one loses the first samples of some files.
            while (UnpackOnce() && _loops)
            {
            }
        }
        catch (Exception error)
        {
            Log.Error($"{_clip.Name}: {error.Message}");
        }

        _isWhole = true;
    }

    /// <summary>False where nothing came of it, or the voice has left.</summary>
    private bool UnpackOnce()
    {
        using VorbisReader reader = OggFile.Open(_clip.Packed!);
        int channels = reader.Channels, right = channels > 1 ? 1 : 0;
        var samples = new float[Chunk * channels];
        long before = _written;
        for (int count; (count = reader.ReadSamples(samples)) > 0;)
        {
            while (_written + Chunk - Volatile.Read(ref _read) > Capacity && !_isLeft) _wanted.WaitOne(20);
            if (_isLeft) return false;
            long at = _written;
            for (int i = 0; i < count; i += channels) _ring[at++ % Capacity] = new Vector2(samples[i], samples[i + right]);
            Volatile.Write(ref _written, at);
        }

        return _written > before;
    }
}
