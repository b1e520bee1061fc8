using System.IO;
using SDL;
using static SDL.SDL3;

namespace Stage.Platform;

/// <summary>Finds something to play on: the machine's sound card, or one that swallows everything in real time.</summary>
public static unsafe class SdlSound
{
    public static SDL_AudioDeviceID Open(SDL_AudioSpec format)
    {
        SDL_AudioDeviceID device = 0;
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            device = LacksCard() ? 0 : SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format);
            if (device == 0) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        }

        if (device != 0) return device;
        SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, "dummy"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) device = SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format);
        return device != 0 ? device : throw new PlatformException($"No sound can be played on this machine. {SDL_GetError()}");
    }

    public static void Close(SDL_AudioDeviceID device)
    {
        SDL_CloseAudioDevice(device);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    /// <summary>ALSA reports a device in any case, and fills the terminal with complaints when it is opened.</summary>
    private static bool LacksCard() => SDL_GetCurrentAudioDriver() == "alsa" && !Directory.Exists("/dev/snd");
}
