/*
 * Feeds the mix to a sound device through an SDL stream. SDL calls the static Fill when the stream
 * needs data; it finds the object through a GCHandle, and the other Fill mixes and hands over the
 * frames. An error in there waits in _failure until EachFrame logs it.
 */
using System;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using Stage.Platform;
using static SDL.SDL3;

namespace Stage.Sound;

/// <summary>Plays on the machine's sound card, which asks for what it needs from a thread of its own.</summary>
internal sealed unsafe class DeviceOutput : SoundOutput
{
    private readonly Vector2[] _frames = new Vector2[1024];
    private readonly Mixer _mixer;
    private readonly SDL_AudioDeviceID _device;
    private readonly SDL_AudioStream* _stream;
    /// <summary>
    /// Keeps the object alive and findable while native code holds only a pointer.
    /// </summary>
    private readonly GCHandle _self;
    private Exception? _failure;

    public DeviceOutput(Mixer mixer)
    {
        _mixer = mixer;
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Mixer.Rate };
        _device = SdlSound.Open(format);
        _self = GCHandle.Alloc(this);
        _stream = SDL_CreateAudioStream(&format, &format);
        SDL_SetAudioStreamGetCallback(_stream, &Fill, GCHandle.ToIntPtr(_self));
        // Comes last: from here on SDL can call Fill, which needs the mixer and the handle.
        SDL_BindAudioStream(_device, _stream);
    }

    public override bool CanWait => false;

    public override void EachFrame()
    {
        if (_failure is not { } failure) return;
        _failure = null;
        Log.Exception(failure);
    }

    /// <summary>
    /// The device goes on asking, so the mixer can fade out over one block and then give silence.
    /// </summary>
    public override void Pause(bool paused) => _mixer.IsPaused = paused;

    public override void Dispose()
    {
        // The stream goes first, as its callback uses the handle that is freed last.
        SDL_DestroyAudioStream(_stream);
        SdlSound.Close(_device);
        _self.Free();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(IntPtr output, SDL_AudioStream* stream, int needed, int total) =>
        ((DeviceOutput)GCHandle.FromIntPtr(output).Target!).Fill(stream, needed);

    /// <summary>An error that got out of here would end the program.</summary>
    private void Fill(SDL_AudioStream* stream, int needed)
    {
        try
        {
            // Bytes are rounded up to whole frames of 8: 10,001 bytes make 1251 frames, mixed as
            // 1024 and 227.
            for (int frames = (needed + sizeof(Vector2) - 1) / sizeof(Vector2); frames > 0; frames -= _frames.Length)
            {
                Span<Vector2> part = _frames.AsSpan(0, Math.Min(frames, _frames.Length));
                _mixer.Mix(part);
                fixed (Vector2* data = part) SDL_PutAudioStreamData(stream, (IntPtr)data, part.Length * sizeof(Vector2));
            }
        }
        catch (Exception error)
        {
            _failure = error;
        }
    }
}
