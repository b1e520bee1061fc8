using System;
using System.Collections.Generic;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Sound;

namespace CV.Engine;

/// <summary>
/// Plays the sounds of the present project: the hub's own, or the episode's. Main thread only. Until its banks are there, events play
/// nothing, and everything else that is set waits for them.
/// </summary>
public static partial class CVAudioManager
{
    private const string MusicVolume = "MusicVolume", SoundVolume = "SoundVolume", StoredSoundVolume = "SFXVolume";

    private static float _effectsVolume = 1, _musicVolume = 1;
    private static SceneObject? _defaultEmitter;

    /// <summary>Whether sounds can be heard.</summary>
    public static bool IsInitialized => _isSequenceComplete && Stage.Engine.Running is { Sound.IsInitialized: true };

    /// <summary>Where sounds play that belong to no object. It and its listener outlive all scenes. Null until there are banks.</summary>
    public static SceneObject? DefaultEmitter
    {
        get
        {
            if (_defaultEmitter is { IsAlive: true } || !IsInitialized) return _defaultEmitter;
            _defaultEmitter = new SceneObject("Default Emitter");
            SoundListener listener = _defaultEmitter.Add<SoundListener>();
            _defaultEmitter.Add<SoundEmitter>().Listeners.Add(listener);
            Sound.DefaultListener = listener;
            Stage.Engine.Current.Scenes.Keep(_defaultEmitter);
            return _defaultEmitter;
        }
    }

    private static SoundEngine Sound => Stage.Engine.Current.Sound;

    /// <summary>Gives the number under which it plays, or 0.</summary>
    /// <param name="callback">Called once: when all is over, or at once with 0 where nothing plays. Not for an event without a name.</param>
    public static uint PostEvent(string? eventName, SceneObject? fromObject = null, Action<uint>? callback = null)
    {
        uint eventId = SoundEngine.EventId(eventName);
        if (eventId == 0) return 0;
        uint playingId = IsInitialized ? Sound.Post(eventId, Living(fromObject) ?? DefaultEmitter!, callback) : 0;
        if (playingId == 0) callback?.Invoke(0);
        return playingId;
    }

    /// <summary>Whether the sound goes on until something stops it.</summary>
    public static bool IsEndless(uint playingID) => IsInitialized && Sound.IsEndless(playingID);

    /// <param name="fadeDuration">In milliseconds.</param>
    public static void StopPlayingID(uint playingID, int fadeDuration = 0)
    {
        if (IsInitialized) Sound.Stop(playingID, fadeDuration);
    }

    public static void StopAll()
    {
        if (IsInitialized) Sound.StopAll();
    }

    /// <summary>Sets a switch of one object, or of all sounds that belong to none.</summary>
    public static void SetSwitch(string group, string state, SceneObject? forObject = null)
    {
        if (!TrySetSwitchImmediate(group, state, forObject)) Keep(Request.Switch, group, forObject, new Value(state, 0));
    }

    /// <summary>False where it has to wait.</summary>
    public static bool TrySetSwitchImmediate(string group, string state, SceneObject? forObject = null)
    {
        if (!IsInitialized) return false;
        Sound.SetSwitch(group, state, Living(forObject) ?? DefaultEmitter!);
        return true;
    }

    public static void SetState(string group, string state)
    {
        if (!TrySetStateImmediate(group, state)) Keep(Request.State, group, null, new Value(state, 0));
    }

    /// <inheritdoc cref="TrySetSwitchImmediate"/>
    public static bool TrySetStateImmediate(string group, string state)
    {
        if (!IsInitialized) return false;
        Sound.SetState(group, state);
        return true;
    }

    /// <summary>Sets a parameter of one object.</summary>
    public static void SetGameParameter(string name, float value, SceneObject? forObject)
    {
        if (!TrySetGameParameterImmediate(name, value, forObject)) Keep(Request.ObjectParameter, name, forObject, new Value("", value));
    }

    /// <inheritdoc cref="TrySetSwitchImmediate"/>
    public static bool TrySetGameParameterImmediate(string name, float value, SceneObject? forObject)
    {
        if (!IsInitialized) return false;
        Sound.SetParameter(name, value, Living(forObject) ?? DefaultEmitter!);
        return true;
    }

    /// <summary>Sets a parameter of all objects without a value of their own.</summary>
    public static void SetGameParameter(string name, float value)
    {
        if (!TrySetGameParameterImmediate(name, value)) Keep(Request.GlobalParameter, name, null, new Value("", value));
    }

    /// <inheritdoc cref="TrySetSwitchImmediate"/>
    public static bool TrySetGameParameterImmediate(string name, float value)
    {
        if (!IsInitialized) return false;
        Sound.SetParameter(name, value);
        return true;
    }

    public static void SetMusic(string name) => SetSwitch("music", name);

    public static void StopMusic() => PostEvent("stop_music");

    public static void SetAmbience(string name) => SetSwitch("ambience", name);

    public static void StopAmbience() => PostEvent("stop_ambience");

    public static void SetTimescale(float rate) => SetGameParameter("Timescale", rate);

    public static float GetMusicVolume() => _musicVolume;

    public static float GetEffectsVolume() => _effectsVolume;

    /// <summary>0 is silent, 1 is full. The player's machine remembers it.</summary>
    public static void SetMusicVolume(float volume)
    {
        _musicVolume = volume;
        SetGameParameter(MusicVolume, volume);
        Preferences.SetFloat(MusicVolume, volume);
    }

    /// <inheritdoc cref="SetMusicVolume"/>
    public static void SetEffectsVolume(float volume)
    {
        _effectsVolume = volume;
        SetGameParameter(SoundVolume, volume);
        Preferences.SetFloat(StoredSoundVolume, volume);
    }

    public static void ToggleAllAudio(bool on)
    {
        SetEffectsVolume(on ? 1 : 0);
        SetMusicVolume(on ? 1 : 0);
    }

    /// <summary>In lower case, as addresses are written, or as it is.</summary>
    public static string GetProjectName(bool lowerCase = false)
    {
        string name = UXManager.GameConfig?.GetValueOrDefault("project_name") as string ?? "hub.sound";
        return lowerCase ? name.ToLowerInvariant() : name;
    }

    private static SceneObject? Living(SceneObject? sceneObject) => sceneObject is { IsAlive: true } ? sceneObject : null;
}
