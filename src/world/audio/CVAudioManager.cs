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
    /// <param name="callback_">Called once: when all is over, or at once with 0 where nothing plays. Not for an event without a name.</param>
    public static uint PostEvent(string? eventName_, SceneObject? fromObject_ = null, Action<uint>? callback_ = null)
    {
        uint eventId = SoundEngine.EventId(eventName_);
        if (eventId == 0) return 0;
        uint playingId = IsInitialized ? Sound.Post(eventId, Living(fromObject_) ?? DefaultEmitter!, callback_) : 0;
        if (playingId == 0) callback_?.Invoke(0);
        return playingId;
    }

    /// <summary>Whether the sound goes on until something stops it.</summary>
    public static bool IsEndless(uint playingID_) => IsInitialized && Sound.IsEndless(playingID_);

    /// <param name="fadeDuration_">In milliseconds.</param>
    public static void StopPlayingID(uint playingID_, int fadeDuration_ = 0)
    {
        if (IsInitialized) Sound.Stop(playingID_, fadeDuration_);
    }

    public static void StopAll()
    {
        if (IsInitialized) Sound.StopAll();
    }

    /// <summary>Sets a switch of one object, or of all sounds that belong to none.</summary>
    public static void SetSwitch(string group_, string state_, SceneObject? forObject_ = null)
    {
        if (!TrySetSwitchImmediate(group_, state_, forObject_)) Keep(Request.Switch, group_, forObject_, new Value(state_, 0));
    }

    /// <summary>False where it has to wait.</summary>
    public static bool TrySetSwitchImmediate(string group_, string state_, SceneObject? forObject_ = null)
    {
        if (!IsInitialized) return false;
        Sound.SetSwitch(group_, state_, Living(forObject_) ?? DefaultEmitter!);
        return true;
    }

    public static void SetState(string group_, string state_)
    {
        if (!TrySetStateImmediate(group_, state_)) Keep(Request.State, group_, null, new Value(state_, 0));
    }

    /// <inheritdoc cref="TrySetSwitchImmediate"/>
    public static bool TrySetStateImmediate(string group_, string state_)
    {
        if (!IsInitialized) return false;
        Sound.SetState(group_, state_);
        return true;
    }

    /// <summary>Sets a parameter of one object.</summary>
    public static void SetGameParameter(string name_, float value_, SceneObject? forObject_)
    {
        if (!TrySetGameParameterImmediate(name_, value_, forObject_)) Keep(Request.ObjectParameter, name_, forObject_, new Value("", value_));
    }

    /// <inheritdoc cref="TrySetSwitchImmediate"/>
    public static bool TrySetGameParameterImmediate(string name_, float value_, SceneObject? forObject_)
    {
        if (!IsInitialized) return false;
        Sound.SetParameter(name_, value_, Living(forObject_) ?? DefaultEmitter!);
        return true;
    }

    /// <summary>Sets a parameter of all objects without a value of their own.</summary>
    public static void SetGameParameter(string name_, float value_)
    {
        if (!TrySetGameParameterImmediate(name_, value_)) Keep(Request.GlobalParameter, name_, null, new Value("", value_));
    }

    /// <inheritdoc cref="TrySetSwitchImmediate"/>
    public static bool TrySetGameParameterImmediate(string name_, float value_)
    {
        if (!IsInitialized) return false;
        Sound.SetParameter(name_, value_);
        return true;
    }

    public static void SetMusic(string name_) => SetSwitch("music", name_);

    public static void StopMusic() => PostEvent("stop_music");

    public static void SetAmbience(string name_) => SetSwitch("ambience", name_);

    public static void StopAmbience() => PostEvent("stop_ambience");

    public static void SetTimescale(float rate_) => SetGameParameter("Timescale", rate_);

    public static float GetMusicVolume() => _musicVolume;

    public static float GetEffectsVolume() => _effectsVolume;

    /// <summary>0 is silent, 1 is full. The player's machine remembers it.</summary>
    public static void SetMusicVolume(float volume_)
    {
        _musicVolume = volume_;
        SetGameParameter(MusicVolume, volume_);
        Preferences.SetFloat(MusicVolume, volume_);
    }

    /// <inheritdoc cref="SetMusicVolume"/>
    public static void SetEffectsVolume(float volume_)
    {
        _effectsVolume = volume_;
        SetGameParameter(SoundVolume, volume_);
        Preferences.SetFloat(StoredSoundVolume, volume_);
    }

    public static void ToggleAllAudio(bool on_)
    {
        SetEffectsVolume(on_ ? 1 : 0);
        SetMusicVolume(on_ ? 1 : 0);
    }

    /// <summary>In lower case, as addresses are written, or as it is.</summary>
    public static string GetProjectName(bool lowerCase_ = false)
    {
        string name = UXManager.GameConfig?.GetValueOrDefault("project_name") as string ?? "hub.sound";
        return lowerCase_ ? name.ToLowerInvariant() : name;
    }

    private static SceneObject? Living(SceneObject? object_) => object_ is { IsAlive: true } ? object_ : null;
}
